// The base of the mail box's three views. Each gives life to a group of the dialog's layout; the dialog owns them.
#pragma once
#include <array>

#include "game/ui/parts.h"

namespace solvane {

class ShopData;

class MailViewManager : public Owner, public Parts {
  public:
    static constexpr int slotCount = 4;
    virtual void active() { content().setVisible(true); }
    virtual void deactive() { content().setVisible(false); }

  protected:
    explicit MailViewManager(Group& view) : Parts(Ref<Group>(&view)) {}

    // ---- the slots "file_1" to "file_4", counted from 0
    Node* slot(int index) const { return part("file_" + std::to_string(index + 1)); }
    void showFileImage(int index, const ShopData* item);  // none, or one without a picture, empties it
    void clearFileList();

  private:
    std::array<Ref<Picture>, slotCount> pictures_;
};

}  // namespace solvane
