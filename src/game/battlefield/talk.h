// Faces and words that players send each other in a room and in a fight.
#pragma once
#include "platform/loop.h"
#include "platform/text/textbox.h"

namespace solvane {

// The board of the 26 faces, hidden at first. Picking one hides it and asks the battle server to show it to everybody,
// the sender too. A touch outside of the board and of its button hides it as well.
class Emoticon : public Group {
  public:
    explicit Emoticon(Node& button);  // which opens and closes it; lives as long
    void toggle();
    Group& faceBorad() const { return *board_; }

  private:
    void pick(int face);
    Ref<Group> board_;
};

// Plays a face once on the game's stage, above an ant. `lowerLeft` is a stage point, and is kept so that the whole face
// can be seen.
void playFaceInSight(int face, Point lowerLeft);

// The faces of a room: one at a time, whoever sent it; a short one plays twice.
struct EmotionPlay {
    static void playFaceById(int face, Point lowerLeft);
};

// What a player says, for five seconds. It is as large as the text needs, and a long one shrinks.
class BtChatBox : public Group {
  public:
    static constexpr double MAX_WIDTH = 300, MAX_HEIGHT = 400;
    BtChatBox();
    void setText(const std::string& text);  // a later text replaces an earlier one

  private:
    Ref<Quad> back_;
    Ref<TextBox> text_;
    int end_ = 0;
};

}  // namespace solvane
