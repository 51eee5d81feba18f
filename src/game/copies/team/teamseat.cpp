/*
 * Draws the seats of a team room and keeps who sits on each. A member id of 0 marks an empty seat,
 * and that value decides whether a figure is drawn and whether a ready mark counts. Taking a seat
 * therefore empties it first, stores the new id next and then dresses and flags it. The collection
 * places the seats by number and answers its questions by looking through their ids, which is also
 * how the player's own seat is found.
 */
#include "game/copies/team/teamseat.h"

#include <algorithm>

#include "game/copies/maps/energybar.h"
#include "game/data/playerdatalist.h"
#include "game/shell/textfilters.h"
#include "game/ui/blockers.h"
#include "game/ui/layoututil.h"
#include "game/ui/tools.h"

namespace solvane {

static bool isOwn(const Ref<TeamSeat>& seat) { return seat->mid() == selfData().uid; }

// ---- TeamSeat

TeamSeat::TeamSeat(int seatNumber) : Parts(make<Group>()), number(seatNumber) {
    name = "seat" + std::to_string(number);
    add(&content());
    LayoutUitl("teamRoom").buildLayout("TeamSeat", content());
    clear();
}

void TeamSeat::seat(const CopyRoomPlayerRecord& player) {
    clear();
    mid_ = player.uid;
    sex_ = player.babySex;
    dress(player.propInfo);
    setText("text_name", oneLine(player.babyName));
    setText("text_level", std::to_string(player.level));
    setEnergy(player.energy);
    setOwner(player.houseOwner != 0);
    setReady(player.ready != 0);
    showPlayer(true);
    // clear() has just opened the seat and so brought up btn_close. A taken seat shows neither
    // that nor btnOpen, but keeps its background.
    showPart("btn_close", false);
}

void TeamSeat::clear() {
    if (ant_) ant_->dispose();
    ant_ = nullptr;
    // If the paced showAnt() runs after this, it finds 0 and draws nobody.
    mid_ = 0;
    setOwner(false);
    setReady(false);
    showPlayer(false);
    setOpen(true);
}

void TeamSeat::showPlayer(bool visible) {
    for (const char* shown : {"text_name", "text_level", "barBg", "energyBar", "energy", "bottle"})
        showPart(shown, visible);
}

void TeamSeat::setOpen(bool open) {
    showOneOf({part("btn_close"), part("btnOpen")}, part(open ? "btn_close" : "btnOpen"));
    showPart("playerBg", open || mid_ != 0);
}

void TeamSeat::dress(const std::string& wornItems) {
    wornItems_ = wornItems;
    showAnt_();
}

void TeamSeat::showAnt() {
    if (ant_) ant_->dispose();
    ant_ = nullptr;
    if (mid_ == 0) return;
    ant_ = CharacterFactory::checkOutCharacter(sex_);
    ant_->setScale(0.4);
    ant_->setTouchable(false);
    ant_->initData(mid_ == selfData().uid ? selfData().getPropData() : GoodsList::getBodyGoods(wornItems_));
    Node* place = part("pos");
    if (!place) return;
    ant_->setPosition(place->x() + place->width() / 2, place->y() + place->height());
    content().insertBelow(ant_.get(), place);
}

void TeamSeat::setEnergy(int energy) {
    setText("energy", std::to_string(energy) + "/" + std::to_string(EnergyBar::ENERGY));
    // The cast keeps the fraction: whole-number division would leave the bar empty at anything
    // less than full.
    if (auto* bar = part<Picture>("energyBar")) bar->setShare(double(energy) / EnergyBar::ENERGY);
}

void TeamSeat::setReady(bool ready) {
    // The id must be set before this, as in seat(): on an empty seat the flag is dropped.
    ready_ = ready && mid_ != 0;
    showPart("img_ready", ready_);
}

// ---- TeamSeats

void TeamSeats::build(const Parts& room) {
    for (int i = 0; i < teamSeats; ++i) {
        // The number given to a seat is also its index, and at() relies on that.
        seats_.push_back(make<TeamSeat>(i));
        TeamSeat* seat = room.content().add(seats_.back());
        if (Node* place = room.part("sprite_player" + std::to_string(i)))
            SmallCodeTools::setDisplayObjectInSamePos(*place, *seat);
    }
}

TeamSeat* TeamSeats::at(int seat) const {
    return seat >= 0 && seat < std::ssize(seats_) ? seats_[static_cast<std::size_t>(seat)].get() : nullptr;
}

TeamSeat* TeamSeats::own() const {
    const auto found = std::ranges::find_if(seats_, isOwn);
    return found == seats_.end() ? nullptr : found->get();
}

int TeamSeats::playerNum() const {
    return static_cast<int>(std::ranges::count_if(seats_, [](const auto& seat) { return seat->mid() != 0; }));
}

// Empty seats and the player's own pass unasked. With himself, one ready member and the rest empty
// the answer is true; one member who isn't ready makes it false.
bool TeamSeats::isAllReady() const {
    return std::ranges::all_of(seats_,
                               [](const auto& seat) { return seat->mid() == 0 || isOwn(seat) || seat->isReady(); });
}

}  // namespace solvane
