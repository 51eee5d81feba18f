/*
 * Turns a list of font names and a style into the faces that a text tries in turn. choose() looks
 * for a finished choice and otherwise has State::make() build one, which gets its faces through
 * State::face(). That opens a file once for each style drawn by hand and owns the result; choices
 * hold plain pointers to it, so an opened face must stay as long as the choices do.
 */
#include "platform/text/fonts.h"

#include <filesystem>
#include <map>

#include "platform/base/log.h"
#include "platform/base/text.h"
#include "platform/files/files.h"
#include "platform/text/fontface.h"

namespace solvane {

namespace {

struct Family {
    std::string_view name;
    const char* files[4];  // regular, bold, italic, both
};
constexpr Family sans = {
    "_sans", {"DejaVuSans.ttf", "DejaVuSans-Bold.ttf", "DejaVuSans-Oblique.ttf", "DejaVuSans-BoldOblique.ttf"}};
constexpr const char* narrow = "DejaVuSansCondensed-BoldOblique.ttf";
constexpr const char* chinese = "DroidSansFallbackFull.ttf";  // for letters that the others lack
constexpr const char* emojis = "NotoEmoji_400Regular.ttf";

const Family* family(std::string_view name) {
    // The one file is already bold and slanted, so it serves all four styles.
    static constexpr Family heavy = {"AvenirNextCondensed-HeavyItalic", {narrow, narrow, narrow, narrow}};
    static constexpr std::string_view likeSans[] = {"_sans", "DejaVu Sans", "Verdana",
                                                    "Arial", "Helvetica",   "微软雅黑"};
    if (name == heavy.name) return &heavy;
    for (std::string_view known : likeSans) {
        if (name == known) return &sans;
    }
    return nullptr;
}

}  // namespace

struct Fonts::State {
    std::vector<std::string> folders;
    std::map<std::pair<std::string, int>, std::unique_ptr<FontFace>> faces;  // by file and what is drawn by hand
    std::map<std::pair<std::string, int>, FontChoice, std::less<>> choices;

    // The style is part of the key because a FontFace is opened for one style for good. A failure
    // is kept as an empty entry, so later calls neither search nor log again.
    FontFace* face(const std::string& file, FontStyle drawn) {
        auto [at, fresh] = faces.try_emplace({file, drawn.bold + 2 * drawn.italic});
        if (fresh) {
            for (const std::string& folder : folders) {
                const std::string path = folder + "/" + file;
                std::error_code error;
                // The first file that opens wins; after a damaged one the remaining folders are
                // still tried.
                if (at->second || !std::filesystem::exists(path, error)) continue;
                at->second = FontFace::open(path, drawn);
                if (!at->second) logLine(LogLevel::error, "text", "font file damaged: " + path);
            }
            if (!at->second) logLine(LogLevel::error, "text", "font file missing: " + file);
        }
        return at->second.get();
    }

    FontChoice make(const std::string& names, FontStyle style) {
        const Family* found = nullptr;
        for (const std::string& name : splitFilled(names, ",")) {
            if (!found) found = family(trim(name));
        }
        FontChoice choice;
        // Bold counts 1 and italic 2, so both together lead to files[3].
        const char* file = (found ? found : &sans)->files[style.bold + 2 * style.italic];
        // A file of its own style needs nothing drawn by hand. The regular sans that stands in for
        // a missing one does, as does the Chinese font, which has a single file for all styles.
        FontFace* usual = face(file, {});
        if (!usual) usual = face(sans.files[0], style);
        for (FontFace* f : {usual, face(chinese, style)}) {
            if (f) choice.faces.push_back(f);
        }
        return choice;
    }
};

Fonts::Fonts() : state_(std::make_unique<State>()) {
    const std::string system = "/usr/share/fonts/truetype/";
    std::vector<std::string> folders = {system + "dejavu", system + "droid"};
    if (auto own = Files::instance().systemPath("package:fonts")) folders.insert(folders.begin(), *own);
    setFolders(std::move(folders));
}

Fonts::~Fonts() = default;

void Fonts::setFolders(std::vector<std::string> folders) {
    state_->folders = std::move(folders);
    // Forgets only the failures, so that they are looked for in the new folders. Opened faces
    // stay, because choices point to them.
    std::erase_if(state_->faces, [](const auto& f) { return !f.second; });
}

// Keyed by the list as written: "Arial" and "Verdana" become two choices that share their faces.
// Elements of a map don't move, so the reference outlasts later additions.
const FontChoice& Fonts::choose(std::string_view names, FontStyle style) {
    auto key = std::pair(std::string(names), style.bold + 2 * style.italic);
    auto at = state_->choices.find(key);
    if (at == state_->choices.end()) at = state_->choices.emplace(key, state_->make(key.first, style)).first;
    return at->second;
}

FontFace* Fonts::emoji() { return state_->face(emojis, {}); }

}  // namespace solvane
