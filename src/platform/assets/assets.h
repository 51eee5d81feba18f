// Pictures, atlases, skeletons, sounds, documents and layouts by name.
//
//     assets.enqueue("package:res/textures/0.5x/UI");     // a folder with all that is in it
//     assets.enqueue("storage:res/asset/hall.info");
//     assets.load(this, [this](double share) { … });      // 0 … 1; exactly 1 comes once, last
//     Ref<Texture> close = assets.texture("close");
//
// A name is that of the file without folder and extension. Files are read and decoded in other threads and handed to
// the graphics card a little in each frame, so that the loading screen keeps moving.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/atlas.h"
#include "platform/base/owner.h"
#include "platform/base/value.h"
#include "platform/display/bitmap.h"
#include "platform/display/texture.h"
#include "platform/sound/sound.h"

namespace solvane {

class AssetManager : public Owner {
  public:
    // Hears the share that is done and, with 1, the places that failed (each is logged too).
    using Progress = Callback<double, const std::vector<std::string>&>;

    // scale = pixels a point of its textures (see Texture).
    explicit AssetManager(double scale = 1, bool mipmaps = false);
    ~AssetManager() override;

    // Files, folders with their subfolders ("package:…", "storage:…") and web addresses ("http…"). Unknown kinds of
    // files are skipped.
    void enqueue(std::string_view place);
    // Loads what has been queued since the last call, as a batch of its own: batches may overlap. An empty one reports
    // 1 too. The callback always runs in later events.
    template <class... X>
    void load(X&&... progress) {
        start(Progress(std::forward<X>(progress)...));
    }
    bool loading() const;

    // ---- by name; none when missing
    Ref<Texture> texture(std::string_view name);
    // All whose names begin so, ascending, letter case ignored; from one atlas when it is named.
    std::vector<Ref<Texture>> textures(std::string_view prefix, std::string_view atlas = "");
    Ref<TextureAtlas> atlas(std::string_view name) const;
    Ref<Sound> sound(std::string_view name) const;
    Ref<XmlDocument> xml(std::string_view name) const;
    const Value* object(std::string_view name) const;        // layouts and the like, from ".info" files
    const PixelBitmap* bitmap(std::string_view name) const;  // a kept one (see keepsBitmap)

    // Names are forgotten at once; pixels live while something still shows them. Unknown names are ignored.
    void removeTexture(std::string_view name);  // with its kept bitmap
    void removeAtlas(std::string_view name);
    void removeObject(std::string_view name);
    void keepBitmap(std::string_view name, PixelBitmap bitmap);
    virtual void purge();  // everything, also what is still being loaded

    double scale() const { return scale_; }
    void dispose() override;

  protected:
    // What a client decides for itself.
    virtual double scaleOf(const std::string& /*name*/) { return scale_; }
    virtual bool mipmapsOf(const std::string& /*name*/) { return mipmaps_; }
    // Whether the decoded pixels stay in memory after the upload, for bitmap().
    virtual bool keepsBitmap(const std::string& /*name*/) { return false; }
    // Every XML document that doesn't describe an atlas. True: taken, the manager doesn't store it. The base hands
    // "skeleton_…" to the skeleton library.
    virtual bool takeXml(const std::string& name, const Ref<XmlDocument>& document);
    // An atlas that has a "skeleton_NAME.xml" beside it; the base hands it to the skeleton library.
    virtual void takeSkeletonAtlas(const std::string& name, const Ref<TextureAtlas>& atlas);
    // The bytes that came from a web address, after they were taken in.
    virtual void fetched(const std::string& /*address*/, const std::string& /*bytes*/) {}

  private:
    struct Batch;
    void start(Progress progress);
};

}  // namespace solvane
