// Hears what the game server says of proposals, weddings and divorces, on whatever screen: shows it and keeps the
// player's marriage state. The dialogs send what the player does, and it waits for the answers: they may close before.
#pragma once
#include <optional>
#include <vector>

#include "game/data/friendslist.h"
#include "game/net/messages/wedding.h"
#include "game/ui/request.h"
#include "platform/client.h"

namespace solvane {

class WeddingManager : public Owner {
  public:
    static WeddingManager& instance() { return Client::of<WeddingManager>(); }

    void init();    // after each login, before the game server has spoken; twice is as once
    void forget();  // another account has logged in
    // Shows one letter that has waited for the player: a request for a divorce, else the last of the proposals. None in
    // a fight.
    void showDeleyMarryAsk();
    // Whose partner the player is. The game server says so at the login, and answers when that is in doubt.
    bool knowsMarriage() const { return knowsMarriage_; }
    void askMarriage(const Callback<>& known, const Callback<>& lost);
    Signal<> changed;                              // state or partner
    void dropProposals(std::uint32_t suitor = 0);  // all letters of this one, or of everybody, have been answered

    // What to hand over with a request of this feature. There is one at a time.
    template <class M>
    Reply<M> awaitReply(Callback<const M&> answered = {}) {
        return request_.begin<M>(std::move(answered));
    }
    // Of a party. Whoever gets none may be wedded.
    Reply<fromGame::Marry> awaitParty() {
        return request_.begin<fromGame::Marry>({}, {this, [this] { knowsMarriage_ = false; }});
    }
    bool isWaiting() const { return request_.running(); }

  private:
    void putAside();
    void setMarriage(std::uint32_t partner, int state);
    void clearMarryState() { setMarriage(0, FriendData::single); }
    void take(fromGame::Proposal proposal);
    void dropDivorce();
    void onWeddingPopMarryMsg(const fromGame::ProposalReceived& proposal);
    void onWeddingIsSendPopMarryMsg(const fromGame::Propose& reply);
    void onWeddingPopMarryAnswer(const fromGame::AnswerProposal& reply);
    void onWeddingPushMarryMsg(const fromGame::ProposalsWaiting& waiting);
    void onMarryStateHandle(const fromGame::MarryState& told);
    void onWeddingInfo(const fromGame::WeddingInfo& info);
    void onWeddingMarryBack(const fromGame::Marry& reply);
    void onWeddingDivorceMsg(const fromGame::DivorceReceived& request);
    void onWeddingDivorceAnswer(const fromGame::AnswerDivorce& reply);
    void onWeddingIsSendDivorceMsg(const fromGame::Divorce& reply);

    Request request_;
    std::vector<fromGame::Proposal> delayMarryData_;  // that the server has kept for the login
    // What comes while the game is still loading, or in a fight.
    std::vector<fromGame::Proposal> unread_;
    std::optional<fromGame::DivorceReceived> delayedDivorce_;
    bool knowsMarriage_ = false;
    std::uint32_t engagedTo_ = 0;  // as the server has told before the answer to the proposal
};

}  // namespace solvane
