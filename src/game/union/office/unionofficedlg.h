// The office: the union's figures, its members, and all that the player's position allows to do about them.
#pragma once
#include "game/union/common/labelbar.h"
#include "game/union/common/unioncoredlg.h"

namespace solvane {

class PlacedList;

class UnionOfficeDlg : public UnionCoreDlg {
  public:
    UnionOfficeDlg() : UnionCoreDlg("UnionOffice", "unionManagerLayout") {}
    void deActiveDone() override;

  private:
    using Member = Ref<PlayerData>;

    void loadAssetDone() override;
    void addOrders();
    void openOrders();
    void showRecord();
    void fetchMembers();
    void countMembers();
    void refresh();  // members and record

    // ---- a member
    void choose(const Member& chosen);
    std::vector<LabelBar::Action> actionsFor(const Member& chosen);
    void addFriend(const Member& chosen);
    void manage(const Member& chosen, GameTable::Action action, std::string_view doneKey);

    // ---- the player
    void stepDown();
    void ask(std::string_view question, const Callback<>& agreed);
    void askToLeave(std::string_view agreed = {});  // the key of the question to which the player has said yes
    void askToDismiss();
    void leave();
    void dismiss();

    std::vector<Member> members_;
    int memnum_ = 0;            // of the record that was shown last
    bool isUncounted_ = false;  // the list hasn't been held against it yet
    PlacedList* list_ = nullptr;
    LabelBar* bar_ = nullptr;
    UnionRequest memberList_, record_;
    Waiting befriending_{"noAnswer"};
};

}  // namespace solvane
