// Puts the real things in place of the interfaces that the lower folders declare (hooks.h). The one place where folders
// that must not know each other meet.
#include "app/changescreenloading.h"
#include "app/doors.h"
#include "app/screens.h"
#include "app/startup.h"
#include "game/battlefield/hooks.h"
#include "game/battlefield/loadout.h"
#include "game/battlefield/views.h"
#include "game/copies/copystock.h"
#include "game/copies/invite/invitefriendfeedmanager.h"
#include "game/data/goodslist.h"
#include "game/data/pendingchanges.h"
#include "game/gateway/hooks.h"
#include "game/gateway/remoting.h"
#include "game/gateway/resync.h"
#include "game/hall/payprops.h"
#include "game/items/items.h"
#include "game/net/gameserver.h"
#include "game/net/vipmanager.h"
#include "game/progress/guide/guidetipmanager.h"
#include "game/progress/levelup/levelpopups.h"
#include "game/progress/missions/missiondatalist.h"
#include "game/progress/missions/missionmanager.h"
#include "game/progress/signin/signrecord.h"
#include "game/shell/application.h"
#include "game/social/mail/mailtipscontrol.h"
#include "game/social/social.h"
#include "game/social/wedding/weddingmanager.h"
#include "game/ui/doors.h"
#include "game/ui/hooks.h"
#include "game/ui/notifier.h"
#include "game/ui/soundmanager.h"
#include "game/union/unionmanager.h"
#include "platform/client.h"
#include "platform/kit/navigator.h"

namespace solvane {

namespace {

// Hands the questions on to Remoting; the caller's answer goes along unchanged, so nothing is kept
// here between question and reply.
class Questions : public GatewayQuestions {
  public:
    void sendFeedback(const std::string& text, Answer answer) override {
        constexpr int player = 42;
        Remoting::instance().onFeedBack(player, "bug", text, answer);
    }
    void askNotice(Answer answer) override { Remoting::instance().getNotice(answer); }
    void checkIdentity(const std::string& name, const std::string& number, Answer answer) override {
        Remoting::instance().indulgeCheck(name, number, answer);
    }
};

// Lets the code that loads the player's data reach missions, guide and union through an interface,
// without including their headers.
class Startup : public StartupData {
  public:
    void readMissions(const XmlNode& missiondefine) override { MissionDataList::getInstance().loadData(missiondefine); }
    void loadGuide() override { MissionGuideValue::instance().loadXML(); }
    void askUnion() override { UnionManager::getInstance().isHaveUnion(); }
};

class Payments : public PaymentHooks {
  public:
    void getActivityState() override {
        // There is no game before the first login; a call that comes that early is dropped.
        if (Game* game = Main::instance().game()) game->getActivityState();
    }
};

class Fight : public RunningFight {
  public:
    // Looks up the facts of whichever screen is active at the moment of the call. On BATTLEFIELD
    // this runs toHall, which raises "exit" and leads to HALL; a screen registered without a leave
    // function raises "complete".
    void leave() override { Screens::instance().active().leave(); }
};

// Gives the fight the shop, the use of goods and the detail view, which live in folders that it
// knows only through this interface.
class Services : public FightServices {
  public:
    void buyAutoFight(int typeID, int frameID) override { ShopManager::instance().showBuyDlgByTypeID(typeID, frameID); }
    void useMissionGoods(int typeID, int frameID, Callback<> used) override {
        GoodsActions::instance().useMissionGoods(typeID, frameID, std::move(used));
    }
    Ref<Node> goodsDetailView(const Rect& box, const Ref<GoodsData>& item) override {
        return make<GoodsDetailView>(box, item);
    }
};

// What the features do as a session begins (see SessionControl) and as the player comes into the hall.
void followSessions() {
    // Needs the session control to be installed already, which launchGame() does before it calls
    // wireHooks().
    SessionControl& session = SessionControl::instance();
    Owner* app = &Application::instance();
    session.entered.add(app, [] { celebrateLevels(); });
    session.entered.add(app, [] { InviteFriendFeedManager::instance().listen(); });
    session.entered.add(app, [] {
        // The counterpart of Resync's end() in Main::closeSessions(), so each log-out is followed
        // by a new beginning at the next entry.
        Resync::instance().begin();
        // Marriage is asked for only while it is unknown. The mark leads to the marriage entry in
        // followStale(), which does the asking.
        if (!WeddingManager::instance().knowsMarriage()) PendingChanges::instance().markStale(Holding::marriage);
    });
    // Main raises this after a login whose mid differs from the last one, before the player's data
    // is loaded. The same player logging in again keeps what is cleared here. As the last mid
    // starts at 0, the first login of a run normally raises it too.
    session.accountChanged.add(app, [] {
        WeaponChangeManager::instance().resetWeaponData({});
        VipManager::instance().vipPowerData = {};
        GoodsList::instance().rentArr.clear();
        GoodsList::instance().myRentalList.clear();
        UnionManager::getInstance().forget();
    });
    // The bag tells of what is worn as it closes, but a rental ends and a hat is exchanged without it.
    GoodsList::instance().left.add(app, [](const GoodsList::Item& item) {
        // Only an item whose place is 1 is told to the room; others leave without a message.
        if (item->place == 1) GoodsActions::tellRoomOfChange();
    });
    Navigator::instance().changed.add(app, [](const std::string& screen) {
        // The signal carries the id of the screen, the same text that registerScreens() uses, so a
        // renamed hall has to be changed here too.
        if (screen != "HALL") return;
        MailTipsControl::instance().showTip();
        WeddingManager::instance().showDeleyMarryAsk();
    });
}

// What else is asked for when it is stale (data/pendingchanges.h).
void followStale() {
    // Ties each kind of holding to the request that renews it. Both ends, known and lost, are
    // passed on to the request, so that its outcome can find its way back to Resync. A new entry
    // has to pass on both.
    Owner* app = &Application::instance();
    Resync& resync = Resync::instance();
    using Ends = const Resync::Ends&;
    resync.add(Holding::membership,
               {app, [](Ends ends) { UnionManager::getInstance().takeStock(ends.known, ends.lost); }});
    resync.add(Holding::stars, {app, [](Ends ends) { askStars(ends); }});
    resync.add(Holding::tries, {app, [](Ends ends) { askLivesAndTries(ends); }});
    // Membership of this kind is spread over two requests, so it is added twice; marking it once
    // concerns both.
    resync.add(Holding::vip, {app, [](Ends ends) {
                                  GameServer::instance().getAutoFightTimes({ends.known, ends.lost});
                              }});
    resync.add(Holding::vip, {app, [](Ends ends) {
                                  GameServer::instance().getVipViewInfo(1, {ends.known, ends.lost});
                              }});
    // Leaving a battle marks missions stale (leaveBattle() in screens.cpp), and this is the
    // request that then fetches their state.
    resync.add(Holding::missions,
               {app, [](Ends ends) { MissionManager::instance().getMissionState(ends.known, ends.lost); }});
    resync.add(Holding::calendar, {app, [](Ends ends) { SignRecord::fetch(ends.known, ends.lost); }});
    resync.add(Holding::loadout, {app, [](Ends ends) { PayProps::instance().fetch(ends.known, ends.lost); }});
    // The second half of the loadout: the props are fetched by the entry above, the weapons by
    // this one.
    resync.add(Holding::loadout, {app, [](Ends ends) {
                                      WeaponChangeManager::instance().initWeapon({ends.known, ends.lost});
                                  }});
    resync.add(Holding::marriage, {app, [](Ends ends) {
                                       // The mail tip is shown at once and doesn't wait for the
                                       // answer about the marriage.
                                       MailTipsControl::instance().showTip();
                                       WeddingManager::instance().askMarriage(ends.known, ends.lost);
                                   }});
}

// Fills the client's interfaces first, then lets the features hook themselves in, and last adds
// the listeners for sessions and stale holdings. It runs once per client: a second run would add
// the listeners again.
void wireHooks() {
    Client& client = Client::current();
    client.use<Notifier>(std::make_unique<GameNotifier>());
    client.use<LoadingOverlay>(std::make_unique<ScreenOverlay>());
    client.use<GatewayQuestions>(std::make_unique<Questions>());
    client.use<StartupData>(std::make_unique<Startup>());
    client.use<PaymentHooks>(std::make_unique<Payments>());
    client.use<RunningFight>(std::make_unique<Fight>());
    client.use<FightServices>(std::make_unique<Services>());
    Application& app = Application::instance();
    // The signal says whether the application is active, and hold() wants the opposite: going to
    // the background sends false, which holds the sound.
    app.active.add(&app, [](bool active) { SoundManager::instance().hold(!active); });
    useBattleViews();
    useSocial();
    useMissions();
    useGuide();
    registerDoors(Doors::instance());
    followSessions();
    followStale();
}

}  // namespace

// The order matters. Main goes in first, because the wiring listens to its signals through
// SessionControl. It begins last, because from then on resources, login and data run through the
// interfaces that wireHooks() has filled.
void launchGame() {
    // Main::instance() casts the installed SessionControl to Main without a check, so whatever is
    // installed here must be a Main.
    Main& main = Client::current().use<SessionControl>(std::make_unique<Main>());
    wireHooks();
    main.begin();
}

}  // namespace solvane
