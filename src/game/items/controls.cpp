#include "game/items/controls.h"

#include "game/data/accountdata.h"

namespace solvane {

GoodsList::Item itemInBag(int onlyID) {
    const GoodsList::Item found = GoodsList::instance().getGoodsByOnlyID(onlyID);
    return found->onlyID != 0 ? found : nullptr;
}

void setGrey(Node* control, bool grey) {
    if (!control) return;
    control->setSaturation(grey ? -1 : 0);
    control->setTouchable(!grey);
}

void followBalances(const Parts& view, const std::string& gold, const std::string& paidCoins) {
    auto show = [&view, gold, paidCoins] {
        view.setText(gold, std::to_string(AccountData::instance().gameGold()));
        view.setText(paidCoins, std::to_string(AccountData::instance().kestuCoin()));
    };
    show();
    AccountData::instance().updateSignal.add(&view.content(), show);
}

Group& groupOf(const Parts& view, std::string_view name) {
    auto* group = view.part<Group>(name);
    return group ? *group : *view.content().add(make<Group>());
}

// ---- Choice

void Choice::wrap(const Parts& view, const std::string& name, Callback<bool> tapped) {
    std::vector<std::string> names;
    while (view.part<Button>(name + std::to_string(names.size()))) names.push_back(name + std::to_string(names.size()));
    wrap(view.content(), names, std::move(tapped));
}

void Choice::wrap(const Group& view, const std::vector<std::string>& names, Callback<bool> tapped) {
    for (const std::string& name : names) {
        auto* found = view.find<Button>(name);
        const int index = static_cast<int>(members_.size());
        members_.push_back({Ref<Button>(found), found ? found->up() : nullptr});
        if (!found) continue;
        found->on(Event::tap).add(this, [this, index, tapped] {
            const bool moves = index != chosen_;
            choose(index);
            tapped(moves);
        });
    }
    choose(0);
}

void Choice::choose(int index) {
    chosen_ = index;
    for (const auto& [member, atRest] : members_) {
        if (member) member->setUp(member == button(index) ? member->down() : atRest);
    }
}

Button* Choice::button(int index) const {
    const auto at = static_cast<std::size_t>(index);
    return at < members_.size() ? members_[at].button.get() : nullptr;
}

}  // namespace solvane
