#include "game/union/boss/unionbossrank.h"

#include "game/net/copyserver.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/settings.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"
#include "game/union/unionmanager.h"
#include "platform/base/numbers.h"

namespace solvane {

UnionBossRank::UnionBossRank() : Parts(make<Group>()) {
    name = "unionRankLayout";
    setVisible(false);
    add(&content());
    LayoutUitl("unionBossFight").buildLayout(name, content());
    SmallCodeTools::setDisplayObjectInStageMiddle(content());
    list_ = UnionList::at<UnionBossFightRankRender>(*this, "listPos", SmallCodeTools::getListRowsLayout(5, 0, 0));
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
    }
}

void UnionBossRank::dispose() {
    listing_.end();
    claiming_.end();
    Group::dispose();
}

void UnionBossRank::show() {
    setVisible(true);
    listing_.begin();
    CopyServer::instance().sendUnionFightRankList({this, &UnionBossRank::onRanks});
}

void UnionBossRank::onRanks(const fromCopy::UnionFightRanks& reply) {
    listing_.end();
    std::vector<RankedUnion> unions;
    for (const auto& row : reply.unionArr) unions.push_back({static_cast<int>(unions.size()) + 1, row});
    list_->show(unions);

    rankNum_ = reply.rankNum;
    isReward_ = reply.isReward != 0;
    setText("myUnionRankInfo", LangManager::t("unionFightTip5"));
    setText("myUnionRank", reply.isRank != 0 ? std::to_string(rankNum_) : LangManager::t("unionFightTip6"));
    if (rewardButton_) rewardButton_->setGray(!isReward_);
}

void UnionBossRank::claim() {
    if (!isReward_) return TextTip::instance().showByLang(rankNum_ == 0 ? "unionFightTip3" : "unionFightTip4");
    CopyServer& server = CopyServer::instance();
    server.disposeRecvFun(&claiming_);  // a claim that had no answer would book this one's too
    claiming_.begin();
    server.sendUnionFightGetReward({&claiming_, [this](const fromCopy::UnionFightReward& reply) { onClaimed(reply); }});
}

void UnionBossRank::onClaimed(const fromCopy::UnionFightReward& reply) {
    claiming_.end();
    if (reply.flag == 1) return TextTip::instance().showByLang("unionFightTip4");
    myUnion().cdevote = cutToInt(double(myUnion().cdevote) + reply.devote);
    TextTip::instance().show(LangManager::t("unionFightTip2", {reply.devote}));
}

// ---- a row

UnionBossFightRankRender::UnionBossFightRankRender() : UnionRow("unionBossFight", "unionRankItemLayout") {
    setBackground("unionRankItemBg", "unionRankItemBgOn");
}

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
    for (int place = 1; place <= 3; ++place) showPart("medal" + std::to_string(place), shown.rank == place);
}

}  // namespace solvane
