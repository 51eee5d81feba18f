/*
 * Keeps the bars, labels and marks round one ant in step with it. The constructor makes the health
 * bar, the name and a hidden angle once, while VIP mark, turn marker, bad state and glow are made
 * anew on request, after the one before is disposed. updateHpBarPos then places what follows the
 * ant, bars first, because the name hangs below them. Labels lie in the scene's ctrlInfoLayer,
 * whose order of children also settles which of two names gives way; props and glow lie in
 * charatersBGLayer.
 */
#include "game/battle/characterviews.h"

#include <numbers>

#include "game/battle/battlescene.h"
#include "game/battle/battleviews.h"
#include "game/battle/hpbar.h"
#include "game/shell/assets.h"
#include "game/shell/textfilters.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {
namespace {
constexpr Colour outline = 0x381C0A;
constexpr double nameWidth = 180, nameSize = 28;  // read at two thirds, the widest zoom
constexpr double beside = 12, under = 12;         // free space at a name
constexpr double vipOver = 152;
constexpr double propsOver = 185, propsBehind = 22;  // from the feet's middle: beside the marker of whose turn it is

// The letters fill just a part of the wide text box, so overlaps are judged by them. textBounds
// counts from the box's own corner; adding the position makes it comparable with other labels of
// the layer.
Rect lettersOf(const TextBox& name) {
    const Rect own = name.textBounds();
    return {name.x() + own.x, name.y() + own.y, own.width, own.height};
}
}  // namespace

CharacterViews::CharacterViews(CharacterCtrl& ctrl, BattleScene& scene, int hp)
    : ctrl_(ctrl), scene_(scene), hpBar_(make<HpBar>(HpBar::health, hp)) {
    hpBar_->setScale(0.8);
    name_ = make<TextBox>(nameWidth, hpBar_->height() * 4, oneLine(ctrl.name()), nameSize);
    // takenByOthers knows the names of other ants by this same mark.
    name_->name = "antName";
    name_->setBold(true);
    name_->setFit(TextBox::Fit::shrink);
    name_->setAlign(HAlign::center, VAlign::top);
    name_->setOutline(outline, 4);
    angle_ = make<TextBox>(120, 100, "", 42, 0xFFEC00);
    angle_->setBold(true);
    angle_->setOutline(outline, 5);
    angle_->setVisible(false);
    props_ = make<Group>();
    scene.charatersBGLayer().add(props_);
    setAlive(true);
}

CharacterViews::~CharacterViews() { CharacterViews::dispose(); }

// A second call returns at once, so the destructor may follow an explicit dispose. The picture of
// showWeapon isn't in the list, since it disposes itself once it has faded.
void CharacterViews::dispose() {
    if (disposed()) return;
    for (Node* node : std::initializer_list<Node*>{hpBar_.get(), powerBar_.get(), name_.get(), angle_.get(), vip_.get(),
                                                   focus_.get(), badState_.get(), props_.get(), glow_.get()}) {
        if (node) node->dispose();
    }
    Owner::dispose();
}

void CharacterViews::setHp(int hp) { hpBar_->setHp(hp); }

// Labels are taken off the layer but kept, so that they can come back. The check of the parent
// lets this be called twice with the same value without adding a label again.
void CharacterViews::setAlive(bool alive) {
    for (Node* node : std::initializer_list<Node*>{hpBar_.get(), name_.get(), angle_.get(), vip_.get()}) {
        if (!node) continue;
        if (alive && !node->parent()) scene_.ctrlInfoLayer().add(node);
        if (!alive) node->removeFromParent();
    }
}

void CharacterViews::showVip(int level) {
    if (vip_) vip_->dispose();
    vip_ = nullptr;
    if (level <= 0) return;
    vip_ = Assets::picture("vipLevelTitle" + std::to_string(level));
    vip_->setScale(0.85);
    // Placed before it joins the layer, so it never shows at a wrong spot. For a dead ant the
    // picture is kept but not added; setAlive(true) would add it.
    updateHpBarPos();
    if (!ctrl_.isDie()) scene_.ctrlInfoLayer().add(vip_);
}

void CharacterViews::setPowerBar(const Ref<HpBar>& bar) {
    // The old bar is taken off the layer, not disposed here, unlike the marks that this class
    // makes itself.
    if (powerBar_) powerBar_->removeFromParent();
    powerBar_ = bar;
    if (!bar) return;
    scene_.ctrlInfoLayer().add(bar);
    updateHpBarPos();
}

// Heights count from the ant's feet. With a health bar 20 high and feet at y 500, the bar goes to
// 520 and the name's box to 550; a power bar 20 high comes in at 540 and pushes the name to 570.
void CharacterViews::updateHpBarPos() {
    const double x = ant().x(), y = ant().y();
    hpBar_->setPosition(x - hpBar_->width() / 2, y + hpBar_->height());
    const double below = hpBar_->y() + 1.5 * hpBar_->height();
    if (powerBar_) powerBar_->setPosition(hpBar_->x(), hpBar_->y() + hpBar_->height());
    placeName({x - nameWidth / 2, powerBar_ ? below + powerBar_->height() : below});
    if (powerBar_ && isNameUnderPad()) placeNameBesideBars();
    // Without a power bar the name stays visible. With one it is hidden if it still lies under the
    // pad or meets a label, because the place beside the bars isn't searched any further.
    name_->setVisible(!powerBar_ || !(isNameUnderPad() || takenByOthers()));
    if (vip_) vip_->setPosition(x - vip_->width() / 2, y - vipOver);
    if (badState_) badState_->setPosition(x, y - 125);
    if (angle_->visible()) placeAngle();
    props_->setPosition(x, y);
    // Each call also moves the marker one step of its bobbing, so the number of calls sets its
    // pace.
    if (focus_) placeFocus();
}

// On the map, and below the bars and names of neighbours that it would meet: side by side two names read as one.
void CharacterViews::placeName(Point at) {
    const Rect letters = name_->textBounds();
    // Keeps the letters, not the box, 12 points inside the map. On a map 2000 wide, letters from
    // 40 to 140 within the box let x run from -28 to 1848.
    at.x = std::max(beside - letters.x, std::min(at.x, scene_.terrain().width() - beside - letters.right()));
    // Each round of the loop puts the letters 4 points below what they met and looks again, as the
    // new place may be taken too. It goes downwards each time, so it comes to an end.
    name_->setPosition(at.x, at.y);
    while (const std::optional<Rect> taken = takenByOthers()) name_->setY(taken->bottom() + 4 - letters.y);
}

// A bar that the name meets, or a name that came first: the later one gives way.
std::optional<Rect> CharacterViews::takenByOthers() const {
    const Group& labels = scene_.ctrlInfoLayer();
    const int own = labels.indexOf(name_.get());
    const Rect letters = lettersOf(*name_);
    for (int i = 0; i < labels.count(); ++i) {
        const Node& label = *labels.at(i);
        const auto* name = dynamic_cast<const TextBox*>(&label);
        // Comparing the order in the layer makes just one of two names move; if both gave way,
        // they would push each other on. Bars count wherever they stand in the order, the ant's
        // own included.
        const bool isEarlier = name && name->name == name_->name && i < own;
        if (!label.visible() || !(isEarlier || dynamic_cast<const HpBar*>(&label))) continue;
        Rect taken{label.x(), label.y(), label.width(), label.height()};
        if (name) {
            taken = lettersOf(*name);
            // Letters at x 100, 100 wide and 20 high, thus claim x 88 to 212 and a height of 32.
            taken = {taken.x - beside, taken.y, taken.width + 2 * beside, taken.height + under};
        }
        if (!taken.common(letters).empty()) return taken;
    }
    return std::nullopt;
}

bool CharacterViews::isNameUnderPad() const {
    constexpr double padWidth = 201, padTop = 516;
    constexpr double rightEnd = 301, rightTop = 590, rightBottom = 686;  // the arrow "right", which stands out
    // The pad is fixed to the screen, so the letters are converted to stage points. Their left end
    // is enough, as the pad reaches in from the left edge. Letters from y 580 to 600 meet the
    // arrow's band and must start beyond 301; from 560 to 585, 201 will do.
    const Rect letters = lettersOf(*name_);
    const Point corner = scene_.gamePointToStagePoint({letters.x, letters.bottom()});
    const double top = scene_.gamePointToStagePoint({letters.x, letters.y}).y;
    const double width = corner.y > rightTop && top < rightBottom ? rightEnd : padWidth;
    return corner.x < Assets::visible().x + width && corner.y > padTop;
}

// Needs a power bar, which the caller checks. The middle of the letters comes level with that
// bar's top edge.
void CharacterViews::placeNameBesideBars() {
    constexpr double gap = 10;
    const Rect letters = name_->textBounds();
    name_->setPosition(hpBar_->x() + hpBar_->width() + gap - letters.x,
                       powerBar_->y() - letters.y - letters.height / 2);
}

// Beyond the pointer's tip, where it covers neither the ant nor the pointer, however the ant leans.
void CharacterViews::placeAngle() {
    constexpr double tip = 164, halfWidth = 46, halfHeight = 24, centreOver = 45;
    const double shot = ant().angle, aim = shot * std::numbers::pi / 180, lean = ant().rotation();
    // The text's half extents, weighted by direction, keep its near side off the tip: 164 + 46 =
    // 210 for a level shot, 164 + 24 = 188 straight up. The start is the ant's middle, 45 points
    // from the feet along its leaning body.
    const double along = tip + halfWidth * std::abs(std::cos(aim)) + halfHeight * std::abs(std::sin(aim));
    const double x = ant().x() + centreOver * std::sin(lean) + along * std::cos(aim);
    const double y = ant().y() - centreOver * std::cos(lean) - along * std::sin(aim);
    angle_->setPosition(x - angle_->width() / 2, y - angle_->height() / 2);
    const int whole = static_cast<int>(shot);
    // Shown from the nearer horizontal: 135 reads 45°, whichever way the ant faces.
    angle_->setText(std::to_string(whole > 90 ? 180 - whole : whole) + "°");
}

void CharacterViews::setBadState(std::string_view type) {
    if (badState_) badState_->dispose();
    badState_ = nullptr;
    const char* name = type == "palsy" ? "麻痹" : type == "chain" ? "枷锁" : nullptr;
    if (!name) return;
    badState_ = Assets::picture(name);
    badState_->centrePivot();
    badState_->setWidth(50);
    badState_->setHeight(50);
    // Needs badState_ set already, so that the mark is in place before it is added.
    updateHpBarPos();
    scene_.ctrlInfoLayer().add(badState_);
}

// ---- whose turn it is

void CharacterViews::showFocus(bool show) {
    if (focus_) focus_->dispose();
    focus_ = nullptr;
    if (!show) return;
    focus_ = Assets::picture("focus");
    focus_->setScale(0.5);
    placeFocus();
    scene_.ctrlInfoLayer().add(focus_);
}

void CharacterViews::placeFocus() {
    // Runs 2, 4 … 24 and back to 0, a round of 24 calls. The step turns at both ends.
    bob_ += bobStep_;
    if (bob_ >= 24 || bob_ <= 0) bobStep_ = -bobStep_;
    const double over = vip_ ? vipOver : ctrl_.isLocal() ? 130 : AntBody::charHeight;
    focus_->setPosition(ant().x() - focus_->width() / 2, ant().y() - over - focus_->height() - bob_);
}

// ---- props

void CharacterViews::playProp(int id) {
    auto show = make<PictureAnimation>(Assets::sAsset().textures("jntx000"), 20);
    show->loop = false;
    show->setPivot(122, 155);
    show->setScale(1.6);
    // Half the body's height along the ant's own upright: (0, -half) when it stands straight,
    // shifted sideways as it leans.
    const double up = std::numbers::pi / 2 - ant().rotation(), half = AntBody::charHeight / 2.0;
    show->setPosition(std::cos(up) * half, -std::sin(up) * half);
    props_->add(show);
    show->joinClock();
    // Without frames there is no end to wait for, so the icon joins at once.
    if (show->frameCount() == 0) {
        show->dispose();
        onPropPlayed(id);
        return;
    }
    show->on(Event::complete).add(this, [this, id, show = show.get()] {
        show->dispose();
        onPropPlayed(id);
    });
}

void CharacterViews::onPropPlayed(int id) {
    Ref<Node> icon = BattleViews::instance().makePropIcon(id);
    // The ant may have been disposed while the animation ran.
    if (!icon || !ctrl_.character()) return;
    icon->setTouchable(false);
    icon->centrePivot();
    icon->setScale(0.6);
    const double half = AntBody::charHeight / 2.0;
    icon->setPosition(0, -half);
    props_->add(icon);
    ++icons_;
    const double width = icon->width() + 4;
    tween(icon.get(), 0.2).to(Prop::y, -propsOver);
    // Icons are placed by their middles. Three places of 40 behind an ant facing right start at
    // -22 - 120 = -142, so the middles come to -122, -82 and -42.
    const double first = shownPropsFrom(icons_ * width) + width / 2;
    for (int i = props_->count() - icons_, place = 0; i < props_->count(); ++i, ++place) {
        if (i >= 0) props_->at(i)->setX(first + place * width);
    }
}

// The left end of their row: behind the ant's back, where it doesn't aim, as far as the screen reaches.
double CharacterViews::shownPropsFrom(double width) {
    const double behind = ctrl_.direction() ? -propsBehind - width : propsBehind;
    const Rect seen = Assets::visible();
    const double leftmost = scene_.stagePointToGamePoint({seen.x, 0}).x - ant().x();
    const double rightmost = scene_.stagePointToGamePoint({seen.right(), 0}).x - ant().x() - width;
    // Offsets from the ant, like the icons' own. A row due at -142 starts at -100 if the screen
    // ends 100 points left of the ant; when it fits nowhere, the left edge wins.
    return std::max(leftmost, std::min(behind, rightmost));
}

void CharacterViews::clearProps() {
    // Must go back to 0 with the children, since the width of the next row is reckoned from it.
    icons_ = 0;
    props_->disposeChildren();
}

// ---- shows

void CharacterViews::playAnger(Callback<> done) {
    if (glow_) glow_->dispose();
    glow_ = make<PictureAnimation>(Assets::sAsset().textures("glow00"), 10);
    glow_->loop = false;
    glow_->setPivot(glow_->ownBounds().width / 2, glow_->ownBounds().height - 50);
    glow_->setPosition(ant().x(), ant().y());
    glow_->setRotation(ant().rotation());
    glow_->joinClock();
    scene_.charatersBGLayer().add(glow_);
    // Both ways out run this, so done is called even when the glow has no frames.
    auto end = [this, done] {
        glow_->dispose();
        done();
    };
    if (glow_->frameCount() == 0) {
        end();
    } else {
        glow_->on(Event::complete).add(this, end);
    }
}

void CharacterViews::showWeapon(const GoodsData& weapon) {
    Ref<Picture> picture = Assets::sAsset().getGoodsImage(weapon.typeID, weapon.frameID);
    if (!picture) return;
    const Point at = ant().position();
    picture->setWidth(120);
    // Setting the width changes one scale alone; copying it keeps the proportions, and the height
    // used below is then right.
    picture->setScaleY(picture->scaleX());
    picture->setTouchable(false);
    picture->setPosition(at.x - 60, at.y - 130 - picture->height());
    scene_.ctrlInfoLayer().add(picture);
    tween(picture.get(), 1.5)
        .to(Prop::y, picture->y() - 100)
        .to(Prop::alpha, 0)
        .onComplete(picture.get(), &Node::dispose);
}

}  // namespace solvane
