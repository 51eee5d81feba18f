#include "game/net/goodsreading.h"

#include <map>
#include <set>

#include "game/data/goodslist.h"
#include "game/data/logindata.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/net/goodsbooks.h"
#include "game/shell/application.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "platform/client.h"

namespace solvane {

namespace {

// "onlyID|place,onlyID|place"; of an item named twice the last counts.
std::map<int, int> savedPlaces(const std::string& text) {
    std::map<int, int> places;
    for (const std::string& pair : splitFilled(text, ",")) {
        std::vector<std::string> parts = split(pair, "|");
        if (parts.size() >= 2) places[toInt(parts[0])] = toInt(parts[1]);
    }
    return places;
}

// Takes what has expired off at the server. Each such request makes whoever reads the bag begin anew
// (data/pendingchanges.h): so one that is refused, or may not leave yet, isn't repeated before all is known.
class Undressing : public Owner {
  public:
    Undressing() {
        PendingChanges::instance().known.add(this, [this] { asked_.clear(); });
    }
    void takeOff(const std::string& slot, int onlyID) {
        if (asked_.emplace(LoginData::instance().session, onlyID).second)
            GameServer::instance().setMemBody(slot, false, onlyID);
    }

  private:
    std::set<std::pair<int, int>> asked_;  // by session and item
};

// Fills the bag: what is worn, where the rest lies, and what has expired on the body.
void placeGoods(const std::vector<GoodsRecord>& goods, const fromGame::BodyGoods& worn) {
    GoodsList& list = GoodsList::instance();
    std::set<int> onBody(worn.worn.begin(), worn.worn.end());
    for (const GoodsList::Item& item : list.list()) {
        if (worn.flag != 0 && item->place == 1) onBody.insert(item->onlyID);  // refused: as it was
    }
    const GoodsList::Items before = list.list();
    list.clearGoods();
    std::map<int, int> saved = savedPlaces(worn.places);
    std::set<int> given;
    for (const GoodsRecord& record : goods) {
        auto known = saved.find(record.onlyID);
        int place = known == saved.end() ? 0 : known->second;
        if (place == 1 || given.count(place)) place = 0;
        if (onBody.contains(record.onlyID)) place = 1;
        given.insert(place);
        list.addGoodsByStr(record)->place = place;
    }
    for (std::size_t slot = 0; slot < worn.worn.size(); ++slot) {
        int onlyID = worn.worn[slot];
        if (onlyID == 0) continue;
        GoodsList::Item item = list.getGoodsByOnlyID(onlyID);
        std::string name(bodySlots[slot]);
        if (item->onlyID != onlyID) {
            Application::error("DataInit", "nothing in the bag is worn as " + name);
            continue;
        }
        if (item->stutas != 0) continue;
        list.isBodyExpiration(onlyID);  // of an earlier reading
        list.inBodyExpiration.push_back(item);
        item->place = 0;
        Client::of<Undressing>().takeOff(name, onlyID);
    }
    std::set<int> held;
    for (const GoodsList::Item& item : list.list()) held.insert(item->onlyID);
    for (const GoodsList::Item& item : before) {  // a rental may have ended while the line was down
        if (!held.contains(item->onlyID)) list.left.dispatch(item);
    }
    wearRenewed();                                                // whose answer was lost
    if (!selfData().inFight()) list.removeOvertimeRentalEquip();  // of which the list was yet to hear
}

}  // namespace

void GoodsReading::begin(Callback<> known, Callback<> lost, Callback<> changed) {
    dropCallbacks();
    known_ = std::move(known);
    lost_ = std::move(lost);
    changed_ = std::move(changed);
    ask();
}

void GoodsReading::ask() {
    auto answered = [this, revision = GoodsList::instance().revision()](const fromGame::AllGoods& all) {
        askBody(all.list, revision);
    };
    GameServer::instance().getAllGoods({{this, answered}, lost_});
}

// `revision`: that of the bag when it was asked for.
void GoodsReading::askBody(const std::vector<GoodsRecord>& goods, int revision) {
    auto answered = [this, goods, revision](const fromGame::BodyGoods& worn) {
        if (GoodsList::instance().revision() != revision) return changed_ ? changed_() : ask();
        placeGoods(goods, worn);
        known_();
    };
    GameServer::instance().getMemBody({{this, answered}, lost_});
}

}  // namespace solvane
