// The messages of the lower folders, shown by the game's own toast, question and loading sign.
#pragma once
#include "game/shell/hooks.h"

namespace solvane {

class GameNotifier : public Notifier {
  public:
    void toast(const std::string& text) override;
    void sticky(const std::string& text) override;
    void hideSticky() override;
    void question(const std::string& text, Callback<> yes, Callback<> no = {}) override;
    void beginWaiting() override;
    void endWaiting() override;
};

// Takes away all messages and blockers: after a log-out nobody is left to answer them.
void resetMessages();

}  // namespace solvane
