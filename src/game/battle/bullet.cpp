/*
 * Flies one shell from launch to crater and blast, and stores relayed landings by seat and shell.
 * After init and start, advance moves it one step a frame; test ends the flight through blow, or
 * through land and end when it leaves the map. slottingCompleteSignal tells the landing at most
 * once, and blowoutCompleteSignal follows when the shell is done. A relayed landing, where the
 * shooter uses one, takes precedence over the own flight within limits. Trails are borrowed and go
 * back through giveBackTrail.
 */
#include "game/battle/bullet.h"

#include <algorithm>

#include "game/battle/battlescene.h"
#include "game/battle/battleviews.h"
#include "game/battle/character.h"
#include "game/battle/igameworld.h"
#include "game/battle/sounds.h"
#include "game/shell/application.h"
#include "game/shell/assets.h"
#include "game/shell/mathhelper.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/loop.h"
#include "platform/tween/particles.h"

namespace solvane {
namespace {

constexpr double aboveMap = 100;  // whoever is struck may stand at the upper edge

std::vector<Ref<Texture>> fightPictures(std::string_view prefix) {
    auto pictures = Assets::sAsset().textures(prefix);
    return pictures.empty() ? Assets::btAsset().textures(prefix) : pictures;
}

// Null as well when no landing is stored yet, in which case the own flight counts. The pointer
// leads into the manager's map and is valid until that seat is cleared.
const Point* relayedLanding(const ICharacterCtrl& shooter, int id) {
    const bool isRelayed = shooter.usesRelayedLanding() && shooter.gameworld()->relaysLandings();
    return isRelayed ? BulletSlottingManager::instance().getBulletData(id, shooter.siteID()) : nullptr;
}

}  // namespace

// Callbacks, clock, particles and parent are shed before checkIn, so that the next borrower gets
// none of them.
void giveBackTrail(const Ref<ParticleEmitter>& trail) {
    trail->dropCallbacks();
    trail->leaveClock();
    trail->clear();
    trail->removeFromParent();
    ParticleAssets::checkIn(trail);
}

// Collisions use a circle sized by facts.body, or by facts.size if body isn't above 0, whatever
// the picture looks like.
Bullet::Bullet(ICharacterCtrl& shooter, const BulletFacts& facts, int skin)
    : shooter_(&shooter),
      facts_(facts),
      skin_(skin),
      model_(PixelBitmap::circle(facts.body > 0 ? facts.body : facts.size)) {
    if (facts.trail) trail_ = ParticleAssets::checkOut();
}

Bullet::~Bullet() {
    if (trail_) giveBackTrail(trail_);
}

BattleScene& Bullet::scene() { return shooter_->gameworld()->scene(); }

// ---- looks

Ref<Node> Bullet::makePicture() const {
    if (facts_.rate == 0)
        return Assets::picture(std::string(facts_.picture) + (facts_.skinned ? std::to_string(skin_) : ""));
    auto moving = make<PictureAnimation>(fightPictures(facts_.picture), facts_.rate);
    if (facts_.facesLeft) {
        // With the pivot at its right edge, the mirrored picture covers the same box as before.
        moving->setPivot(moving->width(), 0);
        moving->setScaleX(-1);
    }
    moving->joinClock();
    return moving;
}

void Bullet::build() {
    picture_ = makePicture();
    add(picture_);
    const Rect box = picture_->bounds(this);
    const double width = std::max(1.0, box.width), height = std::max(1.0, box.height);
    // A scale in the facts wins. Otherwise the picture is fitted into the size: 60 by 40 into 30
    // gives 0.5 and 0.75, so 0.5. The widths of at least 1 prevent a division by zero.
    baseScale_ = facts_.scale > 0 ? facts_.scale : std::min(facts_.size / width, facts_.size / height);
    setPivot(std::trunc(width / 2) - facts_.tail, std::trunc(height / 2));
    setScale(baseScale_ + 0.05);
}

// ---- flight

void Bullet::init(Point from, double angle, double speed, double guard) {
    flight_ = Flight(facts_.course, from, angle, speed, guard);
    setPosition(from.x, from.y);
}

void Bullet::start() {
    build();
    started_ = true;
    setVisible(false);
    joinClock();
    if (!trail_) return;
    trail_->setEmitter(x(), y());
    // The trail hangs in the game layer, not in the shell, so it stays where it was drawn and can
    // outlast the shell.
    scene().getGameLayer().add(trail_);
    trail_->joinClock();
    trail_->start();
}

void Bullet::stop() {
    started_ = false;
    leaveClock();
    if (trail_) trail_->pause();
}

void Bullet::advance(double) {
    if (!started_) return;
    // The world is gone, so nobody is told of a landing: dispose drops the listeners without a
    // signal.
    if (!shooter_->gameworld()) {
        dispose();
        return;
    }
    try {
        fly();
    } catch (const std::exception& failure) {
        fail(failure.what());
    }
}

void Bullet::fail(const char* why) {
    logLine(LogLevel::error, "Bullet", why);
    FightReports::instance().gameLog(why);
    stop();
    land(Landing::outOfMap);  // or the turn would never end
    // If the failure came after the landing, land did nothing, but the end is still reported.
    end();
}

void Bullet::fly() {
    flight_.step();
    setPosition(flight_.at.x, flight_.at.y);
    if (trail_) trail_->setEmitter(x(), y());
    // Until it is armed, the shell is hidden and strikes nothing, not even next to the shooter.
    if (flight_.armed()) {
        setVisible(true);
        test();
    }
    // The test may have landed the shell and disposed its picture, so nothing more is done to it.
    if (!started_) return;
    turn();
    if (!facts_.stopsAtGround) fadeInGround();
}

// It flies on behind hills, not before them.
void Bullet::fadeInGround() {
    constexpr double step = 0.25;  // a frame
    // Four frames lead from fully visible to gone, and four back.
    const double way = scene().terrain().hitPoint(flight_.at) ? -step : step;
    picture_->setAlpha(std::clamp(picture_->alpha() + way, 0.0, 1.0));
}

void Bullet::turn() {
    if (facts_.spins) {
        setRotation(rotation() + 1);
        return;
    }
    setRotation(flight_.pathAngle());
    if (flight_.vx < 0) setScaleY(-std::abs(scaleX()));  // not upside down
}

void Bullet::test() {
    // Bodies come before ground, and ground before light; the first that is struck decides the
    // place, and the later ones aren't asked.
    const bool strikes = myHitTest() || hitMap() || hitsLight();
    if (!strikes && !flight_.leftMap(scene().terrain())) return;
    stop();
    if (strikesForShooter(strikes)) {
        // Before blow, because the landing takes a copy of hits_. Victims are therefore sought
        // around the own place of the shell, even if blow then moves it to a relayed one.
        shockCharaters();
        blow();
    } else {
        land(Landing::outOfMap);
        end();
    }
}

// Beside the map's edge an ant that leans a little differently decides between a crater and none. Places are told in
// whole points, so at the edge itself the own flight does.
bool Bullet::strikesForShooter(bool strikesHere) {
    const auto* told = relayedLanding(*shooter_, id);
    if (!told) return strikesHere;
    const Terrain& map = scene().terrain();
    const double body = model_.width();
    // On a map 1000 wide with a body of 20, a told x of 500 makes a crater even if the own flight
    // missed. At -30 there is none; at 0 or -10 the own flight decides.
    if (told->x > 0 && told->x < map.width() && told->y > -aboveMap && told->y < map.height()) return true;
    const bool isFarOut = told->x < -body || told->x > map.width() + body || told->y > map.height() + body;
    return strikesHere && !isFarOut;
}

// ---- hits

bool Bullet::isHitObject(ICharacter& body) const {
    const ICharacterCtrl* ctrl = body.icharacterCtrl();
    if (!ctrl || facts_.strikes == BulletFacts::Strikes::nobody) return false;
    // Shells for ants ask for the type alone, whatever the hp; the others ask for hp above 0 and
    // take any kind of body.
    return facts_.strikes == BulletFacts::Strikes::ants ? dynamic_cast<Character*>(&body) != nullptr : ctrl->hp() > 0;
}

bool Bullet::myHitTest() {
    struck_.clear();
    Point sum;
    for (ICharacter* body : scene().fighters()) {
        if (!body->canHit() || !isHitObject(*body) || !body->struckBy(flight_.at)) continue;
        struck_.push_back(body);
        sum = sum + body->position();
        battleSound("sound 15");
        recodeHitArr(*body, false);
        body->icharacterCtrl()->playCry();
    }
    if (struck_.empty()) return false;
    const double count = static_cast<double>(struck_.size());
    // Everybody touched in this step counts, and the blast is 30 above their mean: (100, 200) and
    // (140, 220) give (120, 180). It is set after the loop, so each body is tested against the
    // same point.
    flight_.at = {sum.x / count, sum.y / count - 30};
    return true;
}

bool Bullet::hitMap() {
    if (!facts_.stopsAtGround || !flight_.hitsGround(model_, scene().terrain())) return false;
    flight_.settle(scene().terrain());
    return true;
}

bool Bullet::hitsLight() {
    const Shape* light = scene().energyLight();
    // The circle is placed by its corner, so half its size is taken off to centre it on the
    // flight.
    const Point corner{flight_.at.x - model_.width() / 2.0, flight_.at.y - model_.height() / 2.0};
    return light && light->hits({0, 0}, 255, model_, corner, 255);
}

void Bullet::shockCharaters() {
    if (facts_.bombRange == 0) return;
    for (ICharacter* body : scene().fighters()) {
        const bool isStruck = std::find(struck_.begin(), struck_.end(), body) != struck_.end();
        // Whoever was struck directly is already recorded and would otherwise count twice.
        if (isStruck || !body->canHit() || !isHitObject(*body)) continue;
        // bombRange is a diameter: 150 reaches 75 points.
        if (!MathHelper::check_circleAndRectangle(flight_.at, facts_.bombRange >> 1, body->bitmapRectangle())) continue;
        body->icharacterCtrl()->playCry();
        recodeHitArr(*body, true);
    }
}

void Bullet::recodeHitArr(ICharacter& victim, bool spill) {
    if (!shooter_->recordsHits()) return;
    const Point at = victim.position();
    hits_.push_back({victim.icharacterCtrl()->siteID(), spill, cutToInt(at.x), cutToInt(at.y), shooter_->siteID()});
}

// ---- landing

void Bullet::blow() {
    Application::log("TAG-slottingEvent", "site:" + std::to_string(shooter_->siteID()));
    const auto* told = relayedLanding(*shooter_, id);
    // A told place outside the map, or more than 100 above it, is ignored and the own one kept.
    if (told && scene().terrain().holds(*told, aboveMap, 0)) flight_.at = *told;
    setPosition(flight_.at.x, flight_.at.y);
    jump();
    slotting();
    // A listener to the landing may have disposed the shell.
    if (!disposed()) playBlast();
}

void Bullet::slotting() {
    if (facts_.brink.empty()) return land(Landing::plane);
    // Cut before the landing is told, so that listeners find the ground already broken.
    scene().getMap().slotting(facts_.brink, facts_.bombRange / 2, flight_.at);
    land(Landing::blast);
}

void Bullet::land(Landing::Kind kind) {
    // Marked before the dispatch, so a listener that leads back here causes no second landing.
    if (std::exchange(landed_, true)) return;
    Landing landing{kind, flight_.at.x, flight_.at.y, id, {}, 0};
    if (kind == Landing::blast) landing.hits = hits_;
    if (kind == Landing::plane) landing.falling = -flight_.vy;
    slottingCompleteSignal.dispatch(landing);
}

void Bullet::playBlast() {
    Application::log("playBlowoutAnimation", std::to_string(id));
    if (!facts_.sound.empty()) battleSound(facts_.sound);
    setRotation(0);
    setScale(baseScale_);
    picture_->dispose();
    blast_ = make<PictureAnimation>(fightPictures(facts_.blast), facts_.blastRate);
    // Without frames no complete event could be expected, and the shell would stay.
    if (blast_->frameCount() == 0) return end();
    blast_->centrePivot();
    blast_->setPosition(facts_.blastX, facts_.blastY);
    blast_->setScale(facts_.blastScale);
    blast_->loop = false;
    blast_->on(Event::complete).add(this, &Bullet::end);
    add(blast_);
    blast_->joinClock();
}

void Bullet::end() {
    if (disposed()) return;
    // Before dispose, which would take the trail away at once; this way its particles get a second
    // to fade.
    letTrailGo(1);
    removeFromParent();
    // dispose removes the listeners, so they are told first.
    blowoutCompleteSignal.dispatch();
    dispose();
}

void Bullet::letTrailGo(double seconds) {
    // Moving it out leaves trail_ empty, so a later call or the destructor can't give the same
    // trail back twice.
    Ref<ParticleEmitter> trail = std::move(trail_);
    if (!trail) return;
    if (seconds > 0 && trail->parent()) {
        after(seconds, trail.get(), [trail = trail.get()] { giveBackTrail(Ref<ParticleEmitter>(trail)); });
    } else {
        giveBackTrail(trail);
    }
}

void Bullet::dispose() {
    if (disposed()) return;
    started_ = false;
    leaveClock();
    letTrailGo(0);
    slottingCompleteSignal.removeAll();
    blowoutCompleteSignal.removeAll();
    Group::dispose();
}

// ---- BulletSlottingManager

void BulletSlottingManager::addBulletData(Point at, int id, int seat) {
    const std::string told = numberText(at.x) + "," + numberText(at.y) + " id:" + std::to_string(id);
    Application::log("TAG-addBulletData", told + " site:" + std::to_string(seat));
    // Once a seat holds mostShells landings, further ones are ignored.
    if (landings_[seat].size() < mostShells) landings_[seat][id] = at;
}

const Point* BulletSlottingManager::getBulletData(int id, int seat) const {
    // find instead of [], which would create an entry and make hasData true for a seat without
    // landings.
    const auto ofSeat = landings_.find(seat);
    if (ofSeat == landings_.end()) return nullptr;
    const auto at = ofSeat->second.find(id);
    return at == ofSeat->second.end() ? nullptr : &at->second;
}

bool BulletSlottingManager::hasData(int seat) const { return landings_.contains(seat); }

void BulletSlottingManager::clear(int seat) { landings_.erase(seat); }

}  // namespace solvane
