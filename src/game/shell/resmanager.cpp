#include "game/shell/resmanager.h"

#include <algorithm>
#include <deque>
#include <set>

#include "game/shell/application.h"
#include "game/shell/constants.h"
#include "game/shell/followwindow.h"
#include "game/shell/lang.h"
#include "game/shell/updatewriter.h"
#include "game/shell/versionlog.h"
#include "platform/base/log.h"
#include "platform/base/text.h"
#include "platform/display/display.h"
#include "platform/files/files.h"
#include "platform/files/workers.h"
#include "platform/loop.h"
#include "platform/native/app.h"
#include "platform/net/http.h"
#include "platform/text/textbox.h"

namespace solvane {
namespace {

constexpr const char* CHANGERLOG = "ChangerLog.xml";
constexpr int transfersAtOnce = 4;

// Pauses between tries, in ms. Each is twice the last, up to the longest: short while only the log is asked for, or the
// player is making room, long when a file has failed, which may be no good and is fetched whole each time.
constexpr int firstPause = 4000, longestForLog = 32'000, longestForRoom = 32'000, longestForFiles = 256'000;

std::string serverAddress(std::string_view path) {
    return Files::join(Constants::ResUrl() + "/", path).value_or(std::string());
}
std::string stored(std::string_view path) { return "storage:res/" + std::string(path); }

std::optional<VersionLog> readLog(const std::string& place) {
    const auto bytes = Files::instance().read(place);
    if (!bytes) return std::nullopt;
    auto log = VersionLog::parse(*bytes);
    if (!log) logLine(LogLevel::error, "ResManager", place + " can't be read; taken as absent");
    return log;
}

// There while earlier updates are removed.
constexpr const char* droppedLog = "storage:dropped.xml";

// All of them, also when the app was closed in the middle: what is left would take room, and be read.
void removeDropped() {
    Files& files = Files::instance();
    if (!files.exists(droppedLog)) return;
    for (const char* place : {"storage:update", "storage:res", droppedLog}) files.remove(place);
}

// All that is newer than the package is fetched then, also what waits already, since it counts on them.
void dropEarlierUpdates() {
    Files& files = Files::instance();
    if (files.exists("storage:update/ChangerLog.xml")) return;  // all have arrived, and some are among them already
    if (files.exists(stored(CHANGERLOG)) && files.move(stored(CHANGERLOG), droppedLog)) removeDropped();
}

}  // namespace

struct ResManager::Update {
    Callback<double> progress;
    Timer retry;
    int pause = firstPause;
    std::size_t atOnce = transfersAtOnce;
    bool isRoomWanted = false;  // the player has been told to make some
    std::vector<Ref<HttpRequest>> requests;

    // ---- for one log of the server: a second try goes on where the first has stopped
    std::string serverLog;
    std::shared_ptr<UpdateWriter> writer;

    // ---- of this try
    std::set<std::string> saved;  // also by earlier ones
    std::deque<std::string> waiting;
    std::size_t files = 0, saving = 0;
    bool hasNoRoom = false;

    ~Update() {
        stop();
        if (writer) writer->stop();
    }
    void stop() {
        for (const auto& request : std::exchange(requests, {})) request->cancel();
    }
    double finished() const { return static_cast<double>(saved.size()) / static_cast<double>(files); }
};

ResManager::ResManager() { FrameLoop::instance(); }  // which must outlive the timer
ResManager::~ResManager() { say(""); }

void ResManager::update(Callback<double> progress) {
    update_ = std::make_unique<Update>();
    update_->progress = std::move(progress);
    say("");
    removeDropped();
    for (const char* folder : {"storage:res", "storage:update"}) Files::instance().removeUnfinished(folder);
    askForLog();
}

void ResManager::askForLog() {
    const auto request = HttpRequest::get(serverAddress(CHANGERLOG), HttpRequest::mostOfPage);
    auto fail = [this](const std::string& why) {
        logLine(LogLevel::info, "IO error: ", why);
        tryAgain(longestForLog);
    };
    request->failed.add(this, fail);
    request->done.add(this, [this, fail](int status, const std::string& log) {
        if (status / 100 != 2) return fail("status " + std::to_string(status));
        compare(log);
    });
    update_->requests.push_back(request);
}

void ResManager::compare(const std::string& serverLog) {
    Application::log("changelog.xml路径：", serverAddress(CHANGERLOG));
    const auto server = VersionLog::parse(serverLog);
    if (!server) return tryAgain(longestForLog);
    say("");
    if (!UpdateWriter::settle()) return waitForRoom();
    const VersionLog package = readLog("package:res/ChangerLog.xml").value_or(VersionLog());
    const auto storage = readLog(stored(CHANGERLOG));

    std::vector<std::string> files;
    if (storage) {
        packageVersion = package.version;
        for (const std::string& file : storage->filesSince(package.version)) {
            if (Files::instance().exists(stored(file))) continue;
            Application::log("ResManager", "本地文件丢失需重新加载:" + file);
            files.push_back(file);
        }
    }
    localVersion = storage ? storage->version : package.version;
    serverVersion = server->version;
    Application::log("ResManager", "当前资源版本:" + std::to_string(localVersion) +
                                       " 服务器最新版本:" + std::to_string(serverVersion));
    if (!NativeApp::instance().isDesktop() && needsNewerApp(server->requiredApp, Application::getAppVersionNamber())) {
        Application::log("ResManager", "游戏版本不匹配，强制更新游戏，forceUpdate's version:" + server->requiredApp);
        return ForceUpdateGame::show();
    }
    if (localVersion < serverVersion) std::ranges::copy(server->filesSince(localVersion), std::back_inserter(files));

    Update& update = *update_;
    if (std::exchange(update.serverLog, serverLog) != serverLog) {
        update.writer = std::make_shared<UpdateWriter>(*server, package.version, localVersion);
        update.pause = firstPause;
    }
    // Earlier apps wrote into "res/" at once, and half an update of theirs would hide what a newer package has.
    // Screens keep there only what the package lacks, and no archives.
    const auto isOfUpdate = [](const auto& file) {
        const auto own = Files::join("storage:res", file.first), theirs = Files::join("package:res", file.first);
        return own && Files::instance().exists(*own) && (own->ends_with(".zip") || Files::instance().exists(*theirs));
    };
    if (!storage && std::ranges::any_of(server->lastChanges(), isOfUpdate)) Files::instance().remove("storage:res");
    if (files.empty()) return report(1);

    std::set<std::string> known;
    update.waiting.clear();
    update.saved.clear();
    for (const std::string& file : files) {
        if (!known.insert(file).second) continue;
        if (update.writer->has(file)) {
            update.saved.insert(file);
        } else {
            update.waiting.push_back(file);
        }
    }
    update.files = known.size();
    goOn();
}

// What the server can't give holds up none of the others: the next try has to fetch only that.
void ResManager::goOn() {
    Update& update = *update_;
    if (update.saved.size() == update.files) return complete();
    std::erase_if(update.requests, [](const auto& request) { return !request->running(); });
    for (; !update.waiting.empty() && update.requests.size() + update.saving < update.atOnce;
         update.waiting.pop_front())
        fetch(update.waiting.front());
    if (update.requests.empty() && update.saving == 0)
        return tryAgain(update.hasNoRoom ? longestForRoom : longestForFiles);
    if (!update.saved.empty()) report(update.finished());
}

void ResManager::fetch(const std::string& path) {
    Application::log("ResManager", "加载资源:" + path);
    const auto request = HttpRequest::get(serverAddress(path));
    const double start = FrameLoop::instance().seconds();
    request->progress.add(this, [this, path, start, own = request.get()](double loaded, double total) {
        // On a thin line large files would hold each other up until the app is closed: each awaits its turn.
        const double passed = FrameLoop::instance().seconds() - start, left = (total - loaded) / loaded * passed;
        if (own != update_->requests.front().get() && passed > 5 && left > 60) {
            own->cancel();
            update_->atOnce = 1;
            return update_->waiting.push_back(path);
        }
        const double share = total > 0 ? std::min(1.0, loaded / total) : 0;
        say(path + "..." + std::to_string(static_cast<int>(share * 100)) + "%");
        // Never quite 1 before everything has been written.
        report(update_->finished() + share * 0.99 / static_cast<double>(update_->files));
    });
    request->failed.add(this, [this, path](const std::string& why) {
        update_->waiting.clear();  // the line would fail for the others, too
        update_->atOnce = 1;       // each begins anew, and one may arrive between two gaps where four don't
        update_->pause = std::min(update_->pause, longestForLog);  // the line may be back at any time
        update_->stop();
        failed(path, why);
    });
    request->done.add(this, [this, path](int status, const std::string& bytes) {
        if (status / 100 != 2) return failed(path, "status " + std::to_string(status));
        save(path, bytes);
    });
    update_->requests.push_back(request);
}

// In the background: a large archive takes seconds, most of them waiting for the disk.
void ResManager::save(const std::string& path, const std::string& bytes) {
    if (path.ends_with(".zip")) say("unzip " + path);
    ++update_->saving;
    auto why = std::make_shared<const char*>("can't be saved");  // unless it returns: memory may run out
    Callback<> saved(this, [this, path, why, writer = update_->writer] {
        if (update_->writer != writer) return;  // of an earlier update
        --update_->saving;
        if (*why == UpdateWriter::cantWrite) {
            // There would be no room for the others, either, unless some have just fitted.
            if (update_->saved.empty() || update_->pause > firstPause) update_->waiting.clear();
            update_->hasNoRoom = true;
        }
        if (*why) return failed(path, *why);
        update_->saved.insert(path);
        update_->atOnce = std::min<std::size_t>(update_->atOnce + 1, transfersAtOnce);
        update_->pause = firstPause;
        goOn();
    });
    Workers::instance().run(
        [why, path, all = bytes, writer = update_->writer]() mutable { *why = writer->save(path, std::move(all)); },
        [saved = std::move(saved)] { saved(); });
}

void ResManager::complete() {
    if (!UpdateWriter::finish(update_->serverLog)) return waitForRoom();
    say("");
    report(1);
}

void ResManager::waitForRoom() {
    update_->hasNoRoom = true;
    tryAgain(longestForRoom);
}

void ResManager::failed(const std::string& path, const std::string& why) {
    logLine(LogLevel::error, "ResManager", path + ": " + why);
    goOn();
}

void ResManager::tryAgain(int longestPause) {
    update_->stop();
    const bool hasNoRoom = std::exchange(update_->hasNoRoom, false);
    if (hasNoRoom && !std::exchange(update_->isRoomWanted, true))
        update_->pause = firstPause;  // gaps may have grown it
    // It doesn't fit beside the earlier ones, and the player makes no room.
    if (hasNoRoom && update_->pause >= longestForRoom) dropEarlierUpdates();
    say(LangManager::t(hasNoRoom ? "cantKeep" : "updateWaits"));
    update_->pause = std::min(update_->pause, longestPause);
    update_->retry.start(update_->pause, 1, this, &ResManager::askForLog);
    update_->pause *= 2;
}

void ResManager::report(double share) {
    const Callback<double> progress = update_->progress;  // it may start the next update
    progress(share);
}

// On the native display: the game's own is not there yet.
void ResManager::say(const std::string& text) {
    if (line_) line_->removeFromParent();
    line_ = nullptr;
    if (text.empty()) return;
    line_ = make<TextBox>(stageWidth, 40, text, 22);
    line_->setOutline(0x381C0A, 3);
    line_->setTouchable(false);
    followWindow(*line_, [line = line_.get()] {
        const Viewport& stage = Display::game().viewport();
        line->setPosition(stage.x, stage.y + (stageHeight / 2 + 16) * stage.scale);
        line->setScale(stage.scale);
    });
    Display::native().stage().add(line_);
}

std::string ResManager::status() const { return line_ ? line_->text() : ""; }

std::string ResManager::getResFile(std::string_view path) const {
    for (const char* root : {"storage:res", "package:res"}) {
        const auto place = Files::join(root, path);
        if (place && Files::instance().exists(*place)) return *place;
    }
    return serverAddress(path);
}

bool ResManager::discard(std::string_view path) {
    const auto place = Files::join("storage:res", path);
    return place && Files::instance().remove(*place);
}

std::vector<std::string> ResManager::getAllResByDir(const std::vector<std::string>& folders) const {
    std::vector<std::string> places;
    for (const std::string& folder : folders) {
        const auto own = Files::instance().list(stored(folder));
        places.insert(places.end(), own.begin(), own.end());
        for (const std::string& place : Files::instance().list("package:res/" + folder)) {
            const std::string inStorage = Files::storage(Files::relative(place));
            if (std::find(own.begin(), own.end(), inStorage) == own.end()) places.push_back(place);
        }
    }
    return places;
}

void ForceUpdateGame::show() {
    struct Texts {
        const char *title, *message, *ok, *cancel;
    };
    static constexpr Texts texts[] = {
        {"提示", "您当前的游戏版本不是最新版本，请下载新版本进行游戏！", "确定", "取消"},
        {"Tips", "Phiên bản hiện tại chưa phải bản mới nhất,hãy tải bản mới nhất về chơi!", "Xác nhận", "Hủy"},
        {"Tips", "Versi ini bukan terbaru, silakan update yg terbaru lagi!", "ok", "cancel"},
    };
    const Texts& t = Constants::ofEdition(texts);
    Owner* app = &Application::instance();
    Callback<> leave(app, [] { NativeApp::instance().exit(); });
    Callback<> update(app, [] {
        if (const std::string page = Constants::storePage(); !page.empty()) NativeApp::instance().openAddress(page);
        NativeApp::instance().exit();
    });
    Application::systemAlert(t.title, t.message, {t.ok, t.cancel}, {update, leave});
}

}  // namespace solvane
