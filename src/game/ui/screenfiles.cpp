/*
 * Shares files between screens and dialogs by counting who holds each path. A load first holds its
 * files in the store, then fetches those that are absent as one batch; when a batch ends, each
 * waiting ScreenFiles checks whether its own files have come and calls `ready` or `failed`.
 * Releasing lowers the counts, and a later sweep drops what nobody holds. The store belongs to the
 * client, so all its ScreenFiles work on the same counts.
 */
#include "game/ui/screenfiles.h"

#include <algorithm>
#include <map>

#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/shell/resmanager.h"
#include "game/ui/blockers.h"
#include "game/ui/texttip.h"
#include "platform/base/memory.h"
#include "platform/kit/navigator.h"
#include "platform/loop.h"
#include "platform/skeleton/skeleton.h"

namespace solvane {

namespace {

// One thing that is loaded and dropped as a whole.
struct Unit {
    enum Kind { atlas, skeleton, picture, map } kind = atlas;
    std::string path;
    // How many ScreenFiles hold it; each counts once, however often it asks.
    int users = 0;
    // True from the queueing until its batch has ended, whether or not the file could be had.
    bool loading = false;

    // The assets know a file by this: "COPYCHAR/worm" is "worm", and a path without a slash stays
    // whole.
    std::string name() const { return path.substr(path.rfind('/') + 1); }
    bool isThere() const;
    void enqueue() const;
    void drop() const;
};

// Asks the assets themselves, not a flag, so a file that failed to load counts as absent. A
// skeleton needs both its bones and its atlas, a map both its ground and its "_bg" texture.
bool Unit::isThere() const {
    ResAssetManager& assets = Assets::sAsset();
    const GeneralFactory& figures = GeneralFactory::instance();
    if (kind == atlas) return static_cast<bool>(assets.atlas(name()));
    if (kind == skeleton) return figures.isSkeletonExist(name()) && figures.isBoneAltasExist(name());
    const Ref<Texture> found = assets.texture(name());
    if (kind == map) return found && assets.texture(name() + "_bg");
    // An atlas may have a picture of the same name, which the file hides once it is there.
    return found && found->fillsPage();
}

void Unit::enqueue() const {
    drop();  // half of it may be left
    if (kind == map) return Assets::sAsset().enqueueMap(path);
    auto add = [](const std::string& file) {
        Assets::sAsset().enqueue(ResManager::instance().getResFile("textures/0.5x/" + file));
    };
    add(path + ".png");
    if (kind != picture) add(path + ".xml");
    // "COPYCHAR/worm" thus asks for worm.png, worm.xml and skeleton_worm.xml, all in COPYCHAR.
    if (kind == skeleton) add(path.substr(0, path.rfind('/') + 1) + "skeleton_" + name() + ".xml");
}

void Unit::drop() const {
    ResAssetManager& assets = Assets::sAsset();
    assets.removeAtlas(name());
    assets.removeTexture(name());
    if (kind == map) assets.removeTexture(name() + "_bg");
    if (kind != skeleton) return;
    GeneralFactory::instance().removeSkeleton(name());
    GeneralFactory::instance().removeBoneAtlas(name());
}

}  // namespace

// Counts the users of each file.
class FileStore : public Owner {
  public:
    static FileStore& instance() { return Client::of<FileStore>(); }

    // A path that is already known keeps its unit and the kind it was first held with. The count
    // rises just when the path is new to this user, which matches the single decrease in
    // release().
    void hold(ScreenFiles& user, Unit::Kind kind, const std::string& path) {
        Unit& unit = units.try_emplace(path, Unit{kind, path}).first->second;
        if (user.held_.insert(path).second) ++unit.users;
    }

    // The paths must be held before, as at() throws for an unknown one. What another batch is
    // loading isn't queued again; its user waits for that batch to end.
    void fetch(const std::set<std::string>& paths) {
        std::vector<std::string> batch;
        for (const std::string& path : paths) {
            Unit& unit = units.at(path);
            if (unit.loading || unit.isThere()) continue;
            unit.loading = true;
            unit.enqueue();
            batch.push_back(path);
        }
        if (batch.empty()) return;
        Assets::sAsset().load(this, [this, batch](double share) {
            LoadingOverlay::instance().showLoadingRatio(share);
            progress.dispatch(share);
            if (share < 1) return;
            // Cleared before the signal, because arrived() goes by these flags.
            for (const std::string& path : batch) units.at(path).loading = false;
            loaded.dispatch();
            // Files whose last user left during the load were spared by earlier sweeps, so they
            // are looked at once more.
            sweepSoon();
        });
    }

    // Not at once: the next screen may want the same.
    void sweepSoon() {
        FrameLoop::instance().post([sweep = Callback<>(this, &FileStore::sweep)] { sweep(); });
    }

    std::map<std::string, Unit> units;  // by path
    Signal<> loaded;                    // a batch has ended
    Signal<double> progress;            // of a batch

  private:
    void sweep() {
        const auto dropped = std::erase_if(units, [](const auto& each) {
            const Unit& unit = each.second;
            // A unit that is loading stays even without users: its batch will still look it up by
            // path.
            if (unit.users > 0 || unit.loading) return false;
            unit.drop();
            return true;
        });
        if (dropped > 0) returnFreeMemory();
    }
};

void ScreenFiles::load(const FileList& files, Callback<> ready, Callback<> failed) {
    begin(files, Cover::none, std::move(ready), std::move(failed));
}

void ScreenFiles::loadForScreen(const FileList& files, Callback<> ready, std::string back) {
    begin(files, Cover::screen, std::move(ready), {this, [back] { Navigator::instance().show(back); }});
}

void ScreenFiles::loadForDialog(const FileList& files, Node& dialog, Callback<> ready) {
    begin(files, Cover::dialog, std::move(ready), {&dialog, [&dialog] { dialog.dispose(); }});
}

// Replaces a load that is still running: its cover goes, and its callbacks are no longer called.
// Files held by earlier loads stay held until release(); just the new ones are waited for.
void ScreenFiles::begin(const FileList& files, Cover cover, Callback<> ready, Callback<> failed) {
    FileStore& store = FileStore::instance();
    uncover();
    waiting_ = false;
    // What was held before may have been used up, as the ground of a map is.
    wanted_.clear();
    auto want = [&](Unit::Kind kind, const std::string& path) {
        // All are held before the fetch, so that a sweep can't drop those that are already there
        // while the others load.
        store.hold(*this, kind, path);
        wanted_.insert(path);
    };
    for (const std::string& path : files.atlases) want(Unit::atlas, path);
    for (const std::string& path : files.skeletons) want(Unit::skeleton, path);
    for (const std::string& path : files.pictures) want(Unit::picture, path);
    if (files.map != 0) want(Unit::map, "map_" + std::to_string(files.map));

    store.fetch(wanted_);
    // Also waits when the missing files belong to a batch that someone else has started.
    if (!isLoading()) return ready();
    waiting_ = true;
    // Kept from the moment of the call and put back in arrived(), so that the callbacks run under
    // the same flag as the call did.
    isAsked_ = FrameLoop::instance().isAsked;
    ready_ = std::move(ready);
    failed_ = std::move(failed);
    cover_ = cover;
    if (cover == Cover::screen) LoadingOverlay::instance().showLoading();
    if (cover == Cover::dialog) shown_ = LoadData::show();
    store.loaded.add(this, &ScreenFiles::arrived);
}

bool ScreenFiles::isLoading() const {
    return std::ranges::any_of(wanted_, [](const auto& path) { return FileStore::instance().units.at(path).loading; });
}

// Runs at the end of any batch, also one that has none of these files, and so returns while one of
// its own is still loading.
void ScreenFiles::arrived() {
    if (!waiting_ || isLoading()) return;
    // The wait and the cover end before the callbacks, since these may begin another load.
    waiting_ = false;
    FrameLoop::instance().isAsked = isAsked_;
    uncover();
    const auto& units = FileStore::instance().units;
    // A finished batch doesn't mean that each file came, so all are looked up again.
    if (std::ranges::all_of(wanted_, [&](const auto& path) { return units.at(path).isThere(); })) return ready_();
    TextTip::instance().showByLang("filesFail");
    failed_();
}

void ScreenFiles::uncover() {
    // The exchange makes a second call do nothing, so a cover is taken down once.
    const Cover cover = std::exchange(cover_, Cover::none);
    if (cover == Cover::screen) LoadingOverlay::instance().hiddenLoading();
    if (cover == Cover::dialog) LoadData::hide(shown_);
}

Signal<double>& ScreenFiles::progress() { return FileStore::instance().progress; }

// Has to come before the posted sweep, which drops what has no users. Maps are left out and go
// with that sweep.
void ScreenFiles::takeOver() {
    FileStore& store = FileStore::instance();
    for (auto& [path, unit] : store.units) {
        if (unit.users == 0 && unit.kind != Unit::map) store.hold(*this, unit.kind, path);
    }
}

void ScreenFiles::release() {
    waiting_ = false;
    wanted_.clear();
    // At the client's end the store may have gone before.
    if (held_.empty() || !Client::current().has<FileStore>()) return held_.clear();
    uncover();
    FileStore& store = FileStore::instance();
    // Each held path is still in the store, because a sweep spares units with users.
    for (const std::string& path : std::exchange(held_, {})) --store.units.at(path).users;
    store.sweepSoon();
}

void ScreenFiles::dispose() {
    // The destructor comes here too; after an earlier dispose() nothing is held and no count falls
    // twice.
    release();
    Owner::dispose();
}

}  // namespace solvane
