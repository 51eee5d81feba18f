// Tweens one after the other.
//
//     queue.add(star, 1, {{Prop::alpha, 1}, {Prop::rotation, 6.28}}, ease::inOutBack);
//     queue.repeatCount = 0;
//     queue.start();
#pragma once
#include <utility>
#include <vector>

#include "platform/tween/tween.h"

namespace solvane {

class TweenQueue : public Owner {
  public:
    int repeatCount = 1;  // how often the whole list plays; 0 = until stop(). Looked at whenever the end is reached

    void add(Ref<Node> target, double seconds, std::vector<std::pair<Prop, double>> values,
             Easing transition = ease::linear);
    void start();
    void stop();  // what moves stays where it is
    void dispose() override;

  private:
    struct Step {
        Ref<Node> target;
        double seconds;
        std::vector<std::pair<Prop, double>> values;
        Easing transition;
    };
    void next();

    std::vector<Step> steps_;
    std::size_t current_ = 0;
    Ref<Tween> running_;
};

}  // namespace solvane
