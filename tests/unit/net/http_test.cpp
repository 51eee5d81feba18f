/*
 * Runs HTTP requests against small servers on this machine, each with a thread of its own, and
 * checks what the handlers are told. A server is given a function that turns a request into the
 * bytes to send, so a test can cut an answer short, hold it back or leave it out. The handlers
 * write into a log while waitUntil lets the loop run. Whatever a server's thread shares with the
 * test has to outlive the server, which waits for its thread when it ends.
 */
#include "platform/net/http.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <semaphore>
#include <thread>
#include <utility>

#include "harness/arrivals.h"
#include "platform/client.h"

namespace solvane {
namespace {

// Reads until the head and as much body as the head announces have arrived, in however many
// pieces. If the peer hangs up first, what came so far is returned.
std::string requestOn(int peer) {
    std::string text;
    char buffer[4096];
    for (;;) {
        auto head = text.find("\r\n\r\n");
        auto length = text.find("Content-Length: ");
        // A length counts only if it stands in the head. If it is missing, find gives npos, which
        // is not below head, and the body is taken as empty. The 16 skips "Content-Length: "
        // itself.
        if (head != std::string::npos &&
            text.size() >= head + 4 + (length < head ? std::stoul(text.substr(length + 16)) : 0)) {
            return text;
        }
        ssize_t n = recv(peer, buffer, sizeof buffer, 0);
        if (n <= 0) return text;
        text.append(buffer, n);
    }
}

// A listener on a free port with one thread to serve it. The url is complete and the port is
// listening before the thread starts, so requests may be made as soon as the object exists.
class Site {
  public:
    explicit Site(std::function<void(int listener)> serve) {
        fd_ = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in at{};
        at.sin_family = AF_INET;
        at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        EXPECT_EQ(bind(fd_, reinterpret_cast<sockaddr*>(&at), sizeof at), 0);
        socklen_t size = sizeof at;
        // The address was bound with port 0, which lets the system choose; only now is the chosen
        // port known.
        getsockname(fd_, reinterpret_cast<sockaddr*>(&at), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(at.sin_port)) + "/";
        listen(fd_, 64);
        thread_ = std::thread(serve, fd_);
    }
    // Hears n requests before it answers any, the last one first; each answer is what `reply` makes of the request.
    Site(int n, std::function<std::string(const std::string& request)> reply)
        : Site([n, reply](int listener) {
              std::vector<std::pair<int, std::string>> heard;
              for (int i = 0; i < n; ++i) {
                  int peer = accept(listener, nullptr, nullptr);
                  // Accepting fails once the destructor shuts the listener, which ends a server
                  // that got fewer requests than it waits for.
                  if (peer < 0) return;
                  heard.emplace_back(peer, requestOn(peer));
              }
              for (auto at_ = heard.rbegin(); at_ != heard.rend(); ++at_) {
                  std::string answer = reply(at_->second);
                  // Without the flag, sending to a client that has hung up would raise SIGPIPE and
                  // end the whole test program.
                  send(at_->first, answer.data(), answer.size(), MSG_NOSIGNAL);
                  // Hanging up also marks the end of an answer that names no length.
                  close(at_->first);
              }
          }) {}
    ~Site() {
        // Shutting wakes a thread that is blocked in accept. The descriptor is closed only after
        // the join, or its number could be given to something else while the thread still uses it.
        shutdown(fd_, SHUT_RDWR);
        thread_.join();
        close(fd_);
    }
    std::string url;

  private:
    int fd_;
    std::thread thread_;
};

std::string answer(const std::string& status, const std::string& body) {
    // Further head lines can ride along in the status, as the redirect below does with its
    // Location.
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

struct HttpTest : testing::Test, Owner {
    Client client;
    Client::Scope scope{client};
    std::vector<std::string> log;

    // An end is logged as "200 body" or as "failed", so the log also shows if a request ended
    // twice.
    void hear(const Ref<HttpRequest>& request) {
        request->done.add(
            this, [this](int status, const std::string& body) { log.push_back(std::to_string(status) + " " + body); });
        request->failed.add(this, [this] { log.push_back("failed"); });
    }
};

TEST_F(HttpTest, RequestsRunTogetherAndEndInTheirOwnOrder) {
    constexpr int n = 20;
    std::vector<std::string> answered;
    // Starts at 1 to let the first answer out. Each later one waits until the one before it has
    // been told, so the order in the log is that of the answers and not of chance.
    std::counting_semaphore<n> heard(1);  // the next answer waits for it
    Site site(n, [&](const std::string& request) {
        EXPECT_TRUE(heard.try_acquire_for(std::chrono::seconds(10)));
        // "GET /" has five characters, so "GET /7 HTTP/1.1" gives "7".
        const std::string path = request.substr(5, request.find(' ', 5) - 5);
        answered.push_back("200 " + path);
        return answer("200 OK", path);
    });
    for (int i = 0; i < n; ++i) {
        Ref<HttpRequest> request = HttpRequest::get(site.url + std::to_string(i));
        hear(request);
        request->done.add(this, [&] { heard.release(); });
    }
    waitUntil("all answers", [&] { return log.size() == n; });
    EXPECT_EQ(log, answered);
}

TEST_F(HttpTest, GetFollowsRedirectsAndTellsHowFarItIs) {
    const std::string body(300000, 'x');
    // Has to exist before the server that points to its url.
    Site file(1, [&](const std::string&) { return answer("200 OK", body); });
    Site moved(1, [&](const std::string&) { return answer("302 Found\r\nLocation: " + file.url, ""); });
    Ref<HttpRequest> request = HttpRequest::get(moved.url);
    hear(request);
    double last = 0;
    request->progress.add(this, [&](double loaded, double total) {
        // The total is that of the file from the start; the empty body of the redirect must not
        // show up as progress.
        EXPECT_TRUE(loaded >= last && loaded <= total && total == 300000) << loaded << " of " << total;
        last = loaded;
    });
    waitUntil("the file", [&] { return !log.empty(); });
    EXPECT_TRUE(log == std::vector{"200 " + body});
    EXPECT_GT(last, 0);
}

TEST_F(HttpTest, OnlyThisMachineIsReachedPastTheProxy) {
    Site proxy(1, [](const std::string&) { return answer("200 OK", "from the proxy"); });
    // Answers only after two requests have come, so it would stay silent if one of the local names
    // went to the proxy.
    Site site(2, [](const std::string&) { return answer("200 OK", "from here"); });
    const std::string port = site.url.substr(site.url.rfind(':'));
    setenv("http_proxy", proxy.url.c_str(), 1);
    // The two names in the list are of other hosts, so passing the proxy by for this machine can't
    // depend on the list.
    setenv("no_proxy", "another.test a-third.test", 1);
    for (const char* host : {"127.0.0.1", "localhost", "far.test"}) hear(HttpRequest::get("http://" + (host + port)));
    waitUntil("all answers", [&] { return log.size() == 3; });
    EXPECT_THAT(log, testing::UnorderedElementsAre("200 from here", "200 from here", "200 from the proxy"));
    // The variables belong to the process and would send the requests of later tests to a proxy
    // that is gone.
    for (const char* name : {"http_proxy", "no_proxy"}) unsetenv(name);
}

TEST_F(HttpTest, EveryCompleteAnswerIsDoneAndOnlyBrokenOnesFail) {
    // A complete answer is done whatever its status. Without a length the end of the connection
    // completes it; with 100 announced and 7 sent it is broken, as is hanging up without a word.
    const std::pair<std::string, std::string> cases[] = {
        {answer("404 Not Found", "no such page"), "404 no such page"},
        {answer("500 Oops", ""), "500 "},
        {"HTTP/1.1 200 OK\r\n\r\nno length given", "200 no length given"},
        {"HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\ncut off", "failed"},
        {"", "failed"},
    };
    for (const auto& [sent, expected] : cases) {
        log.clear();
        Site site(1, [sent = sent](const std::string&) { return sent; });
        hear(HttpRequest::get(site.url));
        waitUntil("an end of " + expected, [&] { return !log.empty(); });
        EXPECT_EQ(log, std::vector{expected});
    }
    for (const char* url : {"http://127.0.0.1:1/", "file:///etc/hostname", "nonsense://x", ""}) {
        log.clear();
        // The handlers are added after get has returned, so even an address that is hopeless from
        // the start has to fail later and not inside the call.
        hear(HttpRequest::get(url));
        waitUntil(std::string("the failure of ") + url, [&] { return !log.empty(); });
        EXPECT_EQ(log, std::vector<std::string>{"failed"});
    }
}

TEST_F(HttpTest, AnAnswerThatIsTooLongFails) {
    Site site(1, [](const std::string&) { return "HTTP/1.1 200 OK\r\n\r\n" + std::string(2000, 'x'); });
    // One byte fewer than the body has. The answer names no length, so the limit must be applied
    // to what arrives.
    hear(HttpRequest::get(site.url, 1999));
    waitUntil("its end", [&] { return !log.empty(); });
    EXPECT_EQ(log, std::vector<std::string>{"failed"});
}

// The post goes out on the connection kept from the get, which then closes without an answer. The
// server may have acted on it, so a repeat could buy twice; a repeat would arrive at the listener
// and be counted.
TEST_F(HttpTest, APostThatGetsNoAnswerIsNotSentAgain) {
    std::atomic<int> posts = 0;
    // Keeps its first connection alive, and hangs up on whatever comes after the first request.
    Site site([&](int listener) {
        pollfd ears[] = {{accept(listener, nullptr, nullptr), POLLIN, 0}, {listener, POLLIN, 0}};
        requestOn(ears[0].fd);
        const std::string first = answer("200 OK", "");
        send(ears[0].fd, first.data(), first.size(), MSG_NOSIGNAL);
        while (poll(ears, 2, -1) > 0) {
            // The kept connection is served once and replaced by -1, which poll ignores. When the
            // listener is shut, accept gives -1 and the loop ends.
            const int peer = ears[0].revents ? std::exchange(ears[0].fd, -1) : accept(listener, nullptr, nullptr);
            if (peer < 0) break;
            posts += requestOn(peer).starts_with("POST");
            close(peer);
        }
        close(ears[0].fd);
    });
    hear(HttpRequest::get(site.url));
    waitUntil("the first answer", [&] { return log.size() == 1; });
    hear(HttpRequest::post(site.url, {{"buy", "1"}}));
    waitUntil("its end", [&] { return log.size() == 2; });
    EXPECT_EQ(log.back(), "failed");
    EXPECT_EQ(posts, 1);
}

TEST_F(HttpTest, FormsAreEncodedWithoutAbsentFields) {
    std::string heard;
    Site site(1, [&](const std::string& request) {
        heard = request;
        return answer("200 OK", "false");
    });
    hear(HttpRequest::post(site.url,
                           {{"sid", "111"}, {"token", std::nullopt}, {"win_param", "{\"a\": \"蚁&=+\"}"}, {"e", ""}}));
    waitUntil("the answer", [&] { return !log.empty(); });
    EXPECT_EQ(heard.substr(0, 7), "POST / ");
    EXPECT_NE(heard.find("application/x-www-form-urlencoded"), std::string::npos);
    // A field without a value is left out, while an empty one stays as "e=". Signs that would
    // split the form are encoded, and "蚁" becomes its three UTF-8 bytes, %e8%9a%81.
    EXPECT_EQ(heard.substr(heard.find("\r\n\r\n") + 4),
              "sid=111&win_param=%7b%22a%22%3a%20%22%e8%9a%81%26%3d%2b%22%7d&e=");
}

TEST_F(HttpTest, NothingIsHeardAfterCancellingOrWhenTheOwnerHasEnded) {
    Owner brief;
    int wrong = 0;
    Ref<HttpRequest> cancelled;
    FrameLoop& loop = FrameLoop::instance();
    Site site(3, [&](const std::string& request) {
        // This runs in the server's thread, so the cancelling is posted to the loop, where
        // requests are handled. The answer goes out at once and may arrive before or after it.
        if (request.find("/cancelled") != std::string::npos) loop.post([&] { cancelled->cancel(); });
        return answer("200 OK", "late");
    });
    hear(HttpRequest::get(site.url));  // answered last
    HttpRequest::get(site.url)->done.add(&brief, [&] { ++wrong; });
    // Ends the owner while its request is still under way: the request may finish, but its handler
    // is gone.
    brief.dispose();
    cancelled = HttpRequest::get(site.url + "cancelled");
    cancelled->done.add(this, [&] { ++wrong; });
    cancelled->failed.add(this, [&] { ++wrong; });
    waitUntil("the last answer", [&] { return !log.empty(); });
    EXPECT_EQ(wrong, 0);
    EXPECT_FALSE(cancelled->running());
}

}  // namespace
}  // namespace solvane
