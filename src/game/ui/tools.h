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

enum class Side { left, right };
enum class Match { width, height };

void setBox(Node& node, const Rect& box);  // in its parent

struct SmallCodeTools {
    // ---- placing. Widths and heights are extents in the parent.
    static void setDisplayObjectInStageMiddle(Node& node);  // of 1365 × 768; by the upper left corner
    static void setDisplayObjectToCenter(const Node& source, Node& target);
    static void setDisplayObjectInSamePos(const Node& source, Node& target);  // x and y
    static void setDisplayObjectInSame(const Node& source, Node& target);     // x, y, width and height
    // x and y, and as wide (or as high) as the source, with its own proportions.
    static void setDisplayObjectInSameScale(const Node& source, Node& target, Match match = Match::width);
    static void setDisplayObjectVisible(const std::vector<Node*>& nodes, bool visible);
    // To the edge of what the screen shows, which may lie inside or outside the stage.
    static void setDisplayObjectInWidthScreen(Side side, Node& node);

    // ---- making
    // 300 × 50, Verdana, left, with a strong glow.
    static Ref<TextBox> getTitleTextField(double size, const std::string& text, Colour colour = 0xDCB10A,
                                          Colour glow = 0x381C0A);
    // The rows of most lists: tiles, 5 apart.
    static ListLayout getListRowsLayout(double vertical = 5, double horizontal = 0, double top = 5,
                                        ListLayout::Align across = ListLayout::Align::start,
                                        ListLayout::Align down = ListLayout::Align::start) {
        return ListLayout::tiledRows(vertical, horizontal, top, across, down);
    }
    // A figure that plays an animation and moves with the skeleton clock; none when it isn't loaded.
    static Ref<SkeletonFigure> createArmature(std::string_view name, std::string_view label = "tmp");

    // ---- others
    // Whether the player wears a weapon; if not, a toast says so.
    static bool checkEquipWeapon();
    // Each item is as likely as any other, which MathHelper::randomWithinRange doesn't give. The list isn't empty.
    static const auto& getRandItemInArr(const auto& list) { return list[randomIndex(std::size(list))]; }

  private:
    static std::size_t randomIndex(std::size_t count);
};

struct UITools {
    // Verdana 24, shrinking to fit its box.
    static Ref<TextBox> createTextField(const std::string& text, double x, double y, double width = 200,
                                        double height = 35);
    // As narrow as it can be without a further line, so that none holds a word alone.
    static void evenLines(TextBox& text);
    // An input in the place of a laid-out text, which is hidden. −1: any number of characters.
    static Ref<TextInput> createInputByTextField(TextBox& field, int maxChars = -1);

    // For TextBox::setEffects.
    static std::vector<TextEffect> getGlowFilter(Colour colour = 0xFFFFFF, double alpha = 1, double blurX = 6,
                                                 double blurY = 6, double strength = 10) {
        return {TextEffect::glow(colour, alpha, blurX, blurY, strength)};
    }
    static std::vector<TextEffect> getDropShadowFilter(Colour colour = 0, double strength = 20) {
        return {TextEffect::shadow(colour, strength)};
    }
};

struct DisplayUtil {
    // An input with the place and style of a laid-out text; in no parent yet.
    static Ref<TextInput> createInputTextByTextField(const TextBox& field);
};

}  // namespace solvane
