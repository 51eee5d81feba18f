// Company for somebody who plays alone: unions of the arena's robots, which accept, invite and apply.
#include "platform/base/numbers.h"
#include "unions.h"

namespace solvane::standin {

namespace {
constexpr std::uint32_t thinking = 10;  // s, before a robot answers or applies
}

void UnionRules::started() {
    // Unions that already exist keep this from founding a second set.
    if (unions_.empty()) foundRobotUnions();
}

// The robots are dealt out from the best down; every fourth stays free.
void UnionRules::foundRobotUnions() {
    constexpr int messages = 3;
    const std::vector<TableRow> rows = world.table("tables/unions.tsv");
    std::vector<std::vector<Account*>> crews(rows.size());
    // The crews are filled in turn. With three rows and robots only, ranks 0, 1 and 2 go to crews
    // 0, 1 and 2, rank 3 stays free and rank 4 goes to crew 0.
    for (std::size_t rank = 0, dealt = 0; rank < world.ranks.size() && !rows.empty(); ++rank) {
        Account* robot = world.find(world.ranks[rank]);
        if (robot->robot && rank % 4 != 3) crews[dealt++ % rows.size()].push_back(robot);
    }
    // Dealing in turn means that no crew is larger than an earlier one, so the first with fewer
    // than three robots ends the founding.
    for (std::size_t i = 0; i < rows.size() && crews[i].size() >= messages; ++i) {
        const std::vector<Account*>& crew = crews[i];
        Union& group = found(*crew[0], wordsOf(rows[i]));
        group.level = toInt(rows[i].at("level"));
        group.storeLevel = toInt(rows[i].at("store"));
        group.warehouseLevel = toInt(rows[i].at("warehouse"));
        group.fund = toInt(rows[i].at("fund"));
        group.reqLevel = toInt(rows[i].at("reqlevel"));
        for (std::size_t n = 0; n < crew.size() - i; ++n) {  // the later ones are smaller
            // At level 10 the fixed part is 3 * 10 * 10 = 300.
            crew[n]->contribution = 3 * crew[n]->level() * crew[n]->level() + world.roll(90);
            if (n > 0) join(group, *crew[n], n == 1 ? UnionPosition::viceChairman : UnionPosition::member);
            if (n >= messages) continue;
            const std::string number = std::to_string(n + 1);
            // The notes are dated 20000, 40000 and 60000 before now, so appending them keeps the
            // board newest first.
            const auto written = static_cast<std::uint32_t>(world.now() - (n + 1) * 20000);
            group.board.push_back({written, words("text" + number), words("title" + number), crew[n]->babyName});
        }
    }
}

void UnionRules::tick() {
    if (!robotsAct) return;
    for (auto& [cid, group] : unions_) letRobotsAnswer(group);
    for (Account* player : online()) {
        if (today_.of(*player).courted) continue;
        Union* own = unionOf(*player);
        // Skipping before courted is set means that the player is looked at again on the next
        // tick. A new chairman thus gets applications once the ten seconds are over.
        if (own && (own->chairman() != player->mid || world.now() < own->founded + thinking)) continue;
        today_.of(*player).courted = true;
        own ? letRobotsApply(*own) : letRobotsInvite(*player);
    }
}

// They say yes to all.
void UnionRules::letRobotsAnswer(Union& group) {
    // The mids are collected first because join erases from the very maps that are walked here.
    std::vector<std::uint32_t> coming;
    for (const auto& [mid, inviter] : group.invitations) {
        if (world.find(mid)->robot) coming.push_back(mid);
    }
    for (const auto& [mid, since] : group.applicants) {
        // Applicants wait for a robot chairman and for the delay. Invited robots accept at the
        // next tick, whoever leads the union.
        if (world.find(group.chairman())->robot && world.now() >= since + thinking) coming.push_back(mid);
    }
    for (const std::uint32_t mid : coming) {
        // Both tests are repeated for each mid: an earlier join may have filled the last place,
        // and a robot both invited and applying is listed twice.
        if (!group.isFull() && !group.members.contains(mid)) join(group, *world.find(mid));
    }
}

void UnionRules::letRobotsApply(Union& group) {
    int wanted = 3;
    for (const Account* free : withoutUnion()) {
        // The count comes last in the condition, so only robots that could join use up one of the
        // three applications.
        if (free->robot && objection(group, *free) == 0 && wanted-- > 0) group.applicants[free->mid] = world.now();
    }
}

void UnionRules::letRobotsInvite(Account& player) {
    int wanted = 2;
    for (auto& [cid, group] : unions_) {
        if (!world.find(group.chairman())->robot || objection(group, player) != 0) continue;
        // The chairman is entered as the inviter. Unions are tried by ascending cid, so the two
        // oldest suitable ones invite.
        if (wanted-- > 0) group.invitations[player.mid] = group.chairman();
    }
}

}  // namespace solvane::standin
