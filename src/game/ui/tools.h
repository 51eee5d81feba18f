// Small chores that all screens share: placing things, texts, inputs, figures.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/display/node.h"
#include "platform/kit/list.h"
#include "platform/kit/textinput.h"
#include "platform/text/textbox.h"

namespace solvane {

class SkeletonFigure;

// ---- placing. Widths and heights are extents in the parent.
void centreOnStage(Node& node);  // of 1365 × 768; by the upper left corner
void centreOver(const Node& source, Node& target);
void copyPlace(const Node& source, Node& target);  // x and y
void copyBox(const Node& source, Node& target);    // x, y, width and height
// x and y, and as wide (or as high) as the source, with its own proportions.
void copyPlaceAndWidth(const Node& source, Node& target);
void copyPlaceAndHeight(const Node& source, Node& target);
void setAllVisible(const std::vector<Node*>& nodes, bool visible);
// To the edge of what the screen shows, which may lie inside or outside the stage.
enum class Side { left, right };
void pinToScreen(Node& node, Side side);

// ---- texts and inputs
// 300 × 50, Verdana, left, with a strong glow.
Ref<TextBox> titleText(double size, const std::string& text, Colour colour = 0xDCB10A, Colour glow = 0x381C0A);
// Verdana 24, shrinking to fit its box.
Ref<TextBox> plainText(const std::string& text, double x, double y, double width = 200, double height = 35);
// An input with the place and style of a laid-out text; in no parent yet.
Ref<TextInput> inputLike(const TextBox& field);
// The same in the text's place, which is hidden. −1: any number of characters.
Ref<TextInput> inputOver(TextBox& field, int maxChars = -1);

// ---- others
// Whether the player wears a weapon; if not, a toast says so.
bool checkEquipWeapon();
// The rows of most lists: tiles, 5 apart.
inline ListLayout listRowsLayout(double vertical = 5, double horizontal = 0, double top = 5,
                                 ListLayout::Align across = ListLayout::Align::start,
                                 ListLayout::Align down = ListLayout::Align::start) {
    return ListLayout::tiledRows(vertical, horizontal, top, across, down);
}
// A figure that plays an animation and moves with the skeleton clock; none when it isn't loaded.
Ref<SkeletonFigure> playingFigure(std::string_view name, std::string_view label = "tmp");

}  // namespace solvane
