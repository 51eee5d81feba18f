/*
 * Builds the layers of a fight and steers the camera over them, for a turn's start, the end of the
 * fight and fingers. The constructor adds the layers in drawing order and then sets the camera on
 * the game layer. Combatants are found as the ICharacters among the children of characters_.
 * Falling takes two steps: blasted marks them, and dropAll later moves the marked ones down and
 * reports them. mapCtrlByTouch decides whether touches reach the camera.
 */
#include "game/battle/battlescene.h"

#include <algorithm>

#include "game/battle/bullet.h"
#include "game/shell/assets.h"
#include "platform/display/display.h"
#include "platform/tween/particles.h"

namespace solvane {

namespace {

// What the screen must show from left to right when a turn begins, from the own place, in points of the screen.
struct Shown {
    // Both are measured from the own place, negative to the left, so somebody wholly on the right
    // has a positive left.
    double left, right;

    // Somebody, with the room that the buttons of an own turn take beside him: the lower left corner, and a column on
    // the right that is wider below and, where the monsters are counted, above.
    static Shown with(double from, double to, double top, double bottom) {
        // From -40 to 40 with top 200 and bottom 400 gives -45 and 188: 5 on the left, and 148 on
        // the right because 400 is below the gauge line.
        constexpr double pad = 512, gauge = 372, count = 150;
        return {from - (bottom > pad ? 212 : 5), to + (top < count ? 176 : bottom > gauge ? 148 : 116)};
    }
    Shown operator+(const Shown& other) const { return {std::min(left, other.left), std::max(right, other.right)}; }
    // The longer reach to either side: -300 and 100 give 300.
    double far() const { return std::max(-left, right); }
};

}  // namespace

BattleScene::BattleScene(Group& world, int mapId) {
    gameLayer_ = make<Group>();
    map_ = make<BtMap>(mapId);
    auto background = make<Picture>(Assets::btAsset().getMapTexture(mapId, "bg"));
    background->setTouchable(false);
    background->setBlend(Blend::none);
    layer(surroundings_, false);
    surround(background->texture());
    surround(map_->picture());
    gameLayer_->add(background);
    layer(backmost_, true);
    gameLayer_->add(map_);
    if (mapId == 208) {
        light_ = Assets::btAsset().getBitmapData("energyLight");
        // If the shape is missing, light_ stays null and nothing is drawn, so shells aren't
        // stopped by something unseen.
        if (light_) gameLayer_->add(make<Picture>(Assets::btAsset().texture("energyLight")));
    }
    layer(behind_, false);
    layer(characters_, false);
    layer(info_, false);
    gameLayer_->onTouch().add(this, &BattleScene::onTouch);
    world.add(gameLayer_);

    // The larger ratio makes the background cover the stage both ways: a stage of 1000 by 600 over
    // 2000 by 1000 gives 0.5 and 0.6, so 0.6. The 1.0 guards against dividing by an empty
    // picture's size.
    minZoom_ =
        std::max(stageWidth / std::max(1.0, background->width()), stageHeight / std::max(1.0, background->height()));
    camera_ = std::make_unique<CameraFocus>(*gameLayer_);
    camera_->setBoundary(map_->ground());
    camera_->zoomFocus(minZoom_, 1);
}

BattleScene::~BattleScene() { BattleScene::dispose(); }

void BattleScene::dispose() {
    if (disposed()) return;
    // Borrowed trails go back to ParticleAssets before the layer is disposed. The loop runs
    // backwards because giveBackTrail takes the child out and shifts those above it.
    for (int i = gameLayer_->count() - 1; i >= 0; --i) {
        if (auto* trail = dynamic_cast<ParticleEmitter*>(gameLayer_->at(i))) giveBackTrail(Ref<ParticleEmitter>(trail));
    }
    gameLayer_->dispose();
    Owner::dispose();
}

Group* BattleScene::layer(Ref<Group>& place, bool touchable) {
    place = make<Group>();
    place->setTouchable(touchable);
    return gameLayer_->add(place);
}

void BattleScene::surround(const Ref<Texture>& picture) {
    if (!picture) return;
    // Eight copies around the middle, flipped at the shared edge. A copy scaled by -1 extends to
    // the left of its position, so for a width of 1000 the right one sits at 2000 and covers 1000
    // to 2000.
    for (int place = 0; place < 9; ++place) {
        const int column = place % 3 - 1, row = place / 3 - 1;
        if (column == 0 && row == 0) continue;
        auto* copy = surroundings_->add(make<Picture>(picture));
        copy->setScale(column == 0 ? 1 : -1, row == 0 ? 1 : -1);
        copy->setPosition(column > 0 ? 2 * picture->width() : 0, row > 0 ? 2 * picture->height() : 0);
    }
}

void BattleScene::updateCamera() {
    const bool trembled = camera_->isShaking();  // the last way back is drawn, too
    camera_->update();
    surroundings_->setVisible(trembled || camera_->isShaking());
}

std::vector<ICharacter*> BattleScene::fighters() {
    std::vector<ICharacter*> list;
    for (int i = characters_->count() - 1; i >= 0; --i) {
        if (auto* body = dynamic_cast<ICharacter*>(characters_->at(i))) list.push_back(body);
    }
    return list;
}

ICharacterCtrl* BattleScene::controllerOf(int seat) {
    for (ICharacter* body : fighters()) {
        if (body->icharacterCtrl() && body->icharacterCtrl()->siteID() == seat) return body->icharacterCtrl();
    }
    return nullptr;
}

// Clearing the mark makes a second call return false until the next blast sets it again.
bool BattleScene::down(ICharacter& character) {
    ICharacterCtrl* ctrl = character.icharacterCtrl();
    if (!ctrl || !ctrl->downStatus()) return false;
    const Point at = character.position();
    character.moveTo({at.x, double(restBelow(character, at, terrain()))});
    ctrl->setDownStatus(false);
    return true;
}

void BattleScene::lookFrom(ICharacter& own) {
    cameraFocusCtrlByTouch(true);
    camera_->swapFocus(&own.node());
    // The camera keeps this function and `own` is held by reference, so the ant must outlive its
    // use.
    camera_->glideTo([this, &own] { return besideButtons(own); });
}

// Works in screen points relative to the own ant: takes in opponents from the nearest on while
// they fit the width, then places the ant so that those taken in are clear of the buttons.
Point BattleScene::besideButtons(const ICharacter& own) {
    constexpr double halfBar = 40, belowFeet = 45;  // the bars that everybody has
    const Point middle = CameraFocus::middle();
    const Rect seen = Assets::visible();
    const double zoom = camera_->zoomFactor(), here = own.position().x;
    // Where the map's upper edge lies on the screen. With a screen of 600, a map of 1000 and zoom
    // 1, an ant at 900 would give -600, but the map's lower edge limits it to -400.
    const double top =
        std::min(seen.y, std::max(middle.y - own.position().y * zoom, seen.bottom() - terrain().height() * zoom));

    const auto bottomOf = [&](Point feet) { return top + (feet.y + belowFeet) * zoom; };
    // The screen's lower edge is passed as top, so the room for the count of monsters isn't added
    // for the own ant.
    Shown all = Shown::with(-halfBar * zoom, halfBar * zoom, seen.bottom(), bottomOf(own.position()));
    std::vector<Shown> others;
    for (ICharacter* body : fighters()) {
        if (body == &own || !body->icharacterCtrl() || body->icharacterCtrl()->hp() <= 0) continue;
        const Rect box = body->node().bounds(characters_.get());
        const Point feet = body->position();
        others.push_back(Shown::with((std::min(box.x, feet.x - halfBar) - here) * zoom,
                                     (std::max(box.right(), feet.x + halfBar) - here) * zoom, top + box.y * zoom,
                                     bottomOf(feet)));
    }
    constexpr double column = 116;  // of buttons
    double wanted = middle.x;
    std::ranges::sort(others, {}, &Shown::far);
    for (const Shown& one : others) {
        const Shown more = all + one;
        // At a width of 1000, a span from -300 to 780 lacks 80. That is less than a column, so the
        // ant goes to the opposite side and the opponent ends up partly behind buttons. If more is
        // missing, he is left out, and so are those farther away.
        const double missing = more.right - more.left - seen.width;
        if (missing > 0) {  // rather behind buttons than out of sight
            if (missing < column) wanted = one.right > all.right ? seen.x : seen.right();
            break;
        }
        all = more;
    }
    // The accepted span fits the screen, which std::clamp needs to have its lower bound below the
    // upper. The own ant's room must fit by itself.
    return {std::clamp(wanted, seen.x - all.left, seen.right() - all.right), middle.y};
}

void BattleScene::lookAtWinner(ICharacter& own) {
    std::vector<ICharacter*> all = fighters();
    // The own ant is put first and so wins over others who are alive, though it may appear twice.
    all.insert(all.begin(), &own);
    const auto winner = std::ranges::find_if(
        all, [](ICharacter* body) { return body->icharacterCtrl() && body->icharacterCtrl()->hp() > 0; });
    if (winner == all.end()) return;
    // The side is settled once from the present view, while the place is computed anew from the
    // window: 125 or 875 at a width of 1000.
    const bool isLeft = gamePointToStagePoint((*winner)->position()).x < CameraFocus::middle().x;
    camera_->swapFocus(&(*winner)->node());
    camera_->glideTo([isLeft] {
        const Rect seen = Assets::visible();
        const double aside = seen.width / 8;
        return Point{isLeft ? seen.x + aside : seen.right() - aside, CameraFocus::middle().y};
    });
}

void BattleScene::setDark(bool dark) {
    if (dark_) dark_->dispose();
    dark_ = nullptr;
    if (!dark) return;
    constexpr double darkness = 0.6;
    dark_ = make<DlgMark>();
    dark_->setTouchable(false);
    dark_->setAlpha(darkness);
    Group& world = *gameLayer_->parent();
    // Directly above the game layer, so that what the world holds above that stays bright.
    world.addAt(dark_, world.indexOf(gameLayer_.get()) + 1);
}

void BattleScene::dropAll() {
    for (ICharacter* body : fighters()) {
        if (down(*body)) dropped.dispatch(*body->icharacterCtrl());
    }
}

void BattleScene::blasted(bool shake) {
    for (ICharacter* body : fighters()) {
        if (body->icharacterCtrl()) body->icharacterCtrl()->setDownStatus(true);
    }
    if (shake) camera_->shake(0.05, 10);
}

void BattleScene::onTouch(TouchEvent& event) {
    if (!mapCtrlByTouch) return;
    std::vector<Touch> fingers = event.touches;
    std::erase_if(fingers, [this](const Touch& touch) { return !touch.isOn(*gameLayer_); });
    if (std::ranges::find(fingers, TouchPhase::moved, &Touch::phase) == fingers.end()) return;
    if (fingers.size() == 1) drag(fingers[0]);
    if (fingers.size() == 2) pinch(fingers[0], fingers[1]);
}

void BattleScene::drag(const Touch& finger) {
    const Point way = finger.at - finger.before;
    camera_->dragFocus({2 * way.x, 2 * way.y});
}

void BattleScene::pinch(const Touch& a, const Touch& b) {
    const Point now = a.at - b.at, before = a.before - b.before;
    // Zoom follows the ratio of distances: from 200 to 220 at zoom 1 gives 1.1. A factor out of
    // range is dropped, not cut to the limit, and so is the infinity or NaN of fingers that were
    // on one spot.
    const double factor = camera_->zoomFactor() * std::hypot(now.x, now.y) / std::hypot(before.x, before.y);
    if (factor >= minZoom_ && factor <= maxZoom) camera_->zoomFocus(factor, 3);
}

void BattleScene::cameraFocusCtrlByTouch(bool start) {
    mapCtrlByTouch = start;
    if (start) {
        camera_->setTarget(camera_->targetPosition());
        return;
    }
    // Resetting the focus point would shift the view. The target is moved by the same way,
    // measured before and after: if the focus goes from 400 to 500 at zoom 1, the target moves by
    // 100 and the picture stays.
    const Point before = stagePointToGamePoint(camera_->focusPosition());
    camera_->setDefaultFocusPosition();
    const Point now = stagePointToGamePoint(camera_->focusPosition());
    const Point target = camera_->targetPosition() + (now - before);
    if (!std::isnan(target.x) && !std::isnan(target.y)) camera_->jumpToFocus(target);
}

Point BattleScene::stagePointToGamePoint(Point stage) const { return gameLayer_->pointFrom(nullptr, stage); }
Point BattleScene::gamePointToStagePoint(Point game) const { return gameLayer_->pointTo(nullptr, game); }

}  // namespace solvane
