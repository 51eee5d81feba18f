#include "platform/net/http.h"

#include "platform/client.h"
#include "platform/net/traffic.h"

namespace solvane {

static void appendEncoded(std::string& out, std::string_view text) {
    static constexpr char digits[] = "0123456789ABCDEF";
    for (unsigned char c : text) {
        if (std::isalnum(c) || c == '-' || c == '_' || c == '.' || c == '~') {
            out += static_cast<char>(c);
        } else {
            out += '%';
            out += digits[c >> 4];
            out += digits[c & 15];
        }
    }
}

std::string encodeForm(const HttpForm& form) {
    std::string out;
    for (const auto& [name, value] : form) {
        if (!value) continue;
        if (!out.empty()) out += '&';
        appendEncoded(out, name);
        out += '=';
        appendEncoded(out, *value);
    }
    return out;
}

HttpRequest::HttpRequest(std::string url, bool post, std::string body)
    : url_(std::move(url)), body_(std::move(body)), post_(post) {}
HttpRequest::~HttpRequest() = default;

Ref<HttpRequest> HttpRequest::start(Ref<HttpRequest> request) {
    ++Traffic::instance().asked;
    Client::of<HttpNetwork>().send(request);
    return request;
}

Ref<HttpRequest> HttpRequest::get(const std::string& url) { return start(make<HttpRequest>(url, false, "")); }

Ref<HttpRequest> HttpRequest::post(const std::string& url, const HttpForm& form) {
    return start(make<HttpRequest>(url, true, encodeForm(form)));
}

void HttpRequest::cancel() {
    if (!running_) return;
    running_ = false;
    Client::of<HttpNetwork>().cancel(*this);
}

void HttpRequest::onDone(int status, const std::string& bytes) {
    if (!std::exchange(running_, false)) return;
    done.dispatch(status, bytes);
}

void HttpRequest::onFailed(const std::string& why) {
    if (!std::exchange(running_, false)) return;
    failed.dispatch(why);
}

void HttpRequest::onProgress(double loaded, double total) {
    if (running_) progress.dispatch(loaded, total);
}

}  // namespace solvane
