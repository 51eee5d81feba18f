// Lists of players, and their rows. The data of each row: FriendData.
#pragma once
#include "game/data/friendslist.h"
#include "game/ui/rows.h"

namespace solvane {

// Id, name and level, in any layout with the texts "playerId", "playerName" and "level".
class PlayerRow : public LayoutListItemRender {
  protected:
    void commitData() override;
};

// With the marriage state as a picture; the own partner stands out in colour.
class FriendListItemRender : public PlayerRow {
  protected:
    void initialize() override;
    void commitData() override;

  private:
    Ref<Picture> marriage_;
};

// A column of players that says when it is empty. No row stays selected: the same one can be picked again.
class PlayerList : public Group {
  public:
    template <class Row>
    static Ref<PlayerList> of(const Rect& box) {
        auto made = make<PlayerList>(box);
        made->list().setRows<Row>();
        return made;
    }
    explicit PlayerList(const Rect& box);  // in its parent

    void show(const FriendsList::Players& players);  // stays where it is scrolled
    void clear();  // back to its start; nobody, and no word of it: they are on their way
    Signal<const FriendData&> picked;
    List& list() const { return *list_; }

  private:
    Ref<List> list_;
    Ref<TextBox> empty_;
};

}  // namespace solvane
