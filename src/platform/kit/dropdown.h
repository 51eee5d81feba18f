// A button that opens a list of texts and shows the chosen one.
#pragma once
#include <string>
#include <vector>

#include "platform/kit/button.h"
#include "platform/kit/list.h"

namespace solvane {

// Raises "change" when another entry is chosen. A touch outside closes the list.
class DropDown : public Button {
  public:
    // The button wears these pictures and shows the prompt until something is chosen. Rows are as large as the button;
    // their data is their text.
    DropDown(Ref<Texture> up, Ref<Texture> down, std::string prompt, List::RowMaker makeRow);

    void setEntries(std::vector<std::string> entries);  // clears the choice
    int selectedIndex() const { return selected_; }     // −1: none
    void setSelectedIndex(int index);
    const std::string& selectedText() const;

    void open();
    void close();
    bool isOpen() const { return list_ && list_->parent() != nullptr; }

    void dispose() override;

  protected:
    void tapped() override;
    void onStageChanged(bool on) override;

  private:
    void picked();
    void touchedAnywhere(const Touch& touch);

    std::string prompt_;
    List::RowMaker makeRow_;
    std::vector<std::string> entries_;
    Ref<List> list_;
    int selected_ = -1;
};

}  // namespace solvane
