/*
 * Brings a dialog of a union from its creation to view and away again. Being added to the stage
 * starts load(), whose files lead to build(), and build() lays out the parts before
 * loadAssetDone() of the subclass may look for them.
 */
#include "game/union/common/unioncoredlg.h"

#include "game/ui/settings.h"
#include "game/ui/tools.h"

namespace solvane {

UnionCoreDlg::UnionCoreDlg(std::string data, std::string layout, Entry entry) : data_(std::move(data)), entry_(entry) {
    // build() takes the layout's name from here, so it must stay unchanged until then.
    name = std::move(layout);
    setAlpha(0);
    on(Event::added).addOnce(this, &UnionCoreDlg::load);
}

void UnionCoreDlg::load() {
    files_.loadForDialog({.atlases = {"Union/" + data_}}, *this, {this, &UnionCoreDlg::build});
}

void UnionCoreDlg::build() {
    LayoutUitl(data_).buildLayout(name, content());
    if (entry_ != Entry::asScreen) setDisplayObjectInMiddle();
    onTap("btnS_close", this, &UnionCoreDlg::onclose);
    loadAssetDone();
    entry_ == Entry::atOnce ? setAlpha(1) : active();
}

void UnionCoreDlg::onclose() {
    // Stops further taps while the dialog fades out.
    content().setTouchable(false);
    deactive();
}

TextInput& UnionCoreDlg::inputFor(std::string_view partName, const std::string& prompt) {
    auto* field = part<TextBox>(partName);
    // Without the laid-out text an unnamed input at 0, 0 stands in, so callers get a valid
    // reference.
    if (!field) return *content().add(make<TextInput>(0, 0));
    const Ref<TextInput> input = UITools::createInputByTextField(*field);
    input->name = partName;
    input->setPrompt(prompt);
    return *input;
}

void UnionCoreDlg::showHelpOn(std::string_view partName, std::string text) {
    onTap(partName, this, [text = std::move(text)] { HelpDlg::show(text); });
}

}  // namespace solvane
