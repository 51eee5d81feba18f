/*
 * Shows what players send each other: a board to pick a face from, the short animation of a face,
 * and a bubble with words. A pick only goes to the battle server; the animation is started by a
 * separate call with a face number and a stage point. Both ways of playing a face load frames by
 * that number and share play(), which builds a node that removes itself at its end. The bubble
 * measures its text first and then fits its back to it.
 */
#include "game/battlefield/talk.h"

#include "game/net/battleserver.h"
#include "game/shell/assets.h"
#include "platform/display/display.h"
#include "platform/kit/button.h"
#include "platform/tween/pictureanimation.h"

namespace solvane {
namespace {

// Seven cells of 83 and two margins of 15 make 611, and the four rows that 26 faces need make 362,
// which just fills the back of 612 by 364.
constexpr int faces = 26, columns = 7;
constexpr double cell = 83, margin = 15, faceSize = 124;

}  // namespace

// ---- the board

Emoticon::Emoticon(Node& button) : board_(make<Group>()) {
    auto* back = board_->add(Assets::picture("bq1"));
    back->setWidth(612);
    back->setHeight(364);
    for (int i = 0; i < faces; ++i) {
        auto* one = board_->add(make<Button>(Assets::sAsset().texture("bq2"), Assets::sAsset().texture("bq3")));
        // Faces count from 1, cells from 0. The name is also the name of the face's picture,
        // loaded below.
        one->name = std::to_string(i + 1);
        one->setSize(cell, cell);
        // Cell 8 is in column 8 % 7 = 1 and row 8 / 7 = 1, so face 9 stands at 15 + 83 = 98 both
        // ways.
        one->setPosition(margin + cell * (i % columns), margin + cell * (i / columns));
        one->on(Event::tap).add(this, one->name, [this, i] { pick(i + 1); });
        auto* face = board_->add(Assets::picture(one->name));
        face->setTouchable(false);
        face->setPosition(one->x() + (cell - face->width()) / 2, one->y() + (cell - face->height()) / 2);
    }
    board_->setVisible(false);
    add(board_);
    Display::game().touchBegan.add(this, "outside", [this, &button](const Touch& touch) {
        // The button is left out because its tap toggles the board: hiding it at the touch would
        // make that tap open it again.
        if (!touch.isOn(*board_) && !touch.isOn(button)) board_->setVisible(false);
    });
}

void Emoticon::toggle() { board_->setVisible(!board_->visible()); }

void Emoticon::pick(int face) {
    board_->setVisible(false);
    BattleServer::instance().sendFace(face);
}

// ---- a face

namespace {

using Frames = std::vector<Ref<Texture>>;

Frames framesOf(int face) { return Assets::sAsset().textures(std::to_string(face) + "A00", "emoticon"); }

void play(Frames frames, Point lowerLeft, const char* name) {
    if (frames.empty()) return;
    auto show = make<PictureAnimation>(std::move(frames), 6);
    show->name = name;
    show->loop = false;
    show->setWidth(faceSize);
    show->setHeight(faceSize);
    // The point is the lower left corner and y grows downwards, so the top edge lies one face size
    // above it.
    show->setPosition(lowerLeft.x, lowerLeft.y - faceSize);
    show->setTouchable(false);
    show->on(Event::complete).add(show.get(), "end", [node = show.get()] { node->dispose(); });
    show->joinClock();
    Display::game().stage().add(show);
}

}  // namespace

void EmotionPlay::playFaceById(int face, Point lowerLeft) {
    constexpr std::size_t shortFace = 7;  // frames
    // Kept apart from the frames that are played: a vector can't insert a range of its own
    // elements.
    const Frames once = framesOf(face);
    if (once.empty()) return;
    // Comes after the check for frames, so a face without pictures leaves the current one playing.
    if (Node* earlier = Display::game().stage().find("roomFace")) earlier->dispose();
    Frames frames = once;
    // Seven frames are played as fourteen, while eight are played once.
    if (once.size() <= shortFace) frames.insert(frames.end(), once.begin(), once.end());
    play(std::move(frames), lowerLeft, "roomFace");
}

void playFaceInSight(int face, Point lowerLeft) {
    const Rect seen = Assets::visible();
    // The clamped point is the lower left corner, so the limits differ: x stops a face's width
    // before the right edge, y starts a face's height below the top. The visible area must be at
    // least that large, as std::clamp needs ordered limits.
    const Point kept{std::clamp(lowerLeft.x, seen.x, seen.right() - faceSize),
                     std::clamp(lowerLeft.y, seen.y + faceSize, seen.bottom())};
    play(framesOf(face), kept, "face");
}

// ---- words

BtChatBox::BtChatBox() : back_(make<Quad>(0, 0, 0)), text_(make<TextBox>(0, 0)) {
    name = "bubble";
    setTouchable(false);
    setVisible(false);
    back_->setAlpha(0.7);
    text_->setAlign(HAlign::left, VAlign::top);
    add(back_);
    add(text_);
}

void BtChatBox::setText(const std::string& text) {
    constexpr double longestLine = 400;
    text_->setFit(TextBox::Fit::hug);
    // An earlier long text may have left a smaller size, so each text is measured from 24 again.
    text_->setSize(24);
    text_->setText(text);
    double width = text_->width(), height = text_->height();
    if (width >= MAX_WIDTH) {
        width = MAX_WIDTH;
        text_->setFit(TextBox::Fit::grow);
        // The height is taken from a line length of 400, but the text is then set to 300 wide. It
        // needs more lines there, and the loop lowers the size until they fit into the height
        // measured before.
        text_->setWidth(longestLine);
        height = std::min(text_->height(), MAX_HEIGHT);
        text_->setWidth(width);
        while (text_->height() > height) text_->setSize(text_->size() - 1);  // Fit::shrink would break no long word
    }
    back_->setSize(width, std::min(height + 5, MAX_HEIGHT));
    setVisible(!text.empty());
    // Without this, the timer of an earlier text would hide the new one before its five seconds
    // are over.
    FrameClock::instance().cancel(end_);
    end_ = after(5, this, [this] { setVisible(false); });
}

}  // namespace solvane
