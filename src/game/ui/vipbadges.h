// How VIP levels are shown wherever players are. Level 0 and below: nothing, unless said otherwise.
#pragma once
#include "platform/kit/button.h"

namespace solvane {

// A plate with the word and the number. Level 0 shows the word alone. Takes no touches unless its owner wants them.
class VipButton : public Button {
  public:
    explicit VipButton(int level = 0);
    int level() const { return level_; }
    void setLevel(int level);

  private:
    Ref<Picture> word_, number_;
    int level_ = 0;
};

// "VIP 3" on a band.
class VipLevelIcon : public Picture {
  public:
    explicit VipLevelIcon(int level = 0);
    void setLevel(int level);
};

// A number in pictures of digits; nothing for 0 and below.
class PictureNumber : public Group {
  public:
    void setNumber(int number);
};

// A crown and the number, for rows of lists.
class VipLevelText : public Group {
  public:
    explicit VipLevelText(int level = 0);
    void setLevel(int level);

  private:
    Ref<PictureNumber> number_;
};

}  // namespace solvane
