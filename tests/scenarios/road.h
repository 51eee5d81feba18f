// A client with all servers that it needs, and the road that every player goes on the first evening. Leaves a picture
// of each screen.
#pragma once
#include <memory>
#include <string>

#include "harness/player.h"
#include "servers/servers.h"

namespace solvane {

class Pointer;

class Evening {
  public:
    explicit Evening(const std::string& name, const Player::Options& options = {}, int edition = 3);
    // A second player in the same town, or a later start of the first. Each works as the current client of
    // `player.client`.
    Evening(const std::string& name, const Evening& host, const Player::Options& options = {});

    void start();                        // launches the game; ends with the login screen
    void enter(const std::string& ant);  // logs in by the device and makes an ant if there is none; ends in the hall
    // The same with an ant that begins at a level: past the first lesson, dressed, with gold and coins
    // (World::furnish).
    void enter(const std::string& ant, int level, int vipLevel = 0, int sex = 0);
    void logIn(const std::string& ant, const char* screen = "HALL");  // as enter(), up to the screen's first frame
    // As enter(), for a new ant that is taught first: it does what the arrows ask, and turns a card.
    void learn(const std::string& ant);
    void beginLesson(const std::string& ant);        // its parts: up to the first arrow,
    void followLesson(std::string_view until = {});  // up to the arrow on this control, or else to the hall
    void openRoom();                                 // from the hall through the lobby to a room of one's own
    void fightRobot();  // from the room through a fight, its result and the cards back to the room

    void shootRobot();                         // until one of the two is dead
    void leaveRoom();                          // back to the hall
    void leaveFight(const char* to = "HALL");  // by the settings
    void logout();                             // ends with the login screen
    void shootAt(int seat);                    // in the own turn: a shot that reaches whoever sits there
    static constexpr int robot = 2;            // its seat

    Pointer* pointer() const;       // the guide's arrow or finger, or none
    Node* pointed() const;          // its control, or none
    std::string pointedAt() const;  // its name
    void tapPointed();

  private:
    std::shared_ptr<standin::Servers> town_;
    int edition_;

  public:
    standin::Servers& servers;
    Player player;
};

bool isOn(const char* screen);  // the game shows it

}  // namespace solvane
