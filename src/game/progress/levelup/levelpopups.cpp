/*
 * Celebrates a new level with up to three steps: the LevelUp popup, then FreshGifts, then a toast
 * with the number of bags. celebrateLevels() ties the player's levelUp signal to Celebration,
 * which shows a level at once or, during a duel or boss fight, holds it back until a fitting
 * moment. Both popups share LevelPopUp, which plays the sound, adds the stars and closes itself.
 * Making FreshGifts also asks the server to use the pack, so it must be made once for each gift.
 */
#include "game/progress/levelup/levelpopups.h"

#include <algorithm>
#include <numbers>

#include "game/battlefield/versusworld.h"
#include "game/copies/boss/bossworld.h"
#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/net/gameserver.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/ui/soundmanager.h"
#include "game/ui/texttip.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {

constexpr std::string_view places = "freshGifts";
constexpr double shownSeconds = 3;

// What the popups show; what a pack really holds is the server's to say.
struct LevelGift {
    struct Row {
        int typeID = 0, frameID = 0, count = 0;  // of 0: an empty row
    };
    int level, pack;
    Row rows[3];
};
constexpr int levelPack = 25;
// Each entry is a level, the frame of its pack and three rows of type, frame and count. Level 1
// has pack 1011 and two filled rows; its third, {}, has count 0 and is drawn as an empty box.
constexpr LevelGift levelGifts[] = {{1, 1011, {{26, 3, 1}, {25, 1011, 1}, {}}},
                                    {3, 1012, {{26, 3, 2}, {7, 1031, 1}, {25, 1013, 1}}},
                                    {5, 1013, {{26, 3, 3}, {2, 1031, 1}, {15, 1013, 5}}},
                                    {8, 1014, {{26, 3, 4}, {6, 1031, 1}, {25, 1015, 1}}},
                                    {10, 1015, {{26, 3, 5}, {1, 1031, 1}, {15, 1013, 5}}}};

// Seven stars that fly from the popup's rim, twice.
class StarTween : public Group {
  public:
    StarTween() {
        constexpr Point ends[] = {{-81, 81}, {-124, -70}, {64, -115}, {450, -110}, {600, -90}, {766, -62}, {780, 170}};
        setTouchable(false);
        for (const Point& end : ends) {
            // count() grows with each star added, so the first pass reads the place "star0" and
            // the seventh "star6".
            const Rect place = Assets::getPosition(places, "star" + std::to_string(count())).value_or(Rect{});
            Picture* star = add(Assets::picture("gift6"));
            star->centrePivot();
            star->setWidth(place.width);
            star->setHeight(place.height);
            // The pivot is the star's centre, so that it spins in place; half the size is added to
            // turn the top left corner into that centre.
            star->setPosition(place.x + place.width / 2, place.y + place.height / 2);
            // One flight takes 3 / 2 = 1.5 seconds, and two of them fill the three seconds until
            // the popup closes.
            Tween& flight = tween(star, shownSeconds / 2).repeat(2);
            flight.to(Prop::x, end.x).to(Prop::y, end.y).to(Prop::alpha, 0).to(Prop::rotation, 2 * std::numbers::pi);
        }
    }
};

struct Celebration : Owner {
    // Not over the last blast, nor over the cards, which lie there for seconds only. A level goes before they come, its
    // gift wouldn't.
    void rise(int level) {
        Navigator& screens = Navigator::instance();
        const Screen* screen = screens.activeScreen();
        const auto* duel = dynamic_cast<const VersusWorld*>(screen);
        // Outside a duel or boss fight nothing has to wait.
        if (!duel && !dynamic_cast<const BossWorld*>(screen)) return begin(level);
        screens.changed.addOnce(this, "fight left", [this] { celebrate(); });
        // In a boss fight, or in a duel that has no end yet, leaving the screen is the one thing
        // waited for.
        if (!duel || !duel->end()) return;
        duel->end()->resultSignal.addOnce(this, "result", [this] {
            // A level without a gift may go as soon as the result is there. One with a gift stays
            // with "fight left", since its popups need more time.
            if (PlayerData::giftsOfLevel(selfData().level()) == 0) celebrate();
        });
    }
    void celebrate() {
        // When the result came first, the other callback is still waiting and would show the same
        // level again on leaving the fight.
        Navigator::instance().changed.remove(this, "fight left");
        // The level is read now, not when it rose: a player who went from 4 to 6 during the fight
        // sees 6.
        begin(selfData().level());
    }
    void begin(int level) {
        make<LevelUp>(level)->open();
        const int bags = PlayerData::giftsOfLevel(level);
        if (bags == 0) return;
        // LevelUp closes itself after three seconds, just as the gift opens; the toast follows at
        // six, when that has closed too.
        after(shownSeconds, this, [level] { make<FreshGifts>(level)->open(); });
        after(2 * shownSeconds, this,
              [bags] { TextTip::instance().show(LangManager::t("guide3") + "X" + std::to_string(bags)); });
    }
};

}  // namespace

// ---- LevelPopUp

LevelPopUp::LevelPopUp(std::string_view title)
    : PopUp(places,
            {.in = ease::inOut, .outSeconds = 0.2, .out = ease::in, .pivot = {348, 308}, .outlastsScreen = true}) {
    addPicture("giftGround", "bg");
    addPicture(title, "title");
}

void LevelPopUp::addLevel(int level, std::string_view place) {
    const std::string digits = std::to_string(level);
    // Centres the digits on the place, in steps of one digit's width. "7" gets shift 0, "12" gets
    // -0.5 and 0.5, and "100" would get -1, 0 and 1.
    double shift = -static_cast<double>(digits.size() - 1) / 2;
    for (char digit : digits) {
        Picture* picture = addPicture(std::string("levelNum") + digit, place);
        picture->name = std::string("num") + digit;
        picture->setX(picture->x() + shift++ * picture->width());
    }
}

void LevelPopUp::onStageChanged(bool on) {
    PopUp::onStageChanged(on);
    if (!on) return;
    SoundManager::instance().playSound("sound 27");
    add(make<StarTween>());
    after(shownSeconds, this, &LevelPopUp::close);
}

// ---- the two of them

LevelUp::LevelUp(int level) : LevelPopUp("gift3") {
    name = "levelUp";
    addPicture("gift5", "bg3");
    addPicture("gift2", "bg2");
    addLevel(level, "txt_level");
}

FreshGifts::FreshGifts(int level) : LevelPopUp("gift0") {
    name = "freshGifts";
    addPicture("gift4", "levelUp");
    addPicture("gift1", "levelBg");
    addLevel(level, "level");
    // A level that isn't in the table still gets the popup with its number, but no rows, and no
    // pack is opened.
    const auto* gift = std::ranges::find(levelGifts, level, &LevelGift::level);
    if (gift == std::end(levelGifts)) return;
    int row = 0;
    for (const auto& [typeID, frameID, count] : gift->rows) addGift(row++, typeID, frameID, count);
    const std::vector<int> packs = GoodsList::instance().getOnlyIDArr(levelPack, gift->pack);
    if (packs.empty()) return;
    // The server counts it as any other item that is used.
    auto opened = [frame = gift->pack](const fromGame::UseGoods& reply) {
        if (reply.flag == 1) MissionReport::instance().report(MissionReport::itemUsed, levelPack, frame);
    };
    // The reply is bound to the GameServer and not to this popup, which may have closed by the
    // time it comes; for the same reason the lambda holds a copy of the pack's frame and no
    // `this`.
    GameServer::instance().useGoods(packs.front(), {&GameServer::instance(), opened});
}

void FreshGifts::addGift(int row, int typeID, int frameID, int count) {
    const std::string number = std::to_string(row);
    // The box comes before the check of the count, so that an empty row still shows its frame.
    addPicture("qd15", "box" + number);
    if (count == 0) return;
    if (auto picture = Assets::sAsset().getGoodsImageByRect(typeID, frameID, placeOf("goodsImg" + number)))
        add(picture);
    auto write = [this](const std::string& place, const std::string& text, double size, Colour colour) {
        const Rect box = placeOf(place);
        TextBox* written = addText(place, box.width, box.height, text, size, colour);
        written->setBold(true);
        return written;
    };
    TextBox* amount = write("num" + number, "X" + std::to_string(count), 27, 0xFFFFFF);
    amount->setAlign(HAlign::right);
    amount->setOutline(0x381C0A, 2.5);
    write("name" + number, ShopDataList::instance().getSingleData(typeID, frameID)->name, 20, 0x442405);
}

// Goes straight to begin(), without the wait that rise() makes for a fight.
void celebrateLevel(int level) { Client::of<Celebration>().begin(level); }

void celebrateLevels() {
    Celebration& celebration = Client::of<Celebration>();
    celebration.dropCallbacks();  // what the last player was still to be shown
    selfData().levelUp.add(&celebration, &Celebration::rise);
}

}  // namespace solvane
