/*
 * Carries lines between players, announcements to all, the list of who is online and invitations
 * to a fight, with some robots playing along. started picks these regulars from the ranks; tick
 * lets them speak when a single player is online, and answerAsRobot replies after a short delay.
 * What robots say comes from words, which goes round the lines loaded under a key.
 */
#include "chat.h"

#include "platform/base/text.h"
#include "weddings.h"

namespace solvane::standin {

constexpr int longestLine = 300;

ChatRules::ChatRules(Stage& stage) : Feature(stage) {
    onGame(&ChatRules::chatToFriend);
    onGame(&ChatRules::loudSpeaker);
    onGame(&ChatRules::onlinePlayers);
    onGame(&ChatRules::inviteToFight);
    // Rows with the same key add up to one queue, through which words then turns.
    for (const TableRow& row : world.table("text/townsfolk.tsv")) words_[row.at("key")].push_back(wordsOf(row));
}

// The weakest three of each sex.
void ChatRules::started() {
    // Regulars that are already there, such as those from the archive, are kept, so players meet
    // the same faces again.
    if (!regulars_.empty()) return;
    int wanted[] = {3, 3};
    // From the end of the ranks, where the weakest stand.
    for (auto mid = world.ranks.rbegin(); mid != world.ranks.rend(); ++mid) {
        const Account& ant = *world.find(*mid);
        // The check for a robot comes first, so players don't use up a place. The count may run
        // below 0, which takes nobody in; if there are too few robots of one sex, fewer are
        // chosen.
        if (ant.robot && wanted[ant.babySex != 0]-- > 0) regulars_.push_back(*mid);
    }
}

std::string ChatRules::words(const std::string& key) {
    std::deque<std::string>& all = words_[key];
    // An unknown key comes back as the text itself.
    if (all.empty()) return key;
    // The front line moves to the back and is returned from there: A, B, C gives A and leaves B,
    // C, A.
    all.push_back(all.front());
    all.pop_front();
    return all.back();
}

// ---- to all

void ChatRules::tick() {
    constexpr std::size_t pause = 600;  // s
    // The order of the checks matters: the second is counted only while exactly one player is
    // online. Company stops the count but doesn't reset it.
    if (regulars_.empty() || online().size() != 1 || ++secondsAlone_ % pause != 0) return;
    // At 600 the quotient is 1 and regulars_[1] speaks, at 1200 regulars_[2]; with six regulars,
    // the first one has his turn at 3600.
    const Account& robot = *world.find(regulars_[secondsAlone_ / pause % regulars_.size()]);
    pushToAll(fromGame::LoudSpeaker{robot.mid, toGame::LoudSpeaker::world, 0, robot.babyName, words("world")});
}

void ChatRules::announceRank(const Account& climber, int rank) {
    pushToAll(fromGame::SystemMessage{.type = 3, .name = climber.babyName, .mid = climber.mid, .ranking = rank});
}

void ChatRules::did(Account& account, const Deed& deed) {
    constexpr int worthTelling = 5;  // level
    if (deed.action != Deed::strengthened || deed.amount < worthTelling) return;
    const std::string item = std::to_string(deed.typeID) + "|" + std::to_string(deed.frameID);
    pushToAll(fromGame::SystemMessage{.type = 4, .name = account.babyName, .item = item, .level = deed.amount});
}

// Lines for the room are for those who stand on the same screen; those to the world are paid for.
void ChatRules::loudSpeaker(Link& link, const toGame::LoudSpeaker& said) {
    constexpr int price = 500;
    const bool near = said.type == toGame::LoudSpeaker::room;
    // Any type other than the room's counts as one to the world. If the payment fails, nobody
    // hears the line.
    if (!near && !world.pay(*link.who, {.gameGold = price})) return;
    const fromGame::LoudSpeaker line{link.uid(), said.type, said.onlyID, link.who->babyName,
                                     firstCharacters(said.text, longestLine)};
    for (const Account* hearer : online()) {
        if (!near || hearer->place == link.who->place) push(*hearer, line);
    }
}

// ---- to one

void ChatRules::chatToFriend(Link& link, const toGame::ChatToFriend& said) {
    const Account* addressee = world.find(said.friendId);
    if (!addressee) return;
    push(*addressee,
         fromGame::ChatToFriend{link.uid(), said.type, firstCharacters(said.text, longestLine), link.who->babyName});
    // Every robot answers, not just the regulars.
    if (addressee->robot) answerAsRobot(*addressee, *link.who, "answer");
}

void ChatRules::answerAsRobot(const Account& robot, const Account& asker, const std::string& key) {
    constexpr double typing = 2;  // s
    // Both accounts are held by reference and must still exist when the time is up. The key is
    // copied, because the callers' strings are temporary.
    later(typing, [this, &robot, &asker, key] {
        push(asker, fromGame::ChatToFriend{robot.mid, 1, words(key), robot.babyName});
    });
}

void ChatRules::onlinePlayers(Link& link, const toGame::OnlinePlayers&) {
    constexpr std::size_t batch = 100;
    std::vector<Account*> all = online();
    // The asker isn't in his own list. The regulars are added after the real players.
    std::erase(all, link.who);
    for (std::uint32_t mid : regulars_) all.push_back(world.find(mid));
    fromGame::OnlinePlayers some;
    for (const Account* one : all) {
        some.players.push_back({one->mid, one->babyName, one->level(), 0, other<WeddingRules>().marryState(*one)});
        // Sends when a batch is full or the last one is in: 250 entries go as 100, 100 and 50.
        // exchange leaves an empty message for the next batch. With nobody to list, only the end
        // is sent.
        if (some.players.size() == batch || one == all.back()) link.send(std::exchange(some, {}));
    }
    link.send(fromGame::OnlinePlayersEnd{});
}

void ChatRules::inviteToFight(Link& link, const toGame::InviteToFight& asked) {
    const Account* guest = world.find(asked.mid);
    // The robot's refusal comes as a private line, not as an answer to the invitation.
    if (guest && guest->robot) return answerAsRobot(*guest, *link.who, "decline");
    if (Link* other = game().linkOf(guest)) {
        other->send(fromGame::InvitedToFight{link.uid(), asked.roomId, asked.pkType, asked.serverId, link.who->babyName,
                                             asked.password});
    }
}

}  // namespace solvane::standin
