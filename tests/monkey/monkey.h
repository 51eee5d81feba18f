// The finger at one client. It prefers what it has pressed least, and so gets deep into the game.
#pragma once
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "monkey/dice.h"
#include "monkey/sight.h"

namespace solvane::monkey {

// Names of buttons, in the order of a way. Whenever one of them can be pressed it is, a few times.
using Errand = std::vector<std::string>;

class Monkey {
  public:
    enum class Mood { curious, homesick, still };

    // `words` are typed into inputs, among others.
    Monkey(unsigned seed, std::vector<std::string> words) : dice_(seed), words_(std::move(words)) {}
    std::function<void(const std::string& deed)> did;
    std::function<void(const Sight&)> saw;

    void setMood(Mood mood, Errand errand = {});
    Mood mood() const { return mood_; }
    void step();                           // before each frame of its client, which is the current one
    bool isAway() const { return away_; }  // its app is in the background

  private:
    struct Choice {
        const Target* target;
        Point place;
    };
    void decide();
    bool followGuide();
    bool takeTurn(const Sight& sight);
    bool runErrand(const Sight& sight);
    std::optional<Choice> choose(const Sight& sight);
    double weightOf(const Target& target);
    std::optional<Choice> reach(const Target& target);
    void handle(const Choice& choice);

    void tap(Point place);
    Point aside(double most);                             // less far than so many points
    void press(Point place, int frames, Point way = {});  // 0 frames: it comes and goes between two
    void pressBack();
    void sayNo();
    void goAway();
    void type();
    void pause(int frames);

    Dice dice_;
    std::vector<std::string> words_;
    Mood mood_ = Mood::still;
    bool away_ = false;
    Errand errand_;
    int waits_ = 0;                             // seconds more for the errand's next button
    std::map<std::string, int> pressed_;        // by kind
    std::map<std::string, int> pressedInMood_;  // by path, or by the errand's name
    std::deque<std::function<void()>> moves_;   // one a frame; an empty one waits
};

}  // namespace solvane::monkey
