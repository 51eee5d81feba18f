// The base of every fight against monsters: its files, a map that shells don't break, the monsters, one pending change
// of turn, and an end that counts once and can be taken back. Whose turn it is, and who loses health, the subclass
// says; where the client decides both, derive from SoloWorld.
//
//     void BossWorld::initialize() {
//         const FileList files{.skeletons = {"COPYCHAR/Leien"}, .map = copy->mapid};
//         load({.files = files, .music = "Music 6", .back = "TEAMLIST"});
//     }
//     void BossWorld::startGame() {
//         addSelfToWorld({500, 300});
//         boss_ = monsters().spawnBoss(MonsterData(*role), 4, {1300, 400});
//     }
//     void BossWorld::onShooter(…) { switchIn(1, {this, &BossWorld::beginOwnTurn}); }
//     void BossWorld::onMonstersTurn(…) { switchIn(1, {this, [this] { monsters().beginTurn(…); }}); }
//
// What ants do arrives in TurnWorld's three handlers, of a relived ant too. A subclass that overrides dispose() calls
// this one; monsters, files, music and an open question need no care of its own.
#pragma once
#include "game/battlefield/turnworld.h"
#include "game/monsters/monsterside.h"

namespace solvane {

class MonsterWorld : public TurnWorld {
  public:
    ~MonsterWorld() override;

    MonsterSide& monsters() { return monsters_; }
    ICharacterCtrl* combatantAt(int seat);  // an ant or a monster; none for a seat that nobody has
    int totalCDCount() const override { return monsters_.turns(); }  // bad states last for turns of the monsters
    bool hasStarted() const { return started_; }                     // only then are there scene and controls
    bool isOver() const { return gameOver_; }
    double timePass() const { return timePass_; }  // seconds since the start, also while it is over

    void dispose() override;

  protected:
    // ---- start
    struct Setting {
        // Its own: map, skeletons, shells. The controls, faces and "COPYGAME/monsterskill" come with them.
        FileList files{};
        std::string music{};         // "": what plays goes on
        std::string back = "HALL";   // where the player goes when a file can't be had
        bool copyTimeLimit = false;  // controls()->minute() in place of the countdown of a turn
    };
    void load(Setting setting);         // in initialize(); behind the loading picture
    virtual void loaded() { begin(); }  // a world that waits for its server calls begin() when it may
    // After so many seconds: controls and map, startGame(), and the loading picture goes.
    void begin(double seconds = 0.15);
    virtual void startGame() = 0;  // adds the ants, with addSelfToWorld() and addFighter(), and the monsters

    // ---- turns
    // An attack has landed on attacker.victim(), which may be none; `kind` as MonsterSide::attackSignal tells it. Not
    // called while the fight is over. By default "palsy" and "chain" are put on the victim, and all else hurts it by
    // the damage rule.
    virtual void monsterAttackHandle(const std::string& kind, IMonsterCtrl& attacker);
    void update(double seconds) override;
    bool isShowing() override;

    // ---- end
    // Stops control, clocks and monsters, calls ended(), plays the clip when the last blow has been seen, and calls
    // endShown(). Nothing while the fight is over already. A loss has its sound; that of a win ("sound 27") is the
    // subclass's, since its moment differs.
    void gameOver(bool win);
    static constexpr double beforeClip = 0.5;  // s, at least
    virtual void ended(bool /*win*/) {}
    virtual void endShown(bool win) = 0;  // not when the fight has been reopened meanwhile
    void reopen();                        // after a relive, or for the next floor. No turn begins by that

    // ---- shows
    void showLeftNumText(std::string_view key, int count);  // at the upper right: the text of the key, then the count
    void showPortrait(std::string_view picture);            // the foe's head, among the boxes of the fighters
    void playCloud(Point at);                               // out of which monsters come

  private:
    void start();
    void playEnd(bool win);

    MonsterSide monsters_{*this};
    Setting setting_;
    double timePass_ = 0;
    Owner end_;  // of what follows the end, until the fight is reopened
    bool started_ = false;
};

}  // namespace solvane
