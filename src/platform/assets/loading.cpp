/*
 * Groups files into assets by key and decodes each group into one LoadingAsset. decode passes the
 * bytes of each source to take, which picks the decoder by extension and fills the matching field.
 * Only after all sources are through does decode bring picture and document together, drop what
 * lacks its partner and prepare the pixels for the graphics card. Places that gave nothing are
 * collected in failures.
 */
#include "platform/assets/loading.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "platform/base/log.h"
#include "platform/files/files.h"

namespace solvane {

static bool isPicture(std::string_view extension) {
    return extension == "png" || extension == "jpg" || extension == "jpeg";
}

std::optional<std::string> loadingKey(std::string_view place) {
    std::string extension = extensionOf(place);
    // A picture and its xml share the bare name and so meet under one key. The other kinds add
    // their extension, which keeps a sound apart from a picture of the same name.
    if (isPicture(extension) || extension == "xml") return assetName(place);
    if (extension == "info" || extension == "ogg") return assetName(place) + "." + extension;
    return std::nullopt;
}

void LoadingAsset::decode(const Files& files) {
    for (Source& source : sources) {
        std::optional<std::string> read;
        if (!isWebAddress(source.place)) read = files.read(source.place);
        const std::optional<std::string>& bytes = read ? read : source.bytes;
        if (!bytes || !take(source.place, *bytes, files)) failures.push_back(source.place);
    }
    if (document && !bitmap.empty()) pictures = readAtlas(*document, bitmap.width(), bitmap.height(), name);
    if (document && !bitmap.empty() && !pictures) {  // what comes with a picture must describe it
        failures.push_back(sources.back().place);
        document = nullptr;
    }
    // Half of an atlas is of no use.
    bool torn = document && bitmap.empty() && document->root().name() == "atlas";
    // A picture that failed to decode is in the list already; this is for an atlas document that
    // came without one.
    if (torn && failures.empty()) failures.push_back(sources.front().place);
    if (torn) document = nullptr;
    auto describes = [](const Source& source) { return extensionOf(source.place) == "xml"; };
    // Without its document the page of an atlas would pass for an ordinary picture.
    if (!document && std::any_of(sources.begin(), sources.end(), describes)) bitmap = {};
    // Must come before multiplyAlpha, which changes the bitmap.
    if (keepsBitmap) kept = bitmap;
    bitmap.multiplyAlpha();
    // Cards can only halve what is a power of two.
    auto whole = [](int side) { return (side & (side - 1)) == 0; };
    if (!halves || bitmap.empty() || !whole(bitmap.width()) || !whole(bitmap.height())) return;
    smaller = bitmap.halves();
}

bool LoadingAsset::take(const std::string& place, const std::string& bytes, const Files& files) {
    std::string extension = extensionOf(place);
    if (isPicture(extension)) {
        bitmap = PixelBitmap::decode(bytes);
        if (keepsFile) file = bytes;
        if (!isWebAddress(place)) {
            // Keeps a hash to compare with instead of the bytes. The function refers to `files`,
            // which must outlive it.
            again = [&files, place, hash = std::hash<std::string>()(bytes)] {
                std::string now = files.read(place).value_or("");
                return std::hash<std::string>()(now) == hash ? now : "";
            };
        }
        return !bitmap.empty();
    }
    if (extension == "xml") {
        std::string why;
        document = XmlDocument::parse(bytes, &why);
        if (!document) logLine(LogLevel::error, "assets", place + ": " + why);
        return document.get() != nullptr;
    }
    if (extension == "info") {
        std::optional<Value> value = parseJson(bytes);
        if (value) object = std::make_unique<Value>(std::move(*value));
        return value.has_value();
    }
    // What is left is taken for a sound. `again` moves on into it, so the asset keeps that
    // function only for a picture.
    if (!isWebAddress(place)) again = [&files, place] { return files.read(place).value_or(""); };
    sound = Sound::decode(bytes, name, std::move(again));
    return sound.get() != nullptr;
}

}  // namespace solvane
