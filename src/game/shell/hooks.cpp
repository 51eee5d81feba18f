/*
 * Looks up a key's text and hands it to the client's notifier as a toast.
 */
#include "game/shell/hooks.h"

#include "game/shell/lang.h"

namespace solvane {

void toastByLang(std::string_view key) { Notifier::instance().toast(LangManager::t(key)); }

}  // namespace solvane
