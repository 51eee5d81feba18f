// The messages of the lower folders, shown by the game's own toast and question.
#pragma once
#include "game/shell/hooks.h"

namespace solvane {

class GameNotifier : public Notifier {
  public:
    void toast(const std::string& text) override;
    void sticky(const std::string& text) override;
    void hideSticky() override;
    void question(const std::string& text, Callback<> yes, Callback<> no = {}) override;
};

// Takes away all messages and blockers: after a log-out nobody is left to answer them.
void resetMessages();

}  // namespace solvane
