/*
 * Shows one seat of a battle room: the player with level, VIP badge and ready mark, or a waiting
 * picture, a running strip while opponents are sought, and the progress of loading the map.
 * BtRoomPlayerBox makes its parts once and afterwards mostly shows, hides or fills them. player_
 * says who sits there; late replies and signals are checked against it, so one who has left can't
 * change the seat. MatchingAni moves two equal pictures through a clipped window and runs on
 * frames only between start and stop.
 */
#include "game/hall/seatbox.h"

#include "game/battle/figures.h"
#include "game/net/gameserver.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/tools.h"

namespace solvane {

namespace {
Ref<Texture> texture(std::string_view name) { return Assets::sAsset().texture(name); }
}  // namespace

// ---- MatchingAni

MatchingAni::MatchingAni(const Rect& window)
    : first_(make<Picture>(texture("charloop"))), second_(make<Picture>(texture("charloop"))) {
    setTouchable(false);
    setClip(window);
    first_->setPosition(window.x, window.y);
    // The second copy starts right below the first, so the strip has no gap as it moves up.
    second_->setPosition(window.x, window.y + first_->height());
    add(first_);
    add(second_);
    setVisible(false);
}

void MatchingAni::start() {
    setVisible(true);
    onFrame().add(this, &MatchingAni::step);
}

void MatchingAni::stop() {
    setVisible(false);
    // Without this step would go on moving the hidden pictures in each frame.
    onFrame().remove(this, &MatchingAni::step);
}

void MatchingAni::step() {
    constexpr double speed = 40;
    const double top = clip()->y;
    for (Picture* picture : {first_.get(), second_.get()}) picture->setY(picture->y() - speed);
    // The strip starts over as soon as the second copy is within half a step of the top or past
    // it. With a height of 410 it stands 50 below the top after 9 frames and 10 below after 10; as
    // 10 is less than 20, both go back. The jump is thus at most about half a step, though the
    // height needn't be a multiple of 40.
    if (second_->y() >= top + speed / 2) return;
    first_->setY(top);
    second_->setY(top + first_->height());
    first_->jump();
    second_->jump();
}

// ---- BtRoomPlayerBox

BtRoomPlayerBox::BtRoomPlayerBox(int team) : team_(team) {
    buildLayout("btRoom", "btRoomPlayerLayout");
    if (auto* ground = part<Picture>("bg"))
        ground->setTexture(texture(team == 1 ? "img_btRoomPlayerBoxBg2" : "img_btRoomPlayerBoxBg1"));
    // The pictures and the badge must all be made before clear runs at the end, because it uses
    // them without asking for null.
    addWaitingPicture();
    addLoading();
    vip_ = make<VipButton>();
    vip_->name = "vip";
    if (Node* place = part("vipIconPos")) {
        vip_->setPosition(place->x(), place->y());
        // Scales the badge so that its picture becomes as wide as the place in the layout.
        vip_->setScale(place->width() / vip_->up()->width());
    }
    content().add(vip_);
    clear();
}

void BtRoomPlayerBox::addWaitingPicture() {
    waiting_ = make<Picture>(texture("zdpp_anti_unmatch"));
    if (Node* place = part("playerPos"))
        waiting_->setPosition(place->x() + std::floor((place->width() - waiting_->width()) / 2), place->y());
    content().add(waiting_);
}

void BtRoomPlayerBox::addLoading() {
    loading_ = make<Group>();
    loading_->name = "loading";
    auto ground = make<Picture>(texture("zdpp27"));
    bar_ = make<Gauge>(texture("zdpp26"));
    if (Node* place = part("loadingPos")) {
        SmallCodeTools::setDisplayObjectInSame(*place, *ground);
        SmallCodeTools::setDisplayObjectInSame(*place, *bar_);
    }
    Node* place = part("numberViewPos");
    // The view is 30 larger than its place each way, or 90 by 70 without one.
    const double width = place ? place->width() + 30 : 90, height = place ? place->height() + 30 : 70;
    percent_ = make<NumberView>(width, height);
    auto sign = make<Picture>(texture("num%"));
    if (place) percent_->setPosition(place->x(), place->y());
    percent_->setScale(0.5);
    sign->name = "sign";
    sign->setScale(0.5);
    // The number is drawn at half size, so half its width is where it ends. A place 60 wide gives
    // a view of 90, and the sign starts 45 to the right of the number.
    sign->setPosition(percent_->x() + width / 2, percent_->y() + (height / 2 - sign->height()) / 2);
    for (const Ref<Node>& node : {Ref<Node>(ground), Ref<Node>(bar_), Ref<Node>(percent_), Ref<Node>(sign)})
        loading_->add(node);
    content().add(loading_);
}

void BtRoomPlayerBox::setBoxByDisplayObject(const Node& seat) {
    setPosition(seat.x(), seat.y());
    Node* ground = part("bg");
    if (!ground) return;
    // Half of what the ground loses in width, so it must be worked out before setWidth. A ground
    // of 200 on a seat of 160 gives 20, and the centred parts move 20 to the left; on a wider seat
    // it is negative and they move right. A second call with the same seat gives 0 and moves
    // nothing.
    const double aside = std::floor((ground->width() - seat.width()) / 2);
    ground->setWidth(seat.width());
    if (aside == 0) return;
    if (Node* badge = part("roomOwnerTextBg")) {
        // Badge and ready mark belong to the right edge, so they are placed by the new width and
        // not moved by aside.
        badge->setX(ground->width() - badge->width() * 1.25);
        if (Node* text = part("roomOwnerText")) text->setX(badge->x());
    }
    if (Node* ready = part("ready")) ready->setX(ground->width() - ready->width());
    for (Node* moved : {part("nameText"), part("podium"), part("playerPos"), static_cast<Node*>(loading_.get())}) {
        if (moved) moved->setX(moved->x() - aside);
    }
    // Figure and matching strip aren't moved here. They take their place from "playerPos" when
    // they are made, so the box should be fitted to its seat before that.
    if (Node* place = part("playerPos")) waiting_->setX(place->x() + (place->width() - waiting_->width()) / 2);
}

// ---- who sits there

void BtRoomPlayerBox::updateByData(const Ref<PlayerData>& player) {
    player_ = player;
    waiting_->setVisible(false);
    setText("nameText", oneLine(player->babyName));
    auto showLevel = [this, who = player.get()] {  // it may rise in the room, by a mission's reward
        // The listener outlasts the player's stay in the seat; the comparison keeps his level from
        // being written over that of the next one.
        if (player_.get() == who) setText("levelText", "LV" + std::to_string(who->level()));
    };
    showLevel();
    player->updateSignal.add(this, "level", showLevel);
    showPart("levelText");
    setRoomOwner(player->ownsRoom());
    setReady(player->ready != 0);
    showPlayer_();
}

void BtRoomPlayerBox::clear() {
    // Must come before dropFigure, which leaves the podium visible as long as player_ is set. It
    // also makes a VIP reply that is still on its way miss the seat.
    player_ = nullptr;
    dropFigure();
    hideLoading();
    vip_->setVisible(false);
    showPart("levelText", false);
    setText("nameText", LangManager::t("waiting"));
    setRoomOwner(false);
    setReady(false);
    waiting_->setVisible(true);
    stopMatchingAni();
}

void BtRoomPlayerBox::dropFigure() {
    if (figure_) figure_->dispose();
    figure_ = nullptr;
    showPart("podium", player_.get() != nullptr);
}

void BtRoomPlayerBox::showPlayer() {
    dropFigure();
    Node* place = part("playerPos");
    if (!player_ || !place) return;
    askVipLevel();
    constexpr double size = 0.55;
    figure_ = getCharcterByData(*player_, *place);
    // The other team is mirrored by a negative width, so both sides can use the same figure.
    figure_->setScale(team_ == 0 ? size : -size, size);
    content().insertBelow(figure_.get(), waiting_.get());
    // Added again so that the ready mark comes after the new figure.
    if (Node* ready = part("ready")) content().add(ready);
}

void BtRoomPlayerBox::askVipLevel() {
    // Hidden until the reply, or the badge of the last player would stand beside this one. For a
    // robot it stays hidden, as nobody asks for its level.
    vip_->setVisible(false);
    if (player_->isrobot) return;
    auto told = [this, player = player_](const fromGame::VipLevel& reply) {
        // The callback holds its own reference to the player, so the level is stored even when he
        // has left; only the badge asks whether he still sits here. Level 0 shows none.
        player->vipLevel = reply.level;
        if (player != player_) return;  // who has left the seat
        vip_->setLevel(reply.level);
        vip_->setVisible(reply.level > 0);
    };
    GameServer::instance().getSomeOneVipLevel(player_->uid, {this, told});
}

void BtRoomPlayerBox::setReady(bool ready) {
    isReady_ = ready;
    showPart("ready", ready);
}

void BtRoomPlayerBox::setRoomOwner(bool owner) {
    showPart("roomOwnerTextBg", owner);
    showPart("roomOwnerText", owner);
}

// ---- opponents are looked for

void BtRoomPlayerBox::startMatchingAni() {
    Node* place = part("playerPos");
    // The strip is made at the first search and reused later, so its window keeps the measures of
    // that moment.
    if (!matching_ && place) {
        // The whole window behind the ant, between name and level.
        constexpr double frame = 5;
        Node *name = part("nameText"), *level = part("levelText");
        // With a name at 10 that is 30 high the window starts at 45, and with a level text at 300
        // it ends at 285, which makes it 240 high. Where a text is missing, the edge of the
        // player's place serves.
        const double top = name ? name->y() + name->height() + frame : place->y();
        const double bottom = level ? level->y() - 3 * frame : place->y() + place->height();
        matching_ = make<MatchingAni>(Rect{place->x(), top, place->width(), bottom - top});
        content().insertBelow(matching_.get(), waiting_.get());
    }
    if (matching_) matching_->start();
    waiting_->setVisible(false);
    setText("nameText", LangManager::t("matching"));
}

void BtRoomPlayerBox::stopMatchingAni() {
    // clear calls this from the constructor already, when no strip has been made.
    if (matching_) matching_->stop();
}

// ---- the map

void BtRoomPlayerBox::setLoadingRatio(double share) {
    loading_->setVisible(true);
    bar_->setRatio(share);
    // The share runs from 0 to 1, so 0.42 shows 42.
    percent_->setNumber(share * 100);
    // It has two digits only: the full bar says the rest.
    SmallCodeTools::setDisplayObjectVisible({percent_.get(), loading_->find("sign")}, share < 1);
}

}  // namespace solvane
