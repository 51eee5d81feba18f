// The glow of the menu bar's mail button.
#pragma once
#include "platform/base/owner.h"
#include "platform/client.h"

namespace solvane {

class MailTipsControl : public Owner {
  public:
    static MailTipsControl& instance() { return Client::of<MailTipsControl>(); }
    void setMailHighLight(bool on);
    void showTip();  // asks for the inbox: on when it holds any mail, read or not
};

}  // namespace solvane
