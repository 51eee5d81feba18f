/*
 * Starts the display, puts a sample scene on its stage and drives it by name through the Player,
 * from typing and dragging to opening and answering an alert. Pictures record the stations in
 * between, and the scene is disposed of last.
 */
#include "sample/tour.h"

#include "platform/display/display.h"
#include "platform/kit/list.h"
#include "platform/native/alert.h"

namespace solvane {

void tourSample(Player& player) {
    Display::game().start();
    auto scene = make<SampleScene>();
    Display::game().stage().add(scene);
    player.waitFor("panel");
    player.seconds(4);
    player.picture("scene");

    player.type("name", "Semut");
    player.drag("sounds", 0, -150);
    player.seconds(1.5);
    player.tapText("sound 24");
    // The cast to a reference throws when the node named sounds is no List.
    auto& sounds = dynamic_cast<List&>(player.waitFor("sounds"));
    player.waitFor(
        "the chosen sound", [&] { return sounds.selectedItem() == RowData("sound 24"); }, 1);
    player.tap("moves");
    player.picture("list");
    player.tapText("shot");
    player.tap("grey");
    player.seconds(0.5);
    player.picture("used");

    player.tap("panel/alert");
    player.waitFor("the alert", alertIsUp);
    player.seconds(0.2);
    player.picture("alert");
    player.tap("alert/yes");
    // The alert has to be gone before the grey button is tapped again.
    player.waitFor("the end of the alert", [] { return !alertIsUp(); });
    player.tap("grey");
    player.seconds(8);
    player.picture("later");
    scene->dispose();
}

}  // namespace solvane
