/*
 * Loads queued places in batches and keeps the results in tables by name. start() groups the queue
 * into assets, fetch() downloads their web sources one after another, decodeNext() gives them to
 * worker threads, and takeArrivals() takes the decoded ones in before a frame is drawn and reports
 * the share. Atlases that may rest follow a second path: rest() frees their page, and wakeNext()
 * decodes those wanted again, one at a time. Both paths look entries up afresh or hold shared
 * pointers, since tables may change meanwhile.
 */
#include "platform/assets/assets.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>

#include "platform/assets/loading.h"
#include "platform/base/log.h"
#include "platform/base/text.h"
#include "platform/display/renderer.h"
#include "platform/files/files.h"
#include "platform/files/workers.h"
#include "platform/loop.h"
#include "platform/net/http.h"
#include "platform/skeleton/skeleton.h"

namespace solvane {

namespace {

constexpr std::string_view skeletonPrefix = "skeleton_";
// Handed to the graphics card before the next picture is drawn; a larger one goes alone.
constexpr std::int64_t pixelsAtOnce = 1 << 20;
// Assets that are being decoded or wait for the card: bounds the memory that loading takes.
constexpr int mostOnTheWay = 16;

void enqueueFolder(const std::string& folder, std::vector<std::string>& queue) {
    for (const std::string& place : Files::instance().list(folder)) {
        if (Files::instance().isFolder(place)) {
            enqueueFolder(place, queue);
        } else {
            queue.push_back(place);
        }
    }
}

template <class Table>
auto find(const Table& table, std::string_view name) {
    auto at = table.find(name);
    return at == table.end() ? typename Table::mapped_type() : at->second;
}

// For tables that own by unique_ptr: the pointer is lent and ends with the entry.
template <class Table>
auto* findHeld(const Table& table, std::string_view name) {
    auto at = table.find(name);
    return at == table.end() ? nullptr : at->second.get();
}

template <class Table>
void forget(Table& table, std::string_view name) {
    if (auto at = table.find(name); at != table.end()) table.erase(at);
}

}  // namespace

// The files of one call of load().
struct AssetManager::Batch {
    Progress progress;
    // take() looks here whether an atlas came together with a skeleton of its name.
    std::set<std::string, std::less<>> names;
    int total = 0, done = 0;
    std::vector<std::string> failures;
};

AssetManager::AssetManager(double scale, bool mipmaps) : scale_(scale), mipmaps_(mipmaps) {}
AssetManager::~AssetManager() = default;

// ---- loading

void AssetManager::enqueue(std::string_view place) {
    std::string text(place);
    if (!isWebAddress(place) && Files::instance().isFolder(place)) {
        enqueueFolder(text, queue_);
    } else {
        queue_.push_back(text);
    }
}

void AssetManager::start(Progress progress) {
    auto batch = std::make_shared<Batch>();
    batch->progress = std::move(progress);
    std::map<std::string, std::shared_ptr<LoadingAsset>> assets;
    for (const std::string& place : std::exchange(queue_, {})) {
        // Places without a key are left out. Those with the same key become sources of one asset:
        // three places of which two share a key make a total of 2.
        std::optional<std::string> key = loadingKey(place);
        if (!key) continue;
        auto& asset = assets[*key];
        if (!asset) asset = std::make_shared<LoadingAsset>();
        asset->name = assetName(place);
        asset->keepsBitmap = keepsBitmap(asset->name);
        asset->keepsFile = mayRest(asset->name);
        asset->halves = getUseMipMaps(asset->name);
        asset->sources.push_back({place, std::nullopt});
        batch->names.insert(asset->name);
    }
    batch->total = static_cast<int>(assets.size());
    ++batches_;
    // With 0 of 0 done the batch ends here, and report() gives 1 without dividing.
    if (assets.empty()) report(*batch);
    for (auto& [key, asset] : assets) fetch({asset, batch}, 0);
    FrameLoop::instance().beforeDrawing.add(this, &AssetManager::takeArrivals);
}

// Fetches the sources from this one on that are web addresses, then has all of them decoded.
void AssetManager::fetch(const Arrival& arrival, std::size_t source) {
    auto& sources = arrival.asset->sources;
    while (source < sources.size() && !isWebAddress(sources[source].place)) ++source;
    if (source == sources.size()) {
        fetched_.push_back(arrival);
        return decodeNext();
    }
    Ref<HttpRequest> request = HttpRequest::get(sources[source].place);
    // Copies arrival, whose shared pointers keep asset and batch alive until the answer. A status
    // outside 200 to 299 leaves bytes unset; either way the next source follows, so a bad address
    // doesn't hold up the batch.
    request->done.add(this, [=, this](int status, const std::string& bytes) {
        if (status >= 200 && status < 300) arrival.asset->sources[source].bytes = bytes;
        fetch(arrival, source + 1);
    });
    request->failed.add(this, [=, this] { fetch(arrival, source + 1); });
}

void AssetManager::decodeNext() {
    const Files& files = Files::instance();
    // onTheWay_ goes down only in takeArrivals(), so decoded assets not yet taken in still fill a
    // place. Of 20 fetched ones 16 start, and 4 wait until others are taken.
    for (; !fetched_.empty() && onTheWay_ < mostOnTheWay; ++onTheWay_) {
        Arrival next = std::move(fetched_.front());
        fetched_.pop_front();
        Workers::instance().run([asset = next.asset, &files] { asset->decode(files); },
                                Callback<>(this, [this, next] { arrived_.push_back(next); }));
    }
}

void AssetManager::takeArrivals() {
    std::vector<std::shared_ptr<Batch>> changed;
    std::int64_t pixels = 0;
    while (!arrived_.empty()) {
        Arrival next = arrived_.front();
        std::int64_t more = std::int64_t(next.asset->bitmap.width()) * next.asset->bitmap.height();
        // The first picture of a frame goes whatever its size. Two of 700 by 700 make 980000,
        // under 1048576; a third stays at the front for the next frame.
        if (pixels > 0 && pixels + more > pixelsAtOnce) break;
        pixels += more;
        arrived_.pop_front();
        --onTheWay_;
        FrameLoop::instance().run([&] { take(next); });
        ++next.batch->done;
        if (std::ranges::find(changed, next.batch) == changed.end()) changed.push_back(next.batch);
    }
    decodeNext();
    for (const auto& batch : changed) report(*batch);
    // Has to come after the reports, which lower batches_ when a batch ends.
    if (batches_ == 0) FrameLoop::instance().beforeDrawing.remove(this, &AssetManager::takeArrivals);
}

void AssetManager::report(Batch& batch) {
    // The end gives exactly 1; before it, 3 of 4 gives 0.75. The callback is posted with copies,
    // so it needs no batch and sees the failures as of now.
    bool ended = batch.done == batch.total;
    if (ended) --batches_;
    double share = ended ? 1 : double(batch.done) / batch.total;
    FrameLoop::instance().post(
        Callback<>(this, [progress = batch.progress, share, failures = batch.failures] { progress(share, failures); }));
}

// ---- taking in what was decoded

void AssetManager::take(const Arrival& arrival) {
    LoadingAsset& asset = *arrival.asset;
    const std::string& name = asset.name;
    // A hollow document is dropped before it can be stored, and as a failure it also keeps the
    // asset's bytes from being saved below.
    if (asset.document && isHollow(name, *asset.document)) {
        asset.document = nullptr;
        asset.failures.push_back(asset.sources.front().place);
    }
    if (!asset.bitmap.empty()) takePicture(asset, arrival.batch->names.contains(std::string(skeletonPrefix) + name));
    // takePicture() moves the contents out of pictures but doesn't reset it, so it still marks the
    // description of an atlas, which isn't stored.
    if (asset.document && !asset.pictures && !takeXml(name, asset.document)) documents_[name] = asset.document;
    if (asset.object) objects_[name] = std::move(asset.object);
    if (asset.sound) sounds_[name] = asset.sound;

    for (const std::string& place : asset.failures) {
        logLine(LogLevel::error, "assets", "could not load " + place);
        arrival.batch->failures.push_back(place);
    }
    if (!asset.failures.empty()) return;
    for (const auto& source : asset.sources) {
        if (source.bytes) saveFileToRes(source.place, *source.bytes);
    }
}

void AssetManager::takePicture(LoadingAsset& asset, bool ofSkeleton) {
    const std::string& name = asset.name;
    double scale = getScaleFactor(name);
    Ref<Texture> texture = Texture::fromBitmap(std::exchange(asset.bitmap, {}), scale, asset.smaller);
    if (texture == Texture::empty()) {
        asset.failures.push_back(asset.sources.front().place);
        return;
    }
    texture->name = name;
    texture->page().again = asset.again;
    if (asset.keepsBitmap) keepBitmap(name, std::move(asset.kept));
    if (!asset.pictures) {
        textures_[name] = texture;
        return;
    }
    auto atlas = make<TextureAtlas>(name, texture, std::move(*asset.pictures), scale);
    // A skeleton's atlas goes to the factory alone, so atlas() and texture() don't find it.
    if (ofSkeleton) {
        GeneralFactory::instance().addBoneAtalsByObject(atlas);
    } else {
        atlases_[name] = atlas;
    }
    // Single pictures have returned above, so just atlases can rest. The page later tells this
    // atlas from a successor of the same name.
    if (asset.keepsFile) restful_[name] = {Ref<TexturePage>(&texture->page()), decoderOf(std::move(asset.file))};
}

bool AssetManager::takeXml(const std::string& name, const Ref<XmlDocument>& document) {
    if (!name.starts_with(skeletonPrefix)) return false;
    GeneralFactory::instance().addSkeletonByData(*document);
    return true;
}

// ---- resting

void AssetManager::rest(std::string_view atlas) {
    const auto found = restful_.find(atlas);
    if (found == restful_.end()) return;
    found->second.wanted = Rest::resting;
    found->second.ready = false;
    Renderer::instance().vacate(*found->second.page, found->second.pixels);
}

void AssetManager::wake(std::string_view atlas) { want(atlas, Rest::awake); }
void AssetManager::prepare(std::string_view atlas) { want(atlas, Rest::prepared); }

// While a decoding is under way this only notes the wish; the end of that decoding calls
// wakeNext(), which finds it.
void AssetManager::want(std::string_view atlas, Rest wanted) {
    if (const auto found = restful_.find(atlas); found != restful_.end()) found->second.wanted = wanted;
    if (!waking_) wakeNext();
}

// Picks by name, not by the order of the calls, the first atlas that is wanted, not yet prepared
// and still vacant.
void AssetManager::wakeNext() {
    const auto next = std::find_if(restful_.begin(), restful_.end(), [](const auto& each) {
        const Restful& atlas = each.second;
        return atlas.wanted != Rest::resting && !atlas.ready && Renderer::instance().vacant(*atlas.page);
    });
    waking_ = next != restful_.end();
    if (!waking_) return;
    auto bitmap = std::make_shared<PixelBitmap>();
    // The atlas may have been removed or replaced during the decoding, hence the lookup and the
    // comparison of pages. wakeNext() runs in either case; otherwise waking_ would stay set and no
    // other atlas would get its turn.
    Callback<> decoded(this, [this, name = next->first, page = next->second.page, bitmap] {
        const auto now = restful_.find(name);
        if (now != restful_.end() && now->second.page == page) takeDecoded(now->second, bitmap);
        wakeNext();
    });
    Workers::instance().run([pixels = next->second.pixels, bitmap] { *bitmap = pixels(); }, std::move(decoded));
}

// Goes by the wish of now, not that of the start: awake refills the page, resting drops the
// bitmap. For prepared, the bitmap becomes the page's source; it is moved out on use and so serves
// once, until rest() puts back the source that decodes.
void AssetManager::takeDecoded(Restful& atlas, const std::shared_ptr<PixelBitmap>& bitmap) {
    Renderer& renderer = Renderer::instance();
    if (atlas.wanted == Rest::awake) renderer.refill(*atlas.page, *bitmap);
    if (atlas.wanted != Rest::prepared || !renderer.vacant(*atlas.page)) return;
    atlas.ready = true;
    renderer.vacate(*atlas.page, [bitmap] { return std::move(*bitmap); });
}

// ---- by name

Ref<Texture> AssetManager::texture(std::string_view name) {
    // A single picture goes before one of the same name in an atlas; among atlases the first by
    // name wins.
    if (Ref<Texture> single = find(textures_, name)) return single;
    for (const auto& [_, atlas] : atlases_) {
        if (Ref<Texture> texture = atlas->texture(name)) return texture;
    }
    return nullptr;
}

std::vector<Ref<Texture>> AssetManager::textures(std::string_view prefix, std::string_view atlas) {
    auto less = [](const std::string& a, const std::string& b) { return lessNoCase(a, b); };
    std::map<std::string, Ref<Texture>, decltype(less)> found(less);  // a name that several atlases have counts once
    for (const auto& [name, each] : atlases_) {
        if (!atlas.empty() && atlas != name) continue;
        for (const std::string& picture : each->names(prefix)) found.emplace(picture, each->texture(picture));
    }
    if (atlas.empty()) {
        for (auto at = textures_.lower_bound(prefix); at != textures_.end() && at->first.starts_with(prefix); ++at) {
            // Replaces an atlas's picture of the same name, in agreement with texture(), while
            // emplace() above keeps the first one found.
            found.insert_or_assign(at->first, at->second);
        }
    }
    std::vector<Ref<Texture>> textures;
    for (auto& [_, texture] : found) textures.push_back(texture);
    return textures;
}

Ref<TextureAtlas> AssetManager::atlas(std::string_view name) const { return find(atlases_, name); }
Ref<Sound> AssetManager::sound(std::string_view name) const { return find(sounds_, name); }
Ref<XmlDocument> AssetManager::xml(std::string_view name) const { return find(documents_, name); }
const Value* AssetManager::object(std::string_view name) const { return findHeld(objects_, name); }
const Shape* AssetManager::getBitmapData(std::string_view name) const { return findHeld(bitmaps_, name); }

void AssetManager::removeTexture(std::string_view name) {
    forget(textures_, name);
    forget(bitmaps_, name);
}
// With its restful_ entry gone, a decoding under way finds nothing to fill and its bitmap is
// dropped.
void AssetManager::removeAtlas(std::string_view name) {
    forget(atlases_, name);
    forget(restful_, name);
}
void AssetManager::removeObject(std::string_view name) { forget(objects_, name); }
// Replacing an entry destroys the old Shape, so a pointer that getBitmapData() gave for it must
// not be used afterwards.
void AssetManager::keepBitmap(std::string_view name, Shape shape) {
    bitmaps_[std::string(name)] = std::make_unique<const Shape>(std::move(shape));
}

// fetched_ and arrived_ stay, so assets of running batches still enter the emptied tables.
void AssetManager::purge() {
    queue_.clear();
    textures_.clear();
    atlases_.clear();
    restful_.clear();
    sounds_.clear();
    documents_.clear();
    objects_.clear();
    bitmaps_.clear();
}

// Drops what running batches have waiting too, and loading() turns false.
void AssetManager::dispose() {
    purge();
    fetched_.clear();
    arrived_.clear();
    batches_ = 0;
    Owner::dispose();
}

}  // namespace solvane
