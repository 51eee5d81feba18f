/*
 * Parses UTF-8 text with pugixml and answers questions about the resulting tree. parse() lets a
 * document out only when it has exactly one root element and no text beside it; root() is then the
 * way in. An XmlNode holds just a raw node pointer, which its methods wrap again for pugixml.
 * Names and attribute values are views into the document, so they must not outlive it.
 */
#include "platform/base/xml.h"

#include <algorithm>
#include <pugixml.hpp>

#include "platform/base/numbers.h"
#include "platform/base/text.h"

namespace solvane {

namespace {

bool isText(pugi::xml_node node) { return node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata; }

// An empty name fits any element, which is how children() lists them all. Comments and text are
// passed over by their type.
bool named(pugi::xml_node node, std::string_view name) {
    return node.type() == pugi::node_element && (name.empty() || name == node.name());
}

std::string lineOf(std::string_view text, std::ptrdiff_t offset) {
    std::string_view before = text.substr(0, offset < 0 ? 0 : static_cast<std::size_t>(offset));
    return " in line " + std::to_string(std::count(before.begin(), before.end(), '\n') + 1);
}

}  // namespace

std::string_view XmlNode::name() const { return pugi::xml_node(node_).name(); }

std::string XmlNode::text() const {
    std::string text;
    // Goes through direct children only and joins their pieces: `<a>x<b>y</b>z</a>` gives "xz".
    for (pugi::xml_node part : pugi::xml_node(node_)) {
        if (isText(part)) text += part.value();
    }
    return text;
}

std::optional<std::string_view> XmlNode::attribute(std::string_view name) const {
    for (pugi::xml_attribute a : pugi::xml_node(node_).attributes()) {
        if (name == a.name()) return a.value();
    }
    return std::nullopt;
}

std::string XmlNode::textOf(std::string_view name, std::string_view otherwise) const {
    // The fallback stands in for a missing attribute; one that is there but empty still gives "".
    return std::string(attribute(name).value_or(otherwise));
}
int XmlNode::intOf(std::string_view name) const { return toInt(attribute(name).value_or("")); }
double XmlNode::realOf(std::string_view name) const { return toReal(attribute(name).value_or("")); }

XmlNode XmlNode::child(std::string_view name) const {
    for (pugi::xml_node node : pugi::xml_node(node_)) {
        if (named(node, name)) return XmlNode(node.internal_object());
    }
    return {};
}

std::vector<XmlNode> XmlNode::children(std::string_view name) const {
    std::vector<XmlNode> found;
    for (pugi::xml_node node : pugi::xml_node(node_)) {
        if (named(node, name)) found.emplace_back(node.internal_object());
    }
    return found;
}

std::vector<XmlNode> XmlNode::descendants(std::string_view name) const {
    std::vector<XmlNode> found;
    pugi::xml_node top(node_), node = top.first_child();
    while (node) {
        if (named(node, name)) found.emplace_back(node.internal_object());
        // Going down before going sideways puts an element ahead of its own descendants, which
        // makes document order. The walk needs no recursion, however deep the tree.
        if (node.first_child()) {
            node = node.first_child();
            continue;
        }
        while (node != top && !node.next_sibling()) node = node.parent();
        // The climb has come back to where it began. Without this stop the walk would go on into
        // the siblings of `top`.
        if (node == top) break;
        node = node.next_sibling();
    }
    return found;
}

XmlDocument::XmlDocument() : document_(std::make_unique<pugi::xml_document>()) {}
XmlDocument::~XmlDocument() = default;

Ref<XmlDocument> XmlDocument::parse(std::string_view text, std::string* error) {
    auto document = make<XmlDocument>();
    // Fragments are allowed only to see what stands beside the root element.
    pugi::xml_parse_result result = document->document_->load_buffer(
        text.data(), text.size(), pugi::parse_default | pugi::parse_fragment, pugi::encoding_utf8);
    std::string why = result ? "" : result.description() + lineOf(text, result.offset);
    int roots = 0;
    for (pugi::xml_node node : *document->document_) {
        roots += node.type() == pugi::node_element;
        if (isText(node) && !trim(node.value()).empty()) why = "Text outside of the root element";
    }
    // The fragment option lets "<a/><b/>" load, so it is refused here with "2 root elements"; a
    // lone comment gives "0 root elements".
    if (why.empty() && roots != 1) why = std::to_string(roots) + " root elements";
    if (why.empty()) return document;
    if (error) *error = why;
    return nullptr;
}

XmlNode XmlDocument::root() const { return XmlNode(document_->document_element().internal_object()); }

}  // namespace solvane
