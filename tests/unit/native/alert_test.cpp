/*
 * Shows an alert over the native display and answers it with touches, then checks what the buttons
 * called and whether the alert has gone. It works on a copy of the forms in a temporary folder, so
 * a test can overwrite a picture.
 */
#include "platform/native/alert.h"

#include <fstream>

#include "platform/display/display.h"
#include "platform/loop.h"
#include "platform/native/form.h"
#include "platform/native/runtime.h"
#include "unit/files/temporary.h"

namespace solvane {
namespace {

// The forms of the real package, where a test may damage them.
struct Alerts : WithFiles, Owner {
    Stage& stage = Display::native().stage();
    std::filesystem::path forms = folder.path / "package/native";
    std::string log;

    Alerts() {
        // The whole path has to exist first, since copy() makes no missing parents.
        std::filesystem::create_directories(forms);
        std::filesystem::copy(SOLVANE_BUILD "/package/3/native", forms);
    }
    void ask() {
        showAlert("Title", "Sure?", {"Yes", {this, [this] { log += "yes "; }}},
                  {"No", {this, [this] { log += "no "; }}});
    }
    void tap(std::string_view button) {
        const Rect place = stage.find<Group>("alert")->find(button)->bounds(&stage);
        // A button that was never laid out would fail here and not by a touch that misses.
        EXPECT_GT(place.width, 100);
        for (TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
            FrameLoop::instance().run([&] { touchDisplays(1, phase, place.x + 20, place.y + 20); });
        }
    }
};

TEST_F(Alerts, StayAboveFormsThatComeLaterAndEveryButtonCloses) {
    ask();
    NativeForm::load("login")->show();
    EXPECT_EQ(stage.at(-1)->name, "alert");
    tap("no");
    EXPECT_FALSE(alertIsUp());
    ask();
    // The second alert loses its callbacks: yes still closes it but adds nothing to the log.
    dropCallbacks();
    tap("yes");
    EXPECT_FALSE(alertIsUp());
    EXPECT_EQ(log, "no ");
}

TEST_F(Alerts, CanBeAnsweredWhenTheirPictureIsDamaged) {
    // The stream is a temporary and closes at the end of this line, so the damage is on disk
    // before the alert loads.
    std::ofstream(forms / "form_alert.png") << "no picture";
    ask();
    tap("yes");
    EXPECT_EQ(log, "yes ");
}

}  // namespace
}  // namespace solvane
