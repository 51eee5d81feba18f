// Another program, which reads what we write from its descriptor 3 and answers on 4. No call waits for it.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace solvane {

class ChildProcess {
  public:
    // `program` is a path, or a name on PATH. None when it can't be started, and on systems that start no programs.
    static std::unique_ptr<ChildProcess> start(const std::string& program, const std::vector<std::string>& arguments);
    static bool wouldRunAsRoot();

    ChildProcess(int id, int socket, int complaints) : id_(id), socket_(socket), complaints_(complaints) {}
    ChildProcess(const ChildProcess&) = delete;
    ChildProcess& operator=(const ChildProcess&) = delete;
    ~ChildProcess();  // kills it, with all that it has started

    void write(std::string_view bytes);  // what it doesn't take now follows with the next write() or read()
    bool read(std::string& appendTo);    // all that has come; false when it has ended
    // What it had complained of at the last read(): the beginning of its standard error, 1000 bytes at most.
    const std::string& firstWords() const { return complained_; }

  private:
    int id_, socket_, complaints_;
    std::string unsent_, complained_;
};

}  // namespace solvane
