/*
 * Keeps skeleton documents and texture atlases by name and builds figures from them. buildArmature
 * finds the data of a figure, looks up its pictures and keeps them with the data for later
 * figures, then calls itself for the figures that hang on the bones. Adding or removing an atlas
 * drops these kept lists, so that the next build looks the pictures up again.
 */
#include <algorithm>

#include "platform/assets/atlas.h"
#include "platform/base/log.h"
#include "platform/base/xml.h"
#include "platform/skeleton/figuredata.h"
#include "platform/skeleton/skeleton.h"

namespace solvane {

// Both are defined here because the header merely declares FigureData and TextureAtlas, while the
// maps with Refs to them need the complete types.
GeneralFactory::GeneralFactory() = default;
GeneralFactory::~GeneralFactory() = default;

bool GeneralFactory::addSkeletonByData(const XmlDocument& document) {
    std::string name = document.root().textOf("name");
    logLine(LogLevel::info, "skeleton", "Adding SkeletonData '" + name + "'");
    if (name.empty() || isSkeletonExist(name)) {
        logLine(LogLevel::error, "skeleton",
                name.empty() ? "a skeleton document has no name" : "Duplicate SkeletonData name: " + name);
        return false;
    }
    Figures& figures = documents_[name];
    for (const XmlNode& figure : document.root().children("figure")) figures.push_back(FigureData::read(figure));
    return true;
}

bool GeneralFactory::addBoneAtalsByObject(const Ref<TextureAtlas>& atlas) {
    logLine(LogLevel::info, "skeleton", "Adding BoneAtlases '" + atlas->name() + "'");
    if (isBoneAltasExist(atlas->name())) {
        logLine(LogLevel::error, "skeleton", "Duplicate bone texture atlas name: " + atlas->name());
        return false;
    }
    atlases_[atlas->name()] = atlas;
    forgetTextures();
    return true;
}

void GeneralFactory::removeSkeleton(std::string_view name) {
    if (auto at = documents_.find(name); at != documents_.end()) documents_.erase(at);
}

void GeneralFactory::removeBoneAtlas(std::string_view name) {
    auto at = atlases_.find(name);
    if (at == atlases_.end()) return;
    atlases_.erase(at);
    forgetTextures();
}

void GeneralFactory::forgetTextures() {
    for (auto& [name, figures] : documents_) {
        // Figures already built were handed their own reference to the old list; the next build
        // makes a new one.
        for (const Ref<FigureData>& figure : figures) figure->textures = nullptr;
    }
}

FigureData* GeneralFactory::find(std::string_view figure) const {
    for (const auto& [name, figures] : documents_) {
        for (const Ref<FigureData>& data : figures) {
            // When two documents have a figure of this name, the document whose own name sorts
            // first wins.
            if (data->name == figure) return data.get();
        }
    }
    return nullptr;
}

TextureAtlas* GeneralFactory::atlasOf(std::string_view picture) const {
    for (const auto& [name, atlas] : atlases_) {
        if (atlas->has(picture)) return atlas.get();
    }
    return nullptr;
}

Ref<Texture> GeneralFactory::texture(std::string_view picture, std::string_view atlas) const {
    if (atlas.empty()) {
        TextureAtlas* any = atlasOf(picture);
        return any ? any->texture(picture) : nullptr;
    }
    auto at = atlases_.find(atlas);
    return at == atlases_.end() ? nullptr : at->second->texture(picture);
}

Ref<Picture> GeneralFactory::getTextureDisplay(std::string_view picture, std::string_view atlas) const {
    Ref<Texture> found = texture(picture, atlas);
    if (!found) return nullptr;
    auto node = make<Picture>(found);
    node->setScale(2);
    return node;
}

Ref<SkeletonFigure> GeneralFactory::buildArmature(std::string_view name) {
    FigureData* data = find(name);
    if (!data) return nullptr;
    // building_ holds the figures whose children are being built right now. If a hangs b and b
    // hangs a, the inner call for a ends here and that bone gets nothing; without the check the
    // calls would go on without end. The same child on two bones is fine, as it has left the list
    // before its second turn.
    if (std::find(building_.begin(), building_.end(), data) != building_.end()) {
        logLine(LogLevel::error, "skeleton", data->name + " hangs in itself");
        return nullptr;
    }
    if (!data->textures) {
        auto textures = make<FigureTextures>();
        for (const std::string& picture : data->pictures) {
            Ref<Texture> found = texture(picture);
            if (!found) logLine(LogLevel::error, "skeleton", data->name + ": no atlas has the picture " + picture);
            // The list has to match data->pictures index by index, so a missing picture still
            // takes up its place.
            textures->list.push_back(found ? found : Texture::empty());
        }
        data->textures = textures;
    }
    // The constructor is private and open to this class as a friend, hence the plain new.
    auto figure = Ref<SkeletonFigure>::adopt(new SkeletonFigure(Ref<FigureData>(data), data->textures));
    building_.push_back(data);
    for (Bone& bone : figure->bones_) {
        const std::string& child = data->bones[bone.index_].figure;
        if (!child.empty()) bone.display_ = buildArmature(child);
    }
    building_.pop_back();
    // Comes last, when the child figures are in place.
    figure->pose();
    return figure;
}

namespace {
// Client::of is asked by type, so figures get their clock under a type of their own.
struct FigureClock {
    FrameClock clock;
};
}  // namespace

FrameClock& skeletonClock() { return Client::of<FigureClock>().clock; }

}  // namespace solvane
