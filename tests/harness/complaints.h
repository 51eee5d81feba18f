// Errors in the logs of clients that no test has announced. Most of all handlers that throw: the frame loop catches
// that, and the game goes on.
//
//     player.complaints.expect("lan.xml");  // which is damaged on purpose
#pragma once
#include <memory>
#include <string>

namespace solvane {

class Complaints {
  public:
    Complaints();
    // Whatever check() hasn't told yet fails the test that is running (tests/main.cpp).
    ~Complaints();
    Complaints(const Complaints&) = delete;
    Complaints& operator=(const Complaints&) = delete;

    void listen();                   // to the current client as well, from now on
    void expect(std::string words);  // must be logged, as often as it likes: "[level][category]: text" holds them
    void expectBadLine();            // answers may be lost, late or spoilt; what the client then logs is none

    // The first that hasn't been told, or "".
    std::string next();

    // What was left when a client ended.
    static std::string takeLastWords();

  private:
    struct Heard;
    std::shared_ptr<Heard> heard_;  // logs may outlive this object
};

}  // namespace solvane
