// What lies in a laid-out view, by name.
#pragma once
#include <string_view>

#include "platform/display/node.h"
#include "platform/kit/button.h"
#include "platform/text/textbox.h"

namespace solvane {

// The finders that all laid-out views share. A part is a direct child of the content, or of the group that is given; a
// missing one, or one of another kind, costs nothing but itself.
class Parts {
  public:
    Group& content() const { return *content_; }

    template <class T = Node>
    T* part(std::string_view name, const Group* in = nullptr) const {
        return (in ? in : content_.get())->find<T>(name);
    }
    // Calls back when the part of this name is tapped: onTap("btnS_ok", this, &Dialog::accept).
    template <class... X>
    void onTap(std::string_view name, X&&... callback) const {
        if (Node* node = part(name)) node->on(Event::tap).add(std::forward<X>(callback)...);
    }
    void setText(std::string_view name, std::string_view text) const {
        if (auto* box = part<TextBox>(name)) box->setText(text);
    }
    void showPart(std::string_view name, bool visible = true) const {
        if (Node* node = part(name)) node->setVisible(visible);
    }

  protected:
    explicit Parts(Ref<Group> content) : content_(std::move(content)) {}
    ~Parts() = default;

  private:
    Ref<Group> content_;
};

// A group of a view's layout; an empty one of this name when it is missing.
inline Group& groupOf(const Parts& view, std::string_view name) {
    auto* group = view.part<Group>(name);
    if (!group) (group = view.content().add(make<Group>()))->name = name;
    return *group;
}

}  // namespace solvane
