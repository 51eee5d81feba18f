// The real web. A thread of its own transfers all requests at once and posts what becomes of them.
#include <curl/curl.h>

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <map>
#include <mutex>
#include <string>
#include <thread>

#include "platform/client.h"
#include "platform/loop.h"
#include "platform/net/http.h"

namespace solvane {
namespace {

using Clock = std::chrono::steady_clock;
// The shortest pause between two progress notices of one transfer, so that at most about 20 a
// second reach the main loop for each.
constexpr auto progressPause = std::chrono::milliseconds(50);

// Where no proxy is asked: on this machine, whose servers none reaches (browsers go past theirs there, too), and for
// what the user has named.
std::string unproxied() {
    // The lower-case variable is read last and wins when both are set. An empty one counts as not
    // set.
    std::string named;
    for (const char* name : {"NO_PROXY", "no_proxy"}) {
        if (const char* hosts = std::getenv(name); hosts && *hosts) named = hosts;
    }
    // The library takes "*" for every host only when it stands alone, so nothing may be put before
    // it.
    return named == "*" ? named : "localhost,127.0.0.0/8,::1," + named;
}

// Requests under way, by number. Only the main thread touches them.
using Requests = std::map<int, Ref<HttpRequest>>;

// What the main thread hands to the transfer thread. It carries copies of the request's values, so
// the transfer thread works without the request itself. For a cancellation only the number counts.
struct Order {
    int id = 0;
    bool cancel = false;
    std::string url, body;
    bool post = false, once = false;
    std::size_t most = 0;
};

// The state of one transfer. The library holds raw pointers to it and into its form and error
// text, so it sits behind a unique_ptr, where its address stays the same until drop().
struct Transfer {
    int id = 0;
    std::string form, bytes;
    std::size_t most = 0;
    char error[CURL_ERROR_SIZE] = "";
    Clock::time_point told;
    class WebNetwork* network = nullptr;
};

class WebNetwork : public HttpNetwork {
  public:
    WebNetwork() : loop_(FrameLoop::instance()) {
        // Being static, it runs once in the process, however many networks are made, and before
        // the first handle is.
        static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
        (void)ready;
        multi_ = curl_multi_init();
        thread_ = std::thread([this] { transfer(); });
    }
    ~WebNetwork() override {
        // The flag goes up before the wakeup, or the thread could go back to waiting for up to a
        // second. The handles belong to the thread until it is joined, so the multi handle is
        // cleaned up last.
        over_ = true;
        curl_multi_wakeup(multi_);
        thread_.join();
        curl_multi_cleanup(multi_);
    }

    void send(const Ref<HttpRequest>& request) override {
        (*requests_)[++lastId_] = request;
        give({lastId_, false, request->url(), request->body(), request->isPost(), request->isOnce(), request->most()});
    }

    // The request is known by its address here and by its number on the other thread. With the
    // entry gone, notices already posted for that number find nothing and stay silent. If the
    // transfer has ended in the meantime, takeOrders() finds no match and the order does nothing.
    void cancel(HttpRequest& request) override {
        for (auto at = requests_->begin(); at != requests_->end(); ++at) {
            if (at->second.get() != &request) continue;
            give({at->first, true});
            requests_->erase(at);
            return;
        }
    }

  private:
    // Called on the main thread. The wakeup isn't lost when the other thread is busy: its next
    // poll then returns at once and the order is taken.
    void give(Order order) {
        {
            std::lock_guard lock(mutex_);
            orders_.push_back(std::move(order));
        }
        curl_multi_wakeup(multi_);
    }

    // ---- the transfer thread

    void transfer() {
        while (!over_) {
            takeOrders();
            int running = 0;
            // Runs onBytes() and onProgress() on this thread, which is why a Transfer needs no
            // lock.
            curl_multi_perform(multi_, &running);
            reportEnds();
            // Waits for traffic, a timeout of the library or a wakeup, but no longer than a
            // second.
            curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
        }
        while (!transfers_.empty()) drop(transfers_.begin()->first);
    }

    void takeOrders() {
        std::vector<Order> orders;
        {
            // The lock covers just the swap, so send() and cancel() don't wait while handles are
            // set up. The orders keep their sequence: a request sent and cancelled in one batch is
            // begun, then dropped.
            std::lock_guard lock(mutex_);
            orders.swap(orders_);
        }
        for (Order& order : orders) {
            if (!order.cancel) {
                begin(std::move(order));
                continue;
            }
            for (auto& [easy, transfer] : transfers_) {
                if (transfer->id != order.id) continue;
                // This erases the entry that the loop stands on, so the loop must be left right
                // after it.
                drop(easy);
                break;
            }
        }
    }

    void begin(Order order) {
        CURL* easy = curl_easy_init();
        auto owned = std::make_unique<Transfer>();
        Transfer& transfer = *owned;
        transfer.id = order.id;
        // The library doesn't copy the form, so it has to live as long as the transfer. The other
        // strings set below are copied, and temporaries will do for them.
        transfer.form = std::move(order.body);
        transfer.most = order.most;
        transfer.network = this;
        transfers_[easy] = std::move(owned);

        curl_easy_setopt(easy, CURLOPT_URL, order.url.c_str());
        curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
        // A request that starts with http may move to https, but one that starts with https can't
        // fall back.
        curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, order.url.starts_with("http:") ? "http,https" : "https");
        curl_easy_setopt(easy, CURLOPT_NOPROXY, unproxied().c_str());
        // Keeps the library from using signals for its timeouts, which don't go together with
        // several threads.
        curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, transfer.error);
        // When a connection that was kept alive dies, the library sends the request again by itself.
        curl_easy_setopt(easy, CURLOPT_FRESH_CONNECT, order.once ? 1L : 0L);
        // Redirects aren't followed for a form: a 302 arrives as an ordinary answer with that
        // status.
        if (order.post) {
            curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE, static_cast<long>(transfer.form.size()));
            curl_easy_setopt(easy, CURLOPT_POSTFIELDS, transfer.form.c_str());
        } else {
            curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
            curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 10L);
        }
        curl_easy_setopt(easy, CURLOPT_WRITEDATA, &transfer);
        curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &onBytes);
        // Without this the library doesn't call onProgress().
        curl_easy_setopt(easy, CURLOPT_NOPROGRESS, 0L);
        curl_easy_setopt(easy, CURLOPT_XFERINFODATA, &transfer);
        curl_easy_setopt(easy, CURLOPT_XFERINFOFUNCTION, &onProgress);
        curl_multi_add_handle(multi_, easy);
    }

    // Returning less than was offered makes the library end the transfer with an error. With most
    // = 100 and 90 bytes kept, 10 more are accepted and 11 are refused.
    static std::size_t onBytes(char* bytes, std::size_t size, std::size_t n, void* data) {
        auto& transfer = *static_cast<Transfer*>(data);
        if (transfer.bytes.size() + size * n > transfer.most) return 0;  // fails it
        transfer.bytes.append(bytes, size * n);
        return size * n;
    }

    // The library also calls this while nothing moves, so the same count may be told twice;
    // HttpRequest::onProgress() sorts that out. Returning anything but 0 would abort the transfer.
    static int onProgress(void* data, curl_off_t total, curl_off_t loaded, curl_off_t, curl_off_t) {
        auto& transfer = *static_cast<Transfer*>(data);
        if (loaded == 0 || Clock::now() - transfer.told < progressPause) return 0;
        transfer.told = Clock::now();
        transfer.network->tell(transfer.id, false, [loaded, total](HttpRequest& request) {
            request.onProgress(static_cast<double>(loaded), static_cast<double>(total));
        });
        return 0;
    }

    void reportEnds() {
        int left = 0;
        // The message is invalid once its handle is removed, so handle and result are copied out
        // before drop().
        while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            CURL* easy = message->easy_handle;
            CURLcode result = message->data.result;
            Transfer& transfer = *transfers_.at(easy);
            if (result == CURLE_OK) {
                long status = 0;
                curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
                tell(transfer.id, true, [status, bytes = std::move(transfer.bytes)](HttpRequest& request) {
                    request.onDone(static_cast<int>(status), bytes);
                });
            } else {
                std::string why = transfer.error[0] ? transfer.error : curl_easy_strerror(result);
                tell(transfer.id, true, [why](HttpRequest& request) { request.onFailed(why); });
            }
            drop(easy);
        }
    }

    // The Transfer goes last, since the handle points to it until its cleanup.
    void drop(CURL* easy) {
        curl_multi_remove_handle(multi_, easy);
        curl_easy_cleanup(easy);
        transfers_.erase(easy);
    }

    // Called on the transfer thread; what it posts runs on the main one. The weak pointer lets a
    // notice outlive the network and do nothing. The local reference keeps the request alive
    // during the notice, even after the map has let go of it.
    template <class F>
    void tell(int id, bool last, F notice) {
        loop_.post([requests = std::weak_ptr<Requests>(requests_), id, last, notice = std::move(notice)] {
            auto all = requests.lock();
            if (!all) return;
            auto at = all->find(id);
            if (at == all->end()) return;
            Ref<HttpRequest> request = at->second;
            if (last) all->erase(at);
            notice(*request);
        });
    }

    FrameLoop& loop_;
    std::shared_ptr<Requests> requests_ = std::make_shared<Requests>();
    int lastId_ = 0;
    CURLM* multi_ = nullptr;
    std::mutex mutex_;
    // Guarded by mutex_, as both threads use it.
    std::vector<Order> orders_;
    std::atomic<bool> over_{false};
    // Belongs to the transfer thread, and so needs no lock.
    std::map<CURL*, std::unique_ptr<Transfer>> transfers_;
    std::thread thread_;
};

}  // namespace

std::unique_ptr<HttpNetwork> HttpNetwork::makeDefault() { return std::make_unique<WebNetwork>(); }

}  // namespace solvane
