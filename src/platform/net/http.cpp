#include "platform/net/http.h"

#include "platform/base/hash.h"
#include "platform/client.h"

namespace solvane {

std::string encodeForm(const HttpForm& form) {
    std::string out;
    for (const auto& [name, value] : form) {
        if (!value) continue;
        if (!out.empty()) out += '&';
        out += percentEncode(name) + '=' + percentEncode(*value);
    }
    return out;
}

HttpRequest::HttpRequest(std::string url, bool post, std::string body)
    : url_(std::move(url)), body_(std::move(body)), post_(post) {}
HttpRequest::~HttpRequest() = default;

Ref<HttpRequest> HttpRequest::start(Ref<HttpRequest> request) {
    Client::of<HttpNetwork>().send(request);
    return request;
}

Ref<HttpRequest> HttpRequest::get(const std::string& url) { return start(make<HttpRequest>(url, false, "")); }

Ref<HttpRequest> HttpRequest::post(const std::string& url, const HttpForm& form) {
    return start(make<HttpRequest>(url, true, encodeForm(form)));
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
    if (running_) progress.dispatch(loaded, total);
}

}  // namespace solvane
