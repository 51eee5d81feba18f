// Hears what the game server says of proposals, weddings and divorces, on whatever screen: shows it, keeps the player's
// marriage state and takes used props out of the bag. It sends nothing; the dialogs do.
#pragma once
#include <optional>
#include <vector>

#include "game/net/messages/wedding.h"
#include "platform/base/owner.h"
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

  private:
    void onWeddingPopMarryMsg(const fromGame::ProposalReceived& proposal);
    void onWeddingIsSendPopMarryMsg(const fromGame::Propose& reply);
    void onWeddingPopMarryAnswer(const fromGame::AnswerProposal& reply);
    void onWeddingPushMarryMsg(const fromGame::ProposalsWaiting& waiting);
    void onMarryStateHandle(const fromGame::MarryState& told);
    void onWeddingMarryBack(const fromGame::Marry& reply);
    void onWeddingDivorceMsg(const fromGame::DivorceReceived& request);
    void onWeddingDivorceAnswer(const fromGame::AnswerDivorce& reply);
    void onWeddingIsSendDivorceMsg(const fromGame::Divorce& reply);

    // These also take what comes while the game is still loading.
    std::vector<fromGame::Proposal> delayMarryData_;
    std::optional<fromGame::DivorceReceived> delayedDivorce_;
};

}  // namespace solvane
