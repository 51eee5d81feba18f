/*
 * Starts requests, passes their results to listeners and gives up those that stall. A new request
 * goes to the network of the client and then to HttpWatch, which looks at it once a second.
 * Results come back through onDone() and onFailed(), and both go through end(), as cancel() does.
 * It clears running_ and lets only the first of them act.
 */
#include "platform/net/http.h"

#include "platform/base/hash.h"
#include "platform/client.h"
#include "platform/loop.h"

namespace solvane {

// A field with an empty value stays, unlike one without a value: a = "1", b without one and c = ""
// give "a=1&c=".
std::string encodeForm(const HttpForm& form) {
    std::string out;
    for (const auto& [name, value] : form) {
        if (!value) continue;
        if (!out.empty()) out += '&';
        out += percentEncode(name) + '=' + percentEncode(*value);
    }
    return out;
}

// Ends the transfers that stand still. It counts the loop's seconds, so a sleeping device costs a request nothing.
class HttpWatch : public Owner {
  public:
    int patience = 20;  // seconds
    void watch(const Ref<HttpRequest>& request) {
        requests_.push_back(request);
        if (!timer_.running()) timer_.start(1000, 0, this, &HttpWatch::tick);
    }

  private:
    void tick() {
        // Goes through a copy, because a handler of `failed` may start a request, which adds to
        // requests_.
        for (const Ref<HttpRequest>& request : std::vector(requests_)) {
            // With a patience of 20, the twentieth silent tick still passes and the 21st ends the
            // request.
            if (!request->running() || ++request->silence_ <= patience) continue;
            // Cancelling marks the end, after which onFailed() would do nothing; so `failed` is
            // dispatched directly.
            request->cancel();
            loop_.run([&] { request->failed.dispatch("the transfer stands still"); });
        }
        std::erase_if(requests_, [](const Ref<HttpRequest>& request) { return !request->running(); });
        if (requests_.empty()) timer_.stop();
    }

    FrameLoop& loop_ = FrameLoop::instance();  // older than the timer, and so ends after it
    std::vector<Ref<HttpRequest>> requests_;
    Timer timer_;
};

HttpRequest::HttpRequest(std::string url, Method method, std::string body, std::size_t most)
    : url_(std::move(url)), body_(std::move(body)), most_(most), method_(method) {}
HttpRequest::~HttpRequest() = default;

void HttpRequest::setPatience(int seconds) { Client::of<HttpWatch>().patience = seconds; }

Ref<HttpRequest> HttpRequest::start(Ref<HttpRequest> request) {
    Client::of<HttpNetwork>().send(request);
    Client::of<HttpWatch>().watch(request);
    return request;
}

Ref<HttpRequest> HttpRequest::get(const std::string& url, std::size_t most) {
    return start(make<HttpRequest>(url, Method::get, "", most));
}

Ref<HttpRequest> HttpRequest::post(const std::string& url, const HttpForm& form) {
    return start(make<HttpRequest>(url, Method::post, encodeForm(form), mostOfPage));
}

Ref<HttpRequest> HttpRequest::ask(const std::string& url, const HttpForm& form) {
    return start(make<HttpRequest>(url, Method::ask, encodeForm(form), mostOfPage));
}

bool HttpRequest::end() { return std::exchange(running_, false); }

void HttpRequest::cancel() {
    if (end()) Client::of<HttpNetwork>().cancel(*this);
}

void HttpRequest::onDone(int status, const std::string& bytes) {
    if (end()) done.dispatch(status, bytes);
}

void HttpRequest::onFailed(const std::string& why) {
    if (end()) failed.dispatch(why);
}

void HttpRequest::onProgress(double loaded, double total) {
    // Only a changed count resets the silence. A repeated one doesn't keep a stalled request
    // alive.
    if (loaded != std::exchange(loaded_, loaded)) silence_ = 0;
    if (running_) progress.dispatch(loaded, total);
}

}  // namespace solvane
