// The root of the game's display: the screens with their navigator, two layers above them, and what runs as long as the
// game does. Made at the first login; stands still while nobody is logged in.
#pragma once
#include "game/shell/hooks.h"
#include "game/ui/layers.h"
#include "platform/base/signal.h"
#include "platform/base/value.h"
#include "platform/client.h"
#include "platform/kit/navigator.h"
#include "platform/loop.h"

namespace solvane {

// What every screen needs. It comes while the player still logs in, and again should there be newer resources by then.
class GameFiles : public Owner {
  public:
    static GameFiles& instance() { return Client::of<GameFiles>(); }
    void fetch();  // unless it has been
    double share = 0;
    Signal<double> arrived;  // with the share, after each change

  private:
    int version_ = -1;
};

class Game : public Group {
  public:
    // Shows the first screen, once the files are there; until then a bar on this picture.
    void start(Ref<Texture> background);
    bool started() const { return ready_; }

    // Ends the screen with all that it waits for, and what lies above it: dialogs, windows, the loading picture.
    void leave();
    // The first lesson for a new player, else the hall.
    void enterGame();
    // Asks the gateway for the paid coins and for a newer app; runs in nearly every round of the poll.
    void getActivityState();

  private:
    void loaded();
    void screenChanged(const std::string& id);
    void gotCoins(double coins);
    void offerUpdate(const Value& reply);
    void poll();  // every 15 seconds
    void noteDay();

    Ref<Group> tipLayer_ = Layers::instance().tipLayer, frontLayer_ = Layers::instance().frontLayer;
    Timer poll_;
    bool ready_ = false, entered_ = false;
    bool asking_ = false, asked_ = false;  // whether to get the newer app
    std::int64_t signRecordAt_ = 0;        // in half hours
    std::string day_;                      // of missions and tries; "" = not known yet
};

}  // namespace solvane
