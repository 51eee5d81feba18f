// What players say to each other, what is told to all, who is online, and invitations to a fight.
//
// Nobody is alone: some of the arena's robots, the regulars, count as online, answer private lines, say no to a
// fight in a team, and now and then say something to the world. Their words stand in res/text/townsfolk.tsv.
#pragma once
#include "game/net/messages/chat.h"
#include "servers/feature.h"

namespace solvane::standin {

class ChatRules : public Feature {
  public:
    explicit ChatRules(Stage& stage);
    void keep(Archive& archive) override { archive("regulars", regulars_); }
    void started() override;
    void tick() override;
    void did(Account& account, const Deed& deed) override;

    const std::vector<std::uint32_t>& regulars() const { return regulars_; }
    std::string words(const std::string& key);  // in the edition's language; of several with this key, each in turn
    void announceRank(const Account& climber, int rank);

  private:
    void answerAsRobot(const Account& robot, const Account& asker, const std::string& key);
    void chatToFriend(Link& link, const toGame::ChatToFriend& said);
    void loudSpeaker(Link& link, const toGame::LoudSpeaker& said);
    void onlinePlayers(Link& link, const toGame::OnlinePlayers&);
    void inviteToFight(Link& link, const toGame::InviteToFight& asked);

    std::vector<std::uint32_t> regulars_;
    std::map<std::string, std::deque<std::string>> words_;
    std::size_t secondsAlone_ = 0;
};

}  // namespace solvane::standin
