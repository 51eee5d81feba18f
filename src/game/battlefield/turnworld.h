// A world in which ants take turns: the local player's and others, with the countdown of the controls. Fights against
// players (VersusWorld) and against monsters (MonsterWorld) stand on it.
#pragma once
#include <deque>
#include <functional>
#include <set>

#include "game/battle/gameworld.h"
#include "game/data/playerdata.h"
#include "game/ui/screenfiles.h"

namespace solvane {

class BtUILayer;
class OtherCharacterCtrl;

class TurnWorld : public GameWorld {
  public:
    void addHp(int seat, int amount) override;  // whichever ant sits there
    Signal<> turnSignal;                        // the next one begins; everybody stands where the last has left him
    int turn() const { return turn_; }          // how many have begun
    BtUILayer* controls() const { return controls_; }  // none before init(), and when the fight has none
    void dispose() override;

  protected:
    void init() override;
    void selfAdded(SelfCharacterCtrl& self) override;  // it is heard, and its shot stops the countdown

    // ---- the other ants
    // Takes a new controller, for the ant of addAnt(): it falls to the ground, is heard and gets the box of its team.
    void addFighter(CharacterCtrl& ctrl, int team);
    void removeFighter(int seat);              // with ant and box; never the own
    void playerLeft(int seat);                 // the same, and the fight goes on: the player is told
    CharacterCtrl* getCtrlBySiteID(int seat);  // an ant, also the own; or none
    OtherCharacterCtrl* otherAt(int seat);     // that of another player, or none
    const std::vector<Ref<CharacterCtrl>>& otherCtrls() const { return others_; }
    static int ownSeat();

    // ---- what the server says
    // It is heard in order. What waits (the next turn, the end, somebody's leave or fall) is heard only when all that
    // was told before has been shown to its end, so every client stands on the same ground when a turn begins. The
    // player sees it all; only what he has missed, in the background or on a stalled line, is made up at once, undrawn.
    // The next turn also ends the own one at once: what the others haven't been told by then hasn't happened.
    enum class Waits { no, yes, turn };
    void hear(std::function<void()> call, Waits waits = Waits::no);
    void listenLater() { isReady_ = false; }  // while there are no ants, all that is told waits for
    void listenNow();                         // and a turn has all its time from then on
    Waits untilItFalls(int seat);             // of the word that an ant has fallen: only the first of a turn waits
    bool isBehind() const { return !told_.empty(); }  // the others are farther
    // The server has ended the turn that is still being shown: it would take a word on this shot for one on the next.
    bool isTurnOver() const;
    template <class M, class World>
    Callback<const M&> heard(void (World::*handler)(const M&), Waits waits = Waits::no) {
        return {this, [this, handler, waits](const M& told) {
                    hear([this, handler, told] { (static_cast<World*>(this)->*handler)(told); }, waits);
                }};
    }
    virtual bool isShowing();  // actions that were told haven't been seen to their end

    // ---- what any ant does
    void listenTo(CharacterCtrl& ctrl);  // from now on it reaches these three
    // Each shell: whom it hits. For the own ones GameWorld::slottingSignalHandle comes first, and shakes the view.
    virtual void slottingCompleteSignalHandle(int seat, Landing& landing) = 0;
    virtual void actionCompleteHandle(int seat) = 0;                     // the last shell of a shot has ended
    virtual void dieSignalHandle(int seat, const std::string& how) = 0;  // "hp" or "drop"

    // ---- turns. What an earlier turn has planned is void once another begins, also a "go" that is on its way.
    // `turn` is called after so many seconds, unless the fight is over by then; or by beginNow(), when an action of it
    // has arrived whose effect its beginning would undo.
    void switchIn(double seconds, Callback<> turn);
    void beginNow();
    bool isTurnPending() const { return next_.alive(); }
    void voidTurn();  // none follows
    bool isTurn(int turn) const { return turn == turn_ && !gameOver_; }
    // Other players are in the fight. While they wait for him, the player's seconds pass in the background, too:
    // whoever comes back late has the rest of them, or none.
    bool isAwaited() const;
    virtual int ownSeconds() const { return 0; }  // that the player has for his turn
    void beginOwnTurn();                          // camera, the ant's bad state, "go", then control
    void beginTurnOf(CharacterCtrl& other);
    virtual void ownTurnBegun() {}  // "go" has passed; the ant gets control next
    // A turn has begun: the server's next one is due within its time. If none comes, the line counts as lost.
    void expectTurn();
    void expectNoTurn();
    virtual void lineIsSilent() {}
    void startCountdown(int seconds);
    void stopCountdown();
    virtual void onTimeOver() {}  // of the countdown

    bool gameOver_ = false;
    ScreenFiles files_;

  private:
    struct Told {
        std::function<void()> call;
        Waits waits;
        int cost;                                            // of its reply
        double at = FrameLoop::instance().seconds();         // s, of the loop
        std::int64_t step = FrameClock::instance().steps();  // of the display, at that moment
    };
    void endOwnTurn();
    void listen();
    bool mustWait();  // before the next is heard
    void goOn();
    bool isLate() const;      // than the others
    int secondsLate() const;  // of ownSeconds()

    std::deque<Told> told_;
    bool isReady_ = true, isListening_ = false;
    bool isWaiting_ = false;      // until the loop's next pass
    std::int64_t heardStep_ = 0;  // when something was heard last
    std::set<int> fallsTold_;     // seats, in this turn
    std::vector<Ref<CharacterCtrl>> others_;
    BtUILayer* controls_ = nullptr;
    Callback<> next_;  // turn that has been told, and hasn't begun
    int turn_ = 0, expected_ = 0;
    double toldAt_ = 0, begunAt_ = 0;  // what is being heard, the turn: s, of the loop
};

}  // namespace solvane
