// The profile of a player: the own one, or anybody's.
//
//     auto dialog = make<PersonnalInfoDlg>();
//     stage.add(dialog);
//     Remoting::instance().getMemStatus(uid, {dialog.get(), &PersonnalInfoDlg::showPlayerInfo});
#pragma once
#include "game/data/playerdata.h"
#include "game/ui/basedlg.h"
#include "game/ui/vipbadges.h"

namespace solvane {

class Character;

// Closing only takes it off the screen: its owner may show it again, and disposes it.
class PersonnalInfoDlg : public BaseDlg {
  public:
    // `isOwn`: with the ways to another account and to the shop instead of "befriend".
    explicit PersonnalInfoDlg(const Ref<PlayerData>& player = nullptr, bool isOwn = false);
    void showPlayerInfoByPlayerData(const Ref<PlayerData>& player);
    void showPlayerInfo(const Value& reply);  // of Remoting::getMemStatus; anything else changes nothing
    void setIsFriend(bool isFriend);          // no need to befriend whoever is one
    void deActiveDone() override;

  private:
    void addCloseButton();
    void showFigure();
    void showNumbers();
    void askVipLevel();
    void befriend();
    void changeAccount();
    void openShop();

    Ref<PlayerData> player_;
    Ref<Character> figure_;
    Ref<VipLevelIcon> vip_;
    const bool isOwn_;
};

// The experience and, after `slash`, the one at which the next level begins, if there is one.
std::string experienceOf(const PlayerData& player, const std::string& slash);
// The share of fights that were won, as players read it: "57%"; "0" without any.
std::string winRate(std::int64_t won, std::int64_t lost);

}  // namespace solvane
