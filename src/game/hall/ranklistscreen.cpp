/*
 * Runs the arena: three tabs of rows, the figure of the player looked at, and the way into a
 * challenge. Replies of the battle server become SingleRankData rows, which fill puts into the
 * page of their tab. A picked row leads through lookAt and onEquip to current_, whom showPlayer
 * draws. A challenge copies current_ to rival_, asks the server for leave, loads the map and
 * raises showRankFight. While rival_ is set, onEquip changes nothing, so the opponent stays the
 * same until the fight starts or is called off.
 */
#include "game/hall/ranklistscreen.h"

#include "game/battle/figures.h"
#include "game/battlefield/hooks.h"
#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/hall/fightmap.h"
#include "game/hall/friendbook.h"
#include "game/net/battleserver.h"
#include "game/shell/application.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/dimming.h"
#include "game/ui/screenconstants.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"

namespace solvane {

namespace {
// Both the map that is loaded and the mapId given to the fight; the two must agree.
constexpr int arenaMap = 1001;

// The own player is the first of the list. onEquip asks for him right after removePlayers, so it
// relies on that entry staying.
Ref<PlayerData> self() { return PlayerDataList::instance().list().front(); }

// What a reply has brought: its rows, or its one number.
void note(const std::string& reply, auto number) { Application::log("Rank - " + reply, std::to_string(number)); }

// The two flags of a past fight stay false here; onHistory is what sets them.
SingleRankData rowOf(const fromBattle::RankRow& row) {
    return {row.uid, static_cast<std::uint32_t>(row.rank), row.name, row.fightNum, row.vipLevel};
}
}  // namespace

void RankListScreen::initialize() {
    // loadFight sets this just before it leaves for the fight, so it is cleared whenever the arena
    // opens.
    FightKind::instance().isRankFight = false;
    entrance_.open(
        files_,
        {"BT/btdlg", "BT/rankList", "BT/battlefieldSpritesheet", "BT/BattlefieldUI", "BT/smallmap", "BT/emoticon"},
        {this, &RankListScreen::build});
}

// ---- the view

void RankListScreen::build() {
    LayoutUitl("rankList").buildLayout("rankLayout", content());
    entrance_.arrived();
    onTap("btnS_back", this, [this] { raise(Event::complete); });
    onTap("fightBtn", this, &RankListScreen::challenge);
    const std::vector<std::string> labels = LangManager::ta("detailsNameArr");
    for (std::size_t i = 0; i < labels.size(); ++i) setText("textInfo" + std::to_string(i), labels[i] + ": ");
    stepAsideForDialogs(content(), {"btnS_back", "hint", "title"});
    // The handlers must be bound before the history is asked for below, as its reply reaches
    // onHistory only through them.
    bindServer();
    addTabs();
    // Has to exist before showTab runs, since explainNoRows writes into it.
    noRows_ = make<TextBox>(600, 80, "", 22, 0x442405);
    noRows_->setTouchable(false);
    if (Node* place = part("spritePos")) SmallCodeTools::setDisplayObjectToCenter(*place, *noRows_);
    content().add(noRows_);
    current_ = self();
    showPlayer();
    // Asked for at once, whichever tab is open: the reply also fills fought_, by which
    // showOpponents leaves rivals out.
    BattleServer::instance().getRankFightHistory();
    showTab(true);
}

void RankListScreen::addTabs() {
    for (Tab tab : {ALLRANK, SELFRANK, REWARDRANK}) addPage(tab);
    // The buttons stand in the order of Tab, because showTab uses the chosen index as a Tab and as
    // an index into pages_.
    tabs_.wrap(content(), {"rankAllBtn", "rankOtherBtn", "rankRewardBtn"}, {this, &RankListScreen::showTab});
}

void RankListScreen::addPage(Tab tab) {
    Page& page = pages_[tab];
    page.panel = make<Group>();
    // The name is that of the layout too: REWARDRANK is 2, so its page is built from
    // "rankSprite2".
    page.panel->name = "rankSprite" + std::to_string(tab);
    LayoutUitl("rankList").buildLayout(page.panel->name, *page.panel);
    if (Node* place = part("spritePos")) SmallCodeTools::setDisplayObjectInSamePos(*place, *page.panel);
    page.list = PlacedList::at<SingleRankRender>("pos_list", *page.panel, SmallCodeTools::getListRowsLayout(4, 0, 0));
    page.list->name = "rows";
    if (tab == REWARDRANK) page.list->setRows<SingleRankRewardRender>();
    page.list->onPick(this, &RankListScreen::picked);
    content().add(page.panel);
}

void RankListScreen::showTab(bool moves) {
    const int tab = tabs_.chosen();
    for (Tab each : {ALLRANK, SELFRANK, REWARDRANK}) pages_[each].panel->setVisible(each == tab);
    // The panels were added to the content after the layout's button, so it is added again to come
    // after them.
    if (Node* fight = part("fightBtn")) content().add(fight);
    showPart("fightBtn", tab == SELFRANK && pages_[SELFRANK].list->size() > 0);
    explainNoRows();
    BattleServer& server = BattleServer::instance();
    // The best fifty are asked for only while their list is empty. The history is asked for at
    // each visit, as claims and fights change it, and the opponents only until around_ has rows.
    if (tab == ALLRANK && pages_[ALLRANK].list->size() == 0) server.rankTop50({this, &RankListScreen::onTop});
    if (tab == REWARDRANK) server.getRankFightHistory();
    if (tab != SELFRANK) return;
    if (around_.empty()) {
        server.rankTop50ArrowMe({this, &RankListScreen::onAround});
    } else {
        showOpponents(moves);
    }
}

void RankListScreen::fill(Tab tab, std::vector<SingleRankData> rows) {
    pages_[tab].list->refill(rows);
    // Must be set before explainNoRows, or an empty reply would still read as loading.
    pages_[tab].hasCome = true;
    explainNoRows();
    std::vector<std::uint32_t> uids;
    for (const SingleRankData& row : rows) uids.push_back(row.uid);
    RankListPlayerPictures& pictures = RankListPlayerPictures::instance();
    // The rows are shown at once without waiting for pictures. When the addresses have come they
    // are drawn a second time, and the own head with them.
    pictures.loadPic(uids, {this, [this, tab, &pictures] {
                                pages_[tab].list->redrawRows();
                                if (tab == ALLRANK)
                                    ownHead_->update(pictures.getPlayerFaceBookImageUrlByUID(self()->uid));
                            }});
}

void RankListScreen::explainNoRows() {
    // Judges the chosen page, even when fill has just served another one. On the reward tab
    // without rows the text is "dataIsLoading" before the reply and "noRankFights" after it; the
    // other tabs end with "noRivals".
    const Page& page = pages_[tabs_.chosen()];
    const bool isEmpty = page.list->size() == 0;
    noRows_->setVisible(isEmpty);
    if (Node* nobody = page.panel->find("nobody")) nobody->setVisible(isEmpty);
    noRows_->setText(LangManager::t(!page.hasCome                  ? "dataIsLoading"
                                    : tabs_.chosen() == REWARDRANK ? "noRankFights"
                                                                   : "noRivals"));
}

// The own row stands below the best fifty.
void RankListScreen::showOwn(const fromBattle::Top50& reply) {
    const Group& panel = *pages_[ALLRANK].panel;
    const std::pair<const char*, std::string> texts[] = {{"rankNum", std::to_string(reply.rank)},
                                                         {"fightNum", std::to_string(reply.fightNum)},
                                                         {"playerName", self()->babyName}};
    for (const auto& [name, text] : texts) {
        if (auto* box = panel.find<TextBox>(name)) box->setText(text);
    }
    if (Node* place = panel.find("pos_vip")) {
        auto* badge = pages_[ALLRANK].panel->add(make<VipLevelText>(self()->vipLevel));
        SmallCodeTools::setDisplayObjectInSameScale(*place, *badge, Match::height);
    }
    // Made once and kept. It is still empty here: its picture is set by the callback in fill.
    if (!ownHead_) ownHead_ = std::make_unique<FacebookHeadPicture>(panel.find<Group>("faceBookPic"));
}

void RankListScreen::showPlayer() {
    PlayerData& player = *current_;
    showFigure(player);
    const Ability ability = player.ability();
    // The layout's txt0 to txt5 take the six abilities in the order of their index.
    for (int i = 0; i < 6; ++i) setText("txt" + std::to_string(i), std::to_string(ability[i]));
    setText("shownName", oneLine(player.babyName));
    setText("level", "LV" + std::to_string(player.level()));
}

void RankListScreen::showFigure(PlayerData& player) {
    // Both go before anything new is made, so the weapon of the last player doesn't stay beside
    // one who has none.
    if (figure_) figure_->dispose();
    if (weapon_) weapon_->dispose();
    figure_ = nullptr;
    weapon_ = nullptr;
    if (Node* place = part("character")) {
        figure_ = getCharcterByData(player, *place);
        figure_->setScale(0.6);
        content().add(figure_);
    }
    const GoodsList::Item weapon = player.getWeapon();
    Node* place = part("weapon");
    // Without a weapon or a place for it the figure still stands, as it was added above.
    if (!weapon || !place) return;
    const Rect box{place->x(), place->y(), place->width(), place->height()};
    weapon_ = Assets::sAsset().getGoodsImageByRect(weapon->typeID, weapon->frameID, box);
    if (weapon_) content().add(weapon_);
}

// ---- lists

void RankListScreen::bindServer() {
    BattleServer& server = BattleServer::instance();
    // These two are bound for the screen's life, whereas the other replies go to a callback given
    // with each request. So a history that a reward row asks for ends up in onHistory as well.
    server.onRankFightHistory({this, &RankListScreen::onHistory});
    server.onRankFightRewards({this, &RankListScreen::onReward});
}

void RankListScreen::onTop(const fromBattle::Top50& reply) {
    note("onTop50", reply.playerArr.size());
    std::vector<SingleRankData> rows;
    for (const fromBattle::RankRow& row : reply.playerArr) rows.push_back(rowOf(row));
    fill(ALLRANK, rows);
    showOwn(reply);
}

void RankListScreen::onAround(const fromBattle::RankAroundMe& reply) {
    note("onTop50ArrowMe", reply.playerArr.size());
    if (!around_.empty()) return;  // asked by two taps
    for (const fromBattle::RankRow& row : reply.playerArr) around_.push_back(rowOf(row));
    showOpponents(true);
}

// Without those whom the player has fought already. Whoever taps the chosen tab keeps the rival that he looks at.
void RankListScreen::showOpponents(bool looksAtFirst) {
    // Filters a copy, so around_ stays whole and can be filtered again when fought_ has changed.
    // With 11, 12 and 13 around and 12 fought, the list shows 11 and 13, and a first look goes to
    // 11.
    std::vector<SingleRankData> rows = around_;
    std::erase_if(rows, [this](const SingleRankData& row) {
        return std::find(fought_.begin(), fought_.end(), row.uid) != fought_.end();
    });
    fill(SELFRANK, rows);
    // The reply may come when another tab is open already, where the button must stay hidden.
    showPart("fightBtn", tabs_.chosen() == SELFRANK && !rows.empty());
    if (looksAtFirst && !rows.empty()) lookAt(rows.front().uid);
}

void RankListScreen::onHistory(const fromBattle::RankHistory& reply) {
    note("onFightHistory", reply.playerArr.size());
    std::vector<SingleRankData> rows;
    // Each history replaces the last one entirely, so the uids are gathered anew and don't pile
    // up.
    fought_.clear();
    for (const fromBattle::RankHistory::Row& fight : reply.playerArr) {
        // The time of the fight goes where other rows have their rank. SingleRankRewardRender
        // shows it as a date and sends it back to claim the reward.
        rows.push_back(
            {fight.uid, fight.time, fight.name, 0, fight.vipLevel, fight.canReward != 0, fight.isReward != 0});
        fought_.push_back(fight.uid);
    }
    fill(REWARDRANK, rows);
}

void RankListScreen::onReward(const fromBattle::RankReward& reply) {
    note("onFightRewards", reply.done);
    if (reply.done != 0) {
        const Ref<ShopData> goods = ShopDataList::instance().getSingleData(reply.pcate, reply.pframe);
        TextTip::instance().show(LangManager::t("rewardDone", {goods->name}));
    } else {
        TextTip::instance().showByLang("rewardFaile");
    }
    BattleServer::instance().getRankFightHistory();  // which rewards are claimed, the server knows
}

void RankListScreen::picked(const SingleRankData& row) {
    FriendBook::instance().offerActions(row.uid);
    // Past opponents only get the friend actions; they don't come to the left and so can't be
    // challenged from there.
    if (tabs_.chosen() != REWARDRANK) lookAt(row.uid);
}

void RankListScreen::lookAt(std::uint32_t uid) {
    // Holds only the last wish. After taps on 11 and then 12, the reply for 11 is drawn but
    // awaited_ stays 12; the reply for 12 sets it to 0 and lets a waiting challenge go on.
    awaited_ = uid;
    BattleServer::instance().getRankSomeOneEquip(uid, {this, &RankListScreen::onEquip});
}

void RankListScreen::onEquip(const fromBattle::RankEquip& reply) {
    note("onSomeoneEquip", reply.mid);
    // A challenge is under way: the lines below would remove its opponent from the players.
    if (rival_) return;
    PlayerDataList& players = PlayerDataList::instance();
    players.removePlayers();
    current_ = reply.mid == self()->uid ? self() : players.addPlayer(reply);
    if (current_ != self()) {
        current_->babySex = reply.babySex;
        for (int i = 0; i < pages_[tabs_.chosen()].list->size(); ++i) {
            const auto row = pages_[tabs_.chosen()].list->item(i).as<SingleRankData>();
            // The name is taken from the row with the same uid in the list of the chosen tab.
            if (row.uid == reply.mid) current_->babyName = row.name;
        }
    }
    showPlayer();
    if (reply.mid != awaited_) return;
    awaited_ = 0;
    // The fight button was tapped before the opponent had come, so the challenge is taken up again
    // now.
    if (waiting_.running()) challenge();
}

// ---- a challenge

void RankListScreen::challenge() {
    if (!SmallCodeTools::checkEquipWeapon()) return;
    // Whoever was tapped last isn't shown yet, and fighting current_ would be fighting the wrong
    // one. onEquip calls this method again once he is there; the callback gives him up, so that a
    // later tap doesn't wait for him.
    if (awaited_ != 0) return waiting_.begin({this, [this] { awaited_ = 0; }});
    waiting_.end();
    // Nobody else has been looked at yet, and one can't fight oneself.
    if (current_ == self()) return TextTip::instance().showByLang("rankFightSelectTip");
    rival_ = current_;
    // The callback drops the rival, so that a reply which comes too late finds none in onMayFight
    // and starts nothing.
    waiting_.begin({this, [this] { rival_ = nullptr; }});
    BattleServer::instance().getRankIsCanFight({this, &RankListScreen::onMayFight});
}

void RankListScreen::onMayFight(const fromBattle::RankFightCount& reply) {
    note("onIsCanFight", reply.canFightCount);
    constexpr int none = -1;
    waiting_.end();
    if (!rival_) return;
    // Only -1 refuses; with any other count the fight goes ahead.
    if (reply.canFightCount == none) {
        rival_ = nullptr;
        return TextTip::instance().showByLang("rankFightEnd");
    }
    // Marks the opponent as a robot for the fight; callOff takes the mark back.
    rival_->isrobot = true;
    PlayerDataList& players = PlayerDataList::instance();
    players.setSelfSite(0, 0);
    players.pk_type = 0;  // whatever room the player was in last
    players.bornPoint = {{300, 300}, {350, 300}, {825, 300}, {825, 300}};
    players.mapId = arenaMap;
    loadFight();
}

void RankListScreen::loadFight() {
    LoadingOverlay& overlay = LoadingOverlay::instance();
    BattleServer::instance().selfReady(true);
    overlay.showLoading();
    // Called again and again while the map loads. Below 1 only the bar moves; at 1 either the
    // failures call the fight off, or the overlay goes and the screen is left. isRankFight is set
    // before raise, so whoever hears the event finds it true.
    auto progress = [this](double share, const std::vector<std::string>& failures) {
        LoadingOverlay::instance().showLoadingRatio(share);
        if (share < 1) return;
        if (!failures.empty()) return callOff();
        after(1, this, [this] {
            LoadingOverlay::instance().hiddenLoading();
            FightKind::instance().isRankFight = true;
            raise(ScreenConstants::showRankFight);
        });
    };
    loadFightMap(arenaMap, {this, progress});
}

// The map can't be had: the player stays in the arena.
void RankListScreen::callOff() {
    // Clears rival_ and takes back its robot mark in one step. Only then does onEquip accept
    // replies again, and another challenge can begin. rival_ is set whenever this runs, since
    // onMayFight returns early without one.
    std::exchange(rival_, nullptr)->isrobot = false;
    BattleServer::instance().selfReady(false);
    LoadingOverlay::instance().hiddenLoading();
    TextTip::instance().showByLang("loadMapOvertime");
}

}  // namespace solvane
