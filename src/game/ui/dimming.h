// The dim masks that lie on the stage, and what steps aside for the dialogs above them.
#pragma once
#include <initializer_list>
#include <string_view>
#include <vector>

#include "platform/client.h"
#include "platform/display/node.h"

namespace solvane {

class Dimming {
  public:
    static Dimming& instance() { return Client::of<Dimming>(); }
    void changed(Node& mask, bool onStage);
    // A dialog lies over the screen and keeps touches from it, or an answer is awaited.
    bool isDialogUp() const;
    // One of them lies under a dialog that reaches the menus: only shreds of these are to be seen.
    bool isUnderTallDialog();

  private:
    struct Mask {
        const Node* node;
        bool tall = false;  // once found to be so: its dialog keeps its size
    };
    std::vector<Mask> masks_;
};

// The node, or each child of these names, fades away while a tall dialog is up, and comes back with its end.
void stepAsideForDialogs(Node& node);
void stepAsideForDialogs(const Group& in, std::initializer_list<std::string_view> names);

}  // namespace solvane
