/*
 * Passes each call on to one named key-value store, so nothing is cached here, and a missing key
 * gives an empty optional.
 */
#include "game/data/localdata.h"

#include "platform/files/store.h"

namespace solvane {
namespace {
KeyValueStore& store() { return KeyValueStore::open("Solvane/LocalData"); }
}  // namespace

std::optional<std::string> LocalData::getData(std::string_view key) { return store().text(key); }
void LocalData::setData(std::string_view key, std::string_view value) { store().set(key, value); }
void LocalData::unsetData(std::string_view key) { store().remove(key); }

}  // namespace solvane
