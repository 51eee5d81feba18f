#include "vip.h"

#include <algorithm>

namespace solvane::standin {

VipRules::VipRules(Stage& stage) : Feature(stage) {
    onGame(&VipRules::level);
    onGame(&VipRules::view);
    onGame(&VipRules::gifts);
    onGame(&VipRules::autoFightTimes);
    onGame(&VipRules::useAutoFight);
}

void VipRules::level(Link& link, const toGame::VipLevel& asked) {
    const Account* other = world.find(static_cast<std::uint32_t>(asked.who));
    link.send(fromGame::VipLevel{link.uid(), asked.who, other ? other->vipLevel : 0});
}

void VipRules::view(Link& link, const toGame::VipView& asked) {
    const int level = link.who->vipLevel;
    link.send(fromGame::VipView{link.uid(), level, 0, std::min(level + 1, 10), 100 * (level + 1), asked.level});
}

void VipRules::gifts(Link& link, const toGame::VipGifts&) { link.send(fromGame::VipGifts{link.uid()}); }

void VipRules::autoFightTimes(Link& link, const toGame::AutoFightTimes&) {
    link.send(fromGame::AutoFightTimes{link.uid()});
}

void VipRules::useAutoFight(Link& link, const toGame::UseAutoFight&) {
    link.send(fromGame::UseAutoFight{link.uid(), -1});
}

}  // namespace solvane::standin
