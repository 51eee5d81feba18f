/*
 * Loads its assets behind a progress bar, then builds a field, a panel, a shelf and a band of
 * words, and moves the field in walk() at each frame. The ground exists twice: ground_ is what is
 * seen, solid_ is what shells and feet meet, and blast() must cut the same hole into both. A shell
 * runs in a circle: fire() sends it off, walk() carries it, and a hit or a fall below the map
 * fires the next.
 */
#include "sample/scene.h"

#include "platform/display/display.h"
#include "platform/display/painttexture.h"
#include "platform/files/files.h"
#include "platform/kit/button.h"
#include "platform/kit/dropdown.h"
#include "platform/kit/list.h"
#include "platform/kit/textinput.h"
#include "platform/native/alert.h"
#include "platform/skeleton/skeleton.h"
#include "platform/text/textbox.h"
#include "platform/tween/particles.h"
#include "platform/tween/pictureanimation.h"
#include "platform/tween/tween.h"
#include "sample/statistics.h"

namespace solvane {
namespace {

constexpr double mapScale = stageWidth / 2048;  // the map is larger than the stage
constexpr Colour ink = 0x3A1828, wood = 0x442405;

template <class T>
Ref<T> placed(Ref<T> node, double x, double y) {
    node->setPosition(x, y);
    return node;
}

// Takes no touches, so that a label over a row or a plate does not catch the finger meant for what
// lies below.
Ref<TextBox> label(double width, double height, const std::string& text, double size, Colour colour = 0xFFFFFF) {
    auto box = make<TextBox>(width, height, text, size, colour);
    box->setTouchable(false);
    return box;
}

class TextRow : public ListRow {
  public:
    // The list uses the height 44, the drop-down 56. Plate and words get the same one, and
    // naturalSize() reads it back from the plate.
    explicit TextRow(double height = 44) {
        back_ = make<Quad>(300, height, 0xFFF0CF);
        words_ = placed(label(284, height, "", 20, wood), 12, 0);
        words_->setAlign(HAlign::left);
        add(back_);
        add(words_);
    }

  protected:
    // The data must be a std::string, as in both lists of the panel.
    void commitData() override { words_->setText(data().as<std::string>()); }
    void selectDraw() override { back_->setColour(isSelected() ? 0xFFB72E : 0xFFF0CF); }
    Point naturalSize() const override { return {300, back_->height()}; }

  private:
    Ref<Quad> back_;
    Ref<TextBox> words_;
};

}  // namespace

// Names that match here count at full size, all others at the manager's scale. The prefixes
// decide, not the folder from which a picture comes.
double SampleAssets::getScaleFactor(const std::string& name) {
    return name.starts_with("map_") || name.starts_with("charcher_") || name == "trail" ? 1 : scale();
}

SampleScene::SampleScene() {
    name = "sample";
    add(placed(make<Quad>(600, 16, ink), 382, 376));
    // Lies 4 points inside the dark plate on each side: 592 of 600 wide, 8 of 16 high.
    bar_ = placed(make<Quad>(592, 8, 0xFFB72E), 386, 380);
    bar_->setScaleX(0);
    add(bar_);
    notice_ = placed(label(600, 50, "Loading", 26), 382, 320);
    add(notice_);
    for (const char* place :
         {"MAP_SMALL/map_1001.png", "MAP_SMALL/map_1001_bg.png", "textures/0.5x/UI/common.png",
          "textures/0.5x/UI/common.xml", "textures/0.5x/UI/hall.png", "textures/0.5x/UI/hall.xml",
          "textures/0.5x/UI/system.png", "textures/0.5x/UI/system.xml", "textures/0.5x/CHAR",
          "textures/0.5x/GAME/wqSpritesheet.png", "textures/0.5x/GAME/wqSpritesheet.xml", "audio"}) {
        assets_.enqueue("package:res/" + std::string(place));
    }
    assets_.enqueue("package:native/trail.png");
    // Whatever the build methods fetch by name must be in the queue by now, since they run as soon
    // as loading is done.
    assets_.load(this, &SampleScene::loaded);
}

// The nodes show textures of assets_, so they go before it. There is no music yet if the scene
// ends while it loads, nor if the song was not found.
void SampleScene::dispose() {
    if (music_) music_->stop();
    Group::dispose();
    assets_.dispose();
}

void SampleScene::loaded(double share) {
    // At a quarter the bar is 148 points long. It is set before build(), which disposes of the bar
    // with the other children.
    bar_->setScaleX(share);
    if (share == 1) build();
}

void SampleScene::build() {
    disposeChildren();
    buildField();
    buildPanel();
    buildShelf();
    buildWords();
    if (Ref<Sound> song = assets_.sound("bgGame")) music_ = play(song, endless, 0.3);
    // Comes after the build methods because walk() uses clock_ from the shelf and the shell and
    // trail from the field. fire() below also needs strength_ from the shelf.
    onFrame().add(this, &SampleScene::walk);
    fire();
}

// ---- the field

void SampleScene::buildField() {
    field_ = make<Group>();
    field_->name = "field";
    // Everything in the field is placed in points of the map, 2048 by 1152. Shell and feet can
    // therefore be looked up in solid_ without conversion.
    field_->setScale(mapScale);
    add(field_);
    auto sky = make<Picture>(assets_.texture("map_1001_bg"));
    // Nothing of the field lies behind the sky, so it needs no blending.
    sky->setBlend(Blend::none);
    field_->add(sky);

    // The bitmap is there to ask for because SampleAssets keeps the one of this name.
    if (const Shape* map = assets_.getBitmapData("map_1001")) solid_ = *map;
    ground_ = make<PaintTexture>(2048, 1152);
    auto map = make<Picture>(assets_.texture("map_1001"));
    // The map is copied into a texture that can be painted on, so that blast() can later draw its
    // holes into what the field shows.
    ground_->draw(*map, Blend::none);
    field_->add(make<Picture>(ground_->texture()));

    const std::pair<const char*, const char*> who[] = {
        {"ant_boy", "run"}, {"ant_girl", "run"}, {"ant_boy", "stand"}, {"ant_girl", "stand"}};
    for (auto [figure, does] : who) {
        Ref<SkeletonFigure> ant = GeneralFactory::instance().buildArmature(figure);
        // A figure that can't be built is left out without a gap, as places are counted by the
        // ants that exist: 300, 530, 760, 990.
        if (!ant) continue;
        const double x = 300 + 230 * static_cast<double>(ants_.size());
        ant->setPosition(x, groundAt(x, 0));
        // Every second ant is mirrored. The sign is also its direction in walk(): below zero it
        // goes right, else left.
        ant->setScale(ants_.size() % 2 ? -0.8 : 0.8, 0.8);
        ant->play(does);
        // This clock stands still unless walk() advances it.
        ant->joinClock(skeletonClock());
        field_->add(ant);
        ants_.push_back(ant);
    }

    auto style = ParticleStyle::parse(Files::instance().read("package:native/trail.json").value_or(""));
    trail_ = make<ParticleEmitter>(style, assets_.texture("trail"));
    trail_->joinClock();
    field_->add(trail_);
    shell_ = make<Picture>(assets_.texture("grenade0"));
    // Position and rotation now refer to the middle of the shell, which is also the one point
    // tested against the ground.
    shell_->centrePivot();
    shell_->setScale(0.5);
    field_->add(shell_);
}

// Searches down the column from the given height, or from the top edge if that is negative, for
// the first solid point. A column with nothing solid gives the height of the map, its lower edge.
double SampleScene::groundAt(double x, double from) const {
    for (double y = std::max(0.0, from); y < solid_.height(); ++y) {
        if (solid_.solidAt(x, y)) return y;
    }
    return solid_.height();
}

void SampleScene::walk() {
    skeletonClock().advance(frameSeconds);
    clock_->setText(std::to_string(FrameLoop::instance().frames()) + " frames");
    // Feet sink at most 12 points a frame: with the ground 120 points below, an ant needs ten
    // frames to land. Ground found a little above the feet lifts them at once.
    for (const auto& ant : ants_) {
        if (ant->label() == "run") {
            ant->setX(ant->x() + (ant->scaleX() < 0 ? 3 : -3));
            // The next step leads back inside: an ant that turns at 57 stands at 60 a frame later,
            // which is no longer below the limit, so it does not turn again.
            if (ant->x() < 60 || ant->x() > 1150) ant->setScaleX(-ant->scaleX());
        }
        // Feet climb what is less than 40 points high, and fall into what is gone.
        ant->setY(std::min(groundAt(ant->x(), ant->y() - 40), ant->y() + 12));
    }
    // Gravity, for each frame. From -14 the shell rises for 11 frames, 74.8 points in all, and
    // falls from the twelfth.
    speed_.y += 1.2;
    shell_->setPosition(shell_->x() + speed_.x, shell_->y() + speed_.y);
    shell_->setRotation(shell_->rotation() + 0.3);
    trail_->setEmitter(shell_->x(), shell_->y());
    // A hit calls fire(), which puts the shell back to y 260, so the test below sees the new shell
    // and does not fire twice. A shell that leaves by the side is followed until it has fallen
    // below the map.
    if (solid_.solidAt(shell_->x(), shell_->y())) blast();
    if (shell_->y() > solid_.height()) fire();
}

void SampleScene::fire() {
    static constexpr double strengths[] = {0.45, 0.8, 0.6, 0.95, 0.3};
    // The frame count picks the strength, without a random number: frame 1003 takes index 3, which
    // is 0.95, and a speed of 8 + 18 * 0.95 = 25.1 points a frame to the right.
    const double strength = strengths[FrameLoop::instance().frames() % 5];
    // Slides the bar on the shelf from where it stands to the new strength. The shell doesn't wait
    // for it.
    tween(this, 0.4, ease::out).to("strength", strength_->share(), strength, [this](double share) {
        strength_->setShare(share);
    });
    shell_->setPosition(60, 260);
    shell_->jump();
    speed_ = {8 + 18 * strength, -14};
    trail_->clear();
    trail_->start();
}

void SampleScene::blast() {
    // Whole points, so that the hole in the picture and the one in solid_ lie on the same pixels.
    const Point where{std::floor(shell_->x()), std::floor(shell_->y())};
    auto hole = make<Picture>(assets_.texture("k1")), rim = make<Picture>(assets_.texture("xgk0"));
    // With radius 70 the hole is 140 points wide and the rim 168. The height follows the width by
    // the same scale.
    for (const auto& [picture, size] : {std::pair{hole, 2 * blastRadius_}, std::pair{rim, 2.4 * blastRadius_}}) {
        picture->centrePivot();
        picture->setPosition(where.x, where.y);
        picture->setWidth(size);
        picture->setScaleY(picture->scaleX());
    }
    // The rim goes first: the hole then erases its middle, and only the ring around the hole
    // remains.
    ground_->draw(*rim, Blend::addex);
    ground_->draw(*hole, Blend::erase);
    const int size = static_cast<int>(2 * blastRadius_);
    // The circle is placed by its upper left corner, hence half the size is taken off: 70 points
    // at a size of 140.
    solid_.erase(PixelBitmap::circle(size), static_cast<int>(where.x) - size / 2, static_cast<int>(where.y) - size / 2,
                 size, size);

    auto fire = make<PictureAnimation>(assets_.textures("ddbz", "wqSpritesheet"), 15);
    fire->loop = false;
    fire->centrePivot();
    fire->setPosition(where.x, where.y);
    // The animation removes itself after its one run. It is captured as a plain pointer, since a
    // Ref in its own handler would keep it alive.
    fire->on(Event::complete).add(fire.get(), "end", [node = fire.get()] { node->dispose(); });
    fire->joinClock();
    field_->add(fire);
    play(assets_.sound("sound 16"), 1, 0.5);
    // The local animation hides the method's name, so the call needs "this".
    this->fire();
}

// ---- the panel

void SampleScene::buildPanel() {
    auto panel = placed(make<Group>(), 800, 40);
    panel->name = "panel";
    add(panel);
    // The rectangle marks the middle that is stretched; the corners around it keep their size when
    // the frame grows to 380 by 600.
    auto frame = make<NineSlice>(assets_.texture("tip_dlg_image"), Rect{25, 25, 123, 113});
    frame->setWidth(380);
    frame->setHeight(600);
    panel->add(frame);
    auto title = placed(label(380, 60, "Everything at once", 28), 0, 24);
    title->setBold(true);
    title->setOutline(0x6E1236, 3.5);
    panel->add(title);

    auto input = placed(make<TextInput>(300, 44), 40, 88);
    input->name = "name";
    input->setPrompt("Your name");
    input->maxChars = 12;
    // Added before the input so that it lies below, and shows as an edge of 4 points at the sides
    // and 2 above and below.
    panel->add(placed(make<Quad>(308, 48, 0xFFF0CF), 36, 86));
    panel->add(input);

    auto list = placed(make<List>(300, 186), 40, 222);
    list->name = "sounds";
    list->setRows<TextRow>();
    list->setLayout(ListLayout::column(4));
    list->setData(std::vector<std::string>{"sound 14", "sound 15", "sound 16", "sound 17", "sound 18", "sound 19",
                                           "sound 21", "sound 23", "sound 24", "sound 26", "sound 27", "sound 28"});
    list->on(Event::change).add(this, "sound", [this, it = list.get()] {
        // Without a selection the pointer is null, and nothing is played.
        if (auto* chosen = it->selectedItem().get<std::string>()) play(assets_.sound(*chosen), 1, 0.5);
    });
    panel->add(list);

    auto moves =
        placed(make<DropDown>(assets_.texture("scale9"), nullptr, "What the ants do", [] { return make<TextRow>(56); }),
               40, 150);
    moves->name = "moves";
    moves->setSize(300, 56);
    moves->label().setColour(wood);
    moves->setEntries({"run", "stand", "cry", "shot", "stop"});
    // The text of an entry is passed on as the name of the animation, so new entries must be names
    // that the figures have. "run" also sets the standing ants moving, since walk() goes by the
    // label.
    moves->on(Event::change).add(this, "moves", [this, it = moves.get()] {
        for (const auto& ant : ants_) ant->play(it->selectedText());
    });
    panel->add(placed(make<Quad>(308, 56, 0xF2B65A), 36, 150));
    panel->add(moves);

    auto grey = placed(make<Toggle>(assets_.texture("dx0"), assets_.texture("dx1")), 44, 426);
    grey->name = "grey";
    grey->on(Event::change).add(this, "grey", [this, it = grey.get()] {
        field_->setSaturation(it->selected() ? -1 : 0);
    });
    panel->add(grey);
    auto word = placed(label(200, 56, "Without colours", 22, wood), 112, 426);
    word->setAlign(HAlign::left);
    panel->add(word);

    auto alert =
        placed(make<Button>(assets_.texture("img_publicSureBtn1"), assets_.texture("img_publicSureBtn2")), 58, 492);
    alert->name = "alert";
    alert->on(Event::tap).add(this, &SampleScene::ask);
    panel->add(alert);
}

void SampleScene::ask() {
    // The answer changes only the radius, which blast() reads at each hit, so a shell already in
    // the air is affected too. The hole is then 220 points wide, or 140 again.
    showAlert("Alert", "The game goes on below this question. Shall the shells be larger?",
              {"Yes", {this, [this] { blastRadius_ = 110; }}}, {"No", {this, [this] { blastRadius_ = 70; }}});
}

// ---- the shelf: one of each way to draw

void SampleScene::buildShelf() {
    auto shelf = placed(make<Group>(), 176, 660);
    shelf->name = "shelf";
    add(shelf);
    auto plate = make<NineSlice>(assets_.texture("tips_scale9"), Rect{26, 26, 20, 20});
    plate->setWidth(1012);
    plate->setHeight(92);
    shelf->add(plate);

    auto icon = [this](const char* picture, double x) {
        return placed(make<Picture>(assets_.texture(picture)), x, 10);
    };
    auto grey = icon("fightgoods5", 20);
    grey->setSaturation(-1);
    shelf->add(grey);

    auto masked = placed(make<Group>(), 110, 10);  // a round window
    auto view = make<Picture>(assets_.texture("map_1001_bg"));
    // Picture and mask share the group's origin. At scale 0.12 the shift brings the picture's
    // points from about 583 to 1167 across, and 167 to 750 down, behind the window of 70 by 70.
    view->setPosition(-70, -20);
    view->setScale(0.12);
    masked->add(view);
    auto hole = make<Picture>(assets_.texture("numCircleBg"));
    hole->setWidth(70);
    hole->setHeight(70);
    hole->setPosition(0, 0);
    masked->setMask(hole);
    shelf->add(masked);

    auto clipped = placed(make<Group>(), 200, 16);  // a marquee
    clipped->setClip({0, 0, 240, 60});
    // Starts just beyond the right edge of the window, which is 240 wide, and ends at -700, the
    // full width of the box. The text is thus out of sight whenever the run begins anew.
    auto words = placed(label(700, 60, "A text that wanders through its window, again and again", 24), 240, 14);
    words->setFit(TextFit::hug);
    tween(words.get(), 9).to(Prop::x, -700).repeat(0);
    clipped->add(words);
    shelf->add(clipped);

    auto stars = placed(make<PictureBatch>(), 460, 18);
    for (int i = 0; i < 6; ++i) {
        // Each star has its own size and turn, from 0.5 and 0 up to 0.9 and 1.5, so the batch has
        // to draw them with different transforms.
        auto star = placed(make<Picture>(assets_.texture("gameGoldIcon")), 30 + i * 26.0, 30);
        star->centrePivot();
        star->setScale(0.5 + 0.08 * i);
        star->setRotation(i * 0.3);
        stars->add(*star);
    }
    shelf->add(stars);

    shelf->add(placed(make<Quad>(204, 24, 0x7A5568), 660, 34));
    // Fits into the plate with an edge of 2 points. fire() later changes only the share that is
    // shown of it.
    strength_ = placed(make<Picture>(assets_.texture("q135")), 662, 36);
    strength_->setWidth(200);
    strength_->setHeight(20);
    shelf->add(strength_);

    auto beat = placed(make<Picture>(assets_.texture("fightgoods0")), 914, 46);
    beat->centrePivot();
    beat->setBlend(Blend::add);
    beat->setScale(0.8);
    tween(beat.get(), 1, ease::inOut).to(Prop::scale, 1.1).to(Prop::alpha, 0.4).repeat(0);
    shelf->add(beat);

    // Clock and statistics are added to the scene, not to the shelf, so they are placed in points
    // of the stage.
    clock_ = placed(label(300, 40, "", 24), 176, 16);
    clock_->setOutline(ink, 3);
    clock_->setAlign(HAlign::left);
    add(clock_);
    add(placed(make<FrameStatistics>(), 176, 64));
}

// Three scripts, each with an effect, on a band that fades by its corners.
void SampleScene::buildWords() {
    auto band = placed(make<Quad>(620, 56, ink), 176, 596);
    band->setCornerAlpha(0.7, 0, 0, 0.7);
    add(band);
    const std::pair<const char*, TextEffect> words[] = {{"Siap!", TextEffect::outline(0x1B5A2A, 3)},
                                                        {"Sẵn sàng", TextEffect::glow(0xE8486A)},
                                                        {"准备好了", TextEffect::shadow(0, 1, 3, 45)}};
    double x = band->x();
    for (const auto& [text, effect] : words) {
        auto box = placed(label(180, 56, text, 32), x, band->y());
        // True for the first word only, as x grows with each. The comparison is exact because x
        // starts as a copy of the same number.
        if (x == band->x()) box->setFont("AvenirNextCondensed-HeavyItalic");
        box->setEffects({effect});
        add(box);
        // The three boxes begin at 176, 356 and 536 and take 540 of the band's 620 points.
        x += 180;
    }
}

}  // namespace solvane
