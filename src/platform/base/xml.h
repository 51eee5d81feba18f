// XML documents, read only. UTF-8; comments may stand anywhere.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/ref.h"

namespace pugi {
class xml_document;
struct xml_node_struct;
}  // namespace pugi

namespace solvane {

// An element; a cheap handle that is good as long as its document lives. An empty one answers every question with
// nothing, so that lookups can be chained.
class XmlNode {
  public:
    XmlNode() = default;
    explicit XmlNode(pugi::xml_node_struct* node) : node_(node) {}
    explicit operator bool() const { return node_ != nullptr; }

    std::string_view name() const;
    std::string text() const;  // of the element itself, without that of its children

    // None when absent; "" when it stands there empty.
    std::optional<std::string_view> attribute(std::string_view name) const;
    std::string textOf(std::string_view attribute, std::string_view otherwise = "") const;
    int intOf(std::string_view attribute) const;      // as toInt
    double realOf(std::string_view attribute) const;  // as toReal: not-a-number when absent

    XmlNode child(std::string_view name) const;                       // the first of this name
    std::vector<XmlNode> children(std::string_view name = "") const;  // in document order; "" = all
    std::vector<XmlNode> descendants(std::string_view name) const;    // at any depth, in document order

  private:
    pugi::xml_node_struct* node_ = nullptr;
};

class XmlDocument : public RefCounted {
  public:
    // None when the text isn't well-formed; `error` then says why and where.
    static Ref<XmlDocument> parse(std::string_view text, std::string* error = nullptr);
    XmlDocument();
    ~XmlDocument() override;

    XmlNode root() const;  // the element at the top, whatever its name

  private:
    std::unique_ptr<pugi::xml_document> document_;
};

}  // namespace solvane
