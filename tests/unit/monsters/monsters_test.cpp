// Every species and every boss, with the real package, against an ant that only stands there.
#include <gtest/gtest.h>

#include "game/battle/battlescene.h"
#include "game/battlefield/endclips.h"
#include "game/battlefield/views.h"
#include "game/data/playerdatalist.h"
#include "game/monsters/shells.h"
#include "game/monsters/soloworld.h"
#include "game/ui/soundmanager.h"
#include "harness/game.h"

namespace solvane {
namespace {

// Where the ant stands. Monsters are mostly placed to its right, so facing left means facing it.
constexpr double antX = 500;

// A world whose monsters have a turn when the test says so, and hurt nobody.
class Pen : public SoloWorld {
  public:
    using SoloWorld::gameOver, SoloWorld::reopen;
    // The kinds of attack in the order they landed. Pen never empties this; the tests do.
    std::vector<std::string> attacks;
    int turnsOver = 0;
    // Returns at once. The monsters act in the frames that follow, and turnsOver grows when they
    // are done, so a turn that ended twice would show.
    void letLoose() {
        monsters().beginTurn({this, [this] { ++turnsOver; }});
    }

  protected:
    void initialize() override {
        FileList files{{"COPYGAME/monsterskill2", "COPYGAME/spriteMonsterSkill"}, {}, {}, 201};
        for (const char* name :
             {"worm", "spider", "sprite", "dragon", "zhunhuang", "Leien", "LeienSkillEffect", "scorpionKind"})
            files.skeletons.push_back("COPYCHAR/" + std::string(name));
        load({files});
    }
    void startGame() override { addSelfToWorld({antX, 300}); }
    // Takes the place of the normal handling, so an attack is noted but does no harm. Only a palsy
    // is passed on to take effect.
    void monsterAttackHandle(const std::string& kind, IMonsterCtrl& attacker) override {
        attacks.push_back(kind);
        if (kind == "palsy") SoloWorld::monsterAttackHandle(kind, attacker);
    }
    // Left empty, like the next one, so that the base's answer to a death or a finished clip
    // doesn't run in the middle of a test.
    void dieSignalHandle(int, const std::string&) override {}
    void endShown(bool) override {}
};

// Hears how many sounds begin, and which break off.
class Ear : public Mixer {
  public:
    std::vector<std::string> cut;  // how long they are, and after how much of it
    int begun = 0;

    Ref<Channel> play(const Ref<Sound>& sound, int repeats, double) override {
        ++begun;
        // A repeated or missing sound gets length 0. It then can't count as broken off, since no
        // time heard is less than 0 - 0.12.
        return make<Heard>(*this, repeats > 1 || !sound ? 0 : sound->seconds());
    }
    void render(float*, int) override {}
    int playing() override { return 0; }

  private:
    // Keeps a reference to the ear and writes to it when stopped, so the ear has to outlive its
    // channels.
    struct Heard : Channel {
        Heard(Ear& ear, double seconds) : ear_(ear), seconds_(seconds) {}
        void stop() override {
            constexpr double fadeOut = 0.12;  // with which each ends
            const double heard = FrameLoop::instance().seconds() - begun_;
            // A sound of one second counts as cut if it is stopped before 0.88 seconds. Stopping
            // it again adds nothing, because playing() is false by then.
            if (playing() && heard < seconds_ - fadeOut)
                ear_.cut.push_back(std::to_string(seconds_) + " after " + std::to_string(heard));
            stopped_ = true;
        }
        void setVolume(double) override {}
        double volume() const override { return 1; }
        // Goes by stop() alone: a sound that has run out still says that it plays.
        bool playing() const override { return !stopped_; }

      private:
        Ear& ear_;
        // Game time, read when the channel is made; stop() measures from it.
        double seconds_, begun_ = FrameLoop::instance().seconds();
        bool stopped_ = false;
    };
};

class Monsters : public testing::Test {
  protected:
    using Names = std::vector<std::string>;
    // The player is a member and so exists before this body runs. The ear is put in first, ahead
    // of loading the audio and starting the game, so that it hears whatever plays from then on.
    Monsters() {
        Client::current().use<Mixer>(std::make_unique<Ear>());
        useBattleViews();
        Assets::sAsset().enqueue("package:res/audio");
        startWithoutLogin(player);
        Navigator::instance().add<Pen>("PEN");
        Navigator::instance().show("PEN");
        // The cast holds because PEN was registered with Pen just above and has just been shown.
        pen = static_cast<Pen*>(Navigator::instance().activeScreen());
        player.waitFor("the fight", [&] { return pen->hasStarted(); });
        player.frames(2);
    }
    // The body of a destructor runs before the members go, so the screens are cleared while the
    // player still stands.
    ~Monsters() override { Navigator::instance().clear(); }

    // Roles are numbered from 100, so species 4 is role 104. The result is a copy, which a test
    // may change without touching the list.
    static MonsterData dataOf(int species) {
        return MonsterData(*CopyMonsterRoleList::instance().getRoleById(100 + species));
    }
    // Each monster gets a new seat number, and two frames pass before a test looks at it.
    Ref<MonsterCtrl> spawn(const MonsterData& data, double x) {
        auto monster = pen->monsters().spawn(data, ++seat, {x, 250});
        player.frames(2);
        return monster;
    }
    // Plays a turn of the monsters and gives the attacks that have landed. With FILM set it leaves pictures of them.
    Names turn(const std::string& film = "") {
        pen->attacks.clear();
        // Compared with the count before, since turnsOver goes on growing and is never set back.
        const int before = pen->turnsOver;
        int frame = 0;
        pen->letLoose();
        player.waitFor("the end of the turn", [&] {
            if (++frame % 10 == 0) shoot(film);
            return pen->turnsOver > before;
        });
        return pen->attacks;
    }
    void shoot(const std::string& film) {
        // Counting from 1001 keeps the number at four digits, so the pictures sort by name in the
        // order they were taken.
        if (!film.empty() && std::getenv("FILM")) player.picture(film + "-" + std::to_string(1000 + ++pictures));
    }
    // Plays a hit, the recovery from it and the death. The monster has to be the only one in the
    // pen, since the end is told by the list of monsters being empty.
    void hitAndKill(IMonsterCtrl& monster, const std::string& film) {
        monster.playCry();
        player.frames(8);
        // Only the ending is compared, because a boss may put its stance in front, as in
        // landstand.
        EXPECT_TRUE(monster.monster().status().ends_with("dizzy"));
        shoot(film);
        player.seconds(1.2);
        EXPECT_TRUE(monster.monster().status().ends_with("stand"));
        monster.setHp(0);
        player.seconds(1);
        shoot(film);
        player.waitFor(
            "it to fade", [&] { return pen->monsters().all().empty(); }, 3);
    }
    Character& ant() { return *pen->localController()->character(); }
    // Gives the sounds broken off since the last call and empties the list, so each monster
    // answers only for its own. The cast to a reference throws if the mixer isn't an Ear.
    static Names cutSounds() { return std::exchange(dynamic_cast<Ear&>(Client::of<Mixer>()).cut, {}); }

    // Declared first, so it is built before the other members and goes after them.
    Player player{"monsters"};
    Pen* pen = nullptr;
    int seat = 0, pictures = 0;
};

TEST_F(Monsters, EverySpeciesComesNearAttacksIsHitAndDies) {
    // The species with the attacks expected of it, in order. Two of them begin with another kind
    // before the plain attack.
    const std::pair<int, Names> all[] = {
        {1, {"attack"}},  {3, {"attack"}},  {4, {"attack"}},  {5, {"attack"}},           {6, {"attack"}},
        {7, {"attack"}},  {9, {"attack"}},  {10, {"attack"}}, {11, {"palsy", "attack"}}, {12, {"chain", "attack"}},
        {16, {"attack"}}, {17, {"attack"}}, {19, {"attack"}}, {20, {"attack"}},          {23, {"attack"}}};
    // Compared again at the end: no attack in this test may change the ground.
    const auto ground = pen->scene().terrain().hash();
    for (const auto& [species, expected] : all) {
        const std::string name = "species" + std::to_string(species);
        SCOPED_TRACE(name);
        const MonsterData data = dataOf(species);
        const bool isMelee = data.attack_type == MonsterData::melee;
        // A fighter at close quarters starts out of its reach and has to walk: with a reach of 50
        // it stands 90 away. The others start 400 away.
        const auto monster = spawn(data, antX + (isMelee ? data.attack_dist * 1.2 + 30 : 400));
        ASSERT_TRUE(monster);
        Names attacks;
        // A turn may pass with walking alone, so up to four are played, and no more once enough
        // attacks have landed.
        for (int i = 0; i < 4 && attacks.size() < expected.size(); ++i)
            std::ranges::copy(turn(name), back_inserter(attacks));
        EXPECT_EQ(attacks, expected);
        // False is left, towards the ant.
        EXPECT_FALSE(monster->direction());
        EXPECT_EQ(monster->monster().status(), "stand");
        hitAndKill(*monster, name);
        EXPECT_EQ(cutSounds(), Names());
    }
    EXPECT_EQ(pen->scene().terrain().hash(), ground);
}

TEST_F(Monsters, NobodyHearsThemBehindAnotherWindow) {
    // A reference, so it follows the ear's count as the turn is played.
    const int& begun = dynamic_cast<Ear&>(Client::of<Mixer>()).begun;
    spawn(dataOf(1), antX + 200);
    for (const bool isBehind : {false, true}) {
        SoundManager::instance().hold(isBehind);
        const int before = begun;
        turn();
        // Checks both ways: in front some sound has to begin, or the silence behind another window
        // would prove nothing.
        EXPECT_EQ(begun == before, isBehind);
    }
}

TEST_F(Monsters, AWalkEndsWithItsBudgetInItsWindowOrWhenItGetsNowhere) {
    MonsterData data = dataOf(1);
    data.max_move = 100;
    data.move_speed = 60;
    const auto walker = spawn(data, 900);
    // It may walk 100 points and starts 400 from the ant, so it stops at 800 and the turn ends
    // without an attack.
    EXPECT_EQ(turn(), Names());
    EXPECT_NEAR(walker->monster().x(), 800, 4);

    walker->monster().moveTo({antX + 30, 250});  // too near: it backs away, then turns round
    player.frames(3);
    EXPECT_EQ(turn(), Names{"attack"});
    const Point way = walker->monster().position() - ant().position();
    // Allows a distance from ten points less than its reach up to exactly its reach.
    EXPECT_NEAR(std::hypot(way.x, way.y), walker->data().attack_dist - 5, 5);
    EXPECT_FALSE(walker->direction());

    walker->monster().setX(900);
    // With this set it doesn't leave 900, and the turn has to end all the same.
    walker->data().isfly = true;
    EXPECT_EQ(turn(), Names());
    EXPECT_EQ(walker->monster().x(), 900);
}

TEST_F(Monsters, NewcomersAndArchersTooNearSitATurnOut) {
    // False makes it a newcomer that lets its first turn pass. Where a test leaves the flag alone,
    // a monster of this species attacks at once.
    spawn(dataOf(4), 900)->firstShowRunAction = false;
    const auto near = spawn(dataOf(4), antX + 80);
    near->firstShowRunAction = false;
    spawn(dataOf(Species::archer), antX + 60);
    EXPECT_EQ(turn(), Names());
    EXPECT_TRUE(near->direction());  // ready to back away
    near->dispose();
    // The monster at 900 is no newcomer any more, and the archer is still there, yet just one
    // attack comes from the two.
    EXPECT_EQ(turn(), Names{"attack"});
}

TEST_F(Monsters, TheyAttackOneAtATimeAndTheirTurnEndsOnceWhoeverDiesInIt) {
    const auto first = spawn(dataOf(4), 800), second = spawn(dataOf(4), 900), third = spawn(dataOf(4), 1000);
    pen->letLoose();
    player.frames(5);
    EXPECT_TRUE(first->isAttacking() && !second->isAttacking());
    // Dying in the middle of its own attack, it has to hand the turn on to the second, and its
    // attack never lands.
    first->setHp(0);  // before it has spat
    player.frames(5);
    EXPECT_TRUE(second->isAttacking());
    second->playCry();
    // With the ant dead the third has no target and doesn't begin, but the turn isn't over until
    // the second has finished.
    pen->localController()->setHp(0);
    player.frames(5);
    EXPECT_FALSE(third->isActing());
    EXPECT_EQ(pen->turnsOver, 0);
    player.seconds(6);
    // The one attack is the second's, which neither its own cry nor the ant's death has stopped.
    EXPECT_EQ(pen->attacks, Names{"attack"});
    EXPECT_EQ(pen->turnsOver, 1);
    EXPECT_EQ(turn(), Names());  // nobody to attack
}

// Looks at the direct children only, not at what lies inside them.
template <class Child>
bool holds(Group& group) {
    bool any = false;
    for (int i = 0; i < group.count(); ++i) any = any || dynamic_cast<Child*>(group.at(i));
    return any;
}

TEST_F(Monsters, WhatDecidesAFightIsSeenBeforeItsClip) {
    pen->gameOver(false);
    player.frames(14);
    // The clip waits after the fight is decided: it isn't there after 14 frames, but it is after
    // 18.
    EXPECT_FALSE(holds<EndClip>(*pen));
    player.frames(4);
    EXPECT_TRUE(holds<EndClip>(*pen));
    player.waitFor("its end", [&] { return !holds<EndClip>(*pen); });

    pen->reopen();
    SelfCharacterCtrl& self = *pen->localController();
    int landed = 0;
    self.slottingCompleteSignal.add(pen, "count", [&] {
        // The fight is decided by the first of three volleys. The clip still has to wait for the
        // other two, so all three have landed and no bullet is left when it shows.
        if (++landed == 1) pen->gameOver(true);
    });
    // All three calls go in as one event, with no frame between them.
    FrameLoop::instance().run([&] {
        self.ctrlStart(true);
        self.useProp(threeVolleys);
        self.shootTargetInAuto(nullptr);
    });
    player.waitFor("the clip", [&] { return holds<EndClip>(*pen); });
    EXPECT_EQ(landed, 3);
    EXPECT_FALSE(holds<Bullet>(pen->scene().getGameLayer()));
}

TEST_F(Monsters, TheDragonBreathesTowardsItsTargetAlsoWhenNoSpeedReachesIt) {
    // Filled in by hand and not taken from the list, with a size of zero.
    MonsterData data;
    data.spiece_type = Species::dragon;
    data.remake = "Dragon";
    data.monster_width = data.monster_height = 0;
    // Once at the ant's own height and once 300 points off, where the shot can't be aimed by speed
    // alone.
    for (double y : {ant().y(), ant().y() + 300}) {
        const auto dragon = pen->monsters().spawn(data, 1, {1080, y});
        pen->letLoose();
        // Called directly once the turn has begun, so the breath doesn't depend on the dragon's
        // own choice.
        dragon->attackAction();
        player.seconds(1.4);
        shoot("dragon");
        // The last child of the layer is the newest. Holding a reference lets the test ask whether
        // it is disposed after the layer has let go of it.
        const Ref<Node> ball(pen->scene().getGameLayer().at(-1));
        ASSERT_TRUE(dynamic_cast<Bullet*>(ball.get()));
        EXPECT_LT(ball->x(), 1080 - 200);
        player.waitFor(
            "the ball to end", [&] { return ball->disposed(); }, 5);
        // Emptied here by hand, since letLoose(), unlike turn(), keeps the attacks of the round
        // before.
        EXPECT_EQ(std::exchange(pen->attacks, {}), Names{"attack"});
        pen->monsters().clear();
    }
}

TEST_F(Monsters, EverySkillOfEveryBossLandsOnceAndAnUnknownOneEndsTheTurn) {
    // The place in each list is the number of the skill. For the second boss, skills 1 and 2 both
    // land as skill0.
    const std::pair<int, Names> all[] = {
        {Species::zhunhuang,
         {"hangcall", "hangbite", "hangfire", "hangbuff", "landimpale", "landbite", "wildbite", "wildimpale"}},
        {Species::leien, {"attack", "skill0", "skill0"}},
        {Species::scorpion, {"attack0", "attack1", "attack2"}}};
    for (const auto& [species, skills] : all) {
        const std::string name = "boss" + std::to_string(species);
        const auto boss = pen->monsters().spawnBoss(dataOf(species), 4, {1000, 250});
        player.frames(2);
        const Point home = boss->monster().position();
        int skill = 0;
        for (const std::string& expected : skills) {
            boss->setAttackSkill(skill++);
            EXPECT_EQ(turn(name), Names{expected});
            player.seconds(0.5);
            // Some skills carry the boss away; half a second after the turn it has to be back at
            // exactly the same spot.
            EXPECT_EQ(boss->monster().position(), home) << expected;
        }
        // One past the last skill, such as 3 for a boss with skills 0 to 2. Nothing may land, but
        // the turn must end, or turn() would go on waiting.
        boss->setAttackSkill(skill);
        EXPECT_EQ(turn(), Names());
        hitAndKill(*boss, name);
        EXPECT_EQ(cutSounds(), Names());
    }
    // Announced before the call that brings it about. Species 1 is no boss, so an empty reference
    // comes back.
    player.complaints.expect("no boss of species 1");
    EXPECT_FALSE(pen->monsters().spawnBoss(dataOf(1), 4, {}));
}

TEST_F(Monsters, TheQueenAppearsAtHerSpotUnlessItHasAZero) {
    MonsterData data = dataOf(Species::leien);
    data.isfly = true;
    const auto boss = pen->monsters().spawnBoss(data, 4, {1000, 400});
    boss->setAttackSkill(LeienBossCtrl::NORMALSKILL);
    // The first spot has an x of 0 and is ignored, so she stays where she was spawned. The second
    // is taken as it is.
    for (const auto& [spot, expected] : {std::pair<Point, Point>{{0, 600}, {1000, 400}}, {{200, 350}, {200, 350}}}) {
        static_cast<LeienBossCtrl&>(*boss).setPosition(spot);
        EXPECT_EQ(turn(), Names{"attack"});
        EXPECT_EQ(boss->monster().position(), expected);
        EXPECT_EQ(boss->monster().alpha(), 1);
    }
    // She is at x 200 now, left of the ant, and so looks right.
    EXPECT_TRUE(boss->direction());
}

TEST_F(Monsters, TheSpiderComesDownWithItsHealthAndRunsWildOnlyInAHeroCopy) {
    using Spider = ZhunHuangBossCtrl;
    MonsterData data = dataOf(Species::zhunhuang);
    // Makes one point a tenth of a percent, so 701 lies just above the border of 70 percent and
    // 700 on it.
    data.blood = 1000;
    for (int difficulty : {1, 2}) {
        // Set before the boss is spawned. Difficulty 2 is the hero copy, the only one of the two
        // in which 30 percent brings on the wild state.
        CopyList::instance().currentCopyData = CopyList::instance().getCopyData(2, difficulty, 10);
        const auto boss = pen->monsters().spawnBoss(data, 4, {1000, 250});
        auto& spider = static_cast<Spider&>(*boss);
        // Health only falls here, so the states are passed through in order. A border belongs to
        // the lower state: 700 already hangs, 301 is not yet wild.
        const std::pair<int, Spider::State> states[] = {{701, Spider::INIT},
                                                        {700, Spider::HANG},
                                                        {400, Spider::LAND},
                                                        {301, Spider::LAND},
                                                        {300, difficulty == 1 ? Spider::LAND : Spider::WILD}};
        for (const auto& [hp, state] : states) {
            spider.setHp(hp);
            // Called for what it does and not for its result: the state is looked at only after
            // the share of health has been asked for.
            spider.getHpPercentage();
            EXPECT_EQ(spider.currentState(), state) << hp;
        }
        player.seconds(0.5);
        EXPECT_EQ(spider.monster().status(), difficulty == 1 ? "landstand" : "wildstand");
        player.picture(difficulty == 1 ? "spider" : "spider-wild");
        pen->monsters().clear();
    }
}

}  // namespace
}  // namespace solvane
