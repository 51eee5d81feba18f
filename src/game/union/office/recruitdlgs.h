// How officers make the union grow: by answering applications, and by inviting players who have no union.
#pragma once
#include "game/net/messages/chat.h"
#include "game/union/office/littlebasedlg.h"
#include "game/union/office/ticklist.h"

namespace solvane {

class UnionManagerApplyDlg : public UnionManagerLittleBaseDlg {
  public:
    explicit UnionManagerApplyDlg(Callback<> closed);

  private:
    void fill() override;
    void onclose() override;
    void fetch();
    void onApplicants(const Value& reply);
    void deal(bool accept);

    Callback<> closed_;
    TickList applicants_;
};

class UnionManagerInviteDlg : public UnionManagerLittleBaseDlg {
  public:
    UnionManagerInviteDlg() : UnionManagerLittleBaseDlg("unionManagerInviteLayout") {}

  private:
    void fill() override;
    void onCandidates(const fromGame::PlayersWithoutUnion& reply);
    void invite();

    TickList candidates_;
    Request asking_{"noAnswer"};  // whom
};

}  // namespace solvane
