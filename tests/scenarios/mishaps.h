// What a phone's line does to an answer, and a table of deeds that must outlive all of it. On a good line hardly
// anything is asked for anew.
//
//     TEST_P(Books, OfTheShop) {
//         Customer bimo("books-shop-" + GetParam().name, unseen);
//         keepsBooks(bimo, {{"a purchase", "game 3013", [&] { … }}});
//     }
#pragma once
#include <gtest/gtest.h>

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "scenarios/books.h"
#include "scenarios/road.h"

namespace solvane {

struct Mishap {
    std::string name;
    std::optional<standin::Fault> fault;
    double outage = 0;       // s for which no line to that server can be had afterwards
    bool isRefusal = false;  // the server says no instead
    friend void PrintTo(const Mishap& mishap, std::ostream* out) { *out << mishap.name; }
};

// What a player does, as a button would do it. It begins in the hall, where everything else has come to rest.
struct PlayersDeed {
    std::string name;
    std::string answer;  // "game 3013", "GameMember.getMissionPrize"
    std::function<void()> act;
    // What comes of a refusal: he can do it later, his chance has gone, or no server can refuse it.
    enum Refusal { thenAgain, forGood, never } refusal = thenAgain;
    // How the server says no where it costs nothing; see refusal().
    std::function<void(standin::Stage&)> refuse;
};

// This server doesn't do the next such request, and answers so.
template <auto server, class Request, class Answer>
std::function<void(standin::Stage&)> refusal(const Answer& no) {
    return [no](standin::Stage& stage) { (stage.*server).template refuse<Request>(no); };
}

// Their books are compared, not their pictures.
inline const Player::Options unseen{.isVisible = false};

class Books : public testing::TestWithParam<Mishap> {
  protected:
    // After each deed, its mishap and 30 quiet seconds, without a touch, the client knows what the server knows.
    void keepsBooks(Evening& evening, const std::vector<PlayersDeed>& deeds);

  private:
    static void refuse(Evening& evening, const PlayersDeed& deed);
};

}  // namespace solvane
