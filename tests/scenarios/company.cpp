/*
 * Keeps one Evening per ant and drives them as one group. The first Evening is the base the others
 * are built from, and its servers are the ones handed out. Single deeds go to one client through
 * as(), while frames and waits go to the list that players() makes afresh each time.
 */
#include "scenarios/company.h"

namespace solvane {

Company::Company(const std::string& name, std::vector<std::string> ants, const Player::Options& options, int edition)
    : ants_(std::move(ants)) {
    for (const std::string& ant : ants_) {
        const std::string own = name + "-" + ant;
        // Only the first takes the edition; the rest are made from it.
        evenings_.push_back(evenings_.empty() ? std::make_unique<Evening>(own, options, edition)
                                              : std::make_unique<Evening>(own, *evenings_.front(), options));
    }
}

// The youngest first: each is the current client until it goes.
Company::~Company() {
    while (!evenings_.empty()) evenings_.pop_back();
}

void Company::enter() {
    for (std::size_t who = 0; who < size(); ++who) {
        as(who, [&](Player&) {
            evenings_[who]->start();
            evenings_[who]->enter(ants_[who]);
        });
    }
}

Player::Company Company::players() const {
    Player::Company all;
    for (std::size_t who = 0; who < size(); ++who) {
        // An unset stalled differs from every index, so then all are in.
        if (who != stalled) all.push_back(&evenings_[who]->player);
    }
    return all;
}

void Company::frames(int n) { Player::frames(players(), n); }
// Part of a frame is cut off.
void Company::seconds(double game) { frames(static_cast<int>(game * framesPerSecond)); }

void Company::wait(const std::string& what, const std::function<bool()>& done, double atMost) {
    Player::waitFor(players(), what, done, atMost);
}

void Company::wait(const std::string& what, std::size_t who, const std::function<bool(Player&)>& done, double atMost) {
    wait(
        what, [&] { return as(who, done); }, atMost);
}

bool Company::isOn(std::size_t who, const char* screen) {
    return as(who, [&](Player&) { return solvane::isOn(screen); });
}

}  // namespace solvane
