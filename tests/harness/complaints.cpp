/*
 * Gathers the error lines of clients' logs and sorts out those that a test has announced. The rest
 * wait in order for next(); what is still untold at the end, and announcements that never came
 * true, go into one text shared by all objects, which takeLastWords() empties.
 */
#include "harness/complaints.h"

#include <algorithm>
#include <deque>
#include <utility>
#include <vector>

#include "platform/base/log.h"

namespace solvane {
namespace {

constexpr std::string_view ofTheLine[] = {"PostBase", "Remoting", "ReadSelfData", "ResManager"};

std::string& lastWords() {
    static std::string words;
    return words;
}

}  // namespace

struct Complaints::Heard {
    struct Expected {
        std::string words;
        bool came = false;
    };
    std::vector<Expected> expected;
    bool badLine = false;
    std::deque<std::string> untold;

    void hear(std::string_view category, std::string_view line) {
        bool known = badLine && std::ranges::find(ofTheLine, category) != std::end(ofTheLine);
        for (Expected& one : expected) {
            // No early end: one line may fulfil several announcements.
            if (line.find(one.words) != std::string_view::npos) known = one.came = true;
        }
        if (!known) untold.emplace_back(line);
    }
};

Complaints::Complaints() : heard_(std::make_shared<Heard>()) {}

Complaints::~Complaints() {
    for (const std::string& line : heard_->untold) lastWords() += "logged: " + line + "\n";
    for (const Heard::Expected& one : heard_->expected) {
        if (!one.came) lastWords() += "announced, but not logged: " + one.words + "\n";
    }
}

void Complaints::listen() {
    // The sink shares the record instead of holding `this`, so a late line still finds it.
    addLogSink([heard = heard_](LogLevel level, std::string_view category, std::string_view line) {
        // Lesser levels aren't even compared, so an announced warning would count as not logged.
        if (level >= LogLevel::error) heard->hear(category, line);
    });
}

void Complaints::expect(std::string words) { heard_->expected.push_back({std::move(words)}); }

void Complaints::expectBadLine() { heard_->badLine = true; }

std::string Complaints::next() {
    if (heard_->untold.empty()) return "";
    std::string line = std::move(heard_->untold.front());
    heard_->untold.pop_front();
    return line;
}

std::string Complaints::takeLastWords() { return std::exchange(lastWords(), ""); }

}  // namespace solvane
