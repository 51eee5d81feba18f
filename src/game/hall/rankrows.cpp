/*
 * Draws the rows of the arena's lists and fetches the addresses of players' pictures.
 * SingleRankRender builds a row once and fills it anew from each SingleRankData;
 * SingleRankRewardRender builds on it with a date, a flag and a claim button. The addresses are
 * shared by all rows: loadPic stores them, and a row looks its own up while it is filled. A row
 * filled before they have come shows no picture until it is redrawn.
 */
#include "game/hall/rankrows.h"

#include <nlohmann/json.hpp>

#include "game/data/playerdatalist.h"
#include "game/gateway/remoting.h"
#include "game/net/battleserver.h"
#include "game/shell/assets.h"
#include "game/shell/textfilters.h"
#include "game/ui/tools.h"
#include "platform/base/calendar.h"
#include "platform/base/numbers.h"

namespace solvane {

// ---- pictures of players

void RankListPlayerPictures::loadPic(std::vector<std::uint32_t> uids, Callback<> done) {
    // The list was taken by value, so the own uid can be added without touching the caller's.
    uids.push_back(selfData().uid);
    auto answered = [this, done](const Value& answer) {
        const Value& addresses = member(answer, "data");
        // An answer without an object under "data" adds nothing, but done still runs. JSON keys
        // are strings, so each uid is turned into a number. Addresses from earlier answers stay.
        if (addresses.is_object()) {
            for (const auto& [uid, address] : addresses.items()) addresses_[toInt(uid)] = asText(address);
        }
        done();
    };
    Remoting::instance().onFaceBookImgUrl(uids, {this, answered});
}

std::string RankListPlayerPictures::getPlayerFaceBookImageUrlByUID(std::uint32_t uid) const {
    auto found = addresses_.find(uid);
    // An unknown uid gives "", for which FacebookHeadPicture::update shows no picture.
    return found == addresses_.end() ? "" : found->second;
}

FacebookHeadPicture::FacebookHeadPicture(Group* view) : view_(view) {}

FacebookHeadPicture::~FacebookHeadPicture() {
    if (picture_) picture_->dispose();
}

void FacebookHeadPicture::update(const std::string& address) {
    // The old picture goes first, even when no new one follows, so a row never shows the face of
    // the player it held before.
    if (picture_) picture_->dispose();
    picture_ = nullptr;
    Node* place = view_ ? view_->find("posHead") : nullptr;
    if (!place || address.empty()) return;
    picture_ = make<SolvanePictureLoader>();
    picture_->load(address, {place->x(), place->y(), place->width(), place->height()}, view_.get());
}

// ---- SingleRankRender

void SingleRankRender::initialize() { buildRow("rankListOneItem"); }

void SingleRankRender::buildRow(std::string_view layout) {
    buildLayoutByName("rankList", layout);
    // Kept before any row is coloured, as colourTexts needs it to bring a plain row back to the
    // layout's colour.
    if (auto* rank = part<TextBox>("rankNum")) normal_ = rank->colour();
    vip_ = make<VipLevelText>();
    content().add(vip_);
    head_ = std::make_unique<FacebookHeadPicture>(part<Group>("head"));
    medal_ = Assets::picture("img_rankListIcon1");
    if (Node* place = part("pos_icon")) SmallCodeTools::setDisplayObjectInSame(*place, *medal_);
    content().add(medal_);
}

void SingleRankRender::commitData() {
    row_ = data().as<SingleRankData>();
    // Rank 2 shows the medal "img_rankListIcon2" and hides its number; rank 4 shows "4". In a past
    // fight this is a time in seconds, far above 3, so the date stays visible.
    const bool hasMedal = row_.rank >= 1 && row_.rank <= 3;
    medal_->setVisible(hasMedal);
    if (hasMedal) medal_->setTexture(Assets::sAsset().texture("img_rankListIcon" + std::to_string(row_.rank)));
    showPart("rankNum", !hasMedal);
    setText("rankNum", std::to_string(row_.rank));
    setText("playerName", oneLine(row_.name));
    setText("fightNum", std::to_string(row_.fightNum));
    colourTexts();
    head_->update(RankListPlayerPictures::instance().getPlayerFaceBookImageUrlByUID(row_.uid));
    vip_->setLevel(row_.vipLevel);
    if (Node* place = part("pos_vip")) SmallCodeTools::setDisplayObjectInSameScale(*place, *vip_, Match::height);
}

void SingleRankRender::colourTexts() {
    constexpr Colour own = 0x0000D0, vip = 0xFF9900, vipShadow = 0x39001D;
    // The own row wins over VIP: it gets the own colour and no shadow at any VIP level. Colour and
    // effects are set in each case, since the row may have held another player before.
    const bool isOwn = row_.uid == selfData().uid;
    const bool isVip = row_.vipLevel > 0 && !isOwn;
    for (const char* name : {"rankNum", "playerName", "fightNum"}) {
        auto* text = part<TextBox>(name);
        if (!text) continue;
        text->setColour(isOwn ? own : isVip ? vip : normal_);
        // Only below: round all of a letter it would fill the letter up.
        text->setEffects(isVip ? std::vector{TextEffect::shadow(vipShadow, 3, 1.5, 90, 1, 1.5)}
                               : std::vector<TextEffect>());
    }
}

// ---- SingleRankRewardRender

void SingleRankRewardRender::initialize() {
    buildRow("rankListTwoItem");
    flag_ = Assets::picture("img_rankListRewardFlag1");
    if (Node* place = part("pos_win")) SmallCodeTools::setDisplayObjectInSame(*place, *flag_);
    content().add(flag_);
    showPart("fightNum", false);
    onTap("rewardBtn", this, &SingleRankRewardRender::claim);
}

void SingleRankRewardRender::commitData() {
    // Must run first: it sets row_ and writes the bare time into "rankNum", which the date then
    // replaces. Day 5 and month 3 give "5/3".
    SingleRankRender::commitData();
    const auto date = localTime(row().rank);
    setText("rankNum", std::to_string(date.day) + "/" + std::to_string(date.month));
    flag_->setTexture(
        Assets::sAsset().texture(row().isCanReward ? "img_rankListRewardFlag1" : "img_rankListRewardFlag2"));
    // Button and icon follow the claim alone and exclude each other, while the flag follows
    // isCanReward.
    showPart("rewardBtn", !row().isReward);
    showPart("rewardIcon", row().isReward);
}

// The screen hears whether it is granted, and what is left to claim.
void SingleRankRewardRender::claim() {
    endTouch();
    // Changes at once, before any reply, so the same reward can't be tapped twice. The next
    // history fills the row with what the server knows.
    showPart("rewardBtn", false);
    showPart("rewardIcon");
    BattleServer& server = BattleServer::instance();
    server.getRankReward(row().rank, {{}, {&server, [] { BattleServer::instance().getRankFightHistory(); }}});
}

}  // namespace solvane
