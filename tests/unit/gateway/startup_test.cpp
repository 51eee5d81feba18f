// From the session key to a player who is known: tables, record, role.
#include <cmath>

#include "game/data/accountdata.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/gateway/createrole.h"
#include "game/gateway/hooks.h"
#include "game/gateway/readselfdata.h"
#include "game/shell/systime.h"
#include "platform/files/files.h"
#include "platform/kit/frameclip.h"
#include "platform/kit/keyboard.h"
#include "platform/kit/textinput.h"
#include "platform/native/alert.h"
#include "platform/text/textbox.h"
#include "unit/gateway/desk.h"

namespace solvane {
namespace {

// Runs the start from tables to player record with a reader of its own. Above writes down the
// steps in their order, and signals collects what the reader reports at the end.
struct StartUpTest : DeskTest {
    struct Above : StartupData {
        // Writes "missions " if the shop's entry already has a name, otherwise "early ". This
        // proves that the shop's tables are filled before the missions are read.
        void readMissions(const XmlNode& missions) override {
            said +=
                missions && !ShopDataList::instance().getSingleData(36, 1071)->name.empty() ? "missions " : "early ";
        }
        void loadGuide() override { said += "guide "; }
        void askUnion() override { said += "union "; }
        std::string said;
    };
    Above& above = client.use<StartupData>(std::make_unique<Above>());
    ReadSelfData reader;
    std::string signals;
    PlayerData& self = PlayerDataList::instance().selfData();

    void read() {
        reader.createRoleSignal.add(this, "create", [this] { signals += "create "; });
        reader.readCompleteSignal.add(this, "complete",
                                      [this](int pack) { signals += "complete" + std::to_string(pack); });
        reader.read();
        // Counted after read() has returned, so the loop waits for a request from a later frame or
        // for an alert. It gives up silently after 100 frames, and the caller has to check which
        // came.
        const std::size_t before = net.requests.size();
        for (int i = 0; i < 100 && net.requests.size() == before && !alertIsUp(); ++i) frames(1);
    }
};

// The user is a list whose fields are known by their position. Some are null, and the name and
// residence still have to end up as proper texts.
constexpr const char* withoutRole =
    R"({"user":[1001,null,1,0,0,0,123,0,0,0,"s5",0,0,null,0,4],"luckdraw":2,"hashouse":1,"sessionkey":"k2","time":1700000000})";
constexpr const char* role =
    R"({"ret":1,"role":{"mrolename":"Ann","mgender":1,"mlevel":10,"mwinning":7,"mfailure":2,"mpoint":9000,"mflee":1,
        "appearance":"1|1|1|1","freshpack":1},"account":{"currency":5000,"kestucurrency":10,"excertificate":3,"auctecoin":4}})";

TEST_F(StartUpTest, AMemberWithoutAnAntMakesOneFirst) {
    LoginData::instance().login(1001, "k1");
    read();
    ASSERT_EQ(net.requests.size(), 1u);
    EXPECT_EQ(above.said, "missions guide union ");
    answer(withoutRole);
    // Without a role the reader asks for one and doesn't report completion. The balances stay at 0
    // until the role arrives.
    EXPECT_EQ(signals, "create ");
    EXPECT_EQ(self.uid, 1001u);
    EXPECT_EQ(self.name, "");
    EXPECT_EQ(self.reside, "保密");
    EXPECT_EQ(self.webSid, "s5");
    // The key in the answer replaces the one used at login, so later calls are made with k2.
    EXPECT_EQ(LoginData::instance().key, "k2");
    EXPECT_NEAR(SysTime::getSysTime(), 1700000000, 1);
    EXPECT_EQ(AccountData::instance().gameGold(), 0);

    // The role completes what the first answer began, so the second signal joins the first.
    // Experience comes from mpoint, 9000, and not from mlevel.
    reader.setRoleData(*parseJson(role));
    EXPECT_EQ(signals, "create complete1");
    EXPECT_EQ(self.babyName, "Ann");
    EXPECT_EQ(self.babySex, 1);
    EXPECT_EQ(self.exp(), 9000);
    EXPECT_EQ(AccountData::instance().gameGold(), 5000);
    EXPECT_EQ(AccountData::instance().kestuCoin(), 10);
}

TEST_F(StartUpTest, WhatCantBeReadIsToldAndLeadsToANewStart) {
    // The last of these is valid JSON but has no user. All four must end in the same alert, whose
    // button asks for a restart.
    const char* answers[] = {"false", "", "null", R"({"ret":1})"};
    for (const char* text : answers) {
        SCOPED_TRACE(text);
        session.said.clear();
        read();
        answer(text);
        ASSERT_TRUE(alertIsUp());
        tap(682, 500);
        EXPECT_EQ(session.said, "restart ");
    }
    // With no tables in the package and a damaged one in storage, the reader must stop with an
    // alert before it can finish.
    client.use<Files>(std::make_unique<Files>(folder.roots()));  // an empty package
    Files::instance().write("storage:res/xml.data", "no tables");
    read();
    EXPECT_TRUE(alertIsUp());
    EXPECT_EQ(signals, "");
}

struct RoleFormTest : DeskTest {
    std::unique_ptr<CreateRole> form = std::make_unique<CreateRole>();
    int confirmed = 0;

    RoleFormTest() {
        form->init();
        form->show();
        form->confirmSignal.add(this, [this] { ++confirmed; });
    }
    void type(const std::string& text) {
        tap(704, 340);
        Keyboard::instance().typed.dispatch(text);
        frames(1);
    }
    void enter() { tap(682, 535); }
};

TEST_F(RoleFormTest, ANameAndASexAreChosen) {
    form->setSex(0);
    frames(2);
    picture("role-empty");
    // Reads which frame a sex button shows. The test remembers the frames for chosen and not
    // chosen and later expects them swapped, so it depends on no frame number.
    auto look = [](const char* sex) {
        return dynamic_cast<FrameClip&>(*Display::native().stage().findDeep(sex)).frame();
    };
    const int chosen = look("male"), other = look("female");
    EXPECT_NE(chosen, other);
    form->setName("Bi");
    tap(770, 340);
    EXPECT_EQ(form->getName(), "Bi");  // a name that is proposed can be edited
    tap(682, 650);
    tap(1010, 400);
    EXPECT_EQ(form->getSex(), 1);
    EXPECT_TRUE(look("female") == chosen && look("male") == other);
    tap(770, 340);
    Keyboard::instance().typed.dispatch("mo");
    picture("role");
    Keyboard::instance().typed.dispatch("Semut");
    // A name holds six characters: "Bi" and "mo" leave room for two, so "Se" is all that remains
    // of "Semut".
    EXPECT_EQ(form->getName(), "BimoSe");
    enter();
    EXPECT_EQ(confirmed, 1);

    form->hidden();
    // The form has to come back with name and sex kept and must accept a second confirmation.
    form->refused();  // the name is taken: everything is as it was
    frames(10);
    picture("role-refused");
    EXPECT_EQ(form->getName() + std::to_string(form->getSex()), "BimoSe1");
    enter();
    EXPECT_EQ(confirmed, 2);
}

TEST_F(RoleFormTest, ANameCountsThatAnInputMethodStillComposes) {
    tap(770, 340);
    // The text is still being composed and hasn't been dispatched as typed. Confirming must take
    // it over, or the name would be empty.
    Keyboard::instance().composing.dispatch("Hiền");
    enter();
    EXPECT_EQ(form->getName(), "Hiền");
    EXPECT_EQ(confirmed, 1);
    tap(770, 340);
    Keyboard::instance().composing.dispatch("x");
    // Nothing is compared after this: the form just has to survive being destroyed while its field
    // is composing.
    form->destroy();  // under his hands
}

// Its first letters will be the ant's.
TEST_F(RoleFormTest, ALongNameShowsItsBeginning) {
    form->setName("Semut Api dari Utara");
    frames(2);
    // A negative x would mean that the text was moved left to show its end.
    EXPECT_GE(dynamic_cast<TextInput&>(*Display::native().stage().findDeep("roleName")).box().x(), 0);
}

TEST_F(RoleFormTest, TheWidestNamesFitTheirField) {
    auto& input = dynamic_cast<TextInput&>(*Display::native().stage().findDeep("roleName"));
    // Both names have six characters, the most a name may hold, in wide glyphs of two scripts.
    for (const char* name : {"霸王龙蚂蚁王", "WWWWWW"}) {
        form->setName(name);
        frames(1);
        EXPECT_LE(input.box().width(), input.width()) << name;
    }
}

TEST_F(RoleFormTest, OnlyNamesAreSent) {
    struct Case {
        const char *given, *shown, *after;  // "?": a random name
        int confirmed;
    };
    // setName() already takes the name out of the quotes in the first case; the rest is done on
    // confirming. "Semut Merah" cut to six characters ends in a space, which goes too and leaves
    // "Semut". Blanks are replaced by a random name and "a*b" is cleared, both without confirming.
    // The emoji is dropped and "abcde" is sent.
    const Case cases[] = {{"盟主“小明”", "小明", "小明", 1},
                          {"Semut Merah", "Semut Merah", "Semut", 1},
                          {"   ", "   ", "?", 0},
                          {"a*b", "a*b", "", 0},
                          {"“”x", "“”x", "“”x", 1},
                          {"abcde🐜", "abcde🐜", "abcde", 1}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.given);
        confirmed = 0;
        form->setName(c.given);
        EXPECT_EQ(form->getName(), c.shown);
        enter();
        EXPECT_EQ(confirmed, c.confirmed);
        if (*c.after == '?') {
            // A random name can't be compared with a fixed text, so its length has to do.
            EXPECT_GE(countCharacters(form->getName()), 2);
        } else {
            EXPECT_EQ(form->getName(), c.after);
        }
    }
}

}  // namespace
}  // namespace solvane
