/*
 * Takes an ant from the factory, dresses it by its player's data and fits the whole figure or its
 * head into a given area. The box or place is only measured: the caller adds the result to the
 * display itself.
 */
#include "game/battle/figures.h"

#include <algorithm>

namespace solvane {

namespace {
Ref<Character> dressed(const PlayerData& player) {
    Ref<Character> ant = CharacterFactory::checkOutCharacter(player.babySex);
    ant->initData(player.getPropData());
    ant->setTouchable(false);
    return ant;
}
}  // namespace

Ref<Character> getCharcterByData(const PlayerData& player, const Node& box) {
    Ref<Character> ant = dressed(player);
    ant->setHeight(box.height());
    // Takes over the vertical scale that the height has just set, so the proportions stay; it must
    // follow setHeight().
    ant->setScaleX(ant->scaleY());
    ant->setPosition(box.x() + box.width() / 2, box.y() + box.height());
    return ant;
}

Ref<Node> headOf(const PlayerData& player, const Node& place) {
    Ref<Character> head = dressed(player)->avatar();
    head->setTouchable(false);
    const Rect shape = head->ownBounds();
    // The tighter side decides: a shape of 50 by 80 in a place of 100 by 100 gets 1.25 * 0.84 =
    // 1.05 and is 84 high.
    const double margin = 0.84, scale = margin * std::min(place.width() / shape.width, place.height() / shape.height);
    head->setScale(scale);
    // The shape needn't begin at the node's origin, so its scaled middle is subtracted.
    head->setPosition(place.x() + place.width() / 2 - (shape.x + shape.width / 2) * scale,
                      place.y() + place.height() / 2 - (shape.y + shape.height / 2) * scale);
    return head;
}

}  // namespace solvane
