/*
 * Shows the ranking of the unions and lets the player claim the reward. Each show() makes the
 * panel visible and asks for the ranks; the reply fills the rows, the own place and the state of
 * the reward button. A claim is booked apart from the panel, and closing only hides it and
 * dispatches `closeSignal`, so the same panel can be shown again.
 */
#include "game/union/boss/unionbossrank.h"

#include "game/net/copyserver.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/settings.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"
#include "game/union/unionbooks.h"
#include "game/union/unionmanager.h"

namespace solvane {

UnionBossRank::UnionBossRank() : Parts(make<Group>()) {
    name = "unionRankLayout";
    setVisible(false);
    add(&content());
    LayoutUitl("unionBossFight").buildLayout(name, content());
    SmallCodeTools::setDisplayObjectInStageMiddle(content());
    list_ = PlacedList::at<UnionBossFightRankRender>("listPos", content(), SmallCodeTools::getListRowsLayout(5, 0, 0));
    setText("myUnionRankInfo", "");
    setText("myUnionRank", "");

    onTap("btnS_close", this, [this] {
        setVisible(false);
        closeSignal.dispatch();
    });
    onTap("helpBtn", this, [] { HelpDlg::show(LangManager::t("unionBOssRankHelp")); });
    if (auto* button = part<Button>("btnS_reward")) {
        rewardButton_ = make<FashionButton>(*button);
        rewardButton_->setTriggerFunction(this, &UnionBossRank::claim);
        // The reason is given as a function, so it follows the latest reply and not the state at
        // construction.
        tellWhenGray(button, [this] { return whyNoReward(); });
    }
}

void UnionBossRank::show() {
    setVisible(true);
    CopyServer::instance().sendUnionFightRankList(
        listing_.begin<fromCopy::UnionFightRanks>({this, &UnionBossRank::onRanks}));
}

void UnionBossRank::onRanks(const fromCopy::UnionFightRanks& reply) {
    std::vector<RankedUnion> unions;
    // A rank is the place in the server's order: the size is still 0 for the first row, which
    // makes it rank 1.
    for (const auto& row : reply.unionArr) unions.push_back({static_cast<int>(unions.size()) + 1, row});
    list_->show(unions);

    rankNum_ = reply.rankNum;
    isReward_ = reply.isReward != 0;
    setText("myUnionRankInfo", LangManager::t("unionFightTip5"));
    setText("myUnionRank", reply.isRank != 0 ? std::to_string(rankNum_) : LangManager::t("unionFightTip6"));
    if (rewardButton_) rewardButton_->setGray(!isReward_);
}

std::string UnionBossRank::whyNoReward() const {
    return LangManager::t(rankNum_ == 0 ? "unionFightTip3" : "unionFightTip4");
}

void UnionBossRank::claim() {
    if (!isReward_) return TextTip::instance().show(whyNoReward());
    // A second tap while the first claim is unanswered would otherwise send another request.
    if (claiming_.running()) return;
    const auto shown = claiming_.begin<fromCopy::UnionFightReward>({});
    auto booked = [shown](const fromCopy::UnionFightReward& reply) {
        bookBossReward(reply);
        shown(reply);
    };
    // The receiver belongs to UnionManager and not to the panel, so the reward is booked even if
    // the panel has gone by then. After the booking, `shown` gets the reply to end the waiting.
    CopyServer::instance().sendUnionFightGetReward({{&UnionManager::getInstance(), booked}, shown.lost});
}

// ---- a row

UnionBossFightRankRender::UnionBossFightRankRender() : UnionRow("unionBossFight", "unionRankItemLayout") {
    setBackground("unionRankItemBg", "unionRankItemBgOn");
}

// Minutes and hours are put in front only when they are reached. 3665 s gives "05", then 61 % 60 =
// 1 makes it "01:05", and one hour "01:01:05". Negative times count as 0 and give "00".
std::string UnionBossFightRankRender::fightTime(int seconds) {
    auto two = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    std::string text = two(std::max(seconds, 0) % 60);
    if (seconds >= 60) text = two(seconds / 60 % 60) + ":" + text;
    if (seconds >= 3600) text = two(seconds / 3600) + ":" + text;
    return text;
}

void UnionBossFightRankRender::show(const RankedUnion& shown) {
    constexpr Colour own = 0x0000D0, others = 0x442405;
    setText("rankTF", std::to_string(shown.rank));
    setText("nameTF", oneLine(shown.row.name));
    setText("timeTF", fightTime(shown.row.time));
    for (const char* field : {"rankTF", "nameTF", "timeTF"}) {
        if (auto* text = part<TextBox>(field)) text->setColour(shown.row.cid == myUnion().cid ? own : others);
    }
    // All three medals are set each time, so a row that is used again for another rank doesn't
    // keep its old one.
    for (int place = 1; place <= 3; ++place) showPart("medal" + std::to_string(place), shown.rank == place);
}

}  // namespace solvane
