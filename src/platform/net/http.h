// HTTP requests. All run in parallel; results arrive as events of the main loop, one by one, in order of completion.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "platform/base/ref.h"
#include "platform/base/signal.h"

namespace solvane {

// Fields of a form, in order, UTF-8. One without a value is left out.
using HttpForm = std::vector<std::pair<std::string, std::optional<std::string>>>;
std::string encodeForm(const HttpForm& form);

// One request, on its way from its making. Listeners may be attached afterwards: results always come later.
//
//     HttpRequest::get(url)->done.add(this, &Update::onList);
//
// It isn't repeated. It fails when nothing has arrived for a while, and when its answer is longer than it may be.
// Nobody needs to hold it.
class HttpRequest : public RefCounted {
  public:
    static constexpr std::size_t mostOfPage = 4 << 20, mostOfFile = 32 << 20;  // bytes

    // Follows redirects, but none from https to http.
    static Ref<HttpRequest> get(const std::string& url, std::size_t most = mostOfFile);
    // Their answer is a page. The first reaches the server once at most; the second changes nothing there, and goes
    // faster.
    static Ref<HttpRequest> post(const std::string& url, const HttpForm& form);
    static Ref<HttpRequest> ask(const std::string& url, const HttpForm& form);

    // For so long all requests of this client may stand still, in seconds; 20 unless it says otherwise.
    static void setPatience(int seconds);

    // Exactly one of these comes, once, unless the request is cancelled. Any complete answer is `done`, whatever its
    // status: whether a 404 is a failure is for the caller to say.
    Signal<int, const std::string&> done;  // status, body
    Signal<const std::string&> failed;     // no complete answer: why, for the log
    Signal<double, double> progress;       // bytes loaded, bytes in all (0 = unknown)

    void cancel();  // nothing more is heard
    bool running() const { return running_; }
    const std::string& url() const { return url_; }
    bool isPost() const { return method_ != Method::get; }
    bool isOnce() const { return method_ == Method::post; }
    std::size_t most() const { return most_; }
    const std::string& body() const { return body_; }  // the form as it is sent

    // For the network: each does nothing after the end.
    void onDone(int status, const std::string& bytes);
    void onFailed(const std::string& why);
    void onProgress(double loaded, double total);

  private:
    friend class HttpNetwork;
    friend class HttpWatch;
    template <class T, class... A>
    friend Ref<T> make(A&&... args);
    enum class Method { get, post, ask };
    HttpRequest(std::string url, Method method, std::string body, std::size_t most);
    ~HttpRequest() override;
    bool end();  // false when it has ended before
    static Ref<HttpRequest> start(Ref<HttpRequest> request);

    std::string url_, body_;
    std::size_t most_;
    Method method_;
    bool running_ = true;
    double loaded_ = 0;
    int silence_ = 0;  // seconds since more has arrived
};

// ---- The system below. Client::use<HttpNetwork>(…) puts another one in its place.

class HttpNetwork {
  public:
    virtual ~HttpNetwork() = default;
    // Keeps the request until its end, which it tells in a later event.
    virtual void send(const Ref<HttpRequest>& request) = 0;
    virtual void cancel(HttpRequest& request) = 0;
    static std::unique_ptr<HttpNetwork> makeDefault();  // the real network
};

// Requests that a test answers, in any order: net.requests[0]->onDone(200, "{}"). Answers are heard at once.
class ScriptedHttp : public HttpNetwork {
  public:
    void send(const Ref<HttpRequest>& request) override { requests.push_back(request); }
    void cancel(HttpRequest&) override {}
    HttpRequest& last() { return *requests.back(); }
    std::vector<Ref<HttpRequest>> requests;  // in order of sending, also those that have ended
};

}  // namespace solvane
