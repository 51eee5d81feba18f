/*
 * Runs an asset manager through whole loads and checks what can be found by name, what is reported
 * as failed, and how textures outlive their atlas, file or graphics context. Tests write files to
 * storage, enqueue addresses, start a batch with load and then move the program on with frames.
 * The batch's callback writes into a Heard record, which must therefore outlive the reports. Clock
 * and network are replaced before the manager is built, so a test decides when time moves and how
 * a request ends. The drawing tests also open a window and judge snapshots.
 */
#include "platform/assets/assets.h"

#include <algorithm>
#include <fstream>
#include <nlohmann/json.hpp>

#include "harness/context.h"
#include "harness/memory.h"
#include "platform/display/display.h"
#include "platform/display/painttexture.h"
#include "platform/display/renderer.h"
#include "platform/display/window.h"
#include "platform/files/workers.h"
#include "platform/loop.h"
#include "platform/net/http.h"
#include "platform/skeleton/skeleton.h"
#include "unit/files/temporary.h"

namespace solvane {
namespace {

using Names = std::vector<std::string>;

// Ties behaviour to fixed names, so a test picks it by naming a file: map_7 loads at scale 1 and
// keeps its bitmap, and town may rest.
struct Manager : AssetManager {
    using AssetManager::AssetManager;
    double getScaleFactor(const std::string& name) override { return name == "map_7" ? 1 : scale(); }
    // Leaving out the first letter lets both figure and replacedFigure match.
    bool getUseMipMaps(const std::string& name) override { return name.ends_with("igure"); }
    bool mayRest(const std::string& name) override { return name == "town"; }
    bool keepsBitmap(const std::string& name) override { return name == "map_7"; }
    // Returning true claims the document, so xml("ScreensPos") finds nothing afterwards.
    bool takeXml(const std::string& name, const Ref<XmlDocument>& document) override {
        return name == "ScreensPos" || AssetManager::takeXml(name, document);
    }
    void saveFileToRes(const std::string& address, const std::string& bytes) override {
        saved.push_back(address + " " + std::to_string(bytes.size()));
    }
    Names saved;
};

struct Assets : WithFiles {
    ManualTime& time = client.use<TimeSource>(std::make_unique<ManualTime>());
    ScriptedHttp& web = client.use<HttpNetwork>(std::make_unique<ScriptedHttp>());
    Manager assets{0.5};
    Owner screen;

    void TearDown() override { assets.dispose(); }

    // Saves to a temporary file and reads it back in binary mode to get real PNG bytes. The
    // colour's low byte, 0x99, is the blue that the resting test looks for.
    static std::string png(int width, int height) {
        TemporaryFolder folder;
        std::string path = (folder.path / "a.png").string();
        PixelBitmap(width, height, 0x336699, 255).savePng(path);
        std::ifstream file(path, std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(file), {});
    }
    // The pictures share one 4 by 4 rectangle at 2, 2, so a page needs at least 6 by 6 pixels to
    // hold it. At scale 0.5 each is 4 / 0.5 = 8 points wide.
    static std::string atlas(const Names& pictures) {
        std::string text = "<atlas>";
        for (auto& name : pictures) text += "<picture name='" + name + "' x='2' y='2' w='4' h='4'/>";
        return text + "</atlas>";
    }
    void write(const std::string& path, const std::string& bytes) {
        ASSERT_TRUE(files.write("storage:" + path, bytes));
    }

    // Waiting for the workers first lets the pass find their work done, so progress depends on the
    // number of frames and not on thread timing.
    void frames(int count) {
        for (int i = 0; i < count; ++i) {
            Workers::instance().finish();
            time.now += frameSeconds;
            FrameLoop::instance().pass();
        }
    }

    struct Heard {
        std::vector<double> shares;
        Names failures;
        // The check for an empty history also keeps back() from being called on an empty vector.
        bool done() const { return !shares.empty() && shares.back() == 1; }
    };
    void load(Heard& heard) {
        assets.load(&screen, [&heard](double share, const Names& failures) {
            heard.shares.push_back(share);
            heard.failures = failures;
        });
    }
    Names namesOf(const std::vector<Ref<Texture>>& textures) {
        Names names;
        for (auto& texture : textures) names.push_back(texture->name);
        return names;
    }
};

TEST_F(Assets, EveryKindByNameAndFailuresThatCostOneThing) {
    write("res/UI/ui.png", png(20, 20));
    write("res/UI/ui.xml", atlas({"po_2", "PO_1", "close"}));
    write("res/UI/deeper/po_3.png", png(10, 8));
    // The empty archive is passed over: it is not among the failures below.
    write("res/UI/pack.zip", "");
    write("res/CHAR/ant.png", png(20, 20));
    write("res/CHAR/ant.xml", atlas({"leg"}));
    write("res/CHAR/skeleton_ant.xml", "<skeletons name='ant'><figure name='ant_boy'/></skeletons>");
    write("res/map_7.png", png(16, 16));
    write("res/hall.info", "{\"layout\":5}");
    write("res/guide.xml", "<guide/>");
    write("res/ScreensPos.xml", "<screens/>");
    write("res/half.xml", atlas({"lost"}));
    write("res/bad picture.png", "no picture");
    write("res/bad sound.ogg", "no sound");
    write("res/bad.info", "{");
    // The picture is good but its atlas document is cut off. Just torn.xml is reported, yet torn
    // is not offered as a plain texture either.
    write("res/torn.png", png(20, 20));
    write("res/torn.xml", "<atlas>");
    assets.enqueue("storage:res");
    assets.enqueue("storage:res/map_7.png");  // a second time
    assets.enqueue("storage:missing.png");
    assets.enqueue("storage:../outside.png");
    Heard heard;
    load(heard);
    EXPECT_TRUE(heard.shares.empty());
    frames(10);

    ASSERT_TRUE(heard.done());
    EXPECT_EQ(std::count(heard.shares.begin(), heard.shares.end(), 1), 1);
    EXPECT_TRUE(std::is_sorted(heard.shares.begin(), heard.shares.end()));
    std::sort(heard.failures.begin(), heard.failures.end());
    EXPECT_EQ(heard.failures, (Names{"storage:../outside.png", "storage:missing.png", "storage:res/bad picture.png",
                                     "storage:res/bad sound.ogg", "storage:res/bad.info", "storage:res/half.xml",
                                     "storage:res/torn.xml"}));
    EXPECT_FALSE(assets.loading());

    EXPECT_EQ(assets.texture("close")->width(), 8);  // half a pixel a point
    ASSERT_TRUE(assets.texture("map_7"));
    EXPECT_EQ(assets.texture("map_7")->width(), 16);
    EXPECT_EQ(assets.getBitmapData("map_7")->width(), 16);
    EXPECT_FALSE(assets.getBitmapData("po_3"));
    // The prefix respects case, which leaves PO_1 out, and it spans atlases and single pictures:
    // po_3 is a file of its own in a subfolder.
    EXPECT_EQ(namesOf(assets.textures("po_")), (Names{"po_2", "po_3"}));
    // An empty prefix takes the whole named atlas. The order ignores case, or PO_1 would come
    // before close.
    EXPECT_EQ(namesOf(assets.textures("", "ui")), (Names{"close", "PO_1", "po_2"}));
    EXPECT_EQ((*assets.object("hall"))["layout"], 5);
    EXPECT_TRUE(assets.xml("guide") && !assets.xml("ScreensPos") && !assets.xml("ui") && !assets.texture("torn"));
    // The ant atlas ends up in GeneralFactory with its figure, so leg is found there and not
    // through the manager.
    EXPECT_FALSE(assets.atlas("ant"));
    EXPECT_TRUE(GeneralFactory::instance().hasFigure("ant_boy"));
    EXPECT_TRUE(GeneralFactory::instance().texture("leg"));
}

TEST_F(Assets, BatchesOverlapAndAnEmptyOneEndsToo) {
    std::string big = png(1200, 1200);
    for (int i = 0; i < 6; ++i) write("big/" + std::to_string(i) + ".png", big);
    write("small.png", png(4, 4));
    Heard first, second, empty, ghost;
    assets.enqueue("storage:big");
    load(first);
    assets.enqueue("storage:small.png");
    load(second);
    // Nothing was enqueued since the previous load, so this batch is empty. It still reports 1,
    // but on a later frame and not from within load.
    load(empty);
    Owner gone;
    assets.load(&gone, [&](double share) { ghost.shares.push_back(share); });
    // The owner ends before a frame has run, which must silence the callback for good.
    gone.dispose();
    EXPECT_TRUE(empty.shares.empty());
    frames(2);
    EXPECT_EQ(empty.shares, std::vector<double>{1});
    EXPECT_FALSE(first.done());  // the card takes one such picture a frame
    // With the two frames before, this makes eight: enough for six large pictures at one a frame.
    frames(6);
    EXPECT_TRUE(first.done() && second.done());
    EXPECT_GE(first.shares.size(), 3u);
    EXPECT_EQ(second.shares, std::vector<double>{1});
    EXPECT_TRUE(ghost.shares.empty());
}

TEST_F(Assets, LoadingAgainReplacesAndShownTexturesLiveOn) {
    write("ui.png", png(20, 20));
    write("ui.xml", atlas({"close"}));
    auto load = [&] {
        assets.enqueue("storage:ui.png");
        assets.enqueue("storage:ui.xml");
        Heard heard;
        // The qualified name reaches the fixture's method, which the lambda being defined here
        // hides.
        Assets::load(heard);
        frames(4);
        EXPECT_TRUE(heard.done() && heard.failures.empty());
    };
    load();
    // The picture holds its own reference, which keeps the old page alive after the atlas is
    // removed or replaced.
    auto shown = make<Picture>(assets.texture("close"));
    assets.removeAtlas("ui");
    assets.removeAtlas("unknown");
    EXPECT_FALSE(assets.atlas("ui") || assets.texture("close"));
    EXPECT_EQ(shown->texture()->page().width(), 20);
    write("ui.png", png(40, 20));
    load();
    // This second load meets an atlas of the same name still in place and has to replace it.
    load();
    EXPECT_EQ(assets.texture("close")->page().width(), 40);
    EXPECT_EQ(shown->texture()->page().width(), 20);
    EXPECT_EQ(shown->texture()->refs(), 1);  // nothing else holds the old one
    std::size_t before = 0;
    for (int round = 0; round < 20; ++round) {  // as fights come and go
        load();
        make<Picture>(assets.texture("close"));
        assets.removeAtlas("ui");
        // Measured after two rounds, so that first-time allocations do not count; the other 18
        // rounds together must add less than 2000.
        if (round == 1) before = heldMemory();
    }
    EXPECT_LT(heldMemory(), before + 2000);
    assets.purge();
    EXPECT_FALSE(assets.texture("close"));
}

TEST_F(Assets, WebAddressesAreFetchedAndOnlyGoodFilesAreKept) {
    // Names are percent-decoded: %20 followed by 7 gives the texture "map 7", while the saved
    // address keeps its coded form.
    for (const char* name : {"map%207.png", "gone.png", "damaged.png", "refused.png"}) {
        assets.enqueue("http://host/" + std::string(name));
    }
    Heard heard;
    load(heard);
    ASSERT_EQ(web.requests.size(), 4u);
    std::string picture = png(8, 8);
    for (auto& request : web.requests) {
        if (request->url().ends_with("gone.png")) {
            // The body is a good picture, so the failure must come from the status alone.
            request->onDone(404, picture);
        } else if (request->url().ends_with("refused.png")) {
            request->onFailed("refused");
        } else {
            // damaged.png arrives with status 200 and fails by its content, which must also keep
            // it out of assets.saved.
            request->onDone(200, request->url().ends_with("damaged.png") ? "<html>" : picture);
        }
    }
    frames(4);
    EXPECT_TRUE(heard.done());
    EXPECT_EQ(heard.failures.size(), 3u);
    EXPECT_TRUE(assets.texture("map 7"));
    EXPECT_EQ(assets.saved, Names{"http://host/map%207.png " + std::to_string(picture.size())});
}

TEST_F(Assets, AManagerMayEndWhileItLoads) {
    write("a.png", png(8, 8));
    auto other = std::make_unique<AssetManager>();
    Heard heard;
    // Leaves two batches at different stages: the first has had one frame, the second none.
    for (int i = 0; i < 2; ++i) {
        other->enqueue("storage:a.png");
        other->load(&screen, [&](double share) { heard.shares.push_back(share); });
        if (i == 0) frames(1);
    }
    // The owner, screen, is still alive, so it is the manager's own end that must silence the
    // callbacks. The frames afterwards give leftover work its chance to run.
    other->dispose();
    other = nullptr;
    frames(3);
    EXPECT_FALSE(heard.done());
}

TEST_F(Assets, ARestingAtlasComesBackAsItWasWhateverHappensToItsFile) {
    ASSERT_TRUE(Window::open({}));
    write("town.png", png(8, 8));
    write("town.xml", atlas({"house"}));
    for (const char* place : {"storage:town.png", "storage:town.xml"}) assets.enqueue(place);
    Heard heard;
    load(heard);
    frames(3);
    // The new picture is too small for the rectangle from 2 to 6, so a house seen after waking
    // cannot have been cut from the file as it now stands.
    write("town.png", png(3, 3));  // by an update
    const Ref<Texture> house = assets.texture("house");
    ASSERT_TRUE(house);
    // The house is 8 points wide, so at scale 10 it spans 80 and covers the sampled pixel at 40,
    // 40.
    Display::game().stage().add(make<Picture>(house))->setScale(10);
    const auto vacant = [&] { return Renderer::instance().vacant(house->page()); };
    // Takes the third of a pixel's 4 bytes, blue, in a snapshot 1365 pixels wide.
    const auto blue = [] { return Window::instance().snapshot().data()[(40 * 1365 + 40) * 4 + 2]; };

    assets.rest("town");
    assets.wake("town");
    assets.rest("town");  // the last word counts
    frames(3);
    EXPECT_TRUE(vacant());
    // Resting empties the page but keeps the texture object, so references held elsewhere stay
    // good.
    EXPECT_EQ(assets.texture("house"), house);
    assets.wake("town");
    frames(3);
    EXPECT_FALSE(vacant());
    EXPECT_EQ(blue(), 0x99);

    assets.rest("town");
    assets.prepare("town");
    frames(3);
    // The order of these checks matters: after prepare the page is still vacant, and it is the
    // drawing for the snapshot in blue() that fills it.
    EXPECT_TRUE(vacant());
    EXPECT_EQ(blue(), 0x99);
    EXPECT_FALSE(vacant());

    assets.rest("town");
    // No frame runs between resting and drawing, and the atlas is gone by then, so the page must
    // come back without either.
    assets.removeAtlas("town");
    EXPECT_EQ(blue(), 0x99) << "drawn without being woken";
}

TEST_F(Assets, PicturesOutliveTheirGraphicsContextWhateverHappensToTheirFiles) {
    ASSERT_TRUE(Window::open({}));
    // The files fare differently: same is left alone, replaced and replacedFigure are overwritten,
    // removed is deleted, and later changes once the renderer has left.
    const Names names = {"same", "figure", "replaced", "replacedFigure", "removed", "later", "map_7"};
    for (const std::string& name : names) write(name + ".png", png(64, 64));
    write("town.png", png(64, 64));
    write("town.xml", atlas({"house"}));
    assets.enqueue("storage:");
    Heard heard;
    load(heard);
    frames(3);
    double x = 0;
    for (const std::string& name : names) {
        ASSERT_TRUE(assets.texture(name)) << name;
        auto* picture = Display::game().stage().add(make<Picture>(assets.texture(name)));
        // 64 pixels at scale 0.5 are 128 points, shrunk here to 25.6, so steps of 50 keep the
        // pictures apart.
        picture->setScale(0.2);
        picture->setX(x += 50);
    }
    Display::game().stage().add(make<Picture>(assets.texture("house")));
    PaintTexture ground(assets.texture("map_7"));
    // The erased part is not in map_7.png, so reading that file again could not bring the painting
    // back.
    ground.draw(*make<Quad>(32, 32), Blend::erase);
    for (const char* name : {"replaced", "replacedFigure"}) write(name + std::string(".png"), png(3, 3));
    files.remove("storage:removed.png");
    assets.rest("town");

    // Taken with the files already changed and town at rest, but before the context is lost; both
    // passes must reproduce it.
    const PixelBitmap before = Window::instance().snapshot();
    // One pass wakes town while the renderer is away and the other rests it, so both requests are
    // followed by a context loss.
    for (const bool wakes : {true, false}) {
        Renderer::instance().leave();
        write("later.png", png(3, 3));
        wakes ? assets.wake("town") : assets.rest("town");
        frames(3);
        loseContext();
        Renderer::instance().checkContext();
        Renderer::instance().comeBack();
        const PixelBitmap after = Window::instance().snapshot();
        EXPECT_TRUE(std::equal(before.data(), before.data() + 4 * 1365 * 768, after.data()));
    }
}

}  // namespace
}  // namespace solvane
