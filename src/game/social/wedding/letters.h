// The letters of a marriage: a proposal and a request for a divorce, each as it is written and as it is read. What the
// server makes of them, WeddingManager hears.
#pragma once
#include <optional>
#include <string>

#include "game/data/friendslist.h"
#include "game/net/messages/wedding.h"
#include "game/ui/screenfiles.h"
#include "game/ui/views.h"
#include "platform/kit/textinput.h"

namespace solvane {

class SelectFriendView;

// For one use. A touch beside it closes it, and nothing is sent.
class WeddingSmallDlgBase : public UIExportSprite {
  public:
    void open();  // over everything, when its pictures are there

  protected:
    explicit WeddingSmallDlgBase(std::string layout);  // of "weddingInfo", and the dialog's name
    virtual void init() = 0;                           // the layout is built
    virtual void onOkHandle() = 0;

    TextInput& addInput();                   // in the place of "inputText", with the focus
    void showWord(const std::string& word);  // the other's, in that place

  private:
    void build();
    ScreenFiles files_;
};

class PopInputDlg : public WeddingSmallDlgBase, public IGuideProcess {
  public:
    explicit PopInputDlg(int propOnlyID);
    ~PopInputDlg() override;
    void guideProcess(std::string_view step = {}) override;
    void dispose() override;

  private:
    void init() override;
    void onOkHandle() override;
    void onChosen(const FriendData& player);

    int prop_;
    TextInput* input_ = nullptr;
    Ref<SelectFriendView> chooser_;
    std::optional<FriendData> chosen_;
};

// The letters of others outlast the screen, but for a fight: WeddingManager shows them again after it.
class PopAgreeDlg : public WeddingSmallDlgBase {
  public:
    explicit PopAgreeDlg(fromGame::Proposal proposal);
    const fromGame::Proposal& proposal() const { return proposal_; }

  private:
    void init() override;
    void onOkHandle() override { answer(ProposalAnswer::accept); }
    void onCloseHandle() override { answer(ProposalAnswer::refuse); }
    void answer(int type);
    void showProposer();

    fromGame::Proposal proposal_;
};

class DivorceInputDlg : public WeddingSmallDlgBase {
  public:
    explicit DivorceInputDlg(int propOnlyID);

  private:
    void init() override { input_ = &addInput(); }
    void onOkHandle() override;

    int prop_;
    TextInput* input_ = nullptr;
};

class DivorceAgreeDlg : public WeddingSmallDlgBase {
  public:
    explicit DivorceAgreeDlg(fromGame::DivorceReceived request);
    const fromGame::DivorceReceived& request() const { return request_; }

  private:
    void init() override { showWord(request_.word); }
    void onOkHandle() override { answer(DivorceAnswer::agree); }
    void onCloseHandle() override { answer(DivorceAnswer::refuse); }
    void answer(int type);

    fromGame::DivorceReceived request_;
};

// Opens the letter for which this prop is used up: of a proposal or of a divorce. False when the player has none.
bool openLetter(int propFrameID);

}  // namespace solvane
