// What the scenarios of unions share beyond the road: the pop-ups, and asking what a person reads.
#pragma once
#include <gtest/gtest.h>

#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/ui/texttip.h"
#include "game/union/unionmanager.h"
#include "platform/kit/list.h"
#include "platform/kit/textinput.h"
#include "scenarios/company.h"
#include "scenarios/unionroad.h"

namespace solvane {

inline const UnionRoom founding{"btnS_createUnionBtn", "createUnionLayOut"},
    invitations{"btnS_inviteInfoButton", "inviteInfoLayout"}, writing{"btnS_unionMessageBtn", "unionSendMessageLayOut"},
    applications{"btnS_unionManagerManageBtn", "unionManagerApplyListLayout"},
    inviting{"btnS_unionManagerInviteBtn", "unionManagerInviteLayout"},
    eventLog{"btnS_unionManagerDetailBtn", "unionManagerDetailLayout"},
    demands{"btnS_unionManagerApplyBtn", "unionManagerApplyInfoLayout"},
    handOver{"btnS_unionManagerStepDownBtn", "unionManagerFireLayout"},
    donation{"btnS_unionManagerDonateBtn", "unionManagerDonateLayout"};

inline void sayYes(Player& player) {
    player.waitFor("the question",
                   [&] { return player.see("btnYes") && player.see("btnYes")->parent()->scaleX() == 1; });
    player.tap("btnYes");
}

// Waits for this toast and for the end of all waiting, and takes the toast away.
inline void expectWords(Player& player, const std::string& words) {
    TextTip& tip = TextTip::instance();
    player.waitFor("\"" + words + "\"", [&] { return tip.isUp() && tip.text() == words && !LoadData::isUp(); });
    tip.reset();
}
inline void expectToast(Player& player, std::string_view key, const std::vector<LangValue>& values = {}) {
    expectWords(player, LangManager::t(key, values));
}

// Checks that an answer is awaited, and leaps over the time after which every wait has given up.
inline void waitInVain(Player& player) {
    player.seconds(0.7);
    EXPECT_TRUE(LoadData::isUp());
    player.time->now += 20;
    player.frames(2);
}

inline std::string textOf(Player& player, std::string_view path) {
    Node& node = player.waitFor(path);
    if (auto* input = dynamic_cast<TextInput*>(&node)) return input->text();
    return dynamic_cast<TextBox&>(node).text();
}

inline void retype(Player& player, std::string_view path, const std::string& text) {
    dynamic_cast<TextInput&>(player.waitFor(path)).setText("");
    player.type(path, text);
}

inline List& listAt(Player& player, std::string_view path) { return dynamic_cast<List&>(player.waitFor(path)); }

// A row of a list, or a part of it.
inline void tapRow(Player& player, std::string_view list, int index, std::string_view part = {}) {
    List& rows = listAt(player, list);
    rows.scrollToIndex(index);
    player.waitFor("the row", [&] { return rows.rowAt(index) != nullptr; });
    player.frames(2);
    const Node* target = part.empty() ? rows.rowAt(index) : rows.rowAt(index)->findDeep(part);
    const Rect box = target->bounds(nullptr);
    player.tapAt({box.x + box.width / 2, box.y + box.height / 2});
}

// Takes the place of the missions.
struct HeardReports : MissionReport {
    static const std::vector<int>& listen(Player& player) {
        return static_cast<HeardReports&>(player.client.use<MissionReport>(std::make_unique<HeardReports>())).actions;
    }
    void report(int action, int, int, int) override { actions.push_back(action); }
    std::vector<int> actions;
};

// Calls with Bimo and his union, at the server.
inline void atUnion(Evening& evening, const std::function<void(standin::Union& own, std::uint32_t bimo)>& deed) {
    evening.servers.run([&](standin::Stage& stage) {
        const standin::Account& bimo = *stage.world.named("Bimo");
        deed(*unionsOf(stage).unionOf(bimo), bimo.mid);
    });
}

// In the hall of a ready union, as its chairman.
inline void enterAsChairman(Evening& evening, int level = 20, int vipLevel = 0) {
    evening.start();
    evening.enter("Bimo", level, vipLevel);
    readyUnion(evening.servers, {"Bimo"});
    enterUnion(evening.player);
}

// Bimo and Sari, both in the town.
inline void enterBoth(Company& people, int bimosLevel, int sarisLevel, int sarisVipLevel = 0) {
    people.as(0, [&](Player&) {
        people[0].start();
        people[0].enter("Bimo", bimosLevel);
    });
    people.as(1, [&](Player&) {
        people[1].start();
        people[1].enter("Sari", sarisLevel, sarisVipLevel);
    });
}

}  // namespace solvane
