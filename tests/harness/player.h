// A person who plays the real client, off screen and on a clock of its own: thirty seconds of a turn pass in a blink.
// Its chance is the same in every run.
//
//     Player player("first_evening");
//     startGame();
//     player.tap("loginButtons/devicelogin");
//     player.waitFor("the hall", [&] { return player.see("yxdt"); });
//     player.picture("hall");
//
// What can't be done (a button that never comes, or lies under something) ends the test with a word on what was waited
// for, what is to be seen instead, and a picture of it (see Options). So does an error in the client's log that the
// test hasn't announced (complaints.h).
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "harness/complaints.h"
#include "platform/client.h"
#include "platform/display/events.h"
#include "platform/kit/keyboard.h"
#include "platform/loop.h"
#include "platform/native/app.h"

namespace solvane {

class Player {
  public:
    struct Options {
        int width = 1365, height = 768;  // of the window, pixels
        std::string package;             // "": the one that ./test and ./play build
        std::string pictures;            // folder, also of the journal; "": that of the build
        bool again = false;              // a later start: finds what the one before has stored
        bool takesPictures = true;       // off: neither pictures nor journal, and no time or memory for them
        bool isVisible = takesPictures;  // off: no window, and so no pictures
    };
    // `name` is that of the pictures and of the client's storage, which is empty at the first start. Each is unique
    // within its program: players of one name write over each other's pictures, journal and storage.
    explicit Player(std::string name) : Player(std::move(name), Options()) {}
    Player(std::string name, const Options& options);
    ~Player();
    std::string storage() const;  // its folder, which goes when the program ends

    // ---- time. A frame is 1/30 s of the game; reading and decoding in other threads take none of its time.
    void frames(int n = 1);
    void seconds(double game);
    // Plays on until `done`, for at most so many seconds of the game.
    void waitFor(const std::string& what, const std::function<bool()>& done, double atMost = 30);

    // ---- eyes. A path is the name of a node, or several with "/" between them, each somewhere below the one before.
    // The topmost visible node; none when there is none to be seen.
    Node* see(std::string_view path) const;
    Node& waitFor(std::string_view path, double atMost = 30);
    // A visible text holds these words.
    bool reads(std::string_view words) const;
    std::string texts() const;  // all visible ones, a line each
    std::string tree() const;   // names, kinds and places of all visible nodes
    // Writes NAME-PICTURE.png.
    void picture(const std::string& picture);

    // ---- hands. Nodes are touched where they can be seen, and waited for until they can.
    void tap(std::string_view path);
    // A double tap; all others are meant, however soon they come. It may slip to a neighbour.
    void tapTwice(std::string_view path, std::string_view slipsTo = {});
    bool tryTap(std::string_view path);  // without waiting; false when no finger can reach it now
    void tapText(std::string_view words);
    void hold(std::string_view path, double seconds);
    void drag(std::string_view path, double dx, double dy, double seconds = 0.3);  // stage points
    void tapAt(Point stage);
    void type(std::string_view path, const std::string& text);  // taps the input first; goes on behind what it holds
    void press(EditKey key);
    void pressBack();

    // ---- several players. The one that was made last is the current client; as() makes this one it for a deed.
    template <class F>
    auto as(F deed) {
        Client::Scope here(client);
        return deed();
    }
    using Company = std::vector<Player*>;
    static void frames(const Company& players, int n);  // a frame of each in turn
    static void waitFor(const Company& players, const std::string& what, const std::function<bool()>& done,
                        double atMost = 100);

    Complaints complaints;  // of the client
    Client client;
    ManualTime* time = nullptr;
    ScriptedSystem* device = nullptr;

  private:
    Point reach(const std::string& what, const std::function<Node*()>& find);
    void touch(TouchPhase phase, Point window);
    void press(Point window);
    void tapWindow(Point window);
    [[noreturn]] void fail(const std::string& why);

    std::string name_, pictures_;
    bool takesPictures_;
    std::unique_ptr<Client::Scope> scope_;
};

}  // namespace solvane
