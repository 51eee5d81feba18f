/*
 * Dresses a skeleton by hanging pictures on its bones and plays its animations. A shot is a debt:
 * shoot() sets shooting_, and onAnimationEnd() pays it with one shootSignal when the figure
 * completes its animation, or at once if there is no figure on display. Whether the figure has a
 * parent tells the living from the dead: dieAnimation() takes it off and standAnimation() puts it
 * back. So initData() has to come first, since the constructor doesn't add the figure.
 */
#include "game/battle/character.h"

#include "game/battle/sounds.h"
#include "game/shell/assets.h"
#include "game/shell/constants.h"
#include "platform/base/log.h"
#include "platform/tween/tween.h"

namespace solvane {
namespace {

constexpr int weaponCategory = 11, wingCategory = 8;

// Pictures of the dead stand on the ground, like their ant.
Ref<Picture> deathPicture(std::string_view name) {
    auto picture = Assets::picture(name);
    picture->setPivot(picture->ownBounds().width / 2, picture->ownBounds().height);
    picture->setScale(2.5);
    return picture;
}

}  // namespace

Ref<Character> CharacterFactory::checkOutCharacter(int sex) {
    auto ant = make<Character>(sex);
    // With the figure's own scale of 2 this makes 0.6 in all, and 0.75 for the pictures of the
    // dead with their 2.5.
    ant->setScale(0.3);
    return ant;
}

Character::Character(int sex)
    : sex_(sex), figure_(GeneralFactory::instance().buildArmature(sex == 0 ? "ant_boy" : "ant_girl")) {
    if (!figure_) {
        // The ant stays usable without a figure: clothes are skipped, and a shot raises
        // shootSignal at once.
        logLine(LogLevel::error, "Character", "no skeleton of an ant");
        return;
    }
    figure_->setScale(2);  // drawn at half its size
    figure_->on(Event::complete).add(this, &Character::onAnimationEnd);
}

// ---- clothes

Bone* Character::bone(std::string_view name) {
    if (!figure_) return nullptr;
    if (name != "leftwing" && name != "rightwing") return figure_->bone(name);
    // The two wings are bones of a figure of their own, which hangs on the bone "wing".
    Bone* wings = figure_->bone("wing");
    return wings && wings->figure() ? wings->figure()->bone(name) : nullptr;
}

void Character::put(Bone* bone, std::string_view part, int category, int picture) {
    if (!bone) return;
    Ref<Picture> worn;
    // A zero in either number means bare: the bone loses its picture and is hidden, as it is when
    // the picture can't be found.
    if (category != 0 && picture != 0) {
        const std::string name =
            "part/" + std::string(part) + "_" + std::to_string(category) + "_" + std::to_string(picture);
        worn = GeneralFactory::instance().getTextureDisplay(name);
        if (!worn) logLine(LogLevel::warnning, "Character", "no picture " + name);
    }
    bone->setDisplay(worn);
    bone->setVisible(worn != nullptr);
}

void Character::undress() {
    for (const char* name : {"Helm", "Clothes", "wing", "Shoes", "Glove"}) wear(name, 0, 0);
    if (Bone* cape = bone("pfeng")) cape->setVisible(false);
    wearWeapon(nullptr);
}

void Character::initData(const Goods& goods) {
    goods_ = goods;
    // The goods name only what is worn, so anything left from before would stay on.
    undress();
    for (const Ref<GoodsData>& item : goods) {
        if (!item) continue;
        if (item->typeID == weaponCategory) {
            wearWeapon(item);
        } else {
            wearById(item->typeID, item->frameID);
        }
    }
    standAnimation();
    if (figure_) figure_->joinClock(skeletonClock());
}

void Character::wearById(int category, int frame) { wear(Constants::getGoodsNameById(category), category, frame); }

void Character::wear(std::string_view name, int category, int frame) {
    // The last digit of a frame doesn't choose the picture: 1011 and 1012 both give 101.
    const int picture = frame / 10;
    if (name == "Shoes") {
        put(bone("leftshoe"), name, category, picture);
        put(bone("rightshoe"), name, category, picture);
    } else if (name == "Glove") {
        put(bone("leftglove"), name, category, picture);
        put(bone("rightglove"), "Glove_Sec", category, picture);
    } else if (name == "wing") {
        wearWings(category, frame);
    } else if (name == "Helm") {
        put(bone("hat"), name, category, picture);
    } else if (name == "Clothes") {
        put(bone("clothes"), name, category, picture);
    } else {
        logLine(LogLevel::info, "Character", "not drawn: " + std::to_string(category) + ":" + std::to_string(frame));
    }
}

// Two kinds of "wings" are capes. Of each only one item has a look.
void Character::wearWings(int category, int frame) {
    const int picture = frame / 10;
    const bool isCape = category == wingCategory && (picture == 101 || picture == 102);
    // Category 0 clears both wings when a cape is worn. Frame 1011 then shows the cape, while 1012
    // leaves its display hidden.
    for (const char* side : {"leftwing", "rightwing"}) put(bone(side), "wing", isCape ? 0 : category, picture);
    Bone* cape = bone("pfeng");
    if (!cape) return;
    cape->setVisible(isCape);
    if (cape->display()) cape->display()->setVisible(frame == 1011 || frame == 1021);
}

void Character::wearWeapon(const Ref<GoodsData>& weapon) {
    // Remembered even if no picture is found: the controller reads the kind of shell from it.
    weapon_ = weapon;
    put(bone("stone"), "weapon", weapon ? weaponCategory : 0, weapon ? weapon->frameID / 10 : 0);
}

Ref<Character> Character::avatar() const {
    auto copy = CharacterFactory::checkOutCharacter(sex_);
    copy->initData(goods_);
    if (SkeletonFigure* figure = copy->armature()) {
        // Only after initData(), which puts the weapon on "stone".
        for (const char* name : {"body", "shadow", "stone"}) figure->removeBone(name);
        figure->play("stop");
    }
    return copy;
}

// ---- animations

void Character::runAnimation() {
    if (figure_) figure_->play("run");
    // The old channel must stop before steps_ is overwritten, or nothing here could silence it any
    // more.
    if (steps_) steps_->stop();
    steps_ = battleSound("sound 20", 10);
}

void Character::standAnimation() {
    // Standing up before the shot's animation is complete cancels the shot: no shootSignal
    // follows.
    shooting_ = false;
    if (steps_) steps_->stop();
    if (!figure_) return;
    if (!figure_->parent()) add(figure_);
    figure_->play("stand");
}

void Character::stoneAnimation() { shoot("shot2"); }
void Character::gunAnimation() { shoot("shot"); }

void Character::shoot(std::string_view animation) {
    if (steps_) steps_->stop();
    shooting_ = true;
    if (figure_ && figure_->parent()) {
        figure_->play(animation);
    } else {
        onAnimationEnd();  // the dead still owe their shot
    }
}

void Character::onAnimationEnd() {
    // The event comes for other animations too; only one that shoots owes a signal. The flag falls
    // before the dispatch, so the debt is paid once.
    if (!shooting_) return;
    shooting_ = false;
    shootSignal.dispatch();
    if (figure_ && figure_->parent()) standAnimation();
}

void Character::cryAnimation() {
    battleSound("sound 18");
    // A cry mustn't replace the animation of a shot, whose completion lets the shell go.
    if (figure_ && !shooting_) figure_->play("cry");
}

void Character::dieAnimation() {
    if (figure_ && !figure_->parent()) return;  // dead already
    // Taken off but kept, so that standAnimation() can bring it back if the ant rises.
    if (figure_) figure_->removeFromParent();
    if (steps_) steps_->stop();
    auto stone = deathPicture("tombstone"), soul = deathPicture("die");
    add(stone);
    add(soul);
    battleSound("sound 19");
    tween(soul.get(), 3).to(Prop::alpha, 0).to(Prop::y, soul->y() - 800).onComplete(soul.get(), &Node::dispose);
    tween(stone.get(), 1).delay(3).to(Prop::alpha, 0).onComplete(stone.get(), &Node::dispose);
    // Last, when the figure is off the display: otherwise onAnimationEnd() would make the dead
    // stand up again.
    if (shooting_) onAnimationEnd();
}

// ---- place

void Character::reverse(int k) { setScaleX(k * std::abs(scaleX())); }

// From now on shells start here, even if the ant falls or is moved before they leave. Until the
// first call the firing point follows the ant.
void Character::setFiringPoint() { firing_ = centre(); }

void Character::dispose() {
    if (steps_) steps_->stop();
    // A dead ant's figure isn't among the children, so it is disposed of by name.
    if (figure_) figure_->dispose();
    ctrl_ = nullptr;
    shootSignal.removeAll();
    Group::dispose();
}

}  // namespace solvane
