/*
 * Puts the floor numbers into the five windows around the next floor and a standing monster into
 * those up to it. The species comes from TowerVisit where the player has met it, otherwise by
 * chance. monsters_ keeps the pictures so that the next show can remove them.
 */
#include "game/copies/tower/floorboxes.h"

#include "game/copies/tower/towervisit.h"
#include "game/monsters/imonsterctrl.h"
#include "game/monsters/monsterfactory.h"
#include "game/shell/lang.h"
#include "game/ui/tools.h"

namespace solvane {

void FloorBoxes::show(Group& view, int floorReached) {
    constexpr int boxes = 5, next = 2;
    for (const Ref<Node>& monster : std::exchange(monsters_, {})) monster->dispose();
    for (int i = 0; i < boxes; ++i) {
        const std::string number = std::to_string(i);
        // With 7 floors reached the windows show 6 to 10, the next one in the middle. With 0 they
        // would begin at −1, so the first two are hidden. 1LL widens the sum, so the highest int
        // can't overflow.
        const long long floor = floorReached + 1LL + i - next;
        for (const char* kind : {"box", "sign", "boxTxt", "img_complete"}) {
            if (Node* node = view.find(kind + number)) node->setVisible(floor >= 1);
        }
        if (auto* text = view.find<TextBox>("boxTxt" + number))
            text->setText(LangManager::t("endless_txt4", {std::to_string(floor)}));
        Node* box = view.find("box" + number);
        if (box && floor >= 1 && i <= next) addMonster(view, *box, floor);
    }
}

void FloorBoxes::addMonster(Group& view, Node& box, long long floor) {
    constexpr int species[] = {1, 3, 4, 9, 10, 11, 12, 16, 17, 20};
    constexpr double share = 0.86;  // of the window
    const auto& met = TowerVisit::instance().met;
    const auto known = met.find(floor);
    const CopyMonsterRole* role = CopyMonsterRoleList::instance().getRoleBySpieceType(
        known == met.end() ? SmallCodeTools::getRandItemInArr(species) : known->second);
    const Ref<Monster> monster = role ? MonsterFactory::create(MonsterData(*role)) : nullptr;
    if (!monster) return;
    monster->setStatus(IMonsterCtrl::STAND);
    auto picture = make<Group>();
    picture->name = "monster";
    picture->setTouchable(false);
    picture->add(monster);
    picture->centrePivot();
    // The longer side gets 86 % of the window's width: 50 × 200 in a window of 100 is scaled by
    // 0.43.
    picture->setScale(share * box.width() / std::max(picture->width(), picture->height()));
    picture->setPosition(box.x() + box.width() / 2, box.y() + box.height() / 2);
    // Directly after the box, so it is drawn over the box but under what follows there.
    view.addAt(picture, view.indexOf(&box) + 1);
    monsters_.push_back(picture);
}

}  // namespace solvane
