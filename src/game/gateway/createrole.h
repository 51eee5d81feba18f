// The form in which a new player names the ant and picks its sex.
//
//     role->init();
//     role->show();
//     role->setSex(self.sex);
//     role->setName(self.name);
//     role->confirmSignal.add(this, &DataInit::onConfirm);   // hidden(), Remoting::create; on ret 1 destroy(), else
//                                                            // refused()
#pragma once
#include <string>

#include "platform/base/owner.h"
#include "platform/base/ref.h"
#include "platform/base/signal.h"
#include "platform/native/form.h"

namespace solvane {

class MCButton;
class TextInput;

class CreateRole : public Owner {
  public:
    static constexpr int mostLetters = 6;  // of a name, in UTF-16 units, as the servers count

    CreateRole();
    ~CreateRole() override;
    Signal<> confirmSignal;  // the name is fit to be sent

    void init();
    void show();
    void hidden();
    void refused();  // shows it again as it was, and says that somebody has this name
    void destroy();  // for good

    void setSex(int sex);  // 0 male, else female
    int getSex() const { return sex_; }
    // Of a name with a part in “ ” only that part counts. "" changes nothing.
    void setName(const std::string& name);
    std::string getName() const;
    // Raises confirmSignal when the text, trimmed and cut to `most` letters, is a name. An empty one is replaced by a
    // random name, one with a banned word is emptied.
    void judgeInputString(const std::string& text, int most);

  private:
    Ref<MCButton> button(std::string_view name, void (CreateRole::*action)());
    void typed();
    void randomName();
    void confirm();

    Ref<NativeForm> form_;
    TextInput* input_ = nullptr;
    Ref<MCButton> makeName_, enter_;
    std::string given_;  // by setName()
    int sex_ = 0;
};

}  // namespace solvane
