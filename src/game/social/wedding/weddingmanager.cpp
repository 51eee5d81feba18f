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

// Those that lie open, the lowest first.
template <class Letter>
std::vector<Ref<Letter>> openLetters() {
    std::vector<Ref<Letter>> letters;
    const Stage& stage = Display::game().stage();
    for (int i = 0; i < stage.count(); ++i) {
        if (auto* letter = dynamic_cast<Letter*>(stage.at(i))) letters.emplace_back(letter);
    }
    return letters;
}

// Codes without a text tell nothing.
void toastOf(int code, const std::map<int, const char*>& texts) {
    if (const auto known = texts.find(code); known != texts.end()) toastByLang(known->second);
}

}  // namespace

void WeddingManager::init() {
    knowsMarriage_ = false;
    engagedTo_ = 0;
    GameServer& game = GameServer::instance();
    game.offline.add(this, "marriage", [this] { knowsMarriage_ = false; });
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
    for (const Ref<PopAgreeDlg>& letter : openLetters<PopAgreeDlg>()) {
        unread_.push_back(letter->proposal());
        letter->dispose();
    }
    for (const Ref<DivorceAgreeDlg>& letter : openLetters<DivorceAgreeDlg>()) {
        delayedDivorce_ = letter->request();
        letter->dispose();
    }
}

void WeddingManager::forget() {
    delayMarryData_.clear();
    unread_.clear();
    delayedDivorce_.reset();
}

// Proposals that were kept for the login may be older than the partner. Whoever is asked later is single, though he may
// not have been told.
void WeddingManager::showDeleyMarryAsk() {
    if (!canRead()) return;
    if (delayedDivorce_) {
        make<DivorceAgreeDlg>(*delayedDivorce_)->open();
        delayedDivorce_.reset();
    } else if (!unread_.empty()) {
        take(unread_.back());
    } else if (!delayMarryData_.empty() && selfData().marryState() == FriendData::single) {
        take(delayMarryData_.back());
    }
}

// ---- proposals

void WeddingManager::onWeddingPopMarryMsg(const fromGame::ProposalReceived& proposal) {
    logCode("onWeddingPopMarryMsg", proposal.uid);
    take(proposal);
}

// In place of an older one of the same suitor.
void WeddingManager::take(fromGame::Proposal proposal) {
    dropProposals(proposal.uid);
    if (!canRead()) return unread_.push_back(std::move(proposal));
    engagedTo_ = 0;
    make<PopAgreeDlg>(std::move(proposal))->open();
}

void WeddingManager::dropProposals(std::uint32_t suitor) {
    const auto isTheirs = [suitor](const fromGame::Proposal& one) { return suitor == 0 || one.uid == suitor; };
    for (auto* waiting : {&delayMarryData_, &unread_}) std::erase_if(*waiting, isTheirs);
    for (const Ref<PopAgreeDlg>& letter : openLetters<PopAgreeDlg>()) {
        if (isTheirs(letter->proposal())) letter->dispose();
    }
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
    setMarriage(reply.uid, FriendData::engaged);
}

// ---- the marriage

void WeddingManager::askMarriage(const Callback<>& known, const Callback<>& lost) {
    GameServer::instance().weddingGetWeddingMsg({known, lost});
}

// Whichever message has told it. Letters that can't be answered any more go with it.
void WeddingManager::setMarriage(std::uint32_t partner, int state) {
    PlayerData& self = selfData();
    const bool isNew = partner != self.partnerID || state != self.marryState();
    self.partnerID = partner;
    self.setMarryState(state);
    knowsMarriage_ = true;
    state == FriendData::single ? dropDivorce() : dropProposals();
    if (isNew) changed.dispatch();
}

// Only what is in doubt is taken from it: some servers name the party already that an engaged couple has chosen, an
// answer may be older than a divorce, and without a partner it may only say that no party is held.
void WeddingManager::onWeddingInfo(const fromGame::WeddingInfo& info) {
    if (info.omid == 0 || std::exchange(knowsMarriage_, true)) return;
    const PlayerData& self = selfData();
    const bool isSame = info.omid == self.partnerID;
    const int state = info.weddingType > 0 ? FriendData::wedded : isSame ? self.marryState() : FriendData::engaged;
    if (!isSame || state != self.marryState()) setMarriage(info.omid, state);  // missions count what is written
}

void WeddingManager::onMarryStateHandle(const fromGame::MarryState& told) {
    logCode("onMarryStateHandle", told.state);
    if (told.state == FriendData::engaged) engagedTo_ = told.omid;
    setMarriage(told.omid, told.state);
}

void WeddingManager::onWeddingMarryBack(const fromGame::Marry& reply) {
    logCode("onWeddingMarryBack", reply.replyCode);
    if (reply.replyCode == MarryCode::wedded) setMarriage(selfData().partnerID, FriendData::wedded);
    if (reply.replyCode == MarryCode::celebrate && selfData().marryState() != FriendData::wedded) {
        knowsMarriage_ = false;  // some servers say no more than that
        GameServer::instance().weddingGetWeddingMsg();
    }
}

// ---- divorces

void WeddingManager::onWeddingDivorceMsg(const fromGame::DivorceReceived& request) {
    logCode("onWeddingDivorceMsg", request.mid);
    if (!canRead()) {
        delayedDivorce_ = request;
        return;
    }
    dropDivorce();  // there is only one partner: this one, repeated after a reconnection, or an older one
    make<DivorceAgreeDlg>(request)->open();
}

void WeddingManager::dropDivorce() {
    delayedDivorce_.reset();
    for (const Ref<DivorceAgreeDlg>& letter : openLetters<DivorceAgreeDlg>()) letter->dispose();
}

void WeddingManager::onWeddingDivorceAnswer(const fromGame::AnswerDivorce& reply) {
    logCode("onWeddingDivorceAnswer", reply.replyCode);
    if (reply.replyCode == DivorceAnswer::refuse) toastByLang("weddingTip9");
    if (reply.replyCode != DivorceAnswer::agree) return;
    toastByLang("weddingTip8");
    clearMarryState();
}

void WeddingManager::onWeddingIsSendDivorceMsg(const fromGame::Divorce& reply) {
    logCode("onWeddingIsSendDivorceMsg", reply.replyCode);
    toastOf(reply.replyCode, {{DivorceCode::tooPoor, "kestybz"},
                              {DivorceCode::noProp, "weddingTip0"},
                              {DivorceCode::sent, "weddingSent"},
                              {DivorceCode::divorced, "weddingTip10"}});
    if (reply.replyCode == DivorceCode::divorced) clearMarryState();
}

}  // namespace solvane
