// The scenes as the game would make them: on the client's own nodes, texts, canvases and bitmaps.
#include "platform/client.h"

#include <fstream>
#include <iterator>
#include <thread>

#include "platform/display/display.h"
#include "platform/display/painttexture.h"
#include "platform/display/renderer.h"
#include "platform/display/shape.h"
#include "platform/display/window.h"
#include "platform/loop.h"
#include "platform/text/textbox.h"
#include "scene.h"

using namespace solvane;

namespace {

// Builds one of four scenes, chosen by bench::scene, out of the client's display nodes and drives
// it until the stopwatch says stop. Constructors put the nodes on the game's stage once and keep
// pointers to them; frame() then moves, relabels or erases, taking its values from bench functions
// of the frame number. main() hangs the scene on the stage's frame signal, and for each picture
// advances a manual clock by one frame and passes the loop once. At the end it prints the draw
// calls of the last pass alone.
PixelBitmap load(const char* name) {
    std::ifstream file(name, std::ios::binary);
    const std::string bytes{std::istreambuf_iterator<char>(file), {}};
    PixelBitmap bitmap = PixelBitmap::decode(bytes);
    if (bitmap.empty()) std::fprintf(stderr, "%s is missing here\n", name);
    return bitmap;
}

void place(Node& node, const bench::Pose& pose) {
    node.setPosition(pose.x, pose.y);
    node.setRotation(pose.turn);
    node.setAlpha(pose.alpha);
}

class Scene : public Owner {
  public:
    virtual void frame(int f) = 0;
    // Null unless a scene times its craters; main() hands the result to the stopwatch after each
    // pass.
    virtual const bench::TerrainTimes* terrain() const { return nullptr; }

  protected:
    Stage& stage_ = Display::game().stage();
};

class Pictures : public Scene {
  protected:
    Pictures() {
        const auto atlas = Texture::fromBitmap(load("atlas.png"));
        // Cells are numbered row by row: cell cellsAcross + 2 begins at x = 2 * cell, y = cell.
        for (int c = 0; c < 64; ++c) {
            const Rect region{double(c % bench::cellsAcross * bench::cell),
                              double(c / bench::cellsAcross * bench::cell), bench::cell, bench::cell};
            // All cells are regions of the one atlas page, so pictures with different cells still
            // share it.
            cells_.push_back(make<Texture>(Ref(&atlas->page()), region, Rect{}, 1));
        }
    }
    // Pivot and scale are set once here, for place() leaves both alone: what a later frame changes
    // is position, turn and alpha.
    Picture* add(Group& parent, const bench::Pose& pose) {
        Picture* picture = parent.add(make<Picture>(cells_[pose.cell]));
        picture->centrePivot();
        picture->setScale(pose.scale);
        place(*picture, pose);
        return picture;
    }

  private:
    std::vector<Ref<Texture>> cells_;
};

class Sprites : public Pictures {
  public:
    Sprites() {
        for (int i = 0; i < bench::sprites; ++i) pictures_.push_back(add(stage_, bench::sprite(0, i)));
    }
    void frame(int f) override {
        // The index must be the one the picture was made with, since its cell and scale came from
        // bench::sprite(0, i).
        for (int i = 0; i < bench::sprites; ++i) place(*pictures_[i], bench::sprite(f, i));
    }

  private:
    std::vector<Picture*> pictures_;
};

class Tree : public Pictures {
  public:
    Tree() {
        for (int g = 0; g < bench::groups; ++g) {
            groups_.push_back(stage_.add(make<Group>()));
            // Children are placed once and then left alone; what moves them afterwards is their
            // group.
            for (int i = 0; i < bench::childrenOfGroup; ++i) add(*groups_[g], bench::child(g, i));
        }
    }
    void frame(int f) override {
        for (int g = 0; g < bench::groups; ++g) {
            const bench::Pose pose = bench::group(f, g);
            place(*groups_[g], pose);
            // place() doesn't carry the scale, so a group's, taken anew for each frame, is set
            // separately.
            groups_[g]->setScale(pose.scale);
        }
    }

  private:
    std::vector<Group*> groups_;
};

class Numbers : public Scene {
  public:
    Numbers() {
        for (int i = 0; i < bench::labels; ++i) {
            TextBox* box = stage_.add(make<TextBox>(110, 30, "", 24));
            box->setFont("DejaVu Sans");
            box->setAlign(HAlign::left, VAlign::top);
            box->setPosition(bench::labelX(i), bench::labelY(i));
            boxes_.push_back(box);
        }
    }
    void frame(int f) override {
        for (int i = 0; i < bench::labels; ++i) {
            char digits[8];
            // Six digits and the closing null take seven of the eight bytes: 42 becomes 000042.
            // The number must not need more than seven characters, since snprintf returns the
            // length before cutting.
            const int length = std::snprintf(digits, sizeof digits, "%06d", bench::number(f, i));
            boxes_[i]->setText({digits, static_cast<std::size_t>(length)});
        }
    }

  private:
    std::vector<TextBox*> boxes_;
};

class Terrain : public Scene {
  public:
    Terrain() : canvas_(bench::terrainWidth, bench::terrainHeight) {
        const PixelBitmap land = load("terrain.png");
        // The ground is kept twice: the canvas is what is seen, the shape answers what is solid.
        // Both start from the same bitmap.
        shape_ = land;
        // Needed just to copy the bitmap onto the canvas. The stage shows the canvas's own
        // texture, so craters appear without a change to picture_.
        Picture whole(Texture::fromBitmap(land));
        canvas_.draw(whole, Blend::none);
        picture_ = stage_.add(make<Picture>(canvas_.texture()));
        picture_->setY(bench::terrainY);
        hole_->centrePivot();
    }
    void frame(int f) override {
        times_.frame(
            f,
            [this](int x, int y) {
                // The pivot is the circle's middle, so the half pixel centres it on pixel (x, y).
                // With a radius of 40 the circle is 81 wide and covers x - 40 to x + 40, the same
                // square that is erased from the shape below; the two must stay in step.
                hole_->setPosition(x + 0.5, y + 0.5);
                canvas_.draw(*hole_, Blend::erase);
                shape_.erase(holeShape_, x - bench::craterRadius, y - bench::craterRadius, holeShape_.width(),
                             holeShape_.height());
            },
            [this](int x, int y) { return shape_.solidAt(x, y); });
        picture_->setX(bench::terrainX(f));
    }
    const bench::TerrainTimes* terrain() const override { return &times_; }

  private:
    PaintTexture canvas_;
    Shape shape_, holeShape_ = PixelBitmap::circle(2 * bench::craterRadius + 1);
    // Must be declared after holeShape_, whose width it reads: members are initialised in the
    // order of declaration.
    Ref<Picture> hole_ = make<Picture>(Texture::fromBitmap(PixelBitmap::circle(holeShape_.width())));
    Picture* picture_;
    bench::TerrainTimes times_;
};

std::unique_ptr<Scene> makeScene() {
    switch (bench::scene) {
        case 'a':
            return std::make_unique<Sprites>();
        case 'b':
            return std::make_unique<Tree>();
        case 'c':
            return std::make_unique<Numbers>();
        default:
            return std::make_unique<Terrain>();
    }
}

}  // namespace

int main() {
    Client client;
    Client::Scope scope(client);
    // Game time moves by frameSeconds a pass, however long the pass really takes.
    auto& time = client.use<TimeSource>(std::make_unique<ManualTime>());
    if (!Window::open({.width = bench::windowWidth, .height = bench::windowHeight, .vsync = false, .samples = 0}))
        return 1;

    // One game frame for each picture, shown at its end: as much work as a picture can be.
    FrameLoop& loop = FrameLoop::instance();
    Display& game = Display::game();
    game.start();
    auto scene = makeScene();
    Window::instance().background = bench::background;
    loop.displayFrame.add(&game, &Display::frame);
    loop.draw.add(&game, [] { Window::instance().draw(1); });
    int f = 0;
    game.stage().onFrame().add(scene.get(), [&] { scene->frame(f++); });
    bench::Stopwatch watch;
    // A reference, so that each reading gives the current count.
    const int& drawCalls = Renderer::instance().drawCalls;
    int before = 0;
    do {
        before = drawCalls;
        time.now += frameSeconds;
        loop.pass();
    } while (watch.shown(scene->terrain()));
    std::printf("draws %d\n", drawCalls - before);
    std::this_thread::sleep_for(std::chrono::milliseconds(60));  // whoever started us reads our memory
    // Taken after the measuring, so that it adds nothing to the figures.
    if (const char* file = std::getenv("PICTURE")) Window::instance().snapshot().savePng(file);
}
