// Three small pop-ups of the office: handing over the chair, the event log, and what applicants must bring.
#pragma once
#include "game/union/office/littlebasedlg.h"
#include "game/union/office/ticklist.h"

namespace solvane {

// Works on the vice chairmen it is given and fetches none itself. handedOver runs only after a
// handover that went through, not when the player merely closes the pop-up.
class UnionManagerStepDownDlg : public UnionManagerLittleBaseDlg {
  public:
    UnionManagerStepDownDlg(std::vector<TickList::Entry> viceChairmen, Callback<> handedOver);

  private:
    void fill() override;
    void submit();
    void handOver(std::uint32_t uid);

    std::vector<TickList::Entry> viceChairmen_;
    Callback<> handedOver_;
    TickList choice_;
};

class UnionManagerDetailDlg : public UnionManagerLittleBaseDlg {
  public:
    UnionManagerDetailDlg() : UnionManagerLittleBaseDlg("unionManagerDetailLayout") {}

  private:
    void fill() override;
    void onEvents(const Value& reply);
    // Null until fill() has placed it; the log is requested only after that, so onEvents() can
    // rely on it.
    PlacedList* list_ = nullptr;
};

class UnionManagerApplyInfoDlg : public UnionManagerLittleBaseDlg {
  public:
    UnionManagerApplyInfoDlg() : UnionManagerLittleBaseDlg("unionManagerApplyInfoLayout") {}

  private:
    void fill() override;
    void showDemands();
    void submit();
    TextInput *level_ = nullptr, *power_ = nullptr;
    // The text showDemands() last wrote into each field. It is the only sign by which typed input
    // is told from an old demand.
    std::string shownLevel_, shownPower_;
};

}  // namespace solvane
