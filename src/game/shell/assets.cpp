/*
 * Keeps the game's textures, maps, skeletons and screen positions, and decides which large atlases
 * hold graphics memory. ResAssetManager adds to the general loader the repair of damaged files,
 * the choice of where a map comes from, the storing of what the server sent, and the resting and
 * waking of atlases between town and fight. Assets reads positions and textures from it and works
 * out the visible part of the stage. ParticleAssets lends trails from a small pool that is made
 * when first needed.
 */
#include "game/shell/assets.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>

#include "game/shell/constants.h"
#include "game/shell/resmanager.h"
#include "platform/base/hash.h"
#include "platform/base/log.h"
#include "platform/base/memory.h"
#include "platform/base/numbers.h"
#include "platform/base/xml.h"
#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/files/files.h"
#include "platform/skeleton/skeleton.h"
#include "platform/text/textbox.h"
#include "platform/tween/particles.h"

namespace solvane {
namespace {

// The atlases that no fight shows. While one goes on they leave the graphics card, and come back from their files,
// which stay in memory. One that is drawn meanwhile costs that frame its decoding.
struct TownAtlas {
    // These names also decide in mayRest what may leave the graphics card, so a new atlas needs
    // only a row here.
    std::string_view name;
    bool seenBeforeFight;  // while its map loads
    bool ofScreen;         // so large that only its screen's first picture hands it to the graphics card
};
constexpr TownAtlas townAtlases[] = {
    {"hall", false, true},        {"btRoom", true, true},    {"rankList", true, true},    {"btSkillDlg", true, false},
    {"smallmap", true, false},    {"missions", false, true}, {"FriendDlg", false, false}, {"aboutMe", false, false},
    {"freshGifts", false, false}, {"buyDlg", false, false},  {"backpack", false, false}};

// The large ones that the town never shows: one wakes while a map loads, the other with the end of a fight.
constexpr std::string_view fightEffects = "magic", fightResult = "result";

bool isShared(std::string_view name) {
    const auto& names = Constants::SkelotonDataNameArr();
    return std::find(names.begin(), names.end(), name) != names.end();
}

// "map_1001", and "map_1001_bg" unless only the ground counts.
bool isMap(std::string_view name, bool groundOnly = false) {
    if (!name.starts_with("map_")) return false;
    name.remove_prefix(4);
    // "map_1001_bg" is cut down to "1001" and passes. With groundOnly it keeps "_bg", which isn't
    // made of digits, and fails. A bare "map_" fails too.
    if (!groundOnly && name.ends_with("_bg")) name.remove_suffix(3);
    return !name.empty() && name.find_first_not_of("0123456789") == std::string_view::npos;
}

// The light of map 208 stops shells pixel by pixel, so it has the map's scale.
bool isLight(std::string_view name) { return name.find("energyLight") != std::string_view::npos; }

std::string mapName(int mapId, std::string_view kind) {
    std::string name = "map_" + std::to_string(mapId);
    if (!kind.empty()) name += "_" + std::string(kind);
    return name;
}

void keepFile(const std::optional<std::string>& place, std::string_view bytes) {
    // What is already there is never overwritten, and a name that gives no valid place is passed
    // over.
    if (place && !Files::instance().exists(*place)) Files::instance().write(*place, bytes);
}

// Chests have a picture for each size, all else one for a family of ten.
int pictureFrame(int category, int frame) {
    constexpr int chests = 26;
    // Frame 1091 of a weapon shows picture 109. Chest 2 shows 102, while chest 112 keeps its own
    // number.
    if (category != chests) return frame / 10;
    return frame >= 1 && frame <= 3 ? frame + 100 : frame;
}

}  // namespace

// ---- ResAssetManager

ResAssetManager::ResAssetManager() : AssetManager(Constants::scaleFactor) {
    // The shape that shells blast out of the ground.
    if (const auto bytes = Files::instance().read("package:native/k1.png"))
        keepBitmap("k1", PixelBitmap::decode(*bytes));
}

void ResAssetManager::loadHealing(Progress progress, std::vector<std::string> failedBefore) {
    // Once everything has been tried, the damaged files are replaced and loaded in a further pass.
    // The caller hears of a share of 1 only from the last pass, with all that failed on the way.
    AssetManager::load(this, [=, this](double share, const std::vector<std::string>& damaged) {
        std::vector<std::string> failed = failedBefore;
        bool again = false;
        for (const std::string& place : share < 1 ? std::vector<std::string>() : damaged) {
            // Replacing one file also discards its companions. If such a companion is in the same
            // list, its own replacement fails, but it is queued already and must not be reported.
            const bool goneWithItsOtherHalf = again && place.starts_with(Files::storage("res/"));
            if (replaceDamaged(place)) {
                again = true;
            } else if (!goneWithItsOtherHalf) {
                failed.push_back(place);
            }
        }
        if (again) return loadHealing(progress, failed);
        progress(share, share < 1 ? damaged : failed);
    });
}

// Queues what is to be loaded in its place; false when it isn't a file in storage.
bool ResAssetManager::replaceDamaged(const std::string& place) {
    const std::string storage = Files::storage("res/");
    if (!place.starts_with(storage)) return false;
    ResManager& resources = ResManager::instance();
    const std::string path = place.substr(storage.size());
    // Refused when there is nothing to discard; without this the same place could be queued over
    // and over.
    if (!resources.discard(path)) return false;

    // Picture, atlas and skeleton of one name are one thing.
    std::vector<std::string> files = {path};
    // For "skeleton_hero.xml" the name becomes "hero", and hero.png, hero.xml and
    // skeleton_hero.xml are looked at in the same folder.
    if (path.starts_with("textures/")) {
        const std::string folder = path.substr(0, path.rfind('/') + 1), prefix = "skeleton_";
        std::string name = assetName(path);
        if (name.starts_with(prefix)) name.erase(0, prefix.size());
        // What was built from the old files has to go, or it would live on beside the new ones.
        GeneralFactory::instance().removeSkeleton(name);
        GeneralFactory::instance().removeBoneAtlas(name);
        for (const std::string& file : {name + ".png", name + ".xml", prefix + name + ".xml"}) {
            // Only companions that are on the device are replaced; one that would come from the
            // web wasn't part of the damage.
            const bool isHere = !isWebAddress(resources.getResFile(folder + file));
            if (isHere && folder + file != path) files.push_back(folder + file);
        }
    }
    for (const std::string& file : files) {
        // Discarded before the place is asked for, so that getResFile no longer points at the
        // damaged file.
        resources.discard(file);
        enqueue(resources.getResFile(file));
    }
    return true;
}

void ResAssetManager::enqueueMap(std::string_view name) {
    for (const TownAtlas& atlas : townAtlases) {
        // Atlases that can still be seen while the map loads stay until restTown.
        if (!atlas.seenBeforeFight) Assets::sAsset().rest(atlas.name);
    }
    // Memory is given back before the effects are woken, which keeps the peak low.
    returnFreeMemory();
    Assets::sAsset().wake(fightEffects);
    const std::string files[] = {std::string(name) + ".png", std::string(name) + "_bg.png"};
    std::string folder = Constants::MapUrl();
    for (const std::string& root : {Files::storage(Constants::SaveMapPath), Files::package(Constants::SaveMapPath)}) {
        // Ground and background must come from the same place. If storage has only one of the two,
        // it doesn't count.
        const bool whole = std::all_of(std::begin(files), std::end(files),
                                       [&](const std::string& file) { return Files::instance().exists(root + file); });
        // The later root wins, so a whole pair in the package goes before one in storage; without
        // either, both files come from the server.
        if (whole) folder = root;
    }
    for (const std::string& file : files) {
        if (const auto place = Files::join(folder, file)) enqueue(*place);
    }
}

void ResAssetManager::restTown() {
    for (const TownAtlas& atlas : townAtlases) rest(atlas.name);
    // Rests the result as well, which isn't in the table because the town doesn't show it.
    rest(fightResult);
    wake(fightEffects);
    returnFreeMemory();
}

void ResAssetManager::expectTown() {
    rest(fightEffects);
    returnFreeMemory();
    for (const TownAtlas& atlas : townAtlases) {
        // Holds for btRoom and rankList, the large ones that are also seen while a map loads. The
        // others wait for wakeTown.
        if (atlas.seenBeforeFight && atlas.ofScreen) prepare(atlas.name);
    }
}

void ResAssetManager::wakeTown() {
    // The large ones are only prepared, since their screen's first picture hands them over; the
    // rest are woken at once.
    for (const TownAtlas& atlas : townAtlases) atlas.ofScreen ? prepare(atlas.name) : wake(atlas.name);
    rest(fightEffects);
    rest(fightResult);
}

Ref<Texture> ResAssetManager::getMapTexture(int mapId, std::string_view kind) { return texture(mapName(mapId, kind)); }
void ResAssetManager::removeMapTexture(int mapId, std::string_view kind) { removeTexture(mapName(mapId, kind)); }

void ResAssetManager::saveMap(std::string_view fileName, std::string_view bytes) {
    keepFile(Files::join(Files::storage(Constants::SaveMapPath), fileName), bytes);
}

// What the server had to send is here next time. Only its own resources are kept, in their own places.
void ResAssetManager::saveFileToRes(const std::string& address, const std::string& bytes) {
    logLine(LogLevel::info, "saveFileToRes", address);
    const std::string name = assetName(address), root = Constants::ResUrl();
    if (isMap(name)) {
        saveMap(name + ".png", bytes);
    } else if (address.starts_with(root)) {
        // With "/textures/a%20b.png" after the root, the path becomes "textures/a b.png". Leading
        // slashes go, and the min covers a path made of nothing else, where the search finds no
        // position.
        const std::string path = percentDecode(std::string_view(address).substr(root.size()));
        keepFile(Files::join("storage:res", path.substr(std::min(path.find_first_not_of('/'), path.size()))), bytes);
    }
}

Ref<Picture> ResAssetManager::getGoodsImage(int category, int frame) {
    const std::string name = "part/" + std::string(Constants::getGoodsNameById(category)) + "_" +
                             std::to_string(category) + "_" + std::to_string(pictureFrame(category, frame));
    return GeneralFactory::instance().getTextureDisplay(name);
}

Ref<Picture> ResAssetManager::getGoodsImageByRect(int category, int frame, const Rect& rect) {
    Ref<Picture> picture = getGoodsImage(category, frame);
    if (!picture) return nullptr;
    // With the pivot at the corner, the position set below is the picture's left top.
    picture->setPivot(0, 0);
    // The 1.0 keeps small pictures from growing. A picture of 200 by 100 in a square of 100 gets
    // 0.5, becomes 100 by 50 and is set 25 lower to stand in the middle.
    const double fit = std::min({1.0, rect.width / picture->width(), rect.height / picture->height()});
    // Both sizes are worked out before either is set, so they come from the untouched picture.
    const double width = picture->width() * fit, height = picture->height() * fit;
    picture->setWidth(width);
    picture->setHeight(height);
    picture->setPosition(std::floor(rect.x + (rect.width - width) / 2),
                         std::floor(rect.y + (rect.height - height) / 2));
    return picture;
}

const ResAssetManager::Places* ResAssetManager::getScreenPos(std::string_view screen) const {
    auto at = places_.find(screen);
    return at == places_.end() ? nullptr : &at->second;
}

void ResAssetManager::addPlaces(const XmlDocument& document) {
    for (const XmlNode& screen : document.root().children("Screen")) {
        // Several documents may describe one screen: their items are joined, and a later entry
        // replaces an earlier one of the same name.
        Places& places = places_[screen.textOf("name")];
        for (const XmlNode& item : screen.descendants("Item")) {
            places[item.textOf("name")] = {item.realOf("x"), item.realOf("y"), item.realOf("width"),
                                           item.realOf("height")};
        }
    }
}

// Tells XML that can be read but lacks its content: a skeleton file needs the root "skeletons",
// and ScreensPos at least one Screen.
bool ResAssetManager::isHollow(const std::string& name, const XmlDocument& document) {
    if (name.starts_with("skeleton_")) return document.root().name() != "skeletons";
    return name == "ScreensPos" && !document.root().child("Screen");
}

bool ResAssetManager::takeXml(const std::string& name, const Ref<XmlDocument>& document) {
    // Position files go into places_; all other XML stays with the general loader.
    if (name.find("ScreensPos") == std::string::npos) return AssetManager::takeXml(name, document);
    addPlaces(*document);
    return true;
}

void ResAssetManager::purge() {
    AssetManager::purge();
    places_.clear();
}

// The packer counts with the same figures.
double ResAssetManager::getScaleFactor(const std::string& name) {
    // At a scale of 0.5 these have 0.4 and "wedding" has 0.35, while shared figures, maps and
    // lights stay at 1.
    if (name == "UI_1" || name == "UI_2" || name == "ui_3" || name == "ui4") return 0.8 * scale();
    if (name == "wedding") return 0.7 * scale();
    return isShared(name) || isMap(name) || isLight(name) ? 1 : scale();
}
bool ResAssetManager::getUseMipMaps(const std::string& name) {
    return isShared(name) || AssetManager::getUseMipMaps(name);  // figures are shown smaller than they are drawn
}
bool ResAssetManager::mayRest(const std::string& name) {
    return name == fightEffects || name == fightResult || std::ranges::count(townAtlases, name, &TownAtlas::name) > 0;
}
// The ground and the light keep their pixels in memory; the "_bg" picture doesn't.
bool ResAssetManager::keepsBitmap(const std::string& name) { return isMap(name, true) || isLight(name); }

// ---- Assets

namespace {
struct MissedPlaces {
    std::set<std::string> told;  // some are asked for again and again
};
}  // namespace

ResAssetManager& Assets::sAsset() { return Client::of<ResAssetManager>(); }

// Asks without a log line, for items that may well be missing.
std::optional<Rect> Assets::findPosition(std::string_view screen, std::string_view item) {
    const ResAssetManager::Places* places = sAsset().getScreenPos(screen);
    if (!places) return std::nullopt;
    auto at = places->find(item);
    return at == places->end() ? std::nullopt : std::optional(at->second);
}

std::optional<Rect> Assets::getPosition(std::string_view screen, std::string_view item) {
    const std::optional<Rect> place = findPosition(screen, item);
    if (place) return place;
    const std::string missing = "no place " + std::string(item) + " of " + std::string(screen);
    // The insert succeeds only for a new text, so each missing place is logged once.
    if (Client::of<MissedPlaces>().told.insert(missing).second) logLine(LogLevel::error, "Assets", missing);
    return std::nullopt;
}

void Assets::positionDisplay(Node& node, std::string_view screen, std::string_view item) {
    // An unknown item leaves the node where and as large as it is.
    if (const auto place = getPosition(screen, item)) {
        node.setPosition(place->x, place->y);
        node.setWidth(place->width);
        node.setHeight(place->height);
    }
    auto* text = dynamic_cast<TextBox*>(&node);
    // Depends on the screen, not on the item: a text shrinks to fit even if its own place is
    // missing.
    if (text && sAsset().getScreenPos(screen)) text->setFit(TextBox::Fit::shrink);
}

Ref<Picture> Assets::picture(std::string_view name) { return make<Picture>(sAsset().texture(name)); }
Ref<Texture> Assets::emptyTexture() { return Texture::empty(); }

Rect Assets::visible() {
    const Viewport& view = Display::game().viewport();
    // A negative x means that the stage is wider than the window. With x = -60 and a scale of 0.5,
    // 120 stage units are hidden at either side and the width falls by 240.
    const double cut = view.x < 0 ? -view.x / view.scale : 0;  // at either side
    return {cut, 0, std::floor(Constants::STAGE_WIDTH - 2 * cut), Constants::STAGE_HEIGHT};
}

// This and the points below follow the visible part, so what is placed by them stays on screen
// when the sides are cut off.
Point Assets::leftTop() { return {visible().x, 0}; }
Point Assets::rightTop() { return leftTop() + Point{visible().width, 0}; }
Point Assets::leftBottom() { return leftTop() + Point{0, visible().height}; }
Point Assets::rightBottom() { return leftTop() + Point{visible().width, visible().height}; }
Point Assets::leftCenter() { return leftTop() + Point{0, double(half(visible().height))}; }
Point Assets::rightCenter() { return rightTop() + Point{0, double(half(visible().height))}; }
Point Assets::topCenter() { return leftTop() + Point{double(half(visible().width)), 0}; }
Point Assets::bottomCenter() { return leftBottom() + Point{double(half(visible().width)), 0}; }

// ---- ParticleAssets

namespace {

std::vector<Ref<ParticleEmitter>> makeTrails() {
    constexpr int trails = 4;
    // A missing or unreadable file leads to an empty style, then to no picture, and so to an empty
    // pool with one log line.
    const std::string json = Files::instance().read("package:native/trail.json").value_or("");
    const auto style = parseJson(json).value_or(Value());
    const auto place = Files::join("package:native", asText(member(style, "texture")));
    const auto bytes = place ? Files::instance().read(*place) : std::nullopt;
    std::vector<Ref<ParticleEmitter>> pool;
    if (!bytes) {
        logLine(LogLevel::error, "ParticleAssets", "no trail in the package");
        return pool;
    }
    // One texture serves all the emitters.
    const Ref<Texture> texture = Texture::fromBitmap(PixelBitmap::decode(*bytes));
    for (int i = 0; i < trails; ++i) pool.push_back(make<ParticleEmitter>(ParticleStyle::parse(json), texture));
    return pool;
}

struct TrailPool {
    std::vector<Ref<ParticleEmitter>> trails = makeTrails();
};

}  // namespace

Ref<ParticleEmitter> ParticleAssets::checkOut() {
    auto& pool = Client::of<TrailPool>().trails;
    // Null when all trails are out or none could be made; the caller has to do without.
    if (pool.empty()) return nullptr;
    Ref<ParticleEmitter> trail = pool.back();
    pool.pop_back();
    return trail;
}

// Give back each trail once: the pool doesn't compare, and one that lies in it twice would be lent
// to two users at a time.
void ParticleAssets::checkIn(const Ref<ParticleEmitter>& trail) { Client::of<TrailPool>().trails.push_back(trail); }

}  // namespace solvane
