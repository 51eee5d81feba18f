// The update of resources, against a server that the test plays.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>

#include "game/shell/application.h"
#include "game/shell/constants.h"
#include "game/shell/resmanager.h"
#include "game/shell/settings.h"
#include "game/shell/updatewriter.h"
#include "game/shell/versionlog.h"
#include "harness/frames.h"
#include "platform/base/hash.h"
#include "platform/loop.h"
#include "platform/native/app.h"
#include "platform/net/http.h"
#include "unit/files/temporary.h"
#include "unit/files/zips.h"

namespace solvane {
namespace {

using testing::ElementsAre;

// Builds a server log. The XML comment between the elements is there so that reading it must cope
// with one; app is the app version that the log requires, empty for none.
std::string logText(int version, const std::string& lists, const std::string& app = "") {
    return "<content><version>" + std::to_string(version) + "</version><!-- x -->" + lists + "<update>" + app +
           "</update></content>";
}
std::string list(int version, std::initializer_list<const char*> files) {
    std::string text = "<changerList version=\"" + std::to_string(version) + "\">";
    for (const char* file : files) text += std::string("<file>") + file + "</file>";
    return text + "</changerList>";
}

// Plays server, clock and device for one ResManager. Calling start() again on the same manager
// stands for a restart of the app: the update under way is replaced, and what lies in storage
// remains.
struct UpdateTest : WithFiles {
    ManualTime& time = client.use<TimeSource>(std::make_unique<ManualTime>());
    ScriptedHttp& http = client.use<HttpNetwork>(std::make_unique<ScriptedHttp>());
    ScriptedSystem& system = client.use<NativeSystem>(std::make_unique<ScriptedSystem>());
    ResManager& resources = ResManager::instance();
    Owner ear;
    std::vector<double> shares;

    void SetUp() override {
        Settings::instance().web = "http://s/";
        std::filesystem::create_directories(folder.path / "package/res");
        // The package is at version 161 in these tests, so lists with a higher number are new to
        // it.
        inPackage("ChangerLog.xml", logText(161, list(2, {"xml.data"})));
    }
    void inPackage(const std::string& path, const std::string& bytes) {
        std::filesystem::create_directories((folder.path / "package/res" / path).parent_path());
        std::ofstream(folder.path / "package/res" / path) << bytes;
    }
    // A missing file reads as (none), to tell it from an empty one: an unpacked archive leaves an
    // empty file behind.
    std::string stored(const std::string& path) { return files.read("storage:res/" + path).value_or("(none)"); }

    // Starts an update and answers with the server's log; returns what is asked for then.
    std::vector<std::string> start(const std::string& serverLog) {
        shares.clear();
        http.requests.clear();
        resources.update({&ear, [this](double share) { shares.push_back(share); }});
        return tell(serverLog);
    }
    // Waits for the next try. Returns how many seconds that took.
    int pause() {
        http.requests.clear();
        int passed = 0;
        // The clearing above makes the log's request the first in the list again, which tell() and
        // answer() count on. The result is in whole seconds, and 1000 means that no try came.
        for (; http.requests.empty() && passed < 1000; ++passed) seconds(1);
        return passed;
    }
    std::vector<std::string> nextTry(const std::string& serverLog) {
        pause();
        return tell(serverLog);
    }
    // Answers the log, which has to be the latest request, and returns the paths asked for at
    // once. Further files are asked for as earlier ones are answered, so this can be fewer than
    // the update needs.
    std::vector<std::string> tell(const std::string& serverLog) {
        EXPECT_EQ(http.last().url(), Constants::ResUrl() + "/ChangerLog.xml");
        http.last().onDone(200, serverLog);
        std::vector<std::string> asked;
        const std::string root = Constants::ResUrl() + "/";
        for (std::size_t i = 1; i < http.requests.size(); ++i)
            asked.push_back(http.requests[i]->url().substr(root.size()));
        return asked;
    }
    void answer(std::size_t file, const std::string& bytes, int status = 200) {
        // Request 0 is the log, so file 0 is request 1. Files count in the order in which they
        // were asked for.
        http.requests[file + 1]->onDone(status, bytes);
        passFrame();  // in which it has been written
    }
    std::size_t used() const {
        std::size_t bytes = 0;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.path / "storage"))
            bytes += entry.is_regular_file() ? entry.file_size() : 0;
        return bytes;
    }
    static void seconds(int n) {
        for (int i = 0; i < n * framesPerSecond; ++i) passFrame();
    }
    // A share of exactly 1 is reported when the new files are in place, not when the last one has
    // arrived.
    bool done() const { return !shares.empty() && shares.back() == 1; }
};

TEST_F(UpdateTest, FirstStartFetchesWhatIsNewerThanThePackage) {
    // 161 is what the package has, so old.xml is not wanted. lan.xml stands in two lists and is
    // fetched once; the 1x picture is left out, and so are paths that climb out of the folder or
    // start at the root.
    const std::string server =
        logText(170, list(161, {"old.xml"}) + list(165, {"lan.xml", "textures/1x/UI/a.png", "textures/0.5x/UI/a.png"}) +
                         list(170, {"lan.xml", "../../evil", "/etc/evil", "xml.data"}));
    EXPECT_THAT(start(server), ElementsAre("lan.xml", "textures/0.5x/UI/a.png", "xml.data"));
    http.requests[1]->onProgress(5, 0);  // nobody knows how much is to come
    http.requests[1]->onProgress(10, 10);
    EXPECT_EQ(resources.status(), "lan.xml...100%");
    answer(0, "texts");
    answer(2, "data");
    EXPECT_FALSE(done());
    // The log is stored last. Until then a restart still takes the old version for the current
    // one.
    EXPECT_EQ(stored("ChangerLog.xml"), "(none)");
    answer(1, "picture");
    EXPECT_TRUE(done());
    EXPECT_TRUE(std::is_sorted(shares.begin(), shares.end()));
    EXPECT_EQ(std::count(shares.begin(), shares.end(), 1), 1);
    EXPECT_EQ(stored("ChangerLog.xml"), server);
    EXPECT_EQ(stored("textures/0.5x/UI/a.png"), "picture");
    EXPECT_EQ(resources.packageVersion, 0);
    // Storage has no log yet, so the package's version counts as the local one.
    EXPECT_EQ(resources.localVersion, 161);
    EXPECT_EQ(resources.serverVersion, 170);

    EXPECT_TRUE(start(server).empty());  // the second start
    EXPECT_EQ(shares, std::vector<double>{1});
    EXPECT_EQ(resources.packageVersion, 161);

    files.write("storage:res/ChangerLog.xml", "<content><vers");  // damaged: as on the first start
    // With an unreadable log in storage the files count as not fetched, although they are there,
    // and all three are asked for again.
    EXPECT_EQ(start(server).size(), 3u);
}

TEST_F(UpdateTest, LostFilesComeBack) {
    // The versions agree, but files newer than the package must also exist in storage. older.xml
    // is from 150, which the package of 161 already covers.
    const std::string log = logText(170, list(150, {"older.xml"}) + list(168, {"lost.xml", "there.xml"}));
    files.write("storage:res/ChangerLog.xml", log);
    files.write("storage:res/there.xml", "x");
    EXPECT_THAT(start(log), ElementsAre("lost.xml"));
}

TEST_F(UpdateTest, ArchivesUnpackBesideThemselvesAndNowhereElse) {
    const std::string inner = zipOf({{"deep.txt", "deep"}});
    // Besides plain entries this has one that climbs three folders up and an archive inside the
    // archive, which is unpacked in its turn.
    const std::string outer =
        zipOf({{"a.png", "A"}, {"sub/b.xml", "B"}, {"../../../out.txt", "evil"}, {"in.zip", inner}});
    start(logText(162, list(162, {"textures/0.5x/UI/new.zip"})));
    answer(0, outer);
    EXPECT_TRUE(done());
    EXPECT_EQ(stored("textures/0.5x/UI/a.png"), "A");
    EXPECT_EQ(stored("textures/0.5x/UI/sub/b.xml"), "B");
    EXPECT_EQ(stored("textures/0.5x/UI/deep.txt"), "deep");
    // The empty file left in an archive's place records that it has been fetched, without keeping
    // its bytes twice.
    EXPECT_EQ(stored("textures/0.5x/UI/new.zip"), "");
    EXPECT_EQ(stored("textures/0.5x/UI/in.zip"), "");
    EXPECT_FALSE(std::filesystem::exists(folder.path / "storage/out.txt"));
    EXPECT_EQ(stored("out.txt"), "(none)");
}

TEST_F(UpdateTest, AfterAFailureItGoesOnByItself) {
    const std::string server = logText(163, list(162, {"a.xml", "b.zip"}) + list(163, {"c.xml"}));
    const std::string sorry = "updateWaits";  // there are no texts here
    start(server);
    answer(0, "<html>sign in</html>", 404);
    EXPECT_NE(resources.status(), sorry) << "the others go on";
    answer(2, "c");
    // The server's 200 is not enough: an archive that cannot be read counts as a failure.
    answer(1, "no archive");
    EXPECT_EQ(resources.status(), sorry);
    EXPECT_EQ(stored("a.xml"), "(none)");
    EXPECT_EQ(stored("ChangerLog.xml"), "(none)");

    // None of these is a log: one breaks off, one is well-formed but has no version, one is empty.
    // Taking the second for a log without lists would end the update with nothing fetched.
    for (const char* log : {"<html><body>Sign in", "<html><body/></html>", ""}) {
        nextTry(log);
        EXPECT_EQ(resources.status(), sorry);
    }
    // c.xml arrived in the first try and is kept, so it is not fetched again.
    EXPECT_THAT(nextTry(server), ElementsAre("a.xml", "b.zip"));
    // A request that stays silent is given up, or the update would wait for it for good.
    seconds(22);  // the server has accepted and says nothing
    EXPECT_EQ(resources.status(), sorry);

    nextTry(server);
    answer(0, "a");
    EXPECT_FALSE(done());
    answer(1, zipOf({{"x", "x"}}));
    EXPECT_TRUE(done());
    EXPECT_EQ(resources.status(), "");
}

TEST_F(UpdateTest, AfterTheAppWasClosedItGoesOnWhereItWas) {
    const std::string lists = list(162, {"a.bin", "b.zip"}) + list(163, {"c.xml", "d.xml"});
    start(logText(163, lists));
    answer(0, "old");
    answer(1, zipOf({{"c.xml", "old"}, {"e.xml", "old"}}));
    // What arrived before the restart is kept apart and not asked for again. That c.xml also lies
    // in the archive does not spare its own request, since the list of 163 is later than the
    // archive's.
    EXPECT_THAT(start(logText(163, lists)), ElementsAre("c.xml", "d.xml"));
    EXPECT_EQ(stored("a.bin"), "(none)") << "it is read with the others or not at all";
    const std::string newer = lists + list(164, {"a.bin", "b.zip"});
    // In the first round a.bin and b.zip belong to 164, so the copies fetched for 162 are dropped.
    // In the second the server goes back to 162, but those copies are gone and both must be
    // fetched once more.
    for (const std::string& now : {newer, lists})  // the server may take back what has replaced them
        EXPECT_THAT(start(logText(164, now)), ElementsAre("a.bin", "b.zip", "c.xml", "d.xml"));
    for (std::size_t i : {0, 2, 3}) answer(i, "new");
    answer(1, zipOf({{"e.xml", "new"}}));
    EXPECT_TRUE(done());
    EXPECT_EQ(stored("a.bin") + stored("c.xml") + stored("e.xml"), "newnewnew");
    EXPECT_FALSE(files.exists("storage:update"));
}

TEST_F(UpdateTest, NothingIsLeftOfWhatTheServerHasTakenBack) {
    const std::string lists = list(162, {"a.bin", "b.bin"});
    // a.bin is wanted in its version of 163 here. When the next log names it under 162 alone, the
    // copy that arrived is of the wrong version and must not be used.
    start(logText(163, lists + list(163, {"a.bin", "only.xml"})));
    answer(0, "mistake");
    answer(2, "mistake");
    EXPECT_THAT(start(logText(164, lists)), ElementsAre("a.bin", "b.bin"));
    for (std::size_t i : {0, 1}) answer(i, "right");
    EXPECT_TRUE(done());
    EXPECT_EQ(stored("a.bin") + stored("only.xml"), "right(none)");
}

TEST_F(UpdateTest, ANewerAppsFilesAreReadInPlaceOfHalfAnUpdate) {
    const std::string lists = list(162, {"a.bin", "b.bin", "d.zip"}) + list(171, {"c.bin"});
    start(logText(171, lists));
    answer(0, "old");
    files.write("storage:res/b.bin", "fetched by its screen");
    // a.bin has arrived and waits. b.bin lies among the files in use, but the local version is
    // still 161, so that copy does not count as the one of 162.
    EXPECT_THAT(start(logText(171, lists)), ElementsAre("b.bin", "d.zip", "c.bin"));
    EXPECT_EQ(stored("b.bin"), "fetched by its screen");

    for (const char* file : {"d.zip", "of an archive"}) files.write(std::string("storage:res/") + file, "old");
    // The package now covers all up to 170. Files in storage hide those of the package, so older
    // ones there have to go, or the new app would read them in place of its own.
    inPackage("ChangerLog.xml", logText(170, ""));  // earlier apps wrote there at once
    EXPECT_THAT(start(logText(171, lists)), ElementsAre("c.bin"));
    answer(0, "new");
    EXPECT_TRUE(done());
    EXPECT_EQ(stored("a.bin") + stored("b.bin") + stored("of an archive") + stored("c.bin"), "(none)(none)(none)new");
}

// Wherever the last step stops, at a full device or because the app is killed.
TEST_F(UpdateTest, OldAndNewFilesAreNeverReadTogether) {
    const std::string before = logText(161, "");
    files.write("storage:res/ChangerLog.xml", before);
    int version = 161;
    for (const char* stop : {"a.xml", "sub/b.zip", "sub/c.xml", "d.xml"}) {
        const std::string now = std::to_string(++version), place = std::string("storage:res/") + stop;
        const std::string server = logText(version, list(version, {"a.xml", "sub/b.zip", "d.xml"}));
        files.remove(place);
        // A folder with a file in it stands where a file has to go, which makes the write fail as
        // a full device would.
        files.write(place + "/in the way", "");
        start(server);
        for (std::size_t i : {0, 2}) answer(i, now);
        answer(1, zipOf({{"c.xml", now}}));
        EXPECT_EQ(resources.status(), "cantKeep") << stop;
        files.remove(place);
        // Once the files have begun to move, the update must be finished from what is on the
        // device, even if the server's log now names the old version. Stopping or turning back
        // would mix old files with new ones.
        EXPECT_THAT(start(before), ElementsAre()) << "the server takes it back too late";
        EXPECT_TRUE(done());
        EXPECT_EQ(stored("a.xml") + stored("sub/c.xml") + stored("d.xml"), now + now + now) << stop;
        // The log stored is the one that the files belong to, not the one just received.
        EXPECT_EQ(stored("ChangerLog.xml"), server);
    }
}

TEST_F(UpdateTest, ALostArchiveBringsNothingOlderThanWhatIsThere) {
    const std::string log = logText(164, list(162, {"old.zip"}) + list(164, {"new.zip"}));
    files.write("storage:res/ChangerLog.xml", log);
    // The empty file marks new.zip as fetched and a.xml as possibly its content, so the older
    // archive may add b.xml but not replace a.xml.
    files.write("storage:res/new.zip", "");
    files.write("storage:res/a.xml", "new");
    EXPECT_THAT(start(log), ElementsAre("old.zip"));
    answer(0, zipOf({{"a.xml", "old"}, {"b.xml", "old"}}));
    EXPECT_TRUE(done());
    EXPECT_EQ(stored("a.xml") + stored("b.xml"), "newold");
}

TEST_F(UpdateTest, LargeFilesOnAThinLineComeOneAfterTheOther) {
    // Four files are fetched at a time, so all of these are under way at once.
    const std::string server = logText(162, list(162, {"large", "huge", "small", "d"}));
    start(server);
    seconds(6);
    // 7000 bytes in 6 seconds is about 1200 a second: 500,000 would take some seven minutes,
    // 20,000 some 17 seconds. Of the two large files the second is stopped, so that the first gets
    // the line; the small one goes on.
    for (std::size_t i : {1, 2, 3}) http.requests[i]->onProgress(7000, i == 3 ? 20'000 : 500'000);
    EXPECT_TRUE(http.requests[1]->running() && http.requests[3]->running());
    EXPECT_FALSE(http.requests[2]->running());
    answer(2, "x");
    // Still the log and four files: huge is asked for again when the other three are done, not as
    // soon as a place is free.
    EXPECT_EQ(http.requests.size(), 5u);
    answer(3, "x");
    answer(0, "x");
    ASSERT_EQ(http.requests.size(), 6u);
    EXPECT_EQ(http.last().url(), Constants::ResUrl() + "/huge");
    http.last().onFailed("a gap");
    EXPECT_THAT(nextTry(server), ElementsAre("huge"));
    answer(0, "x");
    EXPECT_TRUE(done());
}

TEST_F(UpdateTest, AFullDeviceIsToldFromABadLine) {
    const std::string server = logText(162, list(162, {"a", "b", "c", "d", "e", "f"}));
    // Blocks the places where arriving files are kept before the move, here for the first four.
    for (const char* name : {"a", "b", "c", "d"})
        files.write(std::string("storage:update/162/") + name + "/in the way", "");
    start(server);
    for (std::size_t i = 0; i < 4; ++i) answer(i, "x");
    // Four failures to write and no success speak for a full device, so e and f are not even
    // requested.
    EXPECT_EQ(http.requests.size(), 5u) << "there would be no room for the others, either";
    EXPECT_EQ(resources.status(), "cantKeep");
    pause();
    // The status follows the latest cause: the line fails now, and the player need not make room
    // for that.
    http.last().onFailed("no line");
    EXPECT_EQ(resources.status(), "updateWaits");
}

TEST_F(UpdateTest, WhereNewFilesDoNotFitBesideOldOnesTheOldOnesGo) {
    const std::string server = logText(164, list(162, {"a", "lost.zip"}) + list(164, {"c", "d"}));
    const std::string archive = zipOf({{"e", "e"}, {"f", "f"}});
    // Two of these exceed mostBytes together. The first copy is thrown away with the old files,
    // and if it were still counted, the second would be refused.
    const std::string large(UpdateWriter::mostBytes / 2 + 1, 'c');  // it comes twice, and what has gone doesn't count
    files.write("storage:res/ChangerLog.xml", logText(162, list(162, {"a", "lost.zip"})));
    for (const char* name : {"a", "e"}) files.write(std::string("storage:res/") + name, name);
    files.write("storage:update/164/d/in the way", "");
    // a is in storage and unchanged, so it is not asked for; the archive's mark is missing, so the
    // archive is.
    EXPECT_THAT(start(server), ElementsAre("lost.zip", "c", "d"));
    answer(0, archive);
    answer(1, large);
    answer(2, "new");
    // The first failure and two more leave the old files alone. After the one that follows they
    // are given up to make room, and from then on a is wanted as well.
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(stored("a"), "a") << "the player may make room";
        EXPECT_THAT(nextTry(server), ElementsAre("d"));
        answer(0, "new");
    }
    EXPECT_EQ(stored("a"), "(none)");
    EXPECT_THAT(nextTry(server), ElementsAre("a", "lost.zip", "c", "d"));
    // d can be written now: the folder in its way went with the other kept files.
    for (std::size_t i : {0, 3}) answer(i, "new");
    answer(1, archive);
    answer(2, large);
    EXPECT_TRUE(done());
    EXPECT_TRUE(stored("c") == large);
    EXPECT_EQ(stored("a") + stored("d") + stored("e") + stored("f"), "newnewef");
}

TEST_F(UpdateTest, ALoneArchiveFindsRoomInPlaceOfOldFiles) {
    const std::string server = logText(163, list(162, {"a.zip"}) + list(163, {"a.zip"}));
    const std::string archive = zipOf({{"a", "new"}, {"b", "new"}});
    files.write("storage:res/ChangerLog.xml", logText(162, list(162, {"a.zip"})));
    for (const char* name : {"a.zip", "a", "b"}) files.write(std::string("storage:res/") + name, "old");
    // An archive is unpacked into a folder of its own, named after the version and a hash of its
    // path. Blocking b there makes the unpacking fail halfway.
    files.write("storage:update/163." + md5Hex("a.zip") + "/b/in the way", "");
    start(server);
    std::vector<int> pauses;
    for (int notice = 0; notice < 4; ++notice) {
        for (int gap = 0; gap < 5; ++gap) {
            // Gaps in the line come between the failures to write. They must not count towards the
            // tries after which old files go.
            http.last().onFailed("a gap");
            nextTry(server);
        }
        answer(0, archive);
        // As with single files, the old ones survive three failures for want of room and go at the
        // fourth.
        ASSERT_EQ(stored("a"), notice < 3 ? "old" : "(none)") << "the player may make room";
        pauses.push_back(pause());
        tell(server);
    }
    EXPECT_THAT(pauses, ElementsAre(4, 8, 24, 32)) << "not much longer than he has read it, whatever the line does";
    answer(0, archive);
    EXPECT_TRUE(done());
    EXPECT_EQ(stored("a") + stored("b"), "newnew");
}

// The app was closed before all had arrived, and then the server had something newer.
TEST_F(UpdateTest, WhatIsNoLongerWantedTakesNoRoom) {
    const std::string large(4000, 'x'), other = zipOf({{"z", "z"}});
    const std::string both = list(162, {"last", "a", "b"}), zips = list(162, {"last", "a.zip", "b.zip"});
    const struct {
        // before and after are the lists of the two logs; first and second are the answers for the
        // second and third file. The file called last stays unanswered, which keeps the update
        // from finishing.
        const char* what;
        std::string before, after, first, second;
    } cases[] = {
        {"changed", both, both + list(163, {"a"}), large, "b"},
        {"taken out", both, list(162, {"last", "b"}) + list(163, {"c"}), large, "b"},
        {"an archive", zips, zips + list(163, {"a.zip"}), zipOf({{"in.zip", zipOf({{"x", large}})}}), other},
        {"half an archive", zips, zips + list(163, {"a.zip"}), zipOf({{"x", large}, {"x/y", "no room"}}), other},
    };
    for (const auto& [what, before, after, first, second] : cases) {
        SCOPED_TRACE(what);
        files.remove("storage:update");
        start(logText(162, before));
        answer(1, first);
        answer(2, second);
        EXPECT_GT(used(), large.size());
        // Asked for are last and whatever is new in the later log.
        EXPECT_EQ(start(logText(163, after)).size(), 2u) << "the second has arrived";
        // The one byte is the content of the second answer; an unpacked archive's mark is empty
        // and adds nothing.
        EXPECT_EQ(used(), 1u) << "and is still there";
    }
}

TEST_F(UpdateTest, WhereTheAppWasClosedWhileOldFilesWentNoneIsLeft) {
    // With dropped.xml in storage the next start takes the removal of old files as begun and
    // completes it, both for those in use and for those kept for an update. Hence a.zip is asked
    // for although a copy lies there.
    for (const char* place : {"dropped.xml", "res/a", "update/162/a.zip"})
        files.write(std::string("storage:") + place, "old");
    EXPECT_THAT(start(logText(162, list(162, {"a.zip"}))), ElementsAre("a.zip"));
    EXPECT_EQ(stored("a"), "(none)");
    files.write("storage:res/a", "fetched by its screen");
    start(logText(161, ""));
    // The note has been used up by then, so a later start removes nothing more.
    EXPECT_EQ(stored("a"), "fetched by its screen");
}

TEST_F(UpdateTest, WhatIsTooLargeForTheDeviceHoldsUpNoneOfTheOthers) {
    const std::string server = logText(162, list(162, {"large", "b", "c", "d", "e", "f"}));
    files.write("storage:update/162/large/in the way", "");
    start(server);
    // b is written before large fails. That one success shows that there is room, so the update
    // goes on to e and f, unlike where all of the first four fail.
    for (std::size_t file : {1, 0}) answer(file, "x");
    ASSERT_EQ(http.requests.size(), 7u) << "all have been asked for";
    for (std::size_t file : {2, 3, 4, 5}) answer(file, "x");
    EXPECT_EQ(resources.status(), "cantKeep");
    std::vector<int> pauses;
    for (int i = 0; i < 5; ++i) {
        pauses.push_back(pause());
        EXPECT_THAT(tell(server), ElementsAre("large")) << "else it would be fetched again and again beside them";
        answer(0, "x");
    }
    // The pause doubles from 4 seconds but stops growing at 32, since room can be made at any
    // moment.
    EXPECT_THAT(pauses, ElementsAre(4, 8, 16, 32, 32)) << "the player is making room";
}

TEST_F(UpdateTest, WhatIsNoGoodIsFetchedLessAndLessOften) {
    const std::string server = logText(162, list(162, {"bad.zip", "good.xml"}));
    start(server);
    answer(0, "no archive");
    answer(1, "good");
    std::vector<int> pauses;
    for (int i = 0; i < 8; ++i) {
        pauses.push_back(pause());
        EXPECT_THAT(tell(server), ElementsAre("bad.zip"));
        answer(0, "no archive");
    }
    // Content that is no good will hardly be better a moment later, so here the pause goes on
    // doubling, up to 256 seconds.
    EXPECT_THAT(pauses, ElementsAre(4, 8, 16, 32, 64, 128, 256, 256));

    pause();
    http.last().onFailed("no line");  // which may be back at any time
    // A failing line takes the pause back to at most 32 seconds, even after many bad archives.
    EXPECT_EQ(pause(), 32);
    tell(server);
    http.last().onFailed("a gap");
    EXPECT_EQ(pause(), 32);
}

TEST_F(UpdateTest, AnUpdateThatHasBeenReplacedWritesNothingMore) {
    start(logText(162, list(162, {"a.xml"})));
    // Calls onDone() directly, as answer() would pass a frame and let the file be written. This
    // way the old update still has a write pending when the next one replaces it.
    http.requests[1]->onDone(200, "old");
    start(logText(163, list(163, {"a.xml"})));
    answer(0, "new");
    EXPECT_EQ(stored("a.xml"), "new");
    EXPECT_EQ(shares, (std::vector<double>{1}));
}

TEST_F(UpdateTest, TheLaterVersionWinsWhateverArrivesFirst) {
    start(logText(164, list(162, {"old.zip", "b.xml"}) + list(163, {"a.xml"}) + list(164, {"new.zip"})));
    // The answers come in reverse. new.zip of 164 beats b.xml and old.zip of 162, and a.xml of 163
    // beats the one in old.zip; d.xml has no newer rival and stays old.
    answer(3, zipOf({{"b.xml", "new"}, {"c.xml", "new"}}));
    answer(2, "new");
    answer(1, "old");
    answer(0, zipOf({{"a.xml", "old"}, {"c.xml", "old"}, {"d.xml", "old"}}));
    EXPECT_TRUE(done());
    EXPECT_EQ(stored("a.xml") + stored("b.xml") + stored("c.xml") + stored("d.xml"), "newnewnewold");
}

TEST_F(UpdateTest, ItTakesABoundedShareOfLinesAndDisk) {
    // A half-written file from an earlier run is of no use to anyone and is cleared away at the
    // start.
    files.write("storage:res/sub/a.png.77.part~", "of a run that was killed");
    EXPECT_EQ(start(logText(162, list(162, {"a", "b", "c", "d", "e", "bomb.zip"}))).size(), 4u);
    EXPECT_EQ(stored("sub/a.png.77.part~"), "(none)");
    answer(0, "a");
    // Each answer frees a place for the next file: the log, the first four and e. The answer after
    // it brings bomb.zip, which is file 5.
    EXPECT_EQ(http.requests.size(), 6u);
    answer(1, "b");

    const std::string inner = zipOf({{"zeros", std::string(UpdateWriter::mostBytes / 8, '\0')}});
    std::vector<std::pair<std::string, std::string>> many;
    // Nine inner archives of mostBytes / 8 each make 9 / 8 of the limit. Each alone stays below
    // it, so the sum has to run across nested archives, and over unpacked bytes, as zeros pack to
    // almost nothing.
    for (char name = 'a'; name < 'j'; ++name) many.emplace_back(name + std::string("0/in.zip"), inner);
    answer(5, zipOf(many));
    for (std::size_t other : {2, 3, 4}) answer(other, "x");
    EXPECT_EQ(resources.status(), "updateWaits");
    EXPECT_EQ(stored("a0/zeros"), "(none)");
}

TEST_F(UpdateTest, AnAppThatIsTooOldGoesNoFurther) {
    system.makerText = "Android";
    start(logText(170, list(170, {"lan.xml"}), "99.0"));
    // The log alone was requested. No share is reported, so nobody takes the update for finished.
    EXPECT_EQ(http.requests.size(), 1u);
    EXPECT_TRUE(shares.empty());
    start(logText(170, list(170, {"lan.xml"}), "1.0"));
    EXPECT_EQ(http.requests.size(), 2u);

    // Required version, own version, and whether the app is too old. 1.0.5 counts as newer than
    // 1.1.0, because the numbers are compared place by place and 5 exceeds 0 in the third. A place
    // that the required version lacks is not looked at.
    const std::tuple<const char*, const char*, bool> versions[] = {{"1.0.5", "1.0.4", true},
                                                                   {"1.0.5", "1.0.5", false},
                                                                   {"1.0.5", "1.1.0", true},
                                                                   {"1.2", "1", true},
                                                                   {"1", "1.9", false}};
    for (auto [required, own, newer] : versions) EXPECT_EQ(needsNewerApp(required, own), newer) << required << own;
}

TEST_F(UpdateTest, StorageComesBeforeThePackageBeforeTheServer) {
    inPackage("asset/a.info", "");
    inPackage("asset/sub/b.info", "");
    inPackage("asset/other/c.info", "");
    EXPECT_EQ(resources.getResFile("asset/a.info"), "package:res/asset/a.info");
    files.write("storage:res/asset/a.info", "");
    files.write("storage:res/asset/sub/d.info", "");
    EXPECT_EQ(resources.getResFile("asset/a.info"), "storage:res/asset/a.info");
    EXPECT_EQ(resources.getResFile("none.xml"), Constants::ResUrl() + "/none.xml");
    // Lists the direct entries, storage first, and a name found there hides the same name in the
    // package. That goes for folders as a whole: sub comes from storage, so the package's b.info
    // is not reached through this list.
    EXPECT_THAT(resources.getAllResByDir({"asset"}),
                ElementsAre("storage:res/asset/a.info", "storage:res/asset/sub", "package:res/asset/other"));
}

TEST_F(UpdateTest, VersionOfTheRunAndNetwork) {
    system.makerText = "iOS";
    resources.packageVersion = 3;
    resources.localVersion = 7;
    resources.serverVersion = 9;
    const std::string version = Application::instance().version();
    EXPECT_EQ(version, "ios-0.5-3.7.9-" + NativeApp::instance().version());
    resources.serverVersion = 10;
    // The text is put together at the first call and then stays the same for the run, so a server
    // version that arrives later does not change it.
    EXPECT_EQ(Application::instance().version(), version);

    EXPECT_EQ(Application::getNetworkName(), "inactive");
    // The first active interface decides: the inactive WIFI is passed over, and the active one
    // comes too late.
    system.interfaces = {{false, "WIFI", ""}, {true, "rmnet0", ""}, {true, "WIFI", ""}};
    EXPECT_EQ(Application::getNetworkName(), "mobile");
}

}  // namespace
}  // namespace solvane
