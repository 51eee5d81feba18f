// Small services: settings and addresses, texts, clock, chance, filters, time.
#include <gtest/gtest.h>

#include <fstream>

#include "game/shell/constants.h"
#include "game/shell/eventcenter.h"
#include "game/shell/lang.h"
#include "game/shell/mathhelper.h"
#include "game/shell/randomnum.h"
#include "game/shell/settings.h"
#include "game/shell/systime.h"
#include "game/shell/textfilters.h"
#include "game/shell/timepiece.h"
#include "platform/base/numbers.h"
#include "platform/base/pattern.h"
#include "platform/base/text.h"
#include "platform/base/xml.h"
#include "platform/loop.h"
#include "platform/native/app.h"
#include "unit/files/temporary.h"

namespace solvane {
namespace {

// The base class sets up the client first, so the members below can replace its services in their
// initializers. Tests change settings through the reference, and the code under test sees the
// change at its next call.
struct ShellTest : WithFiles {
    ManualTime& time = client.use<TimeSource>(std::make_unique<ManualTime>());
    ScriptedSystem& system = client.use<NativeSystem>(std::make_unique<ScriptedSystem>());
    Settings& settings = Settings::instance();
};

TEST_F(ShellTest, AddressesFollowEditionAndServers) {
    settings.web = "http://games.test/";
    // The last three are relative to the root address. An empty products means that
    // PaymentInfoUrl() returns an empty string, not the bare root.
    struct Case {
        int edition;
        bool local;
        int sid, channel;
        const char *resources, *gateway, *products;
    };
    const Case cases[] = {
        {1, false, 138, 3, "publish/zh/", "api/flashapi.php", ""},
        {2, false, 110, 3, "publish/facebookvn/", "api/flashapi.php", ""},
        {3, false, 111, 4, "publish/facebookid/", "api/flashapi.php", "mobile/get_products.php?sid=111"},
        {3, true, 111, 4, "version/facebookid/", "api/flashapi.php?clearsession=1&sid=111",
         "mobile/get_products.php?sid=111"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.resources);
        settings.edition = c.edition;
        settings.local = c.local;
        const std::string root = "http://games.test/solvanemobile/";
        EXPECT_EQ(Constants::sid(), c.sid);
        EXPECT_EQ(Constants::getChannelId(), c.channel);
        EXPECT_EQ(Constants::ResUrl(), root + c.resources);
        // MapUrl() ends without a slash, unlike ResUrl(), so callers add one before the file name.
        EXPECT_EQ(Constants::MapUrl(), root + c.resources + "MAP_SMALL");
        EXPECT_EQ(Constants::WebGateway(), root + c.gateway);
        EXPECT_EQ(Constants::PaymentInfoUrl(), *c.products ? root + c.products : "");
    }
    // An edition without a folder throws instead of falling back to the folder of another one.
    settings.edition = 4;
    EXPECT_THROW(Constants::folder(), std::out_of_range);
}

// Builds its own client, because the package's file must be on disk before Settings::makeDefault()
// reads it. The environment wins over the file, and a web address without a final slash gets one.
TEST(Settings, FileThenEnvironment) {
    TemporaryFolder folder;
    Client client;
    Client::Scope here(client);
    std::filesystem::create_directories(folder.path / "package");
    std::ofstream(folder.path / "package/settings.json")
        << R"({"edition": 2, "web": "http://a.test", "umengKey": "k"})";
    client.use<Files>(std::make_unique<Files>(folder.roots()));
    setenv("SOLVANE_WEB", "http://b.test:81", 1);
    const auto settings = Settings::makeDefault();
    // The environment belongs to the whole process, so it is put back at once, before a failing
    // check or a later test can meet it.
    unsetenv("SOLVANE_WEB");
    EXPECT_EQ(settings->edition, 2);
    EXPECT_EQ(settings->web, "http://b.test:81/");
    EXPECT_EQ(settings->text("umengKey"), "k");

    setenv("SOLVANE_EDITION", "4", 1);
    // 4 is no known edition and comes back as 3, not as the 2 that the file names.
    EXPECT_EQ(Settings::makeDefault()->edition, 3);
    unsetenv("SOLVANE_EDITION");
}

TEST_F(ShellTest, TextsTakeValuesAndKeepListsApart) {
    // In this raw string \n is a backslash and an n. Reading the XML turns the pair into a line
    // break, for a value attribute and for an element's text alike.
    LangManager::getLang().resolveXML(*XmlDocument::parse(
        R"(<any><config id="a" value="parma1 dari parma2, parma1\nlagi"/><config id="b">Satu|Dua\n2</config>
           <config id="a2" value="lama"/><config id="a2" value="baru"/></any>)"));
    EXPECT_EQ(LangManager::t("a"), "parma1 dari parma2, parma1\nlagi");
    // The backslash in an inserted value stays as it is: line breaks are resolved when the texts
    // are read, not when values go in.
    EXPECT_EQ(LangManager::t("a", {500, "x\\n"}), "500 dari x\\n, 500\nlagi");
    // All places are filled in one pass. Replacing one after the other would turn the parma2 just
    // inserted into parma1 and give "parma1 dari parma1".
    EXPECT_EQ(LangManager::t("a", {"parma2", "parma1"}), "parma2 dari parma1, parma2\nlagi");
    EXPECT_EQ(LangManager::replace("a", 2.5), "2.5 dari parma2, 2.5\nlagi");
    EXPECT_EQ(LangManager::ta("b"), (std::vector<std::string>{"Satu", "Dua\n2"}));
    // Of two entries with the same id the later one counts.
    EXPECT_EQ(LangManager::t("a2"), "baru");
    // An unknown id is returned as the text itself, so a gap shows up on screen; as a list it
    // still has one element.
    EXPECT_EQ(LangManager::t("none"), "none");
    EXPECT_EQ(LangManager::ta("none").size(), 1u);
}

TEST_F(ShellTest, TextsSurviveADamagedFile) {
    files.write("storage:res/lan.xml", "<c><config id='a' value='A'/></c>");
    EXPECT_TRUE(LangManager::getLang().init());
    files.write("storage:res/lan.xml", "<c><config id=");
    // A file that cannot be parsed makes init() return false and leaves the texts of the last good
    // one in place.
    EXPECT_FALSE(LangManager::getLang().init());
    EXPECT_EQ(LangManager::t("a"), "A");
}

TEST_F(ShellTest, AnOlderFileInStorageHidesNoNewTexts) {
    std::filesystem::create_directories(folder.path / "package/res");
    std::ofstream(folder.path / "package/res/lan.xml") << "<c><config id='a' value='A'/><config id='b' value='B'/></c>";
    files.write("storage:res/lan.xml", "<c><config id='a' value='edited'/></c>");
    // Both files are read, and storage replaces the package entry by entry: a is the edited text,
    // b still comes from the package.
    EXPECT_TRUE(LangManager::getLang().init());
    EXPECT_EQ(LangManager::t("a") + LangManager::t("b"), "editedB");
}

// ---- the clock

struct Ticker : Owner {
    int frames = 0, timers = 0, delays = 0;
    void frame() { ++frames; }
    void timer() { ++timers; }
    void delay() {
        ++delays;
        // The clock takes a delayed call off its list before it makes the call, so a callback may
        // register itself anew from within.
        EXPECT_FALSE(Timepiece::instance().hasFunction(this, &Ticker::delay, Timepiece::DELAY));
    }
};

TEST_F(ShellTest, ClockCatchesUpAfterAPause) {
    FrameLoop& loop = FrameLoop::instance();
    // A first pass before anything is registered gives the loop its starting time.
    loop.pass();
    Ticker ticker;
    Timepiece& clock = Timepiece::instance();
    clock.addFun(&ticker, &Ticker::frame);
    clock.addTimerFun(1000, &ticker, &Ticker::timer);
    clock.addDelayCall(2000, &ticker, &Ticker::delay);
    auto go = [&](double seconds) {
        time.now += seconds;
        loop.pass();
    };
    for (int i = 0; i < 30; ++i) go(frameSeconds);
    EXPECT_EQ(ticker.frames, 30);
    EXPECT_EQ(ticker.timers, 1);
    go(3);  // one frame for the whole gap
    // The gap of 3 seconds is made up for in 100 steps of 0.03 seconds, and functions of the frame
    // kind run in each: 30 + 100. A timer that fell due several times in the gap runs once.
    EXPECT_EQ(ticker.frames, 130);
    EXPECT_EQ(ticker.timers, 2);
    EXPECT_EQ(ticker.delays, 1);
    go(frameSeconds);
    go(frameSeconds);
    go(frameSeconds);
    EXPECT_EQ(ticker.timers, 2);  // what was missed is not made up for
    EXPECT_EQ(ticker.delays, 1);

    // removeFun() without a kind looks among frame functions, so a timer with the same owner and
    // method is untouched.
    clock.removeFun(&ticker, &Ticker::timer);  // of another kind: stays
    EXPECT_TRUE(clock.hasFunction(&ticker, &Ticker::timer, Timepiece::TIMER));
    clock.removeFun(&ticker, &Ticker::frame);
    go(frameSeconds);
    // 130 and the three frames before the removal; the frame after it adds nothing.
    EXPECT_EQ(ticker.frames, 133);
}

TEST_F(ShellTest, ClockForgetsWhoIsGoneAndWhoLeaves) {
    FrameLoop& loop = FrameLoop::instance();
    loop.pass();
    Timepiece& clock = Timepiece::instance();
    int calls = 0;
    Ticker stays;
    auto gone = std::make_unique<Ticker>();
    // The owner is destroyed before the call falls due, so this 100 must never be added; it also
    // keeps the clock from calling into a dead object.
    clock.addDelayCall(10, gone.get(), [&] { calls += 100; });
    // A lambda cannot be compared, so a name stands in for it, and CallbackId::of() builds the
    // same id again from owner and name. The function removes itself in the first of six steps and
    // must not run in the other five.
    const CallbackId id = clock.addFun(&stays, "once", [&] {
        ++calls;
        clock.removeFun(CallbackId::of(&stays, "once"));
    });
    // A delay of 0 registered from inside a delayed call still falls due in a later step of the
    // same pass, which adds the 10.
    clock.addDelayCall(0, &stays, [&] { clock.addDelayCall(0, &stays, [&] { calls += 10; }); });
    gone.reset();
    time.now += 0.2;  // six steps at once
    loop.pass();
    EXPECT_EQ(calls, 1 + 10);
    EXPECT_FALSE(clock.hasFunction(id));
}

// ---- chance and geometry

TEST_F(ShellTest, AllClientsPickTheSameSpawnPoints) {
    // Seeds the generator and then draws in order. Each draw moves the state on, so clients agree
    // as long as they share the seed and draw equally often in the same order.
    auto draw = [](int seed, std::vector<std::pair<int, int>> ranges) {
        RandomNum::setNext(seed);
        std::vector<int> drawn;
        for (auto [min, max] : ranges) drawn.push_back(RandomNum::myrand(min, max));
        return drawn;
    };
    // These numbers are fixed: a change to the generator's arithmetic would make clients with the
    // same seed place players differently.
    EXPECT_EQ(draw(1, std::vector(12, std::pair(0, 99))),
              (std::vector{38, 87, 16, 85, 44, 83, 77, 30, 45, 45, 61, 56}));
    EXPECT_EQ(draw(4, {{0, 3}, {0, 3}, {4, 7}, {4, 7}}), (std::vector{1, 3, 7, 5}));
}

TEST(MathHelper, HitsAndAim) {
    const Rect box{100, 100, 41.7, 20};  // around its centre; half sizes 20 and 10
    // Touching counts as a hit: the centres are 30 apart, which is 20 + 10. Half of 41.7 is cut to
    // 20; with 20.85 the next check, at 30.5, would hit as well.
    EXPECT_TRUE(MathHelper::check_circleAndRectangle({130, 100}, 10, box));
    EXPECT_FALSE(MathHelper::check_circleAndRectangle({130.5, 100}, 10, box));
    // From the corner at (120, 110) the circle's centre is 3 and 4 away, a distance of exactly 5.
    // One further to the right makes it 5.66, a miss, though the circle still overlaps the box's
    // bounds on each axis.
    EXPECT_TRUE(MathHelper::check_circleAndRectangle({123, 114}, 5, box));  // its corner lies on the circle
    EXPECT_FALSE(MathHelper::check_circleAndRectangle({124, 114}, 5, box));
    EXPECT_TRUE(MathHelper::check_circleAndPoint({0, 0}, 5, {3, -4}));
    EXPECT_NEAR(MathHelper::getVelocity(100, 0, 45), 10.954, 1e-3);
    EXPECT_NEAR(MathHelper::getVelocity(-100, 0, 135), 10.954, 1e-3);
    // At this angle no speed reaches the target, and the result is not finite, so a caller has to
    // test it before use.
    EXPECT_FALSE(std::isfinite(MathHelper::getVelocity(100, 200, 45)));
}

TEST_F(ShellTest, RandomRangesHaveBothEnds) {
    struct Scripted : solvane::Random {
        double next() override { return value; }
        double value = 0;
    };
    Scripted& random = client.use<solvane::Random>(std::make_unique<Scripted>());
    // The bounds may come in either order; with a draw of 0 the smaller one is returned.
    EXPECT_EQ(MathHelper::randomWithinRange(5, 1), 1);
    random.value = 0.999;
    // Whole numbers include the upper end: 1 + floor(0.999 * 5) = 5. Fractions stay below it: 0.9
    // + 0.999 * 0.1 = 0.9999.
    EXPECT_EQ(MathHelper::randomWithinRange(1, 5), 5);
    EXPECT_LT(MathHelper::randomNumberWithinRange(0.9, 1), 1);
    // The draw is still 0.999, so the picks come from the far end of the word lists and must stay
    // inside them.
    EXPECT_EQ(Constants::makeName(0), "幕融融");
    EXPECT_EQ(Constants::makeName(1), "姚妃妃");
}

// ---- texts that players write

TEST(Filters, BannedWordsInGroupsOfTen) {
    std::string list;
    for (int i = 0; i < 9; ++i) list += "word" + std::to_string(i) + "x\r\n";
    // The empty line must not become an entry, since an empty pattern would match everywhere.
    // Blanks inside an entry are ignored, so this one matches BadAss.
    list += "\r\n  bad  ass \r\nbad\r\nb[a4]nk\r\n坏蛋\r\n";  // the tenth and the next group
    const DirtyWordFilter filter(list);
    // Each match becomes one star, whatever its length. The longer entry stands in the earlier
    // group and is applied before plain bad, which would otherwise leave "*Ass".
    EXPECT_EQ(filter.runFilter("BadAss, bad b4nk!"), "*, * *!");
    EXPECT_EQ(filter.runFilter("你坏蛋WORD3X"), "你**");
    EXPECT_EQ(filter.runFilter("fine"), "fine");
    // A long run of a letter that begins several entries must come through whole.
    EXPECT_EQ(filter.runFilter(std::string(10000, 'b')).size(), 10000u);
}

// Each row of the list names harmless words and sentences that its language must leave alone.
TEST(Filters, BannedWordsOfAnEditionLeaveOtherWordsAlone) {
    auto read = [](const std::string& file) {
        std::ifstream in(file);
        return std::string(std::istreambuf_iterator<char>(in), {});
    };
    const std::vector<std::string> rows = split(read(SOLVANE_SOURCE "/res/text/banned.tsv"), "\n");
    for (const auto& [edition, language, harmless, insult] :
         {std::tuple{"1", "zh", "一起去爬塔吗？", "蠢货!"},
          {"2", "vi", "Chúng mình đi đấu nhé, tai nghe đâu?", "Thằng chó!"},
          {"3", "id", "Ayo main bareng, monyet lucu!", "Dasar anjing!"}}) {
        SCOPED_TRACE(language);
        // The filter reads the list of the built package, while the rows come from its source; the
        // packages must have been built before this test runs.
        const DirtyWordFilter filter(read(std::string(SOLVANE_BUILD "/package/") + edition + "/native/banned.txt"));
        EXPECT_EQ(filter.runFilter(insult), "*!");
        EXPECT_EQ(filter.runFilter("Bullshit!"), "*!");
        EXPECT_EQ(filter.runFilter(harmless), harmless);
        for (const std::string& row : rows) {
            const std::vector<std::string> cells = split(row, "\t");
            // A row holds its language, a pattern and, if there are any, harmless texts separated
            // by commas. Rows marked all apply to each language.
            if (cells[0] != language && cells[0] != "all") continue;
            EXPECT_TRUE(Pattern(cells[1]).valid()) << row;  // a bad one would silence its whole group
            if (cells.size() < 3) continue;
            for (const std::string& text : split(cells[2], ", ")) EXPECT_EQ(filter.runFilter(text), text);
        }
    }
}

TEST(Filters, PunctuationAndBlanks) {
    // The count is not the length in UTF-8, where this character takes 3 bytes.
    EXPECT_EQ(RegExpFilter::filter("蚁").bytes, 5);
    // filter() refuses a text with a blank by returning an empty one; expectSpace() lets the blank
    // pass but still refuses each of the marks below.
    EXPECT_EQ(RegExpFilter::filter("a b").text, "");
    EXPECT_EQ(RegExpFilter::expectSpace("a b").text, "a b");
    for (char c : std::string(";:'\"{}[]\\|,./<>?")) {
        EXPECT_EQ(RegExpFilter::expectSpace(std::string("a") + c).bytes, 0) << c;
    }
    const std::pair<const char*, const char*> lines[] = {
        {"  abc  ", "abc  "}, {" | x", "x"}, {"a\n\n  b", "ab"}, {"x\n  y  \n", "x\ny  "}, {"   ", ""}};
    for (auto [text, trimmed] : lines) EXPECT_EQ(StringUtil::trim(text), trimmed) << text;
    EXPECT_EQ(Trim::trim("  a b\n "), "a b");
    // The first b counts, and its value ends at the next equals sign.
    EXPECT_EQ(StringUtil::getQueryStringVar("a=1&b=2=3&b=4", "b"), "2");
    EXPECT_EQ(StringUtil::getQueryStringVar("", "b"), "");
}

TEST_F(ShellTest, ServerTimeRunsOn) {
    // The date strings are made in local time, so the zone is fixed here; tzset() makes the
    // process take up the change.
    setenv("TZ", "UTC", 1);
    tzset();
    FrameLoop::instance().pass();
    SysTime::takeNow(1000);
    time.now += 5;
    FrameLoop::instance().pass();
    EXPECT_DOUBLE_EQ(SysTime::getSysTime(), 1005);
    settings.edition = 2;
    // This edition's time runs an hour behind the server's. The formatting functions below do not
    // apply that shift: the stamp is 09:58:08 in UTC and is shown as 09:58.
    EXPECT_DOUBLE_EQ(SysTime::getSysTime(), 1005 - 3600);
    EXPECT_EQ(AnalysisPHPTimeData::getDataString("-", 1408010288), "2014-08-14 09:58");
    EXPECT_EQ(TimeUtil::timestampToDateString(1408010288), "2014/08/14 09:58");
}

}  // namespace
}  // namespace solvane
