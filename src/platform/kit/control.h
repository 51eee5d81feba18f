// The base of everything that has a box of its own and draws itself anew when its data change: buttons, lists, rows,
// inputs, screens.
//
// A change only marks the control; all marked controls are brought up to date in one pass before the next drawing,
// parents first.
#pragma once
#include "platform/display/node.h"

namespace solvane {

class Control : public Group {
  public:
    enum Change : unsigned { dataChanged = 1, selectionChanged = 2, sizeChanged = 4, everything = 7 };

    // The box. Writing one side fixes it; a side that was never written has its natural extent, known after the first
    // update. Children that stick out don't count.
    double width() const override;
    double height() const override;
    void setWidth(double width) override;
    void setHeight(double height) override;
    void setSize(double width, double height);
    Rect ownBounds() const override { return {0, 0, boxWidth_, boxHeight_}; }
    // The whole box takes touches, also between the children.
    Node* hit(Point own, bool forTouch) override;

    // Has the control updated before the next drawing, or when it comes onto a stage.
    void mark(unsigned changes);
    // Brings the control up to date now: makes its parts if that hasn't happened, then updates it if it is marked.
    void validate();

  protected:
    // Makes the parts: once, before the first update and so before the control is first drawn.
    virtual void initialize() {}
    // Shows what has changed (marked()).
    virtual void update() {}
    bool marked(unsigned changes) const { return (shown_ & changes) != 0; }
    // Takes this extent for the sides that nobody has written. Returns whether the box has changed.
    bool takeNaturalSize(double width, double height);
    void onStageChanged(bool on) override;

  private:
    friend class ControlUpdates;

    double boxWidth_ = 0, boxHeight_ = 0;
    unsigned marks_ = everything;  // for the next update
    unsigned shown_ = 0;           // by the running one
    bool fixedWidth_ = false, fixedHeight_ = false;
    bool initialized_ = false, updating_ = false, queued_ = false;
};

}  // namespace solvane
