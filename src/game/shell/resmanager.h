// Keeps the resources in storage as new as the resource server's, and knows where each one is read from.
//
// A log, ChangerLog.xml, tells the version of a copy and which files changed with each version. The server has one, the
// package has one, and storage gets the server's once all of its files have arrived.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/owner.h"
#include "platform/client.h"

namespace solvane {

class TextBox;

class ResManager : public Owner {
  public:
    static ResManager& instance() { return Client::of<ResManager>(); }
    ResManager();
    ~ResManager() override;

    // Hears shares below 1 while files arrive and 1 once, when storage is up to date. After a failure the player is
    // told, and it goes on by itself, after pauses that grow. When the server wants a newer app it hears nothing more.
    // A new update ends one that runs.
    void update(Callback<double> progress);

    // What the player reads meanwhile in the middle of the screen: which file is on its way, or why it goes no further.
    std::string status() const;

    // "storage:res/lan.xml", else "package:res/lan.xml", else the address on the resource server.
    std::string getResFile(std::string_view path) const;
    // For a file that turns out to be damaged: takes its copy out of storage, so that the package's is read from now on
    // and the next update fetches a new one. False when there was none.
    bool discard(std::string_view path);
    // What lies in these folders, for the asset manager. A subfolder in storage hides the package's of the same path.
    std::vector<std::string> getAllResByDir(const std::vector<std::string>& folders) const;

    int packageVersion = 0, localVersion = 0, serverVersion = 0;  // of the last update

  private:
    struct Update;
    enum class Obstacle { file, line, room };  // of those that a try meets, the last in this list counts
    void askForLog();
    void compare(const std::string& serverLog);
    void goOn();
    void fetch(const std::string& path);
    void save(const std::string& path, const std::string& bytes);
    void failed(const std::string& path, const std::string& why, Obstacle obstacle);
    void tryAgain(Obstacle obstacle);
    void report(double share);
    void say(const std::string& text);

    std::unique_ptr<Update> update_;  // the one that runs
    Ref<TextBox> line_;               // with the status; none while there is nothing to say
};

// Asks the player to get the newer app; every answer ends this one.
struct ForceUpdateGame {
    static void show();
};

}  // namespace solvane
