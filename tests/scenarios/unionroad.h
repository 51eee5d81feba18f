// A ready union, and the way to each of its screens.
//
//     evening.enter("Bimo", 20);
//     readyUnion(evening.servers, {"Bimo"});
//     enterUnion(player);
//     openRoom(player, UnionRoom::office);
#pragma once
#include <string>
#include <vector>

#include "game/ui/blockers.h"
#include "scenarios/road.h"
#include "servers/features/unions.h"

namespace solvane {

inline standin::UnionRules& unionsOf(standin::Stage& stage) { return stage.features.get<standin::UnionRules>(); }

// These ants, who exist already, become members of the robots' second union: level 6, store 2, warehouse 6, with
// messages and offers. The first is its chairman. Each has 1000 contribution, and robots no longer act by themselves.
inline void readyUnion(standin::Servers& servers, const std::vector<std::string>& ants) {
    servers.run([&](standin::Stage& stage) {
        standin::UnionRules& unions = unionsOf(stage);
        standin::Union& group = std::next(unions.all().begin())->second;
        unions.robotsAct = false;
        group.members[group.chairman()] = UnionPosition::member;
        for (const std::string& ant : ants) {
            standin::Account& account = *stage.world.named(ant);
            account.contribution = 1000;
            unions.join(group, account, ant == ants.front() ? UnionPosition::chairman : UnionPosition::member);
        }
    });
}

// Until the dialog of this layout has faded in and has its answers.
inline void awaitDialog(Player& player, const std::string& layout) {
    player.waitFor(layout + " with its answers", [&] {
        const Node* dialog = player.see(layout);
        return dialog && dialog->alpha() == 1 && !LoadData::isUp();
    });
}

// From the town to the union's hall; without a union to the list.
inline void enterUnion(Player& player) {
    player.tap("gh");
    player.waitFor("the union screen", [&] { return player.see("unionMainLayOut") || player.see("applyUnionLayOut"); });
    awaitDialog(player, player.see("unionMainLayOut") ? "unionMainLayOut" : "applyUnionLayOut");
}

inline void leaveUnion(Player& player) {
    player.tap(player.see("unionMainLayOut") ? "btnS_unionBack" : "applyUnionLayOut/btnS_close");
    player.waitFor("the town", [] { return isOn("HALL"); });
}

// A dialog: the button that opens it, its layout, and the button that closes it.
struct UnionRoom {
    const char *door, *layout, *exit = "btnS_close";
    static const UnionRoom worship, board, office, store, warehouse, boss;  // from the hall
    static const UnionRoom myWarehouse, rentHall;                           // from the warehouse
};
inline const UnionRoom UnionRoom::worship{"btnS_unionWorship", "UnionWorshipLayOut"},
    UnionRoom::board{"btnS_unionBook", "unionMessageLayOut"},
    UnionRoom::office{"btnS_unionOffice", "unionManagerLayout"},
    UnionRoom::store{"btnS_unionStore", "UnionStoreLayout"},
    UnionRoom::warehouse{"btnS_unionStorage", "WarehouseClassify"},
    UnionRoom::boss{"btnS_unionCopy", "unionBossLayout"},
    UnionRoom::myWarehouse{"btnS_myware", "MyWarehouseLayout", "btnS_back"},
    UnionRoom::rentHall{"btnS_rent", "RentGoodsLayout", "btnS_back"};

inline void openRoom(Player& player, const UnionRoom& room) {
    player.tap(room.door);
    awaitDialog(player, room.layout);
}

inline void closeRoom(Player& player, const UnionRoom& room) {
    player.tap(std::string(room.layout) + "/" + room.exit);
    player.waitFor("the dialog's end", [&] { return !player.see(room.layout) && !LoadData::isUp(); });
}

// From the boss's dialog to the first own turn.
inline void challengeUnionBoss(Player& player) {
    player.tap("unionBossLayout/boss");
    player.waitFor("btnYes");
    player.seconds(0.4);
    player.tap("btnYes");
    player.waitFor("passBtn");
}

}  // namespace solvane
