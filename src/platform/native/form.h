// The screens of the native display, which are needed before any asset is loaded: login, making of the ant, alert.
// native/forms.json of the package describes them, with an atlas for each beside it.
#pragma once
#include <string>
#include <string_view>

#include "platform/display/node.h"

namespace solvane {

// Children are found by name: clips (FrameClip), texts (TextBox), inputs (TextInput), groups of them. The form lies in
// the stage's rectangle of the window, also when that changes.
class NativeForm : public Group {
  public:
    // Without children, and logged, when the package doesn't hold the form.
    static Ref<NativeForm> load(std::string_view name);

    // Decodes the pictures of a large form in the background, so that its load() inside `ready` holds up no frame.
    static void prepare(std::string name, Callback<> ready);

    // Puts it on top of the native display, but for the alerts that are up.
    void show();

  private:
    template <class T, class... A>
    friend Ref<T> make(A&&... args);
    NativeForm();
};

// Lays a node of the native display, whose children count in stage points, over the stage's rectangle of the window,
// also when that changes.
void followStage(Node& node);

class FrameClip;
// Lets a clip show its pressed picture (frame 3) while a finger is on it, and a mouse its hand.
void looksPressed(FrameClip& clip);

}  // namespace solvane
