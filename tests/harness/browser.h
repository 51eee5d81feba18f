// The real browser, for tests that show pages of their own.
#pragma once
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

#include "harness/temporary.h"
#include "platform/native/childprocess.h"

namespace solvane {

// As WebView::open takes it: "" is the game's own choice. Where that gets no sandbox, as ordinary users don't in most
// containers, a script that starts it without.
inline std::string browserForTests() {
    if (ChildProcess::wouldRunAsRoot()) return "";
    static const TemporaryFolder folder;
    const std::string script = folder.path / "browser";
    for (const std::string name : {"chromium-headless-shell", "chrome-headless-shell", "chromium", "google-chrome"}) {
        const auto succeeds = [](const std::string& command) {
            return std::system((command + " >/dev/null 2>&1").c_str()) == 0;
        };
        if (!succeeds("command -v " + name)) continue;
        if (succeeds(name + " --headless --dump-dom about:blank")) return "";
        std::ofstream(script) << "#!/bin/sh\nexec " << name << " --no-sandbox \"$@\"\n";
        std::filesystem::permissions(script, std::filesystem::perms::owner_all);
        return script;
    }
    return "";
}

}  // namespace solvane
