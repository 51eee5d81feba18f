#include "game/shell/resmanager.h"

#include <algorithm>

#include "game/shell/application.h"
#include "game/shell/constants.h"
#include "game/shell/versionlog.h"
#include "platform/base/log.h"
#include "platform/base/text.h"
#include "platform/client.h"
#include "platform/files/files.h"
#include "platform/files/zip.h"
#include "platform/native/app.h"
#include "platform/net/http.h"

namespace solvane {
namespace {

constexpr const char* CHANGERLOG = "ChangerLog.xml";
constexpr int deepestArchive = 4;  // in an archive in an archive …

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

// Saves every entry beside the archive. False when something is damaged or can't be written.
bool unpack(const std::string& place, const std::string& bytes, int depth = 1) {
    const std::string folder = place.substr(0, place.rfind('/'));
    ZipReader archive(bytes);
    if (!archive.valid()) return false;
    for (const ZipReader::Entry& entry : archive.entries()) {
        if (entry.folder) continue;
        const auto target = Files::join(folder, entry.name);
        if (!target) {
            logLine(LogLevel::error, "ResManager", "refused: " + entry.name + " of " + place);
            continue;
        }
        const auto content = archive.read(entry);
        if (!content || !Files::instance().write(*target, *content)) return false;
        if (!target->ends_with(".zip")) continue;
        if (depth == deepestArchive || !unpack(*target, *content, depth + 1)) return false;
    }
    return true;
}

}  // namespace

struct ResManager::Update {
    Callback<double> progress;
    std::string serverLog;
    std::vector<std::string> files;
    std::vector<std::string> archives;
    std::vector<Ref<HttpRequest>> requests;
    std::size_t arrived = 0;
    bool broken = false;  // the reason stays to be read

    ~Update() {
        for (const auto& request : requests) request->cancel();
    }
    double finished() const { return static_cast<double>(arrived) / static_cast<double>(files.size()); }
};

ResManager& ResManager::instance() { return Client::of<ResManager>(); }
ResManager::ResManager() = default;
ResManager::~ResManager() = default;

void ResManager::update(Callback<double> progress) {
    update_ = std::make_unique<Update>();
    update_->progress = std::move(progress);
    say("");
    const auto request = HttpRequest::get(serverAddress(CHANGERLOG));
    auto fail = [this](const std::string& why) {
        logLine(LogLevel::info, "IO error: ", why);
        say("xml reader error, please restart the app");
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
    if (!server) return say("xml reader error, please restart the app");
    const VersionLog package = readLog("package:res/ChangerLog.xml").value_or(VersionLog());
    const auto storage = readLog(stored(CHANGERLOG));

    auto& files = update_->files;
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
    if (localVersion < serverVersion) {
        for (const std::string& file : server->filesSince(localVersion)) {
            if (std::find(files.begin(), files.end(), file) == files.end()) files.push_back(file);
        }
    }
    update_->serverLog = serverLog;
    if (files.empty()) return report(1);
    for (const std::string& file : std::vector(files)) fetch(file);
}

void ResManager::fetch(const std::string& path) {
    Application::log("ResManager", "加载资源:" + path);
    const auto request = HttpRequest::get(serverAddress(path));
    request->progress.add(this, [this, path](double loaded, double total) {
        if (update_->broken) return;
        const double share = total > 0 ? std::min(1.0, loaded / total) : 0;
        say(path + "..." + std::to_string(static_cast<int>(share * 100)) + "%");
        // Never quite 1 before everything has been written.
        report(update_->finished() + share * 0.99 / static_cast<double>(update_->files.size()));
    });
    request->failed.add(this, [this, path](const std::string& why) { failed(path, why); });
    request->done.add(this, [this, path](int status, const std::string& bytes) {
        if (status / 100 != 2) return failed(path, "status " + std::to_string(status));
        arrived(path, bytes);
    });
    update_->requests.push_back(request);
}

void ResManager::arrived(const std::string& path, const std::string& bytes) {
    if (!Files::instance().write(stored(path), bytes)) return failed(path, "can't be written");
    if (path.ends_with(".zip")) {
        if (!update_->broken) say("unzip " + path);
        if (!unpack(stored(path), bytes)) return failed(path, "can't be unpacked");
        update_->archives.push_back(path);
    }
    if (++update_->arrived == update_->files.size()) return complete();
    report(update_->finished());
}

void ResManager::complete() {
    Files::instance().write(stored(CHANGERLOG), update_->serverLog);
    // An empty archive counts as there, and takes no room.
    for (const std::string& archive : update_->archives) Files::instance().write(stored(archive), "");
    say("");
    report(1);
}

void ResManager::failed(const std::string& path, const std::string& why) {
    logLine(LogLevel::error, "ResManager", path + ": " + why);
    update_->broken = true;
    say("net error, please restart the app");
}

void ResManager::report(double share) {
    const Callback<double> progress = update_->progress;  // it may start the next update
    progress(share);
}

void ResManager::say(std::string text) {
    status_ = std::move(text);
    line_.show(status_);
}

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
    const Texts& t = texts[std::clamp(Constants::lanVersion(), 1, 3) - 1];
    Owner* app = &Application::instance();
    Callback<> leave(app, [] { NativeApp::instance().exit(); });
    Callback<> update(app, [] {
        if (const std::string page = Constants::storePage(); !page.empty()) NativeApp::instance().openAddress(page);
        NativeApp::instance().exit();
    });
    Application::systemAlert(t.title, t.message, {t.ok, t.cancel}, {update, leave});
}

}  // namespace solvane
