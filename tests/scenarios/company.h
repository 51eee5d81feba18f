// Several people in one town, each at a client of their own.
//
//     Company people("mail", {"Bimo", "Sari"});
//     people.enter();
//     people.as(0, [](Player& bimo) { bimo.tap("mailBtn"); });
//     people.wait("the letter", 1, [](Player& sari) { return sari.reads("Halo"); });
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "scenarios/road.h"

namespace solvane {

class Company {
  public:
    // Pictures are called NAME-ANT-….
    Company(const std::string& name, std::vector<std::string> ants, const Player::Options& options = {},
            int edition = 3);
    ~Company();

    Evening& operator[](std::size_t who) { return *evenings_.at(who); }
    std::size_t size() const { return evenings_.size(); }
    standin::Servers& servers() { return evenings_.front()->servers; }

    // Runs a deed at one client, while the others stand still.
    template <class F>
    auto as(std::size_t who, F deed) {
        Player& player = (*this)[who].player;
        return player.as([&] { return deed(player); });
    }
    void enter();  // all of them, from the launch to the hall

    // ---- time passes for all
    std::optional<std::size_t> stalled;  // but for this one, who hears all at once when it goes on
    void frames(int n);
    void seconds(double game);
    void wait(const std::string& what, const std::function<bool()>& done, double atMost = 100);
    void wait(const std::string& what, std::size_t who, const std::function<bool(Player&)>& done, double atMost = 100);
    bool isOn(std::size_t who, const char* screen);

  private:
    Player::Company players() const;
    std::vector<std::string> ants_;
    std::vector<std::unique_ptr<Evening>> evenings_;
};

}  // namespace solvane
