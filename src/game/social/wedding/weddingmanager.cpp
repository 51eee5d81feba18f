#include "game/social/wedding/weddingmanager.h"

#include <map>

#include "game/battle/gameworld.h"
#include "game/data/friendslist.h"
#include "game/data/playerdatalist.h"
#include "game/net/gameserver.h"
#include "game/shell/application.h"
#include "game/shell/hooks.h"
#include "game/shell/missionreport.h"
#include "game/social/wedding/letters.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"

namespace solvane {
namespace {

// A letter in a fight would take the touches that are meant for it.
bool canRead() {
    const Screen* screen = Navigator::instance().activeScreen();
    return screen && !dynamic_cast<const GameWorld*>(screen);
}

// What players write to each other stays out of the log.
void logCode(const char* handler, std::int64_t code) { Application::log(handler, std::to_string(code)); }

// Codes without a text tell nothing.
void toastOf(int code, const std::map<int, const char*>& texts) {
    if (const auto known = texts.find(code); known != texts.end()) toastByLang(known->second);
}

}  // namespace

void WeddingManager::init() {
    knowsMarriage_ = false;
    engagedTo_ = 0;
    GameServer& game = GameServer::instance();
    game.onWeddingMarry<fromGame::ProposalReceived>({this, &WeddingManager::onWeddingPopMarryMsg});
    game.onWeddingMarry<fromGame::Propose>({this, &WeddingManager::onWeddingIsSendPopMarryMsg});
    game.onWeddingMarry<fromGame::AnswerProposal>({this, &WeddingManager::onWeddingPopMarryAnswer});
    game.onWeddingMarry<fromGame::ProposalsWaiting>({this, &WeddingManager::onWeddingPushMarryMsg});
    game.onWeddingMarry<fromGame::MarryState>({this, &WeddingManager::onMarryStateHandle});
    game.onWeddingMarry<fromGame::WeddingInfo>({this, &WeddingManager::onWeddingInfo});
    game.onWeddingMarry<fromGame::Marry>({this, &WeddingManager::onWeddingMarryBack});
    game.onWeddingMarry<fromGame::DivorceReceived>({this, &WeddingManager::onWeddingDivorceMsg});
    game.onWeddingMarry<fromGame::AnswerDivorce>({this, &WeddingManager::onWeddingDivorceAnswer});
    game.onWeddingMarry<fromGame::Divorce>({this, &WeddingManager::onWeddingIsSendDivorceMsg});
    Navigator::instance().changed.add(this, &WeddingManager::putAside);
}

// A fight may begin over a letter that lies open.
void WeddingManager::putAside() {
    if (canRead()) return;
    const Stage& stage = Display::game().stage();
    while (const Ref<PopAgreeDlg> letter{dynamic_cast<PopAgreeDlg*>(stage.find("agreePopLayout"))}) {
        delayMarryData_.push_back(letter->proposal());
        letter->dispose();
    }
    if (const Ref<DivorceAgreeDlg> letter{dynamic_cast<DivorceAgreeDlg*>(stage.find("agreeDivorceLayout"))}) {
        delayedDivorce_ = letter->request();
        letter->dispose();
    }
}

void WeddingManager::forget() {
    delayMarryData_.clear();
    delayedDivorce_.reset();
}

void WeddingManager::showDeleyMarryAsk() {
    if (!canRead()) return;
    if (delayedDivorce_) {
        make<DivorceAgreeDlg>(*delayedDivorce_)->open();
        delayedDivorce_.reset();
    } else if (!delayMarryData_.empty()) {
        make<PopAgreeDlg>(delayMarryData_.back())->open();
        delayMarryData_.pop_back();
    }
}

// ---- proposals

void WeddingManager::onWeddingPopMarryMsg(const fromGame::ProposalReceived& proposal) {
    logCode("onWeddingPopMarryMsg", proposal.uid);
    engagedTo_ = 0;  // whoever gets a proposal is single again
    if (!canRead()) return delayMarryData_.push_back(proposal);
    make<PopAgreeDlg>(proposal)->open();
}

void WeddingManager::onWeddingPushMarryMsg(const fromGame::ProposalsWaiting& waiting) {
    delayMarryData_ = waiting.marryArr;
}

void WeddingManager::onWeddingIsSendPopMarryMsg(const fromGame::Propose& reply) {
    logCode("onWeddingIsSendPopMarryMsg", reply.replyCode);
    if (reply.replyCode == ProposeCode::sent) engagedTo_ = 0;
    toastOf(reply.replyCode, {{ProposeCode::sent, "weddingSent"},
                              {ProposeCode::noProp, "weddingTip0"},
                              {ProposeCode::senseless, "jsonerror"},
                              {ProposeCode::notSingle, "weddingTip1"},
                              {ProposeCode::otherNotSingle, "weddingTip2"}});
}

void WeddingManager::onWeddingPopMarryAnswer(const fromGame::AnswerProposal& reply) {
    logCode("onWeddingPopMarryAnswer", reply.replyCode);
    // The server repeats what waits after each reconnection, also while its letter lies open.
    if (reply.replyCode != ProposalVerdict::wasRefused)
        std::erase_if(delayMarryData_, [&](const fromGame::Proposal& waiting) { return waiting.uid == reply.uid; });
    toastOf(reply.replyCode, {{ProposalVerdict::wasRefused, "weddingTip3"},
                              {ProposalVerdict::otherNotSingle, "weddingTip2"},
                              {ProposalVerdict::notSingle, "weddingTip1"},
                              {ProposalVerdict::lapsed, "weddingTip4"},
                              {ProposalVerdict::hasRefused, "weddingTip6"},
                              {ProposalVerdict::wasAccepted, "weddingTip5"},
                              {ProposalVerdict::hasAccepted, "weddingTip7"}});
    if (reply.replyCode != ProposalVerdict::wasAccepted && reply.replyCode != ProposalVerdict::hasAccepted) return;
    MissionReport::instance().report(MissionReport::engaged);
    if (std::exchange(engagedTo_, 0) == reply.uid) return;  // that may have ended since
    selfData().partnerID = reply.uid;
    selfData().setMarryState(FriendData::engaged);
}

// ---- the marriage

void WeddingManager::askMarriage(const Callback<>& known, const Callback<>& lost) {
    GameServer::instance().weddingGetWeddingMsg({known, lost});
}

// Nothing is written that is known, since missions count it. Without a partner it may only say that no party is held;
// with another one than is known it is older than the news of him.
void WeddingManager::onWeddingInfo(const fromGame::WeddingInfo& info) {
    PlayerData& self = selfData();
    const bool isKnown = std::exchange(knowsMarriage_, true);
    if (info.omid != self.partnerID && (isKnown || info.omid == 0)) return;
    const int state = info.omid == 0         ? FriendData::single
                      : info.weddingType > 0 ? FriendData::wedded
                      : info.weddingType < 0 ? self.marryState()
                                             : FriendData::engaged;
    self.partnerID = info.omid;
    if (state != self.marryState()) self.setMarryState(state);
}

void WeddingManager::onMarryStateHandle(const fromGame::MarryState& told) {
    logCode("onMarryStateHandle", told.state);
    knowsMarriage_ = true;
    if (told.state == FriendData::engaged) engagedTo_ = told.omid;
    selfData().partnerID = told.omid;
    selfData().setMarryState(told.state);
}

void WeddingManager::onWeddingMarryBack(const fromGame::Marry& reply) {
    logCode("onWeddingMarryBack", reply.replyCode);
    if (reply.replyCode == MarryCode::wedded) selfData().setMarryState(FriendData::wedded);
}

// ---- divorces

void WeddingManager::onWeddingDivorceMsg(const fromGame::DivorceReceived& request) {
    logCode("onWeddingDivorceMsg", request.mid);
    if (!canRead()) {
        delayedDivorce_ = request;
        return;
    }
    // There is only one partner: a letter that lies open is this one, repeated after a reconnection, or an older one.
    if (Node* open = Display::game().stage().find("agreeDivorceLayout")) open->dispose();
    make<DivorceAgreeDlg>(request)->open();
}

void WeddingManager::onWeddingDivorceAnswer(const fromGame::AnswerDivorce& reply) {
    logCode("onWeddingDivorceAnswer", reply.replyCode);
    if (reply.replyCode == DivorceAnswer::refuse) toastByLang("weddingTip9");
    if (reply.replyCode != DivorceAnswer::agree) return;
    toastByLang("weddingTip8");
    PlayerData::clearMarryState();
}

void WeddingManager::onWeddingIsSendDivorceMsg(const fromGame::Divorce& reply) {
    logCode("onWeddingIsSendDivorceMsg", reply.replyCode);
    toastOf(reply.replyCode, {{DivorceCode::tooPoor, "kestybz"},
                              {DivorceCode::noProp, "weddingTip0"},
                              {DivorceCode::sent, "weddingSent"},
                              {DivorceCode::divorced, "weddingTip10"}});
    if (reply.replyCode == DivorceCode::divorced) PlayerData::clearMarryState();
}

}  // namespace solvane
