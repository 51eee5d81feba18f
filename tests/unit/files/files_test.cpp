/*
 * Runs the file layer against a real folder on disk, through places such as storage:res/lan.xml
 * that name a root and a path below it. WithFiles gives each test a new folder and client, so
 * nothing carries over from one test to the next. The tests go from plain reading, writing and
 * moving to paths that try to leave their root, a writer killed in the middle of its work, reads
 * whose results wait for a frame, and the key-value stores kept in the same folder.
 */
#include "platform/files/files.h"

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>

#include "platform/files/store.h"
#include "platform/files/workers.h"
#include "platform/files/zip.h"
#include "platform/loop.h"
#include "unit/files/temporary.h"

namespace solvane {
namespace {

using Places = std::vector<std::string>;

TEST_F(WithFiles, WritesReadsAndLists) {
    EXPECT_TRUE(files.write("storage:res/audio/sound 14.ogg", "abc"));
    // The length of 3 keeps the zero byte, which a plain literal would end at. The next write
    // replaces these bytes with none, so an emptied file must read as "" and not as nullopt.
    EXPECT_TRUE(files.write("storage:res/lan.xml", std::string("a\0b", 3)));
    EXPECT_TRUE(files.write("storage:res/lan.xml", ""));
    // A list holds only the direct children: the sound appears through its folder. The extra
    // parentheses keep the macro from splitting the braces at the comma.
    EXPECT_EQ(files.list("storage:res"), (Places{"storage:res/audio", "storage:res/lan.xml"}));
    EXPECT_EQ(files.list("storage:"), Places{"storage:res"});
    EXPECT_EQ(files.list("storage:none"), Places{});
    EXPECT_EQ(files.read("storage:res/audio/sound 14.ogg"), "abc");
    EXPECT_EQ(files.read("storage:res/lan.xml"), "");
    EXPECT_EQ(files.read("storage:res"), std::nullopt);
    EXPECT_EQ(files.read("package:res/lan.xml"), std::nullopt);
    EXPECT_TRUE(files.isFolder("storage:res/audio") && !files.isFolder("storage:res/lan.xml"));
    EXPECT_FALSE(files.write("package:res/lan.xml", "x"));
    EXPECT_FALSE(files.write("storage:res", "x"));  // a folder is in the way
    EXPECT_EQ(files.list("storage:").size(), 1u);   // and nothing half is left
}

TEST_F(WithFiles, MovesAndRemovesFilesAndFolders) {
    for (const char* place : {"storage:new/a", "storage:new/sub/b", "storage:old/in the way/c"})
        files.write(place, "new");
    for (const char* place : {"storage:old/a", "storage:old/d"}) files.write(place, "old");
    // Moving onto an existing folder merges the two: a is overwritten, sub arrives, while d and
    // "in the way" stay.
    EXPECT_TRUE(files.move("storage:new", "storage:old"));
    EXPECT_EQ(files.list("storage:old"),
              (Places{"storage:old/a", "storage:old/d", "storage:old/in the way", "storage:old/sub"}));
    EXPECT_EQ(files.read("storage:old/a"), "new");
    EXPECT_EQ(files.read("storage:new/a"), std::nullopt);
    // Each target is refused for its own reason: a folder stands there, the package takes no
    // writes, the path climbs out. The source must survive each refusal.
    for (const char* to : {"storage:old/in the way", "package:a", "storage:../a"}) {
        EXPECT_FALSE(files.move("storage:old/a", to)) << to;
        EXPECT_EQ(files.read("storage:old/a"), "new");
    }
    EXPECT_FALSE(files.move("storage:none", "storage:old/a"));
    EXPECT_TRUE(files.remove("storage:old/a") && files.remove("storage:old"));
    EXPECT_FALSE(files.remove("storage:old") || files.remove("package:") || files.exists("storage:old"));
}

TEST_F(WithFiles, TheUsersFolderIsTheSameBeforeThereIsRoomForIt) {
    const char* usual = std::getenv("XDG_DATA_HOME");
    // The value is copied because setenv may overwrite the memory that getenv pointed to.
    // Afterwards the pointer only tells whether the variable was set.
    const std::string before = usual ? usual : "", data = folder.path / "data";
    setenv("XDG_DATA_HOME", data.c_str(), 1);
    // A plain file where the folder should be keeps it from being created. The path reported now
    // must still equal the one reported once the file is gone.
    std::ofstream(data) << "in the way";
    const std::string early = FileRoots::ofSystem().storage;
    std::filesystem::remove(data);
    EXPECT_EQ(early, FileRoots::ofSystem().storage);
    setenv("XDG_DATA_HOME", "", 1);
    EXPECT_TRUE(FileRoots::ofSystem().storage.starts_with(std::getenv("HOME")));
    // The environment belongs to the whole process, so later tests need it back, with unset kept
    // apart from empty.
    usual ? setenv("XDG_DATA_HOME", before.c_str(), 1) : unsetenv("XDG_DATA_HOME");
}

TEST_F(WithFiles, PathsFromOutsideStayInside) {
    // This file lies outside the storage root, so a climb that slipped through would find
    // something to read.
    std::ofstream(folder.path / "secret") << "x";
    for (const char* path :
         {"../secret", "/etc/passwd", "C:\\x", "a/../../x", "a\\..\\..\\secret", "..", "http://x/y", "a\nb", ""}) {
        // join refuses a climb even where the result would stay in the root: from storage:res,
        // ../secret would be storage:secret.
        EXPECT_EQ(Files::join("storage:res", path), std::nullopt) << path;
        EXPECT_EQ(files.read("storage:" + std::string(path)), std::nullopt) << path;
        EXPECT_FALSE(files.write("storage:" + std::string(path), "x")) << path;
    }
    // Backslashes become slashes and a lone dot drops out, but the two dots in a..b.png are part
    // of a name and stay.
    EXPECT_EQ(Files::join("storage:res", "textures\\UI/./a..b.png"), "storage:res/textures/UI/a..b.png");
    EXPECT_EQ(Files::join("http://host/res", "audio/sound 14%.ogg"), "http://host/res/audio/sound%2014%25.ogg");
}

TEST(Places, Names) {
    // The rows cover dots and slashes that mislead: 0.5x is a folder and gives no extension, and
    // the query ?v=1.2#a/b must go before the last slash and dot are looked for.
    struct {
        const char *place, *name, *extension;
    } cases[] = {
        {"package:res/textures/0.5x/UI/UI_1.PNG", "UI_1", "png"},
        {"http://host/res/audio/sound%2014%25.ogg?v=1.2#a/b", "sound 14%", "ogg"},
        {"storage:lan.xml", "lan", "xml"},
        {"storage:res/蚂蚁.v2.info", "蚂蚁.v2", "info"},
        {"storage:res/0.5x/plain", "plain", ""},
    };
    for (auto& c : cases) {
        EXPECT_EQ(assetName(c.place), c.name);
        EXPECT_EQ(extensionOf(c.place), c.extension);
    }
}

TEST_F(WithFiles, AKilledWriterLeavesTheOldOrTheNewContent) {
    // The contents differ in both letter and length, so a cut or mixed file equals neither.
    std::string contents[] = {std::string(3000000, 'a'), std::string(2000000, 'b')};
    files.write("storage:big", contents[0]);
    for (int round = 0; round < 8; ++round) {
        pid_t writer = fork();
        if (writer == 0) {
            // The child never leaves this loop, so it cannot run on into the rest of the tests;
            // only the kill ends it.
            for (int i = 0;; ++i) files.write("storage:big", contents[i % 2]);
        }
        // The wait grows from 3 to 31 milliseconds over the eight rounds, so that the kill falls
        // at different points of a write.
        std::this_thread::sleep_for(std::chrono::milliseconds(3 + 4 * round));
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        std::string now = files.read("storage:big").value_or("");
        EXPECT_TRUE(now == contents[0] || now == contents[1]) << now.size();
        // The killed writer had no chance to tidy up, yet no unfinished file may show in the list.
        EXPECT_EQ(files.list("storage:"), Places{"storage:big"});
    }
}

TEST_F(WithFiles, BackgroundReadsArriveAsEvents) {
    files.write("storage:a", "1");
    Owner owner, gone;
    Places heard;
    files.readLater("storage:a", {&owner, [&](const std::optional<std::string>& bytes) { heard.push_back(*bytes); }});
    files.readLater("storage:b", {&owner, [&](const std::optional<std::string>& bytes) {
                                      heard.push_back(bytes ? "bytes" : "none");
                                  }});
    files.readLater("storage:a", {&gone, [&] { heard.push_back("ghost"); }});
    // The reads are done here, but their results are handed over only by the pass below. Disposing
    // of an owner in between must therefore still silence its callback.
    Workers::instance().finish();
    EXPECT_TRUE(heard.empty());
    gone.dispose();
    FrameLoop::instance().pass();
    // The two reads may finish in either order.
    std::sort(heard.begin(), heard.end());
    EXPECT_EQ(heard, (Places{"1", "none"}));
}

TEST_F(WithFiles, StoresSurviveARestart) {
    {
        KeyValueStore& store = KeyValueStore::open("Solvane/LocalData");
        EXPECT_EQ(store.text("skill"), std::nullopt);
        store.set("skill", "1|3|10");
        store.set("empty", "");
        store.set("method", 5);
        store.set("gone", "x");
        store.remove("gone");
        EXPECT_EQ(&KeyValueStore::open("Solvane/LocalData"), &store);
    }
    // A second client plays the restarted program: its store has to come from disk. The first
    // client is still alive and nothing asked it to save, so each set must have written at once.
    Client next;
    Client::Scope there(next);
    next.use<Files>(std::make_unique<Files>(folder.roots()));
    KeyValueStore& store = KeyValueStore::open("Solvane/LocalData");
    EXPECT_EQ(store.text("skill"), "1|3|10");
    EXPECT_EQ(store.text("empty"), "");
    EXPECT_EQ(store.number("method"), 5);
    EXPECT_EQ(store.text("method"), "5");
    // Text that only begins with a number, as 1|3|10 does, is no number.
    EXPECT_EQ(store.number("skill"), std::nullopt);
    EXPECT_EQ(store.text("gone"), std::nullopt);
    EXPECT_EQ(KeyValueStore::open("Solvane/LoginData").text("skill"), std::nullopt);
}

TEST_F(WithFiles, AStoreThatCannotBeReadOrWrittenStillHolds) {
    files.write("storage:store/A.json", "{half");
    KeyValueStore& damaged = KeyValueStore::open("A");
    damaged.set("a", "1");
    EXPECT_EQ(files.read("storage:store/A.json"), "{\"a\":\"1\"}");
    // The file below it turns B.json into a folder, so the store cannot save and must keep its
    // values in memory.
    files.write("storage:store/B.json/in the way", "");
    KeyValueStore& refused = KeyValueStore::open("B");
    refused.set("a", "1");
    EXPECT_EQ(refused.text("a"), "1");
}

}  // namespace
}  // namespace solvane
