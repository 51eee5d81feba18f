// The screens, dialogs and requests of the game, and which of them haven't been reached.
#pragma once
#include <map>
#include <set>
#include <string>

namespace solvane::monkey {

class Coverage {
  public:
    Coverage();  // reads the sources, so that what is new is missed without being listed here
    // A screen's id, a dialog's class, "game 3013" or "GameMember.load". Returns whether it is one, and is new.
    bool reach(const std::string& what);
    void print() const;

  private:
    template <class Requests>
    void expectRequests(const std::string& server, const char* written);
    void expectDialogs(const std::string& sources);

    using Names = std::map<std::string, std::string>;  // as it is reached → as it is printed
    Names screens_, dialogs_, requests_;
    std::set<std::string> reached_;
};

}  // namespace solvane::monkey
