/*
 * Shows the papers on which a marriage is proposed, answered or dissolved, and sends what the
 * player decides to the game server. Opening one puts it on the stage and loads its pictures; only
 * then is the layout built and the subclass's init run, so inputs and parts exist from that point
 * on. An OK handler of a written letter checks the input, sends, and closes the letter only if the
 * send call returned true. Letters that were received send an answer on OK and on close alike.
 * openLetter chooses the paper to write on from the prop in the bag.
 */
#include "game/social/wedding/letters.h"

#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/data/weddinggoods.h"
#include "game/gateway/friends.h"
#include "game/net/gameserver.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/shell/textfilters.h"
#include "game/social/friends/choosers.h"
#include "game/social/wedding/weddingmanager.h"
#include "game/ui/guidehooks.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"
#include "platform/display/display.h"

namespace solvane {
namespace {

constexpr int longestWord = 150;
constexpr std::string_view friendChosen = "slecectFriendComplete";  // a moment of the guide

// A letter closes before its answer comes, or stays to be tried again when it couldn't be sent.
template <class M>
Reply<M> awaitReply() {
    return WeddingManager::instance().awaitReply<M>();
}

}  // namespace

// ---- WeddingSmallDlgBase

WeddingSmallDlgBase::WeddingSmallDlgBase(std::string layout) { name = std::move(layout); }

void WeddingSmallDlgBase::open() {
    Display::game().stage().add(this);
    files_.loadForDialog({.atlases = {"OTHER/weddingInfo"}}, *this, {this, &WeddingSmallDlgBase::build});
}

void WeddingSmallDlgBase::build() {
    buildLayout("weddingInfo", name);
    showMark();
    addCloseButtonEvent("closeBtn");
    addCloseButtonEvent("cancelBtn");
    onTap("okBtn", this, &WeddingSmallDlgBase::onOkHandle);
    init();
}

TextInput& WeddingSmallDlgBase::addInput() {
    auto* place = part<TextBox>("inputText");
    // Without "inputText" in the layout a bare TextInput stands in, so callers get a valid
    // reference and can keep its address.
    TextInput& input =
        *content().add(place ? UITools::createInputByTextField(*place, longestWord) : make<TextInput>(0, 0));
    input.name = "wordInput";
    input.setMultiline(true);
    input.focus();
    return input;
}

// On one line, which wraps: so it always fits the paper.
void WeddingSmallDlgBase::showWord(const std::string& word) {
    auto* text = part<TextBox>("inputText");
    if (!text) return;
    text->setFit(TextBox::Fit::grow);
    text->setAlign(HAlign::left, VAlign::top);
    text->setText(oneLine(word, longestWord));
}

// ---- PopInputDlg

PopInputDlg::PopInputDlg(int propOnlyID) : WeddingSmallDlgBase("popInputLayout"), prop_(propOnlyID) {
    // Ties the player's own letter to the screen; the letters of others make no such call, which
    // is how they outlast it.
    endWithScreen(*this);
}

// Defined here because the header only declares SelectFriendView forward, and destroying the Ref
// to it may need the whole type.
PopInputDlg::~PopInputDlg() = default;

void PopInputDlg::init() {
    // Has to come first: the chooser's callbacks and guideProcess use input_ without a check.
    input_ = &addInput();
    chooser_ = make<SelectFriendView>();
    chooser_->signal.add(this, &PopInputDlg::onChosen);
    onTap("chooseBtn", this, [this] {
        chooser_->show();
        input_->setEditable(false);
    });
    chooser_->closed.add(this, [this] { input_->setEditable(true); });
    tapAs(part("chooseBtn"), part("friendName"));
    guideProcess();
}

void PopInputDlg::onChosen(const FriendData& player) {
    chosen_ = player;
    setText("friendName", oneLine(player.nickName));
    guideProcess(friendChosen);
}

// The first check that fails shows its tip and nothing is sent. Trimming serves the test alone:
// the word goes out as it was typed.
void PopInputDlg::onOkHandle() {
    TextTip& tip = TextTip::instance();
    if (Trim::trim(input_->text()).empty()) return tip.showByLang("weddingTipMsg");
    if (!chosen_) return tip.showByLang("weddingTipMsg1");
    if (chosen_->sex == selfData().babySex) return tip.showByLang("popTip0");
    if (GameServer::instance().weddingSendPopMarryMsg(chosen_->antId, prop_, input_->text(),
                                                      awaitReply<fromGame::Propose>()))
        removeSelf();
}

// Runs twice in a letter: from init without a step, pointing at the choice of a friend, and from
// onChosen with friendChosen, pointing at the sending. An empty input is then filled with a ready
// word, or OK would stop at the check for text.
void PopInputDlg::guideProcess(std::string_view step) {
    constexpr int stepOfChoice = 40, stepOfSending = 50;
    HallGuide& guide = HallGuide::instance();
    const std::optional<GuideGoal> goal = guide.getUnCompleteSubMissions();
    if (!goal || goal->actioncode != MissionReport::engaged) return;
    if (step != friendChosen) return guide.announce({{part("chooseBtn"), stepOfChoice}});
    if (input_->text().empty()) input_->setText(LangManager::t("marryMe"));
    guide.announce({{part("okBtn"), stepOfSending}});
}

void PopInputDlg::dispose() {
    // The chooser is null when the letter closes before its pictures have come, as init makes it.
    if (chooser_) chooser_->dispose();
    WeddingSmallDlgBase::dispose();
}

// ---- PopAgreeDlg

PopAgreeDlg::PopAgreeDlg(fromGame::Proposal proposal)
    : WeddingSmallDlgBase("agreePopLayout"), proposal_(std::move(proposal)) {}

void PopAgreeDlg::init() {
    setText("babyName", LangManager::t("weddingMarryInfo0") + oneLine(selfData().babyName) + ":");
    showWord(proposal_.word);
    showProposer();
}

// Who proposes need not be on the player's own list, and that may not have come yet.
void PopAgreeDlg::showProposer() {
    if (const FriendData* known = FriendsList::instance().getFriendByUID(proposal_.uid))
        return setText("popMan", oneLine(known->nickName));
    // Until the card arrives the name stays as the layout has it; a card without a name leaves it
    // empty.
    needAboutMe(proposal_.uid, {this, [this](const Value& card) {
                                    setText("popMan", oneLine(readValue<PlayerCard>(card).role.babyName.value_or("")));
                                }});
}

void PopAgreeDlg::answer(int type) {
    // No removeSelf is needed: dropProposals disposes the open letters of this suitor, this one
    // among them, and clears the kept copies, so that an answered proposal isn't shown again.
    if (GameServer::instance().weddingSendPopAnswer(type, proposal_.uid, awaitReply<fromGame::AnswerProposal>()))
        WeddingManager::instance().dropProposals(proposal_.uid);
}

// ---- divorces

DivorceInputDlg::DivorceInputDlg(int propOnlyID) : WeddingSmallDlgBase("divorceInputLayout"), prop_(propOnlyID) {
    endWithScreen(*this);
}

void DivorceInputDlg::onOkHandle() {
    if (Trim::trim(input_->text()).empty()) return TextTip::instance().showByLang("weddingTipMsg");
    if (GameServer::instance().weddingSendDivorceMsg(DivorceKind::byAgreement, prop_, input_->text(),
                                                     awaitReply<fromGame::Divorce>()))
        removeSelf();
}

DivorceAgreeDlg::DivorceAgreeDlg(fromGame::DivorceReceived request)
    : WeddingSmallDlgBase("agreeDivorceLayout"), request_(std::move(request)) {}

// Without a wait: some servers tell what comes of it only to the one who has asked.
void DivorceAgreeDlg::answer(int type) {
    Reply<fromGame::AnswerDivorce> reply;
    // Owned by the manager, since this letter is already gone when the loss of the answer is
    // noticed.
    reply.lost = {&WeddingManager::instance(), [] { toastByLang("goodsNoAnswer"); }};
    if (GameServer::instance().weddingSendDivorceAnswer(type, reply)) removeSelf();
}

// ---- props

bool openLetter(int propFrameID) {
    // The letter keeps the onlyID of the item found, not the propFrameID, and sends that as the
    // prop to be used up.
    const GoodsList::Item prop = GoodsList::instance().getGoodsById(WeddingGoods::prop, propFrameID);
    if (!prop) return false;
    if (propFrameID == WeddingGoods::proposalProp) make<PopInputDlg>(prop->onlyID)->open();
    if (propFrameID == WeddingGoods::divorceProp) make<DivorceInputDlg>(prop->onlyID)->open();
    return true;
}

}  // namespace solvane
