// The file xml.data: everything that the game and its servers must agree on.
#pragma once
#include <string_view>

#include "platform/base/ref.h"

namespace solvane {

class XmlDocument;

struct ReadStaticXMLData {
    // Fills all tables of this folder from the packed file, in the order in which they need each other, and gives back
    // the document for tables that live elsewhere (missions). None, logged, when it can't be read: the tables stay as
    // they were.
    static Ref<XmlDocument> read(std::string_view packed);
};

}  // namespace solvane
