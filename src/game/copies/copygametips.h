// The panel over the bottom of a copy that is over: how the stage has gone, and buttons that lead on. The stage is
// CopyList's current one. A world loads `atlas`, adds a panel when it ends, and disposes it when somebody relives.
#pragma once
#include <string>

#include "game/copies/maps/stageentry.h"
#include "platform/display/node.h"

namespace solvane {

class CopyGameTips : public Group {
  public:
    static constexpr const char* atlas = "COPYGAME/copyresult";
    // A WIN becomes NORMALDONE after the sky city's last normal stage, HERODONE when no stage follows. RELIVEMODE is
    // LOST with the relive button.
    enum State { WIN, LOST, NORMALDONE, HERODONE, RELIVEMODE = 5 };

    explicit CopyGameTips(State state);
    Signal<> reliveSignal;  // that button was tapped

    void dispose() override;

  private:
    State adjusted(State state) const;
    std::string textOf(State state) const;
    void addButton(std::string_view button, std::string_view up, std::string_view down, Callback<> tapped);
    void centreButtons(double width);
    void tryHero();

    Ref<CopyDetailData> stage_;
    int buttons_ = 0;
    StageEntry entry_;
};

}  // namespace solvane
