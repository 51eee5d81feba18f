/*
 * Runs the wedding hall, which shows one page at a time and turns taps into requests to the
 * server. The constructor loads the pictures; build then fills the pages, subscribes to the
 * answers and asks how the wedding stands, and each change that WeddingManager reports asks again.
 * Preview, texts, price and ceremony all follow currentWeddingSceneIndex_. Steps that cost coins
 * pass through askToPay, which looks at the marriage once more before paying. A reply to celebrate
 * starts the ceremony, and its end hides the party's buttons.
 */
#include "game/social/wedding/weddingdlg.h"

#include <algorithm>

#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/items/shop/shopmanager.h"
#include "game/items/tips/goodsviews.h"
#include "game/net/gameserver.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/social/wedding/ceremony.h"
#include "game/social/wedding/letters.h"
#include "game/social/wedding/weddingmanager.h"
#include "game/ui/guidehooks.h"
#include "game/ui/scrollmark.h"
#include "game/ui/settings.h"
#include "game/ui/widgets.h"

namespace solvane {
namespace {

constexpr std::string_view frame = "bgSprite";
constexpr std::string_view proposalPage = "popInfo", partyPage = "weddingSprite", divorcePage = "divorceBtnsGroup",
                           agreementPage = "divorceInfo", ringPage = "exchangeSprite";
constexpr int parties = std::size(WeddingGoods::MARRYPRICE);

int marryState() { return selfData().marryState(); }
bool isSingle() { return marryState() == FriendData::single; }
// Types count from 1 and the prices from 0, so type 1 reads MARRYPRICE[0]. The type must lie
// within 1 … parties.
int priceOf(int type) { return WeddingGoods::MARRYPRICE[type - 1]; }

std::string ofParty(std::string_view list, int type) {
    const std::vector<std::string> texts = LangManager::ta(list);
    // A translation may list fewer texts than there are parties: with two texts, type 2 reads
    // texts[1] and type 3 gives an empty string.
    return type <= std::ssize(texts) ? texts[static_cast<std::size_t>(type - 1)] : "";
}

// Who has none is offered one.
void useProp(int frameID) {
    if (!openLetter(frameID)) ShopManager::instance().showBuyDlgByTypeID(WeddingGoods::prop, frameID);
}

// The partner may pay or leave before the answer: then `step`, which asks, looks at it anew.
void askToPay(WeddingDlg* hall, void (WeddingDlg::*step)(), std::string_view question, int price, Callback<> pay) {
    const auto yes = [=, before = marryState()] {
        // The state was copied when the question was put. If an engaged player is wedded by the
        // time of the yes, holdWedding runs again and asks to see the party once more, without a
        // price.
        if (marryState() != before) return (hall->*step)();
        // The coins are counted at the yes, not at the question, as they may have changed in
        // between.
        AccountData::instance().kestuCoin() < price ? toastByLang("kestybz") : pay();
    };
    Notifier::instance().question(LangManager::replace(question, price), {hall, yes});
}

// All three go when no party can be held or one has ended; the arrows alone go once the type is
// settled.
const std::initializer_list<std::string_view> partyButtons = {"okBtn", "leftBtn", "rightBtn"},
                                              arrows = {"leftBtn", "rightBtn"};

}  // namespace

WeddingDlg::WeddingDlg() {
    name = "weddingHall";
    WeddingAniManager::instance().ended.add(this, [this] { showOfParty(partyButtons, false); });
    files_.loadForDialog({.atlases = {"OTHER/wedding"}}, *this, {this, &WeddingDlg::build});
}

void WeddingDlg::build() {
    buildLayout("wedding", "weddingLayout");
    addAt(make<DlgMark>(), 0);
    buildFrame();
    buildProposalAndDivorce();
    buildParty();
    // Row "exchange0" belongs to exchanges[0], and so on. A row that the layout lacks is skipped.
    for (std::size_t i = 0; i < std::size(WeddingGoods::exchanges); ++i) {
        if (auto* row = panel(ringPage).find<Group>("exchange" + std::to_string(i)))
            rings_.push_back(make<ExchangeLayout>(*row, WeddingGoods::exchanges[i]));
    }
    showPanel(proposalPage);

    // The handlers write into the panels, so they are registered after these are built, and before
    // the first request goes out.
    GameServer& game = GameServer::instance();
    game.onWeddingMarry<fromGame::WeddingInfo>({this, &WeddingDlg::onEnterWeddingMsgHandle});
    game.onWeddingMarry<fromGame::Marry>({this, &WeddingDlg::onWeddingMarryBack});
    const auto ask = [] { GameServer::instance().weddingGetWeddingMsg(); };
    WeddingManager::instance().changed.add(this, ask);
    ask();
    guideProcess();
}

void WeddingDlg::dispose() {
    // Read before the base class disposes, so that a repeated call doesn't end a ceremony again.
    const bool wasOpen = !disposed();
    UIExportSprite::dispose();
    // At the client's end the manager may have gone before.
    if (wasOpen && Client::current().has<WeddingAniManager>()) WeddingAniManager::instance().disposeAsset();
}

void WeddingDlg::guideProcess(std::string_view) {
    HallGuide& guide = HallGuide::instance();
    // Without an open mission a default goal stands in for it, which saves a separate check. The
    // step passed in plays no part here.
    const int action = guide.getUnCompleteSubMissions().value_or(GuideGoal{}).actioncode;
    if (action == MissionReport::engaged) guide.announce({{panel(proposalPage).find("popBtn"), 30}});
    if (action != MissionReport::married) return;
    const Group& party = panel(partyPage);
    guide.announce({{panel(frame).find("weddingBtn"), 20}, {party.find("rightBtn"), 30}, {party.find("okBtn"), 40}});
}

// ---- frame and panels

void WeddingDlg::showPanel(std::string_view panelName) {
    // The frame isn't in this list, so it stays in sight with its tabs whichever page is shown.
    for (std::string_view each : {proposalPage, partyPage, divorcePage, agreementPage, ringPage})
        showPart(each, each == panelName);
}

void WeddingDlg::onButton(std::string_view panelName, std::string_view button, Callback<> tapped) {
    if (Node* node = panel(panelName).find(button)) node->on(Event::tap).add(this, [tapped] { tapped(); });
}

void WeddingDlg::buildFrame() {
    tabs_.wrap(panel(frame), {"popBtn", "weddingBtn", "divorceBtn", "exchangeBtn"},
               {this, [this](bool moves) {
                    // In the order of the tab buttons above: index 3, "exchangeBtn", opens
                    // ringPage. The agreement page has no tab and is reached through "divorceBtn".
                    constexpr std::string_view pages[] = {proposalPage, partyPage, divorcePage, ringPage};
                    if (moves) showPanel(pages[tabs_.chosen()]);
                }});
    onButton(frame, "helpBtn", {this, [] { HelpDlg::show(LangManager::t("weddingHelp")); }});
    onButton(frame, "closeBtn", {this, [this] { removeSelf(); }});
}

// ---- proposal and divorce

void WeddingDlg::buildProposalAndDivorce() {
    const Rect box = boxOf(panel(proposalPage).find("popInfoTxt"));
    auto rules = make<KestuScrollText>(box.width, box.height, LangManager::t("popInfo"), "Verdana", 30, 0x442405);
    panel(proposalPage).add(rules)->setPosition(box.x, box.y);
    addScrollMark(*rules);

    const auto propose = [] { isSingle() ? useProp(WeddingGoods::proposalProp) : toastByLang("weddingTip1"); };
    const auto askForDivorce = [] { isSingle() ? toastByLang("weddingTip11") : useProp(WeddingGoods::divorceProp); };
    onButton(proposalPage, "popBtn", {this, propose});
    // This page has a "popBtn" of its own, which asks for a divorce; the one on the proposal page
    // proposes.
    onButton(agreementPage, "popBtn", {this, askForDivorce});
    onButton(divorcePage, "divorceBtn", {this, [this] { showPanel(agreementPage); }});
    onButton(divorcePage, "forceDivorceBtn", {this, &WeddingDlg::forceDivorce});
}

void WeddingDlg::forceDivorce() {
    if (isSingle()) return toastByLang("weddingTip11");
    askToPay(this, &WeddingDlg::forceDivorce, "weddingForceDivorce", WeddingGoods::forcedDivorcePrice,
             {this, [] {
                  // By force needs neither prop nor word, hence 0 and an empty text: it is paid
                  // for in coins.
                  GameServer::instance().weddingSendDivorceMsg(
                      DivorceKind::byForce, 0, "", WeddingManager::instance().awaitReply<fromGame::Divorce>());
              }});
}

// ---- the party

void WeddingDlg::buildParty() {
    const Rect box = boxOf(panel(partyPage).find("changeWeddingBG"));
    preview_ = panel(partyPage).add(Assets::picture("mov_weddingChange1"));
    preview_->setPosition(box.x, box.y);
    const auto turn = [this](int by) {
        return Callback<>(this, [this, by] { setCurrentWeddingSceneIndex(currentWeddingSceneIndex_ + by); });
    };
    onButton(partyPage, "leftBtn", turn(-1));
    onButton(partyPage, "rightBtn", turn(1));
    onButton(partyPage, "okBtn", {this, &WeddingDlg::holdWedding});
    setCurrentWeddingSceneIndex(1);
}

void WeddingDlg::setCurrentWeddingSceneIndex(int type) {
    // Keeps the index valid for priceOf and ofParty. From 1 the left arrow asks for 0 and stays at
    // 1; the right arrow stops at the last party in the same way.
    type = currentWeddingSceneIndex_ = std::clamp(type, 1, parties);
    if (preview_) preview_->setTexture(Assets::sAsset().texture("mov_weddingChange" + std::to_string(type)));
    writeOfParty("title", ofParty("weddingNames", type) + ":" + LangManager::replace("weddingPrice", priceOf(type)));
    writeOfParty("desc", ofParty("weddingDescs", type));
}

void WeddingDlg::writeOfParty(std::string_view field, const std::string& text) {
    if (auto* box = panel(partyPage).find<TextBox>(field)) box->setText(text);
}

void WeddingDlg::showOfParty(std::initializer_list<std::string_view> buttons, bool visible) {
    for (std::string_view button : buttons) {
        if (Node* node = panel(partyPage).find(button)) node->setVisible(visible);
    }
}

// For an engaged couple, type 0 shows all buttons and the price again, while type 2 goes on to
// show party 2 and to hide the arrows, which leaves "okBtn" for holding it. A type of -1 hides all
// three buttons.
void WeddingDlg::onEnterWeddingMsgHandle(const fromGame::WeddingInfo& info) {
    constexpr int nonePossible = -1, noneChosen = 0;
    if (info.weddingType == nonePossible) showOfParty(partyButtons, false);
    if (info.weddingType >= noneChosen && marryState() == FriendData::engaged) {  // whatever the last marriage has left
        showOfParty(partyButtons, true);
        setCurrentWeddingSceneIndex(currentWeddingSceneIndex_);
    }
    if (info.weddingType < 1 || info.weddingType > parties) return;
    setCurrentWeddingSceneIndex(info.weddingType);
    showOfParty(arrows, false);
    // Must follow setCurrentWeddingSceneIndex, which has just written the title with a price.
    writeOfParty("title", LangManager::t("weddingTitleTip") + ": " + ofParty("weddingNames", info.weddingType));
}

void WeddingDlg::holdWedding() {
    constexpr int seeAgain = 0;
    if (marryState() == FriendData::wedded) return sendWedding(seeAgain);
    if (isSingle()) return toastByLang("weddingTip11");
    // Copied before the question, so that price and request speak of the same party even if the
    // index changes while it is open.
    const int type = currentWeddingSceneIndex_;
    askToPay(this, &WeddingDlg::holdWedding, "weddingPay", priceOf(type), {this, [this, type] { sendWedding(type); }});
}

void WeddingDlg::sendWedding(int type) {
    GameServer::instance().weddingMarryMe(type, WeddingManager::instance().awaitParty());
}

void WeddingDlg::onWeddingMarryBack(const fromGame::Marry& reply) {
    if (reply.replyCode == MarryCode::wedded) return;  // the marriage is valid, and the party still to come
    if (reply.replyCode != MarryCode::celebrate) return toastByLang("weddingError");
    // Plays the party on show, also when it is seen again, as that request carries only 0 and no
    // type.
    WeddingAniManager::instance().showWeddingByType(currentWeddingSceneIndex_);
}

}  // namespace solvane
