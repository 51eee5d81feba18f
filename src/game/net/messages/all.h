// Every message of the three servers. Sessions read what stands here, and so do the stand-ins; a test walks the lists.
#pragma once
#include "game/net/messages/boss.h"
#include "game/net/messages/chat.h"
#include "game/net/messages/directory.h"
#include "game/net/messages/fight.h"
#include "game/net/messages/goods.h"
#include "game/net/messages/login.h"
#include "game/net/messages/mail.h"
#include "game/net/messages/rental.h"
#include "game/net/messages/robots.h"
#include "game/net/messages/rooms.h"
#include "game/net/messages/teamroom.h"
#include "game/net/messages/tower.h"
#include "game/net/messages/unionboss.h"
#include "game/net/messages/wedding.h"

// The list, and the names of its messages: many are aliases, which the compiler knows by another name.
#define SOLVANE_MESSAGES(list, ...)        \
    using list = MessageList<__VA_ARGS__>; \
    constexpr const char* list##Names = #__VA_ARGS__

namespace solvane {

// Comments within the list become spaces before the macro sees them, and # makes one space of any
// run of whitespace, so GameRequestsNames begins "toGame::Login, toGame::KeepAlive, ".
// messagenames.cpp splits at exactly ", " and pairs names with types by position. So each comma
// needs whitespace behind it, and an entry may have no comma within itself: a template with two
// arguments would be one type but two names, and would shift the names behind it. An alias such as
// toCopy::BombPoint avoids this.
SOLVANE_MESSAGES(GameRequests,
                 // login, directory, VIP, exchange
                 toGame::Login, toGame::KeepAlive, toGame::ServerList, toGame::AllocateServer, toGame::ScreenPlace,
                 toGame::Energy, toGame::ConsumeEnergy, toGame::Exchange, toGame::VipLevel, toGame::VipView,
                 toGame::VipGifts, toGame::AutoFightTimes, toGame::UseAutoFight,
                 // goods
                 toGame::AllGoods, toGame::BodyGoods, toGame::WearGoods, toGame::SellGoods, toGame::Buy,
                 toGame::UseGoods, toGame::Renew, toGame::Strengthen, toGame::Transfer, toGame::Synthesis,
                 toGame::Addition,
                 // rental
                 toGame::MoveToStorage, toGame::OfferForRent, toGame::WithdrawOffer, toGame::RentGoods,
                 toGame::RentList,
                 // chat, invitations
                 toGame::ChatToFriend, toGame::LoudSpeaker, toGame::ChatToUnion, toGame::OnlinePlayers,
                 toGame::InviteToFight, toGame::RefuseInvitation, toGame::AcceptInvitation, toGame::PlayersWithoutUnion,
                 // mail, weddings
                 toGame::SendMail, toGame::ReadMail, toGame::MailList, toGame::TakeMailGoods, toGame::DeleteMail,
                 toGame::Propose, toGame::AnswerProposal, toGame::Marry, toGame::WeddingInfo, toGame::Divorce,
                 toGame::AnswerDivorce, toGame::ExchangeRing);

// Doesn't run parallel to GameRequests: toGame::ServerList is the third entry there,
// fromGame::ServerList the fourth here, so a position in one list says nothing about the other.
// Nor do the names always pair: bookRing takes toGame::ExchangeRing together with
// fromGame::RingExchanged, and toGame::KeepAlive has no namesake here at all. A new reply
// therefore needs an entry of its own; listing its request isn't enough, and without one the
// journal shows the bare number.
SOLVANE_MESSAGES(GameReplies,
                 // login, directory, VIP, exchange
                 fromGame::LoginDone, fromGame::LoginRepeat, fromGame::ServerBusy, fromGame::ServerList,
                 fromGame::AllocateServer, fromGame::Energy, fromGame::ConsumeEnergy, fromGame::Exchange,
                 fromGame::VipLevel, fromGame::VipView, fromGame::VipGifts, fromGame::AutoFightTimes,
                 fromGame::UseAutoFight,
                 // goods
                 fromGame::AllGoods, fromGame::BodyGoods, fromGame::WearGoods, fromGame::SellGoods, fromGame::Buy,
                 fromGame::UseGoods, fromGame::Renew, fromGame::Strengthen, fromGame::Transfer, fromGame::Synthesis,
                 fromGame::Addition, fromGame::GoodsAdded, fromGame::BagUpdate,
                 // rental
                 fromGame::MoveToStorage, fromGame::OfferForRent, fromGame::WithdrawOffer, fromGame::RentGoods,
                 fromGame::RentList, fromGame::RentalExpired, fromGame::RentedItems, fromGame::NobodyRented,
                 // chat, invitations
                 fromGame::SystemMessage, fromGame::ChatToFriend, fromGame::ChatToUnion, fromGame::LoudSpeaker,
                 fromGame::OnlinePlayers, fromGame::OnlinePlayersEnd, fromGame::InvitedToFight,
                 fromGame::PlayersWithoutUnion, fromGame::PlayersWithoutUnionEnd,
                 // mail, weddings
                 fromGame::SendMail, fromGame::ReadMail, fromGame::MailList, fromGame::TakeMailGoods,
                 fromGame::DeleteMail, fromGame::NewMail, fromGame::Propose, fromGame::AnswerProposal, fromGame::Marry,
                 fromGame::Divorce, fromGame::AnswerDivorce, fromGame::ProposalReceived, fromGame::ProposalsWaiting,
                 fromGame::MarryState, fromGame::WeddingInfo, fromGame::DivorceReceived, fromGame::RingExchanged);

// The session is part of the key in messagenames.cpp, so a number used here may be used by the
// game or copy server as well. Within this list it has to be unique: put() files by number, and of
// two requests with the same one the later name would be shown for both. The prefix toBattle:: has
// to be written out, since it is part of what the journal prints and since Login, RoomList and
// Move exist in toCopy, too.
SOLVANE_MESSAGES(BattleRequests,
                 // login, lobby, room
                 toBattle::Login, toBattle::RoomList, toBattle::QuickJoin, toBattle::CreateRoom, toBattle::SeekRoom,
                 toBattle::Ready, toBattle::ChangeRoom, toBattle::ChangeClothes, toBattle::Chat, toBattle::Face,
                 toBattle::BuyPayProp, toBattle::CancelPayProp, toBattle::DelayTest, toBattle::Delay,
                 toBattle::MapProgress, toBattle::MapLoaded,
                 // fight
                 toBattle::Move, toBattle::BombPoint, toBattle::Landed, toBattle::ActionComplete, toBattle::Overtime,
                 toBattle::GiveUp, toBattle::FellOff, toBattle::UseProp, toBattle::LuckyDraw, toBattle::VipLuckyDraw,
                 toBattle::CardsOver, toBattle::ChangeWeapon,
                 // robots, arena
                 toBattle::RobotFightOver, toBattle::FightData, toBattle::TeamRobotFightOver, toBattle::Top50,
                 toBattle::RankAroundMe, toBattle::RankFightCount, toBattle::RankFightResult, toBattle::RankHistory,
                 toBattle::RankReward, toBattle::RankEquip, toBattle::ActivityFights, toBattle::ActivityLevels);

// For the names, entries may be moved or put into another group: type and text come from the same
// argument and stay together, and the group comments leave no trace in either. A new reply takes
// one edit here, as the macro makes both the type list and BattleRepliesNames from it and
// replyName picks it up unchanged. The entry has to be a complete type with a constant id, because
// put() reads M::id from each.
SOLVANE_MESSAGES(BattleReplies,
                 // login, lobby, room
                 fromBattle::Login, fromBattle::LoginFailed, fromBattle::RoomList, fromBattle::EnterRoom,
                 fromBattle::PlayerComes, fromBattle::RobotComes, fromBattle::PlayerLeaves, fromBattle::PlayerReady,
                 fromBattle::RoomOwner, fromBattle::SyncBody, fromBattle::Chat, fromBattle::Face,
                 fromBattle::BuyPayProp, fromBattle::AllReady, fromBattle::MapProgress, fromBattle::MapTimeout,
                 fromBattle::FindRoomError, fromBattle::NoSuchRoom, fromBattle::ChangeRoomError,
                 fromBattle::ChangeRoomTooFast, fromBattle::DelayTest,
                 // fight
                 fromBattle::GameStart, fromBattle::SetSender, fromBattle::Move, fromBattle::BombPoint,
                 fromBattle::Anger, fromBattle::UseProp, fromBattle::GameOver, fromBattle::LuckyDraw,
                 fromBattle::VipLuckyDraw, fromBattle::GoodsWon, fromBattle::DropDead, fromBattle::ChangeWeapon,
                 // robots, arena
                 fromBattle::StartRobotFight, fromBattle::TeamRobotFightStart, fromBattle::TeamRobotFightTimeout,
                 fromBattle::FightData, fromBattle::LeaveRobotFight, fromBattle::Top50, fromBattle::RankAroundMe,
                 fromBattle::RankFightCount, fromBattle::RankFightResult, fromBattle::RankHistory,
                 fromBattle::RankReward, fromBattle::RankEquip, fromBattle::ActivityFights, fromBattle::ActivityLevels);

// Being listed here makes a message a request, not the name of its Command constant:
// toCopy::BornPoints and MonstersShown use COPY_SERVER_ constants. BornPoints even shares its
// number with the reply of that name, but the request is empty while the reply carries a list of
// points. UseFreeRelive sends a type, and under the same number comes back a flag, followed by the
// times left only if that flag is 0. So a number tells the layout only together with the
// direction, and the two copy lists can't be merged.
SOLVANE_MESSAGES(CopyRequests,
                 // login, team room
                 toCopy::Login, toCopy::RoomList, toCopy::CreateRoom, toCopy::QuickMatch, toCopy::StartGame,
                 toCopy::RoomCreated, toCopy::JoinRoom, toCopy::FindRoom, toCopy::Ready, toCopy::CloseSite,
                 toCopy::KickPlayer, toCopy::LeaveRoom, toCopy::ChangeClothes, toCopy::BackToRoom, toCopy::UseEnergy,
                 // boss
                 toCopy::MapProgress, toCopy::MapLoaded, toCopy::FirstShot, toCopy::BornPoints, toCopy::BossBornPoints,
                 toCopy::Move, toCopy::UseProp, toCopy::BombPoint, toCopy::ActionComplete, toCopy::ShowComplete,
                 toCopy::GiveUp, toCopy::Dead, toCopy::MonsterAttack, toCopy::MonstersShown, toCopy::ReliveInBossRoom,
                 toCopy::ReliveInNormal, toCopy::FreeReliveTimes, toCopy::UseFreeRelive, toCopy::LuckyDraw,
                 toCopy::ChangeWeapon,
                 // tower
                 toCopy::TowerData, toCopy::TowerMonsters, toCopy::TowerNext, toCopy::TowerWon, toCopy::TowerLost,
                 toCopy::TowerRelive, toCopy::TowerFreeRelive, toCopy::FlyToTop, toCopy::TowerRanks,
                 toCopy::TowerBuyTime,
                 // union boss
                 toCopy::UnionFightInfo, toCopy::UnionFightStart, toCopy::UnionFightActionComplete,
                 toCopy::UnionFightBombPoint, toCopy::UnionFightUseProp, toCopy::UnionFightRanks,
                 toCopy::UnionFightReward, toCopy::UnionFightChangeWeapon);

// Shows why the names are kept as text: fromCopy::MonsterAttack is an alias of toCopy::MonsterHit,
// so a name taken from the type would make this reply look like a request. The same name needn't
// mean the same number, either: LuckyDraw is asked for with CMD_OVER_LUCKYDRAW and told with
// CMD_PUBLIC_LUCKYDRAW. Messages without fields, such as FightBegins and PlayerStatus, need their
// entry as much as the others, since their number is all they bring.
SOLVANE_MESSAGES(CopyReplies,
                 // login, team room
                 fromCopy::Login, fromCopy::RoomList, fromCopy::CreateRoom, fromCopy::JoinRoom, fromCopy::QuickMatch,
                 fromCopy::FindRoom, fromCopy::Ready, fromCopy::CloseSite, fromCopy::KickPlayer, fromCopy::LeaveRoom,
                 fromCopy::OtherJoins, fromCopy::ChangeClothes, fromCopy::BackToRoom, fromCopy::UseEnergy,
                 fromCopy::StartGame,
                 // boss
                 fromCopy::MapProgress, fromCopy::FightBegins, fromCopy::BornPoints, fromCopy::BossBornPoints,
                 fromCopy::Shooter, fromCopy::SwitchControl, fromCopy::Move, fromCopy::UseProp, fromCopy::BombPoint,
                 fromCopy::GiveUp, fromCopy::Timeout, fromCopy::Dead, fromCopy::PlayerExits, fromCopy::PlayerStatus,
                 fromCopy::ShowComplete, fromCopy::BossAttack, fromCopy::MonsterShooterAttack, fromCopy::MonsterAttack,
                 fromCopy::MonsterCount, fromCopy::ReliveInBossRoom, fromCopy::ReliveInNormal, fromCopy::OtherRelives,
                 fromCopy::FreeReliveTimes, fromCopy::UseFreeRelive, fromCopy::GameOver, fromCopy::LuckyDraw,
                 fromCopy::GoodsWon, fromCopy::ChangeWeapon,
                 // tower
                 fromCopy::TowerData, fromCopy::TowerMonsters, fromCopy::TowerNext, fromCopy::TowerRelive,
                 fromCopy::TowerFreeRelive, fromCopy::FlyToTop, fromCopy::TowerRanks, fromCopy::TowerBuyTime,
                 fromCopy::TowerReward,
                 // union boss
                 fromCopy::UnionFightInfo, fromCopy::UnionFightState, fromCopy::UnionFightStart,
                 fromCopy::UnionFightSwitch, fromCopy::UnionFightBombPoint, fromCopy::UnionFightBossAttack,
                 fromCopy::UnionFightUseProp, fromCopy::UnionFightTimeOver, fromCopy::UnionFightBossDead,
                 fromCopy::UnionFightDevote, fromCopy::UnionFightRanks, fromCopy::UnionFightReward);

}  // namespace solvane
