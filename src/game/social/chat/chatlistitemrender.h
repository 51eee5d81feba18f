// A line of the chat: tag and names, below them the text, which makes the row as high as it needs. Its data: ChatData.
#pragma once
#include "game/ui/rows.h"

namespace solvane {

class ChatListItemRender : public ListItemRenderer {
  public:
    // Bubbles up from a row in which another player's name was tapped. Data: the row's ChatData.
    static constexpr std::string_view singleSignal = "singleSignal";

  protected:
    void initialize() override;
    void commitData() override;
    Point naturalSize() const override;

  private:
    TextBox& addLabel(const std::string& text, Colour colour, double gap);
    void addName(const std::string& text, Colour colour, double gap, bool isOther);

    Ref<Group> head_;
    Ref<TextBox> text_;
    Ref<NineSlice> back_;
};

}  // namespace solvane
