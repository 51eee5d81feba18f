// The mail box: inbox and composer as tabs, and an opened mail in place of both. Opened by adding it to a screen.
#pragma once
#include <memory>

#include "game/ui/basedlg.h"
#include "game/ui/buttons.h"
#include "game/ui/screenfiles.h"

namespace solvane {

class MailListViewManager;
class MailReadViewManager;
class MailSendViewManager;
class MailViewManager;

class MailBoxDlg : public BaseDlg {
  public:
    MailBoxDlg();
    ~MailBoxDlg() override;
    void dispose() override;

  private:
    void build();
    void show(MailViewManager& view);

    ScreenFiles files_;
    Choice tabs_;
    std::unique_ptr<MailListViewManager> inbox_;
    std::unique_ptr<MailReadViewManager> reader_;
    std::unique_ptr<MailSendViewManager> composer_;
};

}  // namespace solvane
