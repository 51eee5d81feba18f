// The base of all dialogs of a union. One is opened by adding it: it fetches the atlas that bears the name of its
// layout data, builds its layout, lets the subclass give life to it, and fades in.
#pragma once
#include <string>

#include "game/ui/basedlg.h"
#include "game/ui/screenfiles.h"
#include "game/union/common/unionrequest.h"
#include "game/union/unionmanager.h"

namespace solvane {

class TextInput;

class UnionCoreDlg : public BaseDlg {
  protected:
    enum class Entry {
        fading,
        atOnce,
        asScreen  // fading, and laid out in points of the stage; the others stand in its middle
    };
    // Its node is named after the layout.
    UnionCoreDlg(std::string data, std::string layout, Entry entry = Entry::fading);

    virtual void loadAssetDone() = 0;  // the layout stands
    virtual void onclose();            // "btnS_close": fades out

    void setNumber(std::string_view partName, std::int64_t number) const { setText(partName, std::to_string(number)); }
    // An input in the place of a laid-out text, under its name.
    TextInput& inputFor(std::string_view partName, const std::string& prompt = {});
    void showHelpOn(std::string_view partName, std::string text);

    UnionRequest request_;

  private:
    void load();
    void build();

    std::string data_;
    Entry entry_;
    ScreenFiles files_;
};

}  // namespace solvane
