// The screens of the native display, which are needed before any asset is loaded: login, making of the ant, alert.
// native/forms.json of the package describes them, with the atlas beside it.
#pragma once
#include <string_view>

#include "platform/display/node.h"

namespace solvane {

// Children are found by name: clips (FrameClip), texts (TextBox), inputs (TextInput), groups of them. The form lies in
// the stage's rectangle of the window, also when that changes.
class NativeForm : public Group {
  public:
    // Without children, and logged, when the package doesn't hold the form.
    static Ref<NativeForm> load(std::string_view name);

    // Gives back the memory of the pictures (14 MB) that no form shows any more; the next form reads them again.
    static void letGo();

    // Puts it on top of the native display, but for the alerts that are up.
    void show();

  private:
    template <class T, class... A>
    friend Ref<T> make(A&&... args);
    NativeForm();
    void fit();
};

class FrameClip;
// Lets a clip show its pressed picture (frame 3) while a finger is on it, and a mouse its hand.
void looksPressed(FrameClip& clip);

}  // namespace solvane
