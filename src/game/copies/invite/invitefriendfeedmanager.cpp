/*
 * Asks the player about an invitation and, on a yes, leads him into the room. ask() drops what
 * comes at a bad time, accept() connects to the inviter's battle server, and seekRoom() looks for
 * the room there. Each failure on that way ends in stayOut(), which undoes the waiting and puts
 * the connection back as it was. A change of screen ends the waiting too.
 */
#include "game/copies/invite/invitefriendfeedmanager.h"

#include <nlohmann/json.hpp>

#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/net/gameserver.h"
#include "game/net/servermanager.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/systemtip.h"
#include "platform/base/log.h"
#include "platform/kit/navigator.h"

namespace solvane {

InviteFriendFeedManager::InviteFriendFeedManager() {
    Navigator::instance().changed.add(this, [this] {
        // Changes of screen that have nothing to do with an invitation are ignored.
        if (!waiting_.running()) return;
        waiting_.end();
        BattleServer::instance().disposeRecvFun(this);
    });
}

void InviteFriendFeedManager::listen() {
    refused_.clear();
    GameServer::instance().beInvite({this, &InviteFriendFeedManager::ask});
}

// An invitation takes no open question's place.
bool InviteFriendFeedManager::isBusy() {
    const std::string& screen = Navigator::instance().activeId();
    return selfData().inFight() || LoadingOverlay::instance().isShow() || screen == "BTROOM" || screen == "TEAMROOM" ||
           SystemTip::instance().isUp();
}

// Who has been told no twice in a row within a minute isn't heard for another: with one question after the other he
// could keep the player from all else.
bool InviteFriendFeedManager::isMuted(std::uint32_t inviter) const {
    const auto last = refused_.find(inviter);
    // After refusals at 100 and 150 s the inviter is muted until 210 s. A refusal at 215 s counts
    // as a first one again.
    return last != refused_.end() && last->second.isSecond && FrameLoop::instance().seconds() < last->second.at + pause;
}

void InviteFriendFeedManager::ask(const BattleInviteRecord& invitation) {
    if (isBusy() || isMuted(invitation.mid)) return;
    // The invitation also carries a password, which is left out of the log.
    const Value logged = {{"mid", invitation.mid},
                          {"roomId", invitation.roomId},
                          {"pkType", invitation.pkType},
                          {"serverId", invitation.serverId},
                          {"name", invitation.name}};
    logLine(LogLevel::info, "beInviteForFight", writeJson(logged));
    // Both answers read this copy. It can't change under an open question, since isBusy() turns
    // others away meanwhile.
    invitation_ = invitation;
    SystemTip::instance().showSystemAlert(
        LangManager::t(invitation.pkType == 1 ? "invite2v2" : "invite1v1", {shortName(invitation.name)}),
        {this, &InviteFriendFeedManager::accept}, {this, &InviteFriendFeedManager::refuse}, true);
}

void InviteFriendFeedManager::refuse() {
    GameServer::instance().acceptInvite(false);
    if (!FrameLoop::instance().isAsked) return;  // the question's time has passed: the player may just be away
    const double now = FrameLoop::instance().seconds();
    // A new entry starts at -60 s, so a first refusal is never taken for a second, not even at
    // time 0.
    No& last = refused_[invitation_.mid];
    last = {now, now < last.at + pause};
}

void InviteFriendFeedManager::accept() {
    // A yes wipes the count, and the next refusal is a first one.
    refused_.erase(invitation_.mid);
    GameServer::instance().acceptInvite(true);
    ServerManager& servers = ServerManager::instance();
    // This must be read before connecting, which may change it; stayOut() compares against it.
    before_ = servers.battleServer();
    // No overlay is needed when the player is already at the inviter's server.
    if (before_ == 0 || before_ != invitation_.serverId) LoadingOverlay::instance().showLoading();
    waiting_.begin({this, &InviteFriendFeedManager::stayOut});
    servers.connectServer({this, &InviteFriendFeedManager::seekRoom}, {this, &InviteFriendFeedManager::stayOut},
                          invitation_.serverId);
}

void InviteFriendFeedManager::seekRoom() {
    BattleServer& server = BattleServer::instance();
    // Both handlers are in place before the search is sent, so that no answer to it is missed.
    server.onFindRoomError({this, &InviteFriendFeedManager::stayOut});
    server.onFindRoomEmpty({this, &InviteFriendFeedManager::stayOut});
    PlayerDataList::instance().pk_type = 1;
    server.seekRoom(invitation_.roomId, invitation_.password);
}

// A connection that was made for the invitation goes with it; lobby and arena keep theirs, or make it anew.
void InviteFriendFeedManager::stayOut() {
    waiting_.end();
    BattleServer::instance().disposeRecvFun(this);
    LoadingOverlay::instance().hiddenLoading();
    ServerManager& servers = ServerManager::instance();
    // The player was at this server before the invitation, so the line stays.
    if (before_ != 0 && before_ == servers.battleServer()) return;
    servers.giveUpBattle();
    // He had no battle connection before, so no screen has to make one anew.
    if (before_ == 0) return;
    Navigator& navigator = Navigator::instance();
    // The id is taken before clear(), as it names the screen to be built again. That screen then
    // makes its own connection in place of the one given up.
    const std::string screen = navigator.activeId();
    navigator.clear();
    navigator.show(screen);
}

}  // namespace solvane
