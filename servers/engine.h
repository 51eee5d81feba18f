// What servers stand on: connections, web requests and a clock. There are two kinds: the system's (loopback.h), and one
// that goes in step with the clients of a test (servers.h).
//
// An engine calls one thing at a time, and never from inside a call to it.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace solvane::standin {

// A connection, from the server's end.
class Line {
  public:
    virtual ~Line() = default;
    virtual void write(std::string bytes) = 0;
    virtual void close() = 0;  // the client sees the end after what was written; nothing more is heard

    std::function<void(std::string_view bytes)> received;
    std::function<void()> ended;  // by the client or a failure
};

struct WebRequest {
    // `target` as in the first line of a request, "/api/x.php?a=1"; `body` is a form.
    WebRequest(std::string_view target, std::string_view body);
    std::string path;  // "/api/x.php", decoded
    std::map<std::string, std::string> query, form;
    std::string field(const std::string& name) const;  // of the form, or ""
};

// Sends the answer to one web request, now or later; never called, the client waits for ever. A body shorter than
// `length` ends the connection, as a broken line does.
using WebAnswer = std::function<void(int status, const std::string& body, std::size_t length)>;

class Engine {
  public:
    using Accept = std::function<void(std::shared_ptr<Line>)>;
    using Pages = std::function<void(const WebRequest&, WebAnswer)>;

    virtual ~Engine() = default;
    virtual void later(double seconds, std::function<void()> call) = 0;  // once, unless the engine ends before

    // Port 0 = any free one. Both return the port, and throw when it is taken.
    virtual int listen(int port, Accept accept) = 0;
    virtual int serve(int port, Pages pages) = 0;
    virtual void stopListening(int port) = 0;  // the connections that there are stay
};

}  // namespace solvane::standin
