// Starts with resources that are old, damaged, out of reach or meant for a newer app.
#include <gtest/gtest.h>

#include "app/startup.h"
#include "game/shell/assets.h"
#include "game/shell/constants.h"
#include "game/shell/lang.h"
#include "game/ui/blockers.h"
#include "game/ui/screenfiles.h"
#include "platform/base/log.h"
#include "platform/files/files.h"
#include "platform/native/alert.h"
#include "platform/net/http.h"
#include "platform/skeleton/skeleton.h"
#include "scenarios/road.h"

namespace solvane {
namespace {

// How many files this client has asked the resource server for.
struct Lines {
    int fetched = 0;
    Lines() {
        // Counts by the text of the log line, so a change to that wording in the app would leave
        // the count at zero. The comparison adds 1 or 0.
        addLogSink([this](LogLevel, std::string_view, std::string_view line) {
            fetched += line.find("加载资源:") != std::string_view::npos;
        });
    }
};

std::string stored(const char* file) { return Files::instance().read("storage:res/" + std::string(file)).value_or(""); }

TEST(Resources, ComeWithTheFirstStartAndAreRepairedByLaterOnes) {
    Evening first("resources");
    Lines lines;
    launchGame();
    first.player.seconds(1);
    first.player.picture("splash");
    // The second press comes while the question is up. A single "no" must be enough afterwards, so
    // the presses may not stack two alerts.
    first.player.pressBack();
    first.player.pressBack();
    first.player.picture("leaving");
    first.player.tapText(LangManager::t("no"));
    EXPECT_FALSE(alertIsUp());
    first.player.seconds(1.2);
    first.player.picture("fading");
    first.player.waitFor("devicelogin");
    EXPECT_EQ(lines.fetched, 1);
    EXPECT_NE(stored("ChangerLog.xml").find("<version>162"), std::string::npos);

    // Starts once more on what the first evening has stored. The damage is done after the new
    // evening is set up and before its start, and the counter is made last, so that it hears this
    // start.
    auto startAgain = [&](int files, const std::string& damaged) {
        Evening next("resources", first, {.again = true});
        if (!damaged.empty()) {
            // This is well-formed XML of the wrong kind, so a check that merely parses the file
            // would let it pass.
            Files::instance().write("storage:res/" + damaged, "<html/>");
            next.player.complaints.expect(damaged);
        }
        Lines heard;
        next.start();
        EXPECT_EQ(heard.fetched, files) << damaged;
        EXPECT_TRUE(LangManager::getLang().has("sure"));
    };
    startAgain(0, "");
    startAgain(1, "ChangerLog.xml");
    // One fetch again: the ChangerLog.xml repaired by the start before has lasted, or this start
    // would have two files to mend.
    startAgain(1, "lan.xml");
}

TEST(Resources, ADamagedTableLocksNobodyOut) {
    Evening evening("tables");
    evening.start();
    // Written after the start, so that it is the login that meets the broken table.
    Files::instance().write("storage:res/xml.data", "no tables");
    evening.player.complaints.expect("xml.data");
    evening.player.tap("devicelogin");
    evening.player.waitFor("enterGame");
}

TEST(Resources, DamagedPicturesAndPlacesMakeRoomForThePackages) {
    Evening evening("pictures");
    Files& files = Files::instance();
    for (const char* file : {"asset/publicComponent.info", "textures/0.5x/UI/badges.png"}) {
        // The package must hold its own copy, or there would be nothing to fall back on once the
        // stored one is found damaged.
        ASSERT_TRUE(files.exists("package:res/" + std::string(file))) << file;
        files.write("storage:res/" + std::string(file), "damaged");
    }
    files.write("storage:res/ScreensPos.xml", "<html><body>Sign in</body></html>");
    for (const char* file : {"publicComponent.info", "badges.png", "ScreensPos.xml"})
        evening.player.complaints.expect(file);
    evening.start();
    evening.enter("Bimo");
    EXPECT_TRUE(evening.player.see("yxdt"));
    evening.player.tap("setBtn");
    evening.player.waitFor("helpBtn");
}

TEST(Resources, AScreensFilesGoWithTheirLastUser) {
    Evening evening("files");
    evening.start();
    evening.enter("Bimo");
    Player& player = evening.player;
    const FileList list{{"BT/btRoom"}, {"COPYCHAR/worm"}, {"COPYGAME/stone"}, 201};
    // Adds up one check for each kind of file in the list: 4 means that all are loaded, 0 that all
    // are gone. Snail is the figure that COPYCHAR/worm brings.
    auto there = [] {
        ResAssetManager& assets = Assets::sAsset();
        return !!assets.atlas("btRoom") + GeneralFactory::instance().hasFigure("Snail") + !!assets.texture("stone") +
               !!assets.getMapTexture(201, "bg");
    };
    // Both stored copies are spoilt, yet the count below must still reach 4.
    for (const char* file : {"BT/btRoom.png", "COPYCHAR/skeleton_worm.xml"}) {
        Files::instance().write("storage:res/textures/0.5x/" + std::string(file), "half of it");
        player.complaints.expect(file);
    }

    ScreenFiles first, second;
    int ready = 0;
    for (ScreenFiles* user : {&first, &second}) user->load(list, {user, [&] { ++ready; }}, {});
    player.waitFor("the files", [&] { return ready == 2; });
    // The second user still holds the same files, so they must outlast this release, even after
    // some frames.
    first.release();
    player.frames(2);
    EXPECT_EQ(there(), 4);

    second.release();
    first.load(list, {&first, [&] { ++ready; }}, {});  // the next screen
    // No frame has passed since the last release, so the files are still in memory and load calls
    // back before it returns. A screen that follows another thus needs no second loading.
    EXPECT_EQ(ready, 3);
    first.release();
    player.frames(2);
    EXPECT_EQ(there(), 0);

    player.complaints.expect("unheardOf");
    auto dialog = make<Group>();
    first.loadForDialog({.atlases = {"OTHER/unheardOf"}}, *dialog, {&first, [&] { ++ready; }});
    EXPECT_TRUE(LoadData::isUp());
    player.waitFor("the word", [&] { return player.reads(LangManager::t("filesFail")); });
    EXPECT_TRUE(dialog->disposed());
    // The count stays at 3: for a dialog whose files fail, the callback isn't run, and the dialog
    // is disposed of instead.
    EXPECT_EQ(ready, 3);
}

TEST(Resources, ACutConnectionIsToldAndTheUpdateGoesOn) {
    Evening cut("cut");
    cut.servers.fault("lan.xml", {.kind = standin::Fault::refuse});
    cut.player.complaints.expect("lan.xml");
    launchGame();
    cut.player.waitFor("the message", [&] { return cut.player.reads(LangManager::t("updateWaits")); });
    cut.player.seconds(3);
    cut.player.picture("told");
    EXPECT_FALSE(cut.player.see("devicelogin"));
    // Nobody taps anything here; the update has to try again by itself after the refusal.
    cut.player.waitFor("devicelogin");
}

TEST(Resources, AnUpdateOutlivesAGapOfTheLine) {
    Evening evening("gap");
    auto& http = Client::current().use<HttpNetwork>(std::make_unique<ScriptedHttp>());
    launchGame();
    // Answers the list of changes by hand. It names one file, so the request that follows is the
    // one for lan.xml.
    http.last().onDone(
        200, "<content><version>162</version><changerList version='162'><file>lan.xml</file></changerList></content>");
    const Ref<HttpRequest> file = http.requests.back();
    file->onProgress(1, 2);
    // Half the file has come, then nothing for 40 seconds. An update's request must bear that
    // silence.
    evening.player.seconds(40);
    EXPECT_TRUE(file->running());
    file->onDone(200, *Files::instance().read("package:res/lan.xml"));
    evening.player.waitFor("devicelogin");
    const Ref<HttpRequest> login = HttpRequest::get("http://dead/");
    // The long patience must end with the update: an ordinary request gives up within 21.5
    // seconds.
    evening.player.seconds(21.5);
    EXPECT_FALSE(login->running()) << "whoever taps then waits no longer than before";
}

TEST(Resources, AnOldAppIsSentToTheStore) {
    Evening evening("store");
    evening.player.device->makerText = "Android";
    // The list asks for app version 9.0, so the start must stop at a message instead of updating
    // the files.
    evening.servers.fault("ChangerLog.xml", {.kind = standin::Fault::say,
                                             .body = "<content><version>162</version><update>9.0</update></content>"});
    struct : Owner {
        int exits = 0;
    } ears;
    NativeApp::instance().exiting.add(&ears, [&] { ++ears.exits; });
    launchGame();
    evening.player.seconds(4);
    evening.player.picture("newer");
    evening.player.tapText("ok");
    EXPECT_EQ(ears.exits, 1);
    // Comparing the whole list also proves that the store was opened just once.
    EXPECT_EQ(evening.player.device->opened, std::vector<std::string>{Constants::storePage()});
}

}  // namespace
}  // namespace solvane
