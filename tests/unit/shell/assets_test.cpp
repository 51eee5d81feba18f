#include "game/shell/assets.h"

#include <gtest/gtest.h>

#include <fstream>

#include "game/shell/application.h"
#include "game/shell/constants.h"
#include "game/shell/settings.h"
#include "game/shell/tweenqueue.h"
#include "platform/base/log.h"
#include "platform/display/display.h"
#include "platform/files/workers.h"
#include "platform/loop.h"
#include "platform/native/app.h"
#include "platform/native/extension.h"
#include "platform/net/http.h"
#include "platform/skeleton/skeleton.h"
#include "platform/text/textbox.h"
#include "platform/tween/particles.h"
#include "unit/files/temporary.h"

namespace solvane {
namespace {

struct AssetsTest : WithFiles {
    ManualTime& time = client.use<TimeSource>(std::make_unique<ManualTime>());
    ScriptedHttp& http = client.use<HttpNetwork>(std::make_unique<ScriptedHttp>());
    ScriptedSystem& system = client.use<NativeSystem>(std::make_unique<ScriptedSystem>());
    Owner ear;

    // Plays server, workers and frames by hand until the manager reports a share of 1, for at most
    // 20 frames. Each round answers all requests with the same picture, lets the workers finish
    // and then passes one frame. A load that stalls ends the loop too and fails at the check
    // below.
    void load(ResAssetManager& assets) {
        double done = 0;
        assets.load(&ear, [&](double share) { done = share; });
        for (int i = 0; i < 20 && done < 1; ++i) {
            for (const auto& request : http.requests) request->onDone(200, picture());
            Workers::instance().finish();
            time.now += frameSeconds;
            FrameLoop::instance().pass();
        }
        EXPECT_EQ(done, 1);
    }
    // Returns the bytes of a real PNG, 8 by 4 pixels, so that whatever reads them has something to
    // decode. It leaves a.png behind in the temporary folder.
    std::string picture() {
        const std::string path = (folder.path / "a.png").string();
        PixelBitmap(8, 4, 0xFFFFFF, 255).savePng(path);
        std::ifstream file(path, std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(file), {});
    }
    // The path starts with the folder of a root, such as package/. An ofstream creates no folders,
    // hence the first step; the temporary stream closes at the end of its statement, so the file
    // is complete on return.
    void put(const std::string& path) {
        std::filesystem::create_directories((folder.path / path).parent_path());
        std::ofstream(folder.path / path, std::ios::binary) << picture();
    }
};

TEST_F(AssetsTest, MapsComeFromThePackageThenStorageThenTheServer) {
    ResAssetManager& assets = Assets::sAsset();
    put("package/res/MAP_SMALL/map_7.png");  // without its background: not used
    assets.enqueueMap("map_7");
    load(assets);
    // Two requests although the package has map_7.png: a map is taken from one place as a pair, so
    // half a pair sends both to the server.
    ASSERT_EQ(http.requests.size(), 2u);
    EXPECT_EQ(http.requests[1]->url(), Constants::MapUrl() + "/map_7_bg.png");
    EXPECT_EQ(assets.getMapTexture(7)->width(), 8);  // one pixel a point
    // The foreground keeps readable pixels beside its texture, the background has its texture
    // alone.
    EXPECT_TRUE(assets.getBitmapData("map_7"));
    EXPECT_FALSE(assets.getBitmapData("map_7_bg"));
    EXPECT_TRUE(files.exists("storage:res/MAP_SMALL/map_7_bg.png"));

    http.requests.clear();
    // With the texture gone the manager has to load it again, and the copy saved above must serve
    // without a request.
    assets.removeMapTexture(7, "bg");
    EXPECT_FALSE(assets.getMapTexture(7, "bg"));
    assets.enqueueMap("map_7");
    load(assets);
    EXPECT_TRUE(http.requests.empty());
    EXPECT_TRUE(assets.getMapTexture(7, "bg"));
}

TEST_F(AssetsTest, TheLightThatStopsShellsIsSeenWhereItStopsThem) {
    ResAssetManager& assets = Assets::sAsset();
    put("package/energyLight.png");
    assets.enqueue("package:energyLight.png");
    load(assets);
    ASSERT_TRUE(assets.getBitmapData("energyLight"));
    // Pixels and drawn texture must have the same width, or a shell would stop beside the light
    // that the player sees.
    EXPECT_EQ(assets.texture("energyLight")->width(), assets.getBitmapData("energyLight")->width());
}

TEST_F(AssetsTest, GoodsFitTheirBoxes) {
    AtlasPictures pictures;
    pictures["part/Helm_6_1"] = {{0, 0, 60, 60}, {}, 2, {}};
    pictures["part/TreasureChests_26_102"] = {{0, 60, 200, 100}, {}, 2, {}};
    GeneralFactory::instance().addBoneAtalsByObject(
        make<TextureAtlas>("prop", Texture::fromBitmap(PixelBitmap(256, 256)), pictures, 1));
    ResAssetManager& assets = Assets::sAsset();
    // The helmet, 60 by 60, fits and is not enlarged, just centred: 10 + (120 - 60) / 2 = 40. The
    // chest, 200 by 100, shrinks by 120 / 200 to 120 by 60 and so starts at y = 40.
    const Rect box{10, 10, 120, 120};
    auto place = [](const Ref<Picture>& p) { return Rect{p->x(), p->y(), p->width(), p->height()}; };
    EXPECT_EQ(place(assets.getGoodsImageByRect(6, 15, box)), (Rect{40, 40, 60, 60}));
    EXPECT_EQ(place(assets.getGoodsImageByRect(26, 2, box)), (Rect{10, 40, 120, 60}));
    EXPECT_FALSE(assets.getGoodsImageByRect(26, 40, box));
    EXPECT_FALSE(assets.getGoodsImage(3, 10));
}

TEST_F(AssetsTest, PlacesOnScreens) {
    // Two screens share the name a, and y sits one level deeper in a group; both items must be
    // found under the one name.
    files.write("storage:res/ScreensPos.xml",
                "<s><Screen name='a'><Item name='x' x='1.5' y='2' width='30' height='40'/></Screen>"
                "<Screen name='a'><g><Item name='y' x='3' y='4' width='5' height='6'/></g></Screen></s>");
    ResAssetManager& assets = Assets::sAsset();
    assets.enqueue("storage:res/ScreensPos.xml");
    load(assets);
    std::vector<std::string> complaints;
    addLogSink([&](LogLevel level, std::string_view, std::string_view line) {
        if (level == LogLevel::error) complaints.emplace_back(line);
    });
    EXPECT_EQ(Assets::getPosition("a", "x"), (Rect{1.5, 2, 30, 40}));
    // findPosition() may miss without a word, while getPosition() and positionDisplay() log an
    // error for a miss.
    EXPECT_FALSE(Assets::findPosition("a", "z"));
    EXPECT_TRUE(complaints.empty());
    TextBox text(100, 20);
    // An unknown screen leaves the text box as it was, its fit included.
    Assets::positionDisplay(text, "none", "y");
    EXPECT_EQ(text.fit(), TextBox::Fit::none);
    Assets::positionDisplay(text, "a", "y");
    EXPECT_EQ(text.width(), 5);
    EXPECT_EQ(text.fit(), TextBox::Fit::shrink);
    for (int frame = 0; frame < 3; ++frame) EXPECT_FALSE(Assets::getPosition("a", "z"));
    EXPECT_EQ(complaints.size(), 2u);  // each once: "none" and "z"
}

TEST_F(AssetsTest, TheVisibleStage) {
    Display::game().resize(1024, 768);
    // The stage is 1365 wide, so a window of 1024 shows its middle: (1365 - 1024) / 2 = 170.5, and
    // the right edge is 170.5 + 1024 = 1194.5.
    EXPECT_EQ(Assets::visible(), (Rect{170.5, 0, 1024, 768}));
    EXPECT_EQ(Assets::topCenter(), (Point{682.5, 0}));
    EXPECT_EQ(Assets::rightBottom(), (Point{1194.5, 768}));
    Display::game().resize(1600, 768);  // bars at the sides
    EXPECT_EQ(Assets::visible(), (Rect{0, 0, 1365, 768}));
    EXPECT_EQ(Assets::leftCenter(), (Point{0, 384}));
    // 682 and not 682.5: half of an odd width comes out rounded down.
    EXPECT_EQ(Assets::topCenter(), (Point{682, 0}));
}

TEST_F(AssetsTest, TrailsAreLent) {
    EXPECT_FALSE(ParticleAssets::checkOut());
    auto trail = make<ParticleEmitter>(ParticleStyle(), Texture::empty());
    ParticleAssets::checkIn(trail);
    EXPECT_EQ(ParticleAssets::checkOut(), trail);
}

TEST_F(AssetsTest, TheDisplayRestsInTheBackground) {
    system.makerText = "Android";
    Application& app = Application::instance();
    std::string heard;
    app.active.add(&ear, [&](bool active) { heard += active ? '+' : '-'; });
    app.init();
    NativeApp& native = NativeApp::instance();
    native.activate();
    EXPECT_FALSE(Display::game().running());  // nobody has started it yet
    Display::game().start();
    native.deactivate();
    EXPECT_FALSE(Display::game().running());
    EXPECT_FALSE(system.awake);
    native.activate();
    EXPECT_TRUE(Display::game().running());
    // On this platform the display keeps running in the background, yet listeners still hear of
    // the change, which gives the last minus below.
    system.makerText = "Windows";
    native.deactivate();
    EXPECT_TRUE(Display::game().running());
    EXPECT_EQ(heard, "+-+-");
}

TEST_F(AssetsTest, TweensInARow) {
    Display::game().start();
    auto star = make<Quad>(10, 10);
    TweenQueue queue;
    queue.add(star, 0.1, {{Prop::x, 100}, {Prop::alpha, 0}});
    queue.add(star, 0.1, {{Prop::x, 0}}, ease::in);
    queue.repeatCount = 2;
    queue.start();
    std::string tops;
    for (int i = 0; i < 20; ++i) {
        time.now += frameSeconds;
        FrameLoop::instance().pass();
        if (star->x() == 100) tops += std::to_string(i) + " ";
    }
    // A tween of 0.1 seconds ends in its third frame, so x reaches 100 in frame 2, is back at 0 in
    // frame 5 and reaches 100 again in frame 8. There is no third top, as repeatCount counts the
    // rounds in all.
    EXPECT_EQ(tops, "2 8 ");
    EXPECT_EQ(tweens().count(), 0);
    EXPECT_EQ(star->alpha(), 0);
    queue.repeatCount = 0;
    queue.start();
    // Disposing of a queue that has just started must take its running tween along.
    queue.dispose();
    EXPECT_EQ(tweens().count(), 0);
}

TEST_F(AssetsTest, EditionThreeLogsToTheDevice) {
    system.makerText = "Android";
    ScriptedExtensions& kits = client.use<ExtensionHost>(std::make_unique<ScriptedExtensions>());
    Application::instance().init();
    Application::log("Bomb", "x");
    ASSERT_EQ(kits.calls.size(), 1u);
    EXPECT_EQ(std::get<std::string>(kits.calls[0].arguments[0]), "[INFO][Bomb]: x");
}

TEST_F(AssetsTest, LoginsOfKitsStayOutOfTheLog) {
    Settings::instance().edition = 2;
    std::string heard;
    addLogSink([&](LogLevel, std::string_view, std::string_view line) { heard += line; });
    Application::instance().init();
    Extension& kits = Application::instance().kits();
    kits.raise("PellamLoginEvent", R"({"user_id":"77"})");
    kits.raise("PellamPaymentEvent", "paid");
    // A frame passes before the log is read. The name of a login event may appear there, its data
    // may not; other events are logged with their data.
    time.now += frameSeconds;
    FrameLoop::instance().pass();
    EXPECT_NE(heard.find("PellamLoginEvent"), std::string::npos);
    EXPECT_EQ(heard.find("77"), std::string::npos);
    EXPECT_NE(heard.find("paid"), std::string::npos);
}

}  // namespace
}  // namespace solvane
