// Small things that many screens show.
#pragma once
#include <deque>
#include <string>

#include "platform/kit/scrollbox.h"
#include "platform/net/http.h"
#include "platform/text/textbox.h"
#include "platform/tween/pictureanimation.h"

namespace solvane {

// A bar that shows the left part of a picture.
class Gauge : public Picture {
  public:
    using Picture::Picture;
    double ratio() const { return share(); }
    void setRatio(double ratio) { setShare(std::clamp(ratio, 0.0, 1.0)); }
};

// A text on a background that fits it. Takes no touches.
class InfoTipBase : public Group {
  public:
    InfoTipBase();
    void update(const std::string& text);  // "" hides it
    void remove() { dispose(); }

  private:
    Ref<NineSlice> back_;
    Ref<TextBox> text_;
};

// Plays one full round for each id that was pushed, then leaves its parent.
class FrameClipTimes : public PictureAnimation {
  public:
    explicit FrameClipTimes(std::vector<Ref<Texture>> frames, double rate = 12);
    void pushPlay(int id);
    Signal<int> playCompleteSignal;  // with the id of each finished round

  private:
    void finished();
    std::deque<int> ids_;
};

// A red badge with a number: at most 99 is shown, nothing at 0 and below.
class TipNumCircle : public Group {
  public:
    TipNumCircle();
    void setNum(int number);
    void setParent(Group& parent);  // on its upper right edge

  private:
    Ref<TextBox> text_;
};

// A ScrollText of any look.
class KestuScrollText : public ScrollText {
  public:
    KestuScrollText(double width, double height, const std::string& text = "", const std::string& font = "Verdana",
                    double size = 20, Colour colour = 0xFFFFFF, bool bold = false);
};

// A picture from the web, stretched over a rectangle. What can't be fetched or read is logged and stays empty.
class SolvanePictureLoader : public Group {
  public:
    // `shown` is called once the picture is there, which may be at once; the loader joins `parent` then, if one is
    // given.
    void load(const std::string& address, const Rect& place, Group* parent = nullptr, Callback<> shown = {});
    void dispose() override;  // a download ends

  private:
    void forgetRequest();
    void arrived(const std::string& address, const std::string& bytes);
    Rect place_;
    Ref<Group> parent_;
    Callback<> shown_;
    Ref<HttpRequest> request_;
};

}  // namespace solvane
