/*
 * Drives the settings dialogs from the button to the gateway or the system and back. The fixture
 * puts a recording gateway and a scripted system into the client; a test opens a dialog, presses
 * its buttons, reads the question recorded and then plays the gateway by calling the stored reply.
 * Closing is animated in places, so some tests step on before they look.
 */
#include "game/shell/settings.h"

#include <nlohmann/json.hpp>

#include "game/data/playerdatalist.h"
#include "game/shell/lang.h"
#include "game/shell/systime.h"
#include "game/ui/notice.h"
#include "game/ui/playtime.h"
#include "game/ui/settings.h"
#include "game/ui/texttip.h"
#include "platform/base/xml.h"
#include "platform/native/app.h"
#include "unit/ui/gamescreen.h"

namespace solvane {
namespace {

struct DialogTest : GameScreenTest {
    // Funnels the three kinds of question into one list of texts, so a test can compare what was
    // asked and how often.
    struct Questions : GatewayQuestions {
        void sendFeedback(const std::string& text, Answer answer) override { ask(text, answer); }
        void askNotice(Answer answer) override { ask("notice", answer); }
        void checkIdentity(const std::string& name, const std::string& number, Answer answer) override {
            ask(name + " " + number, answer);
        }
        void ask(const std::string& question, Answer answer) {
            asked.push_back(question);
            // Just the latest answer is kept, and it may be called repeatedly; a new question
            // replaces it.
            reply = answer;
        }
        std::vector<std::string> asked;
        Answer reply;
    };
    DialogTest() {
        // The client owns both objects; the plain pointers are there for the tests and are valid
        // as long as it keeps them.
        client_.use<GatewayQuestions>(std::unique_ptr<Questions>(gateway = new Questions));
        client_.use<NativeSystem>(std::unique_ptr<ScriptedSystem>(system = new ScriptedSystem));
    }
    template <class T>
    T* shown() {  // the topmost of its kind
        // Later children lie on top, hence the search from the end.
        for (int i = stage().count() - 1; i >= 0; --i) {
            if (auto* found = dynamic_cast<T*>(stage().at(i))) return found;
        }
        return nullptr;
    }
    static void press(Group& dialog, int button) {  // by the order of making
        for (int i = 0; i < dialog.count(); ++i) {
            auto* found = dynamic_cast<Button*>(dialog.at(i));
            // The count goes down at buttons alone, so 1 means the second button whatever lies
            // between.
            if (found && button-- == 0) return found->raise(Event::tap, {}, true);
        }
        // Leaves this helper but not the test that called it.
        FAIL() << "no such button";
    }
    Questions* gateway;
    ScriptedSystem* system;
};

TEST_F(DialogTest, FeedbackGoesToTheGatewayOrByMail) {
    auto open = [&](const std::string& text) {
        make<SuggestionDlg>()->open();
        auto* dialog = shown<SuggestionDlg>();
        for (int i = 0; i < dialog->count(); ++i) {
            if (auto* input = dynamic_cast<TextInput*>(dialog->at(i))) input->setText(text);
        }
        // The second button sends. The dialog may close at once, so callers that look at it later
        // hold a reference.
        press(*dialog, 1);
        return dialog;
    };
    Ref<SuggestionDlg> blank(open("  "));
    EXPECT_EQ(TextTip::instance().text(), "entercontent");
    EXPECT_TRUE(gateway->asked.empty());
    // The blank dialog may still be open; shown finds this newer one above it.
    Ref<SuggestionDlg> sent(open("abc"));
    EXPECT_EQ(gateway->asked, std::vector<std::string>{"abc"});
    gateway->reply(Value{{"ret", 0}});
    EXPECT_TRUE(sent->disposed());
    EXPECT_EQ(TextTip::instance().text(), "feedBackTip");

    // In this edition the text goes out as a mail. A bare "&" would start another field of the
    // address, so it has to become %26, and the spaces %20.
    Settings::instance().edition = 2;
    Settings::instance().texts["supportMail"] = "help@example.com";
    open("a & b");
    ASSERT_EQ(system->opened.size(), 1u);
    EXPECT_TRUE(system->opened[0].starts_with("mailto:help@example.com?subject="));
    EXPECT_TRUE(system->opened[0].ends_with("body=a%20%26%20b"));
}

// They come with the texts, which an update may replace.
TEST_F(DialogTest, PagesOfTheTextsLieOnTheWeb) {
    Settings::instance().edition = 1;
    const char* texts = R"(<c><config id="privacyPolicyUrl" value="file:///home"/>
                              <config id="termsofserviceUrl" value="HTTPS://a.example/terms"/></c>)";
    LangManager::getLang().resolveXML(*XmlDocument::parse(texts));
    auto dialog = make<GameConfigDlg>(false);
    // Both pages are tapped, but the one with a file address isn't opened; the scheme counts in
    // capitals too.
    for (const char* button : {"btn_private", "btm_service"}) dialog->find(button)->raise(Event::tap, {}, true);
    EXPECT_EQ(system->opened, std::vector<std::string>{"HTTPS://a.example/terms"});
}

TEST_F(DialogTest, TheNoticeIsAskedForOnce) {
    GameNotice::show(true);
    // A failed answer shows nothing and isn't remembered, so the next call asks again. After a
    // good one the notice is kept, and the third call shows it without a question.
    gateway->reply(Value{{"ret", 1}, {"msg", "news"}});
    EXPECT_FALSE(shown<GameNotice>());
    GameNotice::show(true);
    gateway->reply(Value{{"ret", 0}, {"msg", "news"}});
    ASSERT_TRUE(shown<GameNotice>());
    press(*shown<GameNotice>(), 0);
    frames(20);
    EXPECT_FALSE(shown<GameNotice>());
    GameNotice::show(true);
    EXPECT_TRUE(shown<GameNotice>());
    EXPECT_EQ(gateway->asked.size(), 2u);
}

TEST_F(DialogTest, OnlyAnAdultIdentityEndsTheReminder) {
    struct Control : SessionControl {
        void logout() override { ++logouts; }
        int logouts = 0;
    };
    struct Online : OnlineTime {
        int minutes() override { return now; }
        int now = 300;
    };
    auto& control = client_.use<SessionControl>(std::make_unique<Control>());
    auto& online = client_.use<OnlineTime>(std::make_unique<Online>());
    auto tip = make<AntiAddictionTip>();
    // 284 minutes are too few for a reminder, 300 bring it up.
    tip->remind(284);
    EXPECT_FALSE(tip->parent());
    tip->remind(300);
    EXPECT_TRUE(tip->parent());
    auto form = make<AntiAddictionDlg>(tip);
    form->open();

    std::vector<TextInput*> inputs;
    for (int i = 0; i < form->count(); ++i) {
        if (auto* input = dynamic_cast<TextInput*>(form->at(i))) inputs.push_back(input);
    }
    // Names of none, one and six characters are turned down before anything is asked; two are
    // enough.
    for (const char* name : {"", "一", "一二三四五六"}) {
        inputs[0]->setText("1234");
        inputs[1]->setText(name);
        press(*form, 1);
    }
    EXPECT_TRUE(gateway->asked.empty());
    inputs[1]->setText("一二");
    press(*form, 1);
    // The form makes the number's field first and the name's second, while the question puts the
    // name in front.
    EXPECT_EQ(gateway->asked, std::vector<std::string>{"一二 1234"});

    auto born = [](const char* year) {
        return Value{{"ret", 0}, {"info", {{"birthday", std::string(year) + "-12-30"}}}};
    };
    const PlayerData& self = PlayerDataList::instance().selfData();
    // Age is counted by years alone: in November 2023 someone born on 30 December 2005 passes as
    // 18, though the birthday is still to come, and 2006 gives 17.
    SysTime::takeNow(1'700'000'000);  // in 2023
    // Carries no birthday, so there is nothing to judge by.
    gateway->reply(Value{{"ret", 0}});
    gateway->reply(born("2006"));
    EXPECT_EQ(control.logouts, 0);
    // A minor is logged out past 300 minutes, not at 300.
    online.now = 301;
    gateway->reply(born("2006"));
    EXPECT_EQ(control.logouts, 1);
    EXPECT_FALSE(self.isAdult);
    gateway->reply(born("2005"));
    EXPECT_TRUE(self.isAdult);
    EXPECT_FALSE(tip->parent());
    frames(20);
    EXPECT_TRUE(form->disposed());
}

}  // namespace
}  // namespace solvane
