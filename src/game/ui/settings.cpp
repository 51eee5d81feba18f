/*
 * Builds three popups from the named places of one layout and connects their controls to the sound
 * manager, the running fight, the browser and the feedback service. The settings dialog leads to
 * the other two, and its sound switches keep no state of their own but ask the manager. In the
 * feedback dialog the edition number from Constants::lanVersion() decides whether a text leaves as
 * a mail or as a request to the gateway. After a request the dialog stays up, with its button
 * disabled, until one of the two callbacks closes it.
 */
#include "game/ui/settings.h"

#include <nlohmann/json.hpp>

#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/shell/application.h"
#include "game/shell/assets.h"
#include "game/shell/constants.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/playtime.h"
#include "game/ui/scrollmark.h"
#include "game/ui/soundmanager.h"
#include "game/ui/texttip.h"
#include "platform/base/hash.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/native/app.h"

namespace solvane {

namespace {
constexpr std::string_view places = "configDlg";
// An empty address is dropped here, so callers can pass on what they get from the constants
// without a check.
void browse(const std::string& address) {
    if (!address.empty()) NativeApp::instance().openAddress(address);
}
}  // namespace

// ---- GameConfigDlg

GameConfigDlg::GameConfigDlg(bool inGame) : PopUp(places, {0.5, ease::inOut, 0.2, ease::in, true, {387, 241}}) {
    Picture* ground = addPicture("bg3");
    addPicture("set_title", "title");
    addButton("close", "close1", "closeBtn", this, &PopUp::close);
    addButton("sz6", "sz7", "helpBtn", this, [] { make<HelpDlg>()->open(); });
    addButton("fansBtn01", "fansBtn02", "fansBtn", this, [] { browse(Constants::fanPage(3)); });
    if (inGame) {
        // Both variants use the same place in the layout, so exactly one of the two buttons may be
        // added.
        addButton("sz14", "sz15", "suggestionBtn", this, &GameConfigDlg::leaveFight);
    } else {
        addButton("sz8", "sz9", "suggestionBtn", this, [] { make<SuggestionDlg>()->open(); });
    }
    addSwitches();
    if (Constants::lanVersion() == 1) addEditionButtons();
    auto* version = add(make<TextBox>(250, 50, Application::instance().version(), 12, 0x4C2B0E));
    version->setBold(true);
    version->setFit(TextBox::Fit::shrink);
    version->setPosition(ground->width() - 530, ground->height() - 70);
}

Signal<const std::string&>& GameConfigDlg::exitSignal() {
    struct Exit {
        Signal<const std::string&> signal;
    };
    // The local struct gives the signal a type that no other code can name, so this function is
    // the only way to it.
    return Client::of<Exit>().signal;
}

// `get` and `set` are pointers to the manager's member functions, so one lambda serves both
// switches. With music on, a tap reads true, calls setBgSoundSwitch(false) and then puts up "sz2".
void GameConfigDlg::addSwitches() {
    // Each wears the picture of its state.
    auto add = [this](std::string_view on, std::string_view off, std::string_view place, auto get, auto set) {
        // Asks the manager each time instead of remembering a state. The views are captured by
        // value and point to string literals, which outlive the button.
        auto look = [=] { return Assets::sAsset().texture((SoundManager::instance().*get)() ? on : off); };
        Button* button = addButton(on, "", place, this, [] {});
        // The button was made with the picture for "on", which is wrong if the stored switch is
        // off.
        button->setUp(look());
        button->on(Event::tap).add(this, [=] {
            SoundManager& sounds = SoundManager::instance();
            (sounds.*set)(!(sounds.*get)());
            button->setUp(look());
        });
    };
    add("sz3", "sz2", "bgSound", &SoundManager::bgSoundSwitch, &SoundManager::setBgSoundSwitch);
    add("sz5", "sz4", "bgActSound", &SoundManager::soundSwitch, &SoundManager::setSoundSwitch);
}

void GameConfigDlg::addEditionButtons() {
    addButton("but1", "but2", "btnCertificate", this, [] {
        // Whether the player is an adult is read once, while the dialog is built; a later change
        // shows only in a new dialog.
        make<AntiAddictionDlg>()->open();
    })->setEnabled(!selfData().isAdult);
    addButton("sz20", "sz21", "btn_private", this,
              [] { NativeApp::instance().openPage(LangManager::t("privacyPolicyUrl")); });
    addButton("sz22", "sz23", "btm_service", this,
              [] { NativeApp::instance().openPage(LangManager::t("termsofserviceUrl")); });
}

void GameConfigDlg::leaveFight() {
    RunningFight::instance().leave();
    PlayerDataList::instance().removePlayers();
    dispose();
}

// ---- HelpDlg

HelpDlg::HelpDlg() : PopUp(places, {}) {
    addPicture("sz10");
    addButton("close", "close1", "closeBtn2", this, &PopUp::close);
    const Rect place = placeOf("helpText");
    text_ = add(make<ScrollText>(place.width, place.height));
    text_->setPosition(place.x, place.y);
    text_->text().setFont(Constants::fontNames);
    text_->setText(LangManager::t("helpInfo"));
    // The bar goes into the parent of the text, so the text must have been added before this call.
    addScrollMark(*text_);
    // Hidden until opened() shows it. The scroll bar follows by itself, as it is visible only
    // while its box is.
    text_->setVisible(false);
}

// The constructor has already filled in the general help; setText() replaces it before the dialog
// opens.
void HelpDlg::show(const std::string& text) {
    auto help = make<HelpDlg>();
    help->setText(text);
    help->open();
}

// ---- SuggestionDlg

SuggestionDlg::SuggestionDlg() : PopUp(places, {0.6, ease::outBack, 0.6, ease::inBack, false}) {
    Picture* ground = addPicture("sz11");
    addButton("close", "close1", "closeBtn1", this, &PopUp::close);
    submit_ = addButton("sz12", "sz13", "submit", this, &SuggestionDlg::submit);
    submit_->setX(ground->width() - submit_->width() - 50);
    const Rect place = placeOf("suggestionText");
    input_ = add(make<TextInput>(place.width, place.height));
    input_->name = "suggestionText";
    input_->setPosition(place.x, place.y);
    input_->box().setColour(0xFFFFFF);
    input_->setPrompt(LangManager::t("suggestion"));
    // The labels are placed relative to the button, so it has to exist and have its final height
    // on the screen by now.
    addLabels(submit_->y());
}

void SuggestionDlg::addLabels(double submitY) {
    auto label = [this](double width, double height, Point at, std::string_view key, double size, Colour outline) {
        auto* box = add(make<TextBox>(width, height, LangManager::t(key), size));
        box->setPosition(at.x, at.y);
        box->setAlign(HAlign::left);
        box->setFit(TextBox::Fit::shrink);
        box->setBold(true);
        box->setOutline(outline, 2.5);
        return box;
    };
    auto onTouchEnd = [this](TextBox* box, auto act) {
        box->onTouch().add(this, [box, act](TouchEvent& event) {
            // Acts only when a touch ends and still reaches the label, so a player can slide off
            // it to change his mind.
            const Touch* touch = event.find(*box, TouchPhase::ended);
            if (touch && touch->reaches(*box)) act();
        });
    };
    const int edition = Constants::lanVersion();
    onTouchEnd(label(500, 56, {65, submitY - 48}, "fanpage", 22, 0x12407E), [edition] {
        if (edition != 1) browse(Constants::fanPage(edition));
    });
    onTouchEnd(label(400, 56, {65, submitY + 22}, "sugemail", 18, 0x381C0A), [this, edition] {
        if (edition != 3) sendMail();
    });
}

void SuggestionDlg::submit() {
    // The trimmed text serves only for this check; what is sent is the text as it was typed.
    if (Trim::trim(input_->text()).empty()) return TextTip::instance().showByLang("entercontent");
    if (Constants::lanVersion() == 2) sendMail();
    if (Constants::lanVersion() == 3) {
        // Prevents a second request while the first is under way. It is never enabled again,
        // because both callbacks dispose of the dialog.
        submit_->setEnabled(false);
        GatewayQuestions::instance().sendFeedback(input_->text(),
                                                  {{this, &SuggestionDlg::answered}, {this, &SuggestionDlg::dispose}});
    }
}

void SuggestionDlg::answered(const Value& reply) {
    logLine(LogLevel::info, "feedback", writeJson(reply));
    // Refers to the reply and not to the dialog, so the lines after dispose() need no member. A
    // result of 0 or 100 shows its tip; a missing one or another number closes the dialog without
    // a word.
    const Value& result = member(reply, "ret");
    dispose();
    if (result.is_null()) return;
    if (asInt(result) == 0) TextTip::instance().showByLang("feedBackTip");
    if (asInt(result) == 100) TextTip::instance().showByLang("feedBackError");
}

// Used by the submit button in edition 2 and by the mail label, which doesn't check the text, so
// the body may be empty. For mid 12 and version 1.0 the subject ends in "id:12,ver:1.0".
void SuggestionDlg::sendMail() {
    const std::string subject = LangManager::t("fkxx") + "id:" + numberText(LoginData::instance().mid) +
                                ",ver:" + Application::instance().version();
    browse(mailLink(Constants::supportMail(), subject, input_->text()));
}

}  // namespace solvane
