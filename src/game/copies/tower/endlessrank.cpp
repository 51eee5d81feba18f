/*
 * Shows the ranking of the tower and fills it when the copy server answers. The constructor lays
 * out the frame with an empty list and then sends the request; the reply passes its rows to the
 * list, whose renderer writes one record into each line.
 */
#include "game/copies/tower/endlessrank.h"

#include <nlohmann/json.hpp>

#include "game/copies/tower/towervisit.h"
#include "game/data/playerdatalist.h"
#include "game/net/copyserver.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/tools.h"

namespace solvane {

EndlessRank::EndlessRank() {
    name = "endlessRank";
    buildLayout("endlessTower", "endlessRankLayout");
    showMark();
    addCloseButtonEvent("btnS_back");
    const std::vector<std::string> titles = LangManager::ta("endless_rank_titleArr");
    for (std::size_t i = 0; i < titles.size(); ++i) setText("title" + std::to_string(i), titles[i]);

    auto* list = PlacedList::at<EndlessRankRender>("rankList", content(), SmallCodeTools::getListRowsLayout(5, 0, 0));
    list->name = "rows";

    // The list is captured by plain pointer. It lies in this panel's content, and the callback is
    // bound to the panel.
    auto told = [list](const fromCopy::TowerRanks& reply) {
        logReply("EndlessRank", {{"rows", reply.playerArr.size()}});
        list->show(reply.playerArr);
    };
    CopyServer::instance().getEndlessRankList({this, told});
}

void EndlessRankRender::initialize() { buildLayoutByName("endlessTower", "rankRow"); }

void EndlessRankRender::commitData() {
    const auto* row = data().get<SingleEndlessRankData>();
    // A line without a record of this type is left as it is.
    if (!row) return;
    setText("rank", std::to_string(row->rank));
    setText("playerName", oneLine(row->name));
    setText("fightNum", std::to_string(row->fights));
    setText("levelNum", std::to_string(row->level));
    // Compared by id, since a name is just text for display.
    showPart("own", row->uid == selfData().uid);
}

}  // namespace solvane
