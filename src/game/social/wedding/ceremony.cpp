/*
 * Plays a wedding party over the stage. The manager loads the files under a mask, then stacks the
 * party's background, the bursts and the couple, with the opening on top. The opening plays while
 * the background is put in place; then the curtain fades, the music starts and, after a quiet
 * time, the bursts begin. A first tap shows a hint and a second one ends the party. hide() is the
 * common way out: it sends the signal on which the manager drops its references.
 */
#include "game/social/wedding/ceremony.h"

#include <utility>

#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/mathhelper.h"
#include "game/shell/timepiece.h"
#include "game/ui/dlgmark.h"
#include "game/ui/soundmanager.h"
#include "game/ui/tools.h"
#include "platform/display/display.h"
#include "platform/skeleton/skeleton.h"
#include "platform/tween/tween.h"

namespace solvane {
namespace {

constexpr double sceneX = 170.5;                                           // where a 4:3 screen begins
constexpr int smallX = 170, maxX = 1195;                                   // bursts stay on it
constexpr unsigned openingTime = 2600, quietTime = 2500, hintTime = 3000;  // ms

Ref<Picture> pictureAt(const std::string& texture, std::string_view place) {
    auto picture = Assets::picture(texture);
    picture->name = texture;
    Assets::positionDisplay(*picture, "wedding", place);
    return picture;
}

// Adds a figure that plays once and then ends its parent.
Node* playOnce(Group& parent, std::string_view armature) {
    const Ref<SkeletonFigure> figure = SmallCodeTools::createArmature(armature);
    if (!figure) return nullptr;
    // The figure is a child of the parent and goes with it. The parent is also the listener's
    // owner, so the reference to it isn't used after its end.
    figure->on(Event::complete).add(&parent, [&parent] { parent.dispose(); });
    return parent.add(figure);
}

}  // namespace

// The party. Its type is also the chance of its bursts, which fly behind the couple's faces.
class WeddingAni : public Group {
  public:
    explicit WeddingAni(Ref<Group> effects) : effects_(std::move(effects)) {
        name = "ceremony";
        setX(sceneX);
        // The couple lies above the party, which is the one that listens for taps.
        couple_->setTouchable(false);
        couple_->setX(sceneX);
        opening_->name = "weddingOpening";
        opening_->setTouchable(false);
        opening_->setX(sceneX);
        opening_->add(curtain_);
        if (Node* figure = playOnce(*opening_, "weddingBeginAni")) figure->setX(sceneX);
    }

    void show(int type) {
        type_ = type;
        // The background and the bursts must be on the stage before this, as the order of adding
        // is the order of the layers.
        stage()->add(couple_);
        stage()->add(opening_);
        // The party appears behind the opening, while the curtain still covers it.
        Timepiece::instance().addDelayCall(openingTime, this, &WeddingAni::showParty);
    }

    void hide() {
        // The signal below makes the manager drop its reference, which may be the last one besides
        // this. Without it the object could end in the middle of its own method.
        const Ref<Node> self(this);
        // The bursts start later than the party, so there may be no sound to stop yet.
        if (bangs_) bangs_->stop();
        SoundManager::instance().stopBgSound();
        // Both lie directly on the stage and wouldn't go with this group. Bursts in the air belong
        // to the manager's group and play to their end.
        couple_->dispose();
        opening_->dispose();
        dispose();
        WeddingAniManager::instance().ended.dispatch();
    }

  private:
    void showParty() {
        add(pictureAt("jh" + std::to_string(type_), "bg"));
        couple_->add(pictureAt("jhman" + std::to_string(type_), "ant"));
        addHint();
        onTouch().add(this, &WeddingAni::touched);
        SoundManager::instance().playBgSound("RiteMusic");
        // Counted from here, so the first bursts can come 2600 + 2500 = 5100 ms after show().
        Timepiece::instance().addDelayCall(quietTime, this, &WeddingAni::startBursts);
        tween(curtain_.get(), 0.5).to(Prop::alpha, 0);
    }

    // Above the bursts, too.
    void addHint() {
        constexpr double height = 50, plateHeight = 44, margin = 22;
        hint_ = couple_->add(make<Group>());
        hint_->setPosition(600, 700);
        hint_->setVisible(false);
        auto* plate = hint_->add(make<NineSlice>(Assets::sAsset().texture("pill"), Rect{20, 0, 24, plateHeight}));
        auto* words = hint_->add(make<TextBox>(400, height, LangManager::t("weddingTip12"), 25));
        words->setFont("微软雅黑");
        words->setBold(true);
        words->setOutline(0x381C0A, 3);
        const Rect letters = words->textBounds();
        // Letters 200 wide get a plate of 244 that begins 22 to their left. It is 44 high in a box
        // of 50, so it starts 3 down.
        plate->setWidth(letters.width + 2 * margin);
        plate->setPosition(letters.x - margin, (height - plateHeight) / 2);
    }

    void startBursts() {
        bangs_ = SoundManager::instance().playSound("lihuaAct", 99);
        Timepiece::instance().addFun(this, &WeddingAni::drawBursts);
    }

    void drawBursts() {
        // The clock makes up for all steps of a pause at once.
        constexpr int mostAtOnce = 40, confettiY = 219;
        // Looked at once for both kinds, so 39 bursts can still become 41.
        if (effects_->count() >= mostAtOnce) return;
        const auto draw = MathHelper::randomWithinRange;
        // The type sets the chance: type 3 lets the draws 0, 1 and 2 pass. Confetti draws from a
        // range three times as wide and comes more rarely.
        if (draw(0, 10) < type_) {
            Node* burst = addBurst("firework");
            burst->setX(draw(smallX, maxX));
            burst->setY(draw(0, static_cast<int>(stageHeight)));
            burst->jump();
        }
        if (draw(0, 30) < type_) {
            Node* burst = addBurst("colorpapers");
            const int width = static_cast<int>(burst->width());
            // The width is taken off so that the right edge stays on the screen: confetti 200 wide
            // starts at 995 at the most and ends at 1195.
            burst->setPosition(draw(smallX, maxX - width), confettiY);
            // exchange gives the old value and stores its opposite, so every second confetti is
            // mirrored.
            if (std::exchange(isMirrored_, !isMirrored_)) {
                burst->setScaleX(-1);
                // The negative scale folds the confetti over to the left of its x. At 300 with a
                // width of 200 it would cover 100 to 300; moved to 500 it covers 300 to 500 again.
                burst->setX(burst->x() + width);
            }
            burst->jump();
        }
    }

    Node* addBurst(std::string_view kind) {
        Group* burst = effects_->add(make<Group>());
        burst->name = kind;
        playOnce(*burst, kind);
        return burst;
    }

    void touched(TouchEvent& event) {
        const Touch* touch = event.find(*this, TouchPhase::ended);
        if (!touch || touch->cancelled) return;
        // The second tap counts while the hint can be seen. Once the hint has gone, the next tap
        // shows it again.
        if (hint_->visible()) {
            hide();
            // After hide(), because that stops the background music. Nothing of this object is
            // used any more, since it may have ended.
            return SoundManager::instance().playBgSound();  // the town's, which is seen again
        }
        hint_->setVisible(true);
        Timepiece::instance().addDelayCall(hintTime, this, [this] { hint_->setVisible(false); });
    }

    int type_ = 1;
    Ref<Group> effects_;
    Ref<Group> couple_ = make<Group>();   // above them
    Ref<Group> opening_ = make<Group>();  // above all
    Ref<Picture> curtain_ = pictureAt("weddingBegin", "bg");
    Group* hint_ = nullptr;
    bool isMirrored_ = false;  // the next confetti, so that two at once don't look copied
    Ref<Channel> bangs_;
};

// ---- WeddingAniManager

WeddingAniManager::WeddingAniManager() : effects_(make<Group>()) {
    effects_->name = "weddingEffects";
    effects_->setTouchable(false);
    ended.add(this, &WeddingAniManager::clear);
}

WeddingAniManager::~WeddingAniManager() = default;

void WeddingAniManager::showWeddingByType(int type) {
    // A party that is showing ends properly first. One that is still loading has just its mask,
    // which clear() takes away.
    if (ani_) ani_->hide();
    clear();
    dlgMark_ = make<DlgMark>();
    // The mask keeps touches from the game during loading and stays beneath the party until
    // clear().
    Display::game().stage().add(dlgMark_);
    const std::string party = std::to_string(type);
    files_.load({.skeletons = {"OTHER/firework", "OTHER/weddingOpen"},
                 .pictures = {"OTHER/weddingBegin", "OTHER/jh" + party, "OTHER/jhman" + party}},
                {this, [this, type] { start(type); }}, {this, &WeddingAniManager::clear});
}

void WeddingAniManager::start(int type) {
    Group& stage = Display::game().stage();
    ani_ = make<WeddingAni>(effects_);
    // The party first and the bursts second; show() then adds the couple and the opening above
    // them.
    stage.add(ani_);
    stage.add(effects_);
    ani_->show(type);
    SoundManager::instance().stopBgSound();
}

void WeddingAniManager::clear() {
    // Reached from several sides, sometimes twice in a row, so each call must cope with a mask
    // that has already gone.
    if (dlgMark_) dlgMark_->dispose();
    dlgMark_ = nullptr;
    ani_ = nullptr;
}

void WeddingAniManager::disposeAsset() {
    if (ani_) ani_->hide();
    clear();
    // The bursts outlive the party and still use the loaded skeletons, so they go before the files
    // are released. The group itself is kept for the next party.
    effects_->disposeChildren();
    effects_->removeFromParent();
    files_.release();
}

}  // namespace solvane
