// evening FOLDER [--size WIDTHxHEIGHT] [--only SIGHT[,SIGHT…]]: plays by itself, off screen, from the first lesson
// through every feature, and leaves a picture of every screen and dialog in the folder, with a log to read. With names
// from sights.cpp it goes straight to these. EDITION in the environment chooses the edition.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <optional>

#include "game/shell/settings.h"
#include "harness/arrivals.h"
#include "harness/browser.h"
#include "platform/base/commandline.h"
#include "platform/base/text.h"
#include "platform/native/browser.h"
#include "servers/loopback.h"
#include "tour.h"

using namespace solvane;

namespace {

using Names = std::vector<std::string>;

// The real browser, where there is one. It needs real sockets, so its pages come from a copy of the world.
class WebPages : public Browser {
  public:
    WebPages(Evening& evening, int edition) {
        standin::Options copy{.resources = SOLVANE_SOURCE "/res",
                              .package = SOLVANE_SOURCE "/build/package/" + std::to_string(edition),
                              .edition = edition};
        evening.servers.run([&](standin::Stage& stage) { copy.saved = stage.save(); });
        servers_.emplace(copy);
        for (const char* key : {"activityPage2", "activityPage3"})
            Settings::instance().texts[key] = servers_->web() + "operating/web/index.php";
    }
    std::unique_ptr<Page> open(Viewer& viewer, const std::string& program) override {
        auto page = real_->open(viewer, program.empty() ? browserForTests() : program);
        isReal_ = page != nullptr;
        return isReal_ ? std::move(page) : none_.open(viewer, program);
    }
    // Until the page that is open has been drawn.
    void wait(const Player& player) const {
        if (!isReal_ || !player.see("webView")) return;
        waitUntil("the web page", [&] { return player.see("webView/page") || !player.see("webView"); });
        for (const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(1);
             std::chrono::steady_clock::now() < end;) {
            FrameLoop::instance().waitForPost(0.01);
            FrameLoop::instance().pass();
        }
    }

  private:
    std::optional<standin::LoopbackServers> servers_;
    std::unique_ptr<Browser> real_ = Browser::makeDefault();
    ScriptedBrowser none_;
    bool isReal_ = false;
};

class Photographer : public Tour {
  public:
    Photographer(Evening& evening, const Names& chosen, int edition)
        : Tour(evening),
          chosen_(chosen),
          pages_(evening.player.client.use<Browser>(std::make_unique<WebPages>(evening, edition))) {}

  private:
    void look(const Sight& sight) override {
        if (!chosen_.empty() && !std::ranges::count(chosen_, sight.name)) return;
        dynamic_cast<WebPages&>(pages_).wait(player_);
        player_.picture(std::to_string(++taken_) + "-" + sight.name);
    }
    const Names& chosen_;  // none: all
    Browser& pages_;
    int taken_ = 100;  // so that the files stand in the order of the walk
};

void collect(const std::vector<Sight>& sights, Names& names) {
    for (const Sight& sight : sights) {
        names.push_back(sight.name);
        collect(sight.within, names);
    }
}

// What is left leads to the chosen ones and back to the hall. A sight without a way out leads to the next one, or the
// last one within it leads out.
void keepWaysTo(const Names& chosen, std::vector<Sight>& sights) {
    bool leadsOn = false;
    for (auto sight = sights.rbegin(); sight != sights.rend(); ++sight) {
        Names names;
        collect({*sight}, names);
        const bool wanted = std::ranges::find_first_of(names, chosen) != names.end();
        const bool isStep = sight->out.empty() && sight->within.empty();
        leadsOn = wanted || (leadsOn && isStep);
        if (!leadsOn) sight->name.clear();
        if (!sight->out.empty()) keepWaysTo(chosen, sight->within);
    }
    std::erase_if(sights, [](const Sight& sight) { return sight.name.empty(); });
}

void playFirstEvening(Evening& evening) {
    evening.learn("Bimo");
    evening.openRoom();
    evening.fightRobot();
    evening.leaveRoom();
}

}  // namespace

int main(int argc, char** argv) try {
    const CommandLine line({argv + 1, argv + argc}, {"--size", "--only"});
    Player::Options options;
    const std::string size = line.text("--size", "1365x768");
    if (line.others.size() != 1 || std::sscanf(size.c_str(), "%dx%d", &options.width, &options.height) != 2) {
        throw BadOption("evening FOLDER [--size WIDTHxHEIGHT] [--only SIGHT[,SIGHT…]]");
    }
    options.pictures = line.others.front();
    const std::string only = line.text("--only", "");
    const Names chosen = only.empty() ? Names{} : split(only, ",");
    const int edition = std::getenv("EDITION") ? std::atoi(std::getenv("EDITION")) : 3;

    Evening evening("evening", options, edition);
    evening.start();
    std::vector<Sight> sights = allSights();
    Names known;
    collect(sights, known);
    for (const std::string& name : chosen) {
        if (!std::ranges::count(known, name)) throw BadOption("there is no " + name + ", only " + join(known, ", "));
    }
    chosen.empty() ? playFirstEvening(evening) : evening.enter("Bimo");

    Photographer tour(evening, chosen, edition);
    tour.comeBackGrown();
    if (!chosen.empty()) keepWaysTo(chosen, sights);
    tour.walk(sights);
    std::printf("Pictures are in %s\n", options.pictures.c_str());
    return 0;
} catch (const std::exception& fault) {
    std::fprintf(stderr, "%s\n", fault.what());
    return 1;
}
