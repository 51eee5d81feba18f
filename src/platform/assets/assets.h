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
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/atlas.h"
#include "platform/base/owner.h"
#include "platform/base/value.h"
#include "platform/display/shape.h"
#include "platform/display/texture.h"
#include "platform/sound/sound.h"

namespace solvane {

struct LoadingAsset;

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
    bool loading() const { return batches_ > 0; }

    // ---- by name; none when missing
    Ref<Texture> texture(std::string_view name);
    // All whose names begin so, ascending, letter case ignored; from one atlas when it is named.
    std::vector<Ref<Texture>> textures(std::string_view prefix, std::string_view atlas = "");
    Ref<TextureAtlas> atlas(std::string_view name) const;
    Ref<Sound> sound(std::string_view name) const;
    Ref<XmlDocument> xml(std::string_view name) const;
    const Value* object(std::string_view name) const;         // layouts and the like, from ".info" files
    const Shape* getBitmapData(std::string_view name) const;  // a kept one (see keepsBitmap), until it is removed

    // Names are forgotten at once; pixels live while something still shows them. Unknown names are ignored.
    void removeTexture(std::string_view name);  // with its kept bitmap
    void removeAtlas(std::string_view name);
    void removeObject(std::string_view name);
    void keepBitmap(std::string_view name, Shape shape);
    virtual void purge();  // all of it, and what is queued; batches that run go on

    // An atlas that mayRest() leaves the graphics card and stays known by all its names. If it is drawn before it is
    // awake again, that frame waits for it to be decoded.
    void rest(std::string_view atlas);
    // Both in the background, one after the other.
    void wake(std::string_view atlas);
    void prepare(std::string_view atlas);  // only decoded, for its first drawing to hand it to the graphics card

    double scale() const { return scale_; }
    void dispose() override;

  protected:
    // What a client decides for itself.
    virtual double getScaleFactor(const std::string& /*name*/) { return scale_; }
    virtual bool getUseMipMaps(const std::string& /*name*/) { return mipmaps_; }
    // Whether an atlas keeps its picture file in memory, to wake from: the one on the disk may be replaced meanwhile.
    virtual bool mayRest(const std::string& /*name*/) { return false; }
    // Whether the alpha of the decoded pixels stays in memory after the upload, for getBitmapData().
    virtual bool keepsBitmap(const std::string& /*name*/) { return false; }
    // Whether a document holds nothing of what its name promises: it counts as a file that failed.
    virtual bool isHollow(const std::string& /*name*/, const XmlDocument& /*document*/) { return false; }
    // Every XML document that doesn't describe an atlas. True: taken, the manager doesn't store it. The base hands
    // "skeleton_…" to the GeneralFactory.
    virtual bool takeXml(const std::string& name, const Ref<XmlDocument>& document);
    // The bytes that came from a web address, after they were taken in without fault.
    virtual void saveFileToRes(const std::string& /*address*/, const std::string& /*bytes*/) {}

  private:
    struct Batch;
    struct Arrival {
        std::shared_ptr<LoadingAsset> asset;
        std::shared_ptr<Batch> batch;
    };
    enum class Rest { resting, prepared, awake };
    struct Restful {
        Ref<TexturePage> page;
        PixelSource pixels;  // safe in any thread
        Rest wanted = Rest::resting;
        bool ready = false;  // prepared, as it was wanted
    };
    void start(Progress progress);
    void fetch(const Arrival& arrival, std::size_t source);
    void decodeNext();
    void takeArrivals();
    void take(const Arrival& arrival);
    void takePicture(LoadingAsset& asset, bool ofSkeleton);
    void report(Batch& batch);
    void want(std::string_view atlas, Rest wanted);
    void wakeNext();
    void takeDecoded(Restful& atlas, const std::shared_ptr<PixelBitmap>& bitmap);

    template <class T>
    using Table = std::map<std::string, T, std::less<>>;
    double scale_;
    bool mipmaps_;
    std::vector<std::string> queue_;
    std::deque<Arrival> fetched_;  // waiting to be decoded
    std::deque<Arrival> arrived_;  // decoded, waiting for a picture with time for them
    int onTheWay_ = 0;             // being decoded or arrived
    int batches_ = 0;              // that haven't ended
    bool waking_ = false;          // an atlas is being decoded for it

    Table<Ref<Texture>> textures_;
    Table<Ref<TextureAtlas>> atlases_;
    Table<Restful> restful_;
    Table<Ref<Sound>> sounds_;
    Table<Ref<XmlDocument>> documents_;
    Table<std::unique_ptr<const Value>> objects_;
    Table<std::unique_ptr<const Shape>> bitmaps_;
};

}  // namespace solvane
