// What the line does to the servers' answers. As long as it lives it loses nothing; but a server may leave a request
// without an answer, or refuse it.
#pragma once
#include <functional>

#include "monkey/dice.h"
#include "servers/servers.h"

namespace solvane::monkey {

class Weather {
  public:
    enum Kind { fine, slow, stormy };  // slow: answers are late, but all come

    Weather(unsigned seed, standin::Servers& servers);
    ~Weather();
    std::function<void(const std::string& what)> did;
    std::function<void(const std::string& request)> heard;  // "game 3013", "GameMember.load"

    void set(Kind kind);
    bool isOver() const { return kind_ == fine && late_ <= 0; }  // and all that it has held back has come
    void second();                                               // has passed: a storm may cut a line

  private:
    std::optional<standin::Fault> spoil(const std::string& what, std::uint32_t mid);

    Dice dice_;
    standin::Servers& servers_;
    Kind kind_ = fine;
    double late_ = 0;                 // s until the last delayed answer comes
    std::string unanswered_;          // the request that is heard now, if it gets no answer
    std::string* refused_ = nullptr;  // the web's next of that name, which does nothing
    std::string refuses_;             // the same, until its answer says so
};

}  // namespace solvane::monkey
