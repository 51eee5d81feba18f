// The marquee at the top of every screen: lines to the world and the server's broadcasts, one at a time. Broadcasts
// reach the chat through it.
#pragma once
#include <deque>
#include <string>

#include "platform/text/textbox.h"

namespace solvane {

namespace fromGame {
struct LoudSpeaker;
struct SystemMessage;
}  // namespace fromGame

class LoudSpeaker : public Group {
  public:
    static constexpr double OFFIST_X = 170;       // its left edge on the stage
    static constexpr unsigned SHOW_TIME = 25000;  // ms from the start of a text until it goes

    static LoudSpeaker& instance();  // not before the start-up pictures are loaded
    LoudSpeaker();

    void addEvent();  // hears the game server; again after each login
    // Now, or when its turn comes. Type 0 is a player's text; all others are the system's, and go to the head of the
    // queue.
    void showMessage(const std::string& text, int type = 0);
    void forget();  // what is shown and what waits

  private:
    struct Message {
        std::string text;
        int type;
    };
    void onPlayerText(const fromGame::LoudSpeaker& push);
    void onBroadcast(const fromGame::SystemMessage& push);
    void play(const Message& message);
    void step();
    void expire();
    void next();
    void takeDown();

    Ref<Group> line_;  // comes in as one piece, no wider than its text
    Ref<Picture> icon_;
    Ref<TextBox> text_;
    std::deque<Message> queue_;
    bool scrolling_ = false;
};

}  // namespace solvane
