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

// Pauses between tries, in ms. Each is twice the last, until a file arrives: up to half a minute, since there may be a
// line or room at any time, but longer for files that are no good, which are fetched whole each time.
constexpr int firstPause = 4000, longestPause = 32'000, longestForFiles = 256'000;
// For how long the player at least reads that he should make room, before the earlier updates go.
constexpr int leastNotice = 28'000;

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

// Earlier apps wrote into "res/" at once, and half an update of theirs would hide what a newer package has. Screens
// keep there only what the package lacks, and no archives.
bool holdsHalfUpdate(const VersionLog& server) {
    const Files& files = Files::instance();
    return std::ranges::any_of(server.lastChanges(), [&](const auto& file) {
        const auto own = Files::join("storage:res", file.first), theirs = Files::join("package:res", file.first);
        return own && files.exists(*own) && (own->ends_with(".zip") || files.exists(*theirs));
    });
}

}  // namespace

struct ResManager::Update {
    Callback<double> progress;
    Timer retry;
    std::vector<Ref<HttpRequest>> requests;
    std::size_t atOnce = transfersAtOnce;
    std::shared_ptr<UpdateWriter> writer;  // for one log of the server; a second try goes on with it

    // ---- since a file has arrived, in ms
    int pause = 0;   // the last one
    int notice = 0;  // all pauses in which the player has read that he should make room

    // ---- of this try
    std::deque<std::string> waiting;
    std::size_t files = 0, saved = 0, saving = 0;
    std::size_t savedBefore = 0;  // by earlier tries
    Obstacle obstacle = Obstacle::file;

    ~Update() {
        stop();
        if (writer) writer->stop();
    }
    void stop() {
        for (const auto& request : std::exchange(requests, {})) request->cancel();
    }
    double finished(double part = 0) const { return (static_cast<double>(saved) + part) / static_cast<double>(files); }
};

ResManager::ResManager() { FrameLoop::instance(); }  // which must outlive the timer
ResManager::~ResManager() { say(""); }

void ResManager::update(Callback<double> progress) {
    update_ = std::make_unique<Update>();
    update_->progress = std::move(progress);
    say("");
    for (const char* folder : {"storage:res", "storage:update"}) Files::instance().removeUnfinished(folder);
    askForLog();
}

void ResManager::askForLog() {
    const auto request = HttpRequest::get(serverAddress(CHANGERLOG), HttpRequest::mostOfPage);
    auto fail = [this](const std::string& why) {
        logLine(LogLevel::info, "IO error: ", why);
        tryAgain(Obstacle::line);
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
    if (!server) return tryAgain(Obstacle::line);
    say("");
    if (!UpdateWriter::settle()) return tryAgain(Obstacle::room);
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
    if (!update.writer || update.writer->serverLog != serverLog) {
        update.writer = std::make_shared<UpdateWriter>(serverLog, *server, package.version, localVersion);
        update.pause = 0;
    }
    if (!storage && holdsHalfUpdate(*server)) Files::instance().remove("storage:res");
    if (files.empty()) return report(1);

    std::set<std::string> known;
    update.waiting.clear();
    for (const std::string& file : files) {
        if (known.insert(file).second && !update.writer->has(file)) update.waiting.push_back(file);
    }
    update.files = known.size();
    update.savedBefore = update.saved = update.files - update.waiting.size();
    update.obstacle = Obstacle::file;
    goOn();
}

// What the server can't give holds up none of the others: the next try has to fetch only that.
void ResManager::goOn() {
    Update& update = *update_;
    if (update.saved == update.files) {
        if (!update.writer->finish()) return tryAgain(Obstacle::room);
        say("");
        return report(1);
    }
    std::erase_if(update.requests, [](const auto& request) { return !request->running(); });
    for (; !update.waiting.empty() && update.requests.size() + update.saving < update.atOnce;
         update.waiting.pop_front())
        fetch(update.waiting.front());
    if (update.requests.empty() && update.saving == 0) return tryAgain(update.obstacle);
    if (update.saved > 0) report(update.finished());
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
        report(update_->finished(share * 0.99));
    });
    request->failed.add(this, [this, path](const std::string& why) {
        update_->waiting.clear();  // the line would fail for the others, too
        update_->atOnce = 1;       // each begins anew, and one may arrive between two gaps where four don't
        update_->stop();
        failed(path, why, Obstacle::line);
    });
    request->done.add(this, [this, path](int status, const std::string& bytes) {
        if (status / 100 != 2) return failed(path, "status " + std::to_string(status), Obstacle::file);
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
        const bool isFull = *why == UpdateWriter::cantWrite;
        // There would be no room for the others, either, unless some have just fitted.
        if (isFull && update_->saved == update_->savedBefore) update_->waiting.clear();
        if (*why) return failed(path, *why, isFull ? Obstacle::room : Obstacle::file);
        ++update_->saved;
        update_->atOnce = std::min<std::size_t>(update_->atOnce + 1, transfersAtOnce);
        update_->pause = update_->notice = 0;
        goOn();
    });
    Workers::instance().run(
        [why, path, all = bytes, writer = update_->writer]() mutable { *why = writer->save(path, std::move(all)); },
        [saved = std::move(saved)] { saved(); });
}

void ResManager::failed(const std::string& path, const std::string& why, Obstacle obstacle) {
    logLine(LogLevel::error, "ResManager", path + ": " + why);
    update_->obstacle = std::max(update_->obstacle, obstacle);
    goOn();
}

void ResManager::tryAgain(Obstacle obstacle) {
    Update& update = *update_;
    update.stop();
    const bool isFull = obstacle == Obstacle::room;
    // It doesn't fit beside the earlier ones, and the player makes no room.
    if (isFull && update.notice >= leastNotice && UpdateWriter::removeEarlier()) update.writer = nullptr;
    if (isFull) update.pause = std::min(update.pause, update.notice);  // gaps may have made it longer
    const int longest = obstacle == Obstacle::file ? longestForFiles : longestPause;
    update.pause = std::clamp(2 * update.pause, firstPause, longest);
    if (isFull) update.notice += update.pause;
    say(LangManager::t(isFull ? "cantKeep" : "updateWaits"));
    update.retry.start(update.pause, 1, this, &ResManager::askForLog);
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
