#include "engine/platform/Http.h"

#include <curl/curl.h>
#include <pthread.h>

#include <algorithm>
#include <csignal>
#include <cstring>
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <thread>
#include <utility>

#include "engine/core/Text.h"
#include "engine/platform/MainThread.h"

namespace sixfold {
namespace {

constexpr long kMostRedirects = 5;
constexpr int kIdleMilliseconds = 60000;

struct Freed {
  void operator()(CURL* handle) const { curl_easy_cleanup(handle); }
  void operator()(curl_slist* list) const { curl_slist_free_all(list); }
};

// One request on its way. Belongs to the web thread from the moment it is handed over.
class Exchange {
 public:
  Exchange(uint64_t id, HttpRequest request, const std::filesystem::path& authority)
      : id(id), request_(std::move(request)), handle_(curl_easy_init()) {
    if (!handle_) throw std::bad_alloc();
    Set(CURLOPT_PRIVATE, this);
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_QUICK_EXIT, 1L);    // never waits for the look-up of a name
    Set(CURLOPT_FORBID_REUSE, 1L);  // requests are rare, and an old connection may be a dead one
    Set(CURLOPT_ERRORBUFFER, errorText_);
    Set(CURLOPT_USERAGENT, "sixfold");
    SetAddress();
    SetMethod();
    SetHeaders();
    Set(CURLOPT_TIMEOUT_MS, Milliseconds(request_.seconds));
    Set(CURLOPT_CONNECTTIMEOUT_MS, Milliseconds(request_.connectSeconds));
    Set(CURLOPT_SSLVERSION, long(CURL_SSLVERSION_TLSv1_2));
    if (!authority.empty()) Set(CURLOPT_CAINFO, authority.c_str());  // beside the system's folder of them
    Set(CURLOPT_WRITEFUNCTION, &TakeBody);
    Set(CURLOPT_WRITEDATA, this);
    Set(CURLOPT_HEADERFUNCTION, &TakeHeader);
    Set(CURLOPT_HEADERDATA, this);
  }

  CURL* Handle() const { return handle_.get(); }

  HttpResponse Finish(CURLcode result) {
    if (result != CURLE_OK) {
      // The error text quotes the address of a proxy that can't be used, with its password.
      const bool isSafe = errorText_[0] && !std::strchr(errorText_, '@');
      HttpResponse failed;
      failed.error = tooLong_ ? "answer too long" : isSafe ? errorText_ : curl_easy_strerror(result);
      return failed;
    }
    long status = 0;
    curl_easy_getinfo(Handle(), CURLINFO_RESPONSE_CODE, &status);
    response_.status = int(status);
    if (status < 200 || status > 299) response_.error = "HTTP " + ToText(status);
    return std::move(response_);
  }

  const uint64_t id;

 private:
  template <class T>
  void Set(CURLoption option, T value) {
    if (curl_easy_setopt(Handle(), option, value) != CURLE_OK) throw std::runtime_error("web request: bad option");
  }

  static long Milliseconds(double seconds) { return long(std::clamp(seconds, 0.001, 86400.0) * 1000); }

  // Plain http only where the caller asks for it, and no way from one to the other.
  void SetAddress() {
    const bool plain = EqualsIgnoreCase(std::string_view(request_.url).substr(0, 7), "http://");
    const char* scheme = plain ? "http" : "https";
    Set(CURLOPT_URL, request_.url.c_str());
    Set(CURLOPT_DEFAULT_PROTOCOL, scheme);
    Set(CURLOPT_PROTOCOLS_STR, scheme);
    Set(CURLOPT_REDIR_PROTOCOLS_STR, scheme);
    Set(CURLOPT_MAXREDIRS, kMostRedirects);
  }

  // What is posted goes to the address that the caller named and nowhere else.
  void SetMethod() {
    if (request_.method == HttpMethod::Post) {
      Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request_.body.size()));
      Set(CURLOPT_POSTFIELDS, request_.body.c_str());
      return;
    }
    Set(CURLOPT_FOLLOWLOCATION, 1L);
    if (request_.method == HttpMethod::Head) Set(CURLOPT_NOBODY, 1L);
  }

  void SetHeaders() {
    Append("Expect:");  // none: it would cost a round trip
    for (const HttpHeader& header : request_.headers)
      Append(header.value.empty() ? header.name + ";" : header.name + ": " + header.value);
    Set(CURLOPT_HTTPHEADER, headers_.get());
  }
  void Append(const std::string& line) {
    curl_slist* longer = curl_slist_append(headers_.get(), line.c_str());
    if (!longer) throw std::bad_alloc();
    (void)headers_.release();
    headers_.reset(longer);
  }

  bool Fits(size_t more) {
    received_ += more;
    tooLong_ = received_ > request_.maxBytes;
    return !tooLong_;
  }

  static size_t TakeBody(const char* bytes, size_t, size_t count, void* self) {
    auto& exchange = *static_cast<Exchange*>(self);
    if (!exchange.Fits(count)) return 0;
    exchange.response_.body.append(bytes, count);
    return count;
  }

  static size_t TakeHeader(const char* bytes, size_t, size_t count, void* self) {
    auto& exchange = *static_cast<Exchange*>(self);
    if (!exchange.Fits(count)) return 0;
    const std::string_view line(bytes, count);
    const size_t colon = line.find(':');
    auto& headers = exchange.response_.headers;
    if (line.starts_with("HTTP/"))
      headers.clear();  // of a redirection
    else if (colon != line.npos)
      headers.push_back({std::string(Trim(line.substr(0, colon))), std::string(Trim(line.substr(colon + 1)))});
    return count;
  }

  HttpRequest request_;
  HttpResponse response_;
  size_t received_ = 0;
  bool tooLong_ = false;
  char errorText_[CURL_ERROR_SIZE] = "";
  std::unique_ptr<curl_slist, Freed> headers_;
  std::unique_ptr<CURL, Freed> handle_;  // goes first: it uses all of the above
};

// One thread carries all requests. The callbacks never leave the main thread.
class WebThread : public Http {
 public:
  WebThread() {
    if (curl_global_init(CURL_GLOBAL_DEFAULT) != CURLE_OK) throw std::runtime_error("web requests are not available");
  }
  ~WebThread() override { Abort(); }

  void Start(HttpRequest request, Done done) override {
    const uint64_t id = ++lastId_;
    auto exchange = std::make_unique<Exchange>(id, std::move(request), authority);
    waiting_.emplace(id, std::move(done));
    if (!thread_.joinable()) Open();
    {
      std::lock_guard lock(mutex_);
      added_.push_back(std::move(exchange));
    }
    curl_multi_wakeup(all_);
  }

  void Abort() override {
    if (thread_.joinable()) {
      {
        std::lock_guard lock(mutex_);
        stop_ = true;
      }
      curl_multi_wakeup(all_);
      thread_.join();
      curl_multi_cleanup(all_);
      added_.clear();
    }
    const auto dropped = std::exchange(waiting_, {});  // may call back here while it goes
  }

  std::filesystem::path authority;

 private:
  void Open() {
    all_ = curl_multi_init();
    if (!all_) throw std::bad_alloc();
    stop_ = false;
    // Signals are the main thread's, and a broken connection is no reason to end the game.
    sigset_t every, before;
    sigfillset(&every);
    pthread_sigmask(SIG_SETMASK, &every, &before);
    thread_ = std::thread([this] { Run(); });
    pthread_sigmask(SIG_SETMASK, &before, nullptr);
  }

  void Run() {
    std::map<uint64_t, std::unique_ptr<Exchange>> running;
    while (TakeAdded(running)) {
      int count = 0;
      curl_multi_perform(all_, &count);
      while (const CURLMsg* message = curl_multi_info_read(all_, &count))
        if (message->msg == CURLMSG_DONE) Finish(running, message->easy_handle, message->data.result);
      curl_multi_poll(all_, nullptr, 0, kIdleMilliseconds, nullptr);
    }
    for (const auto& [id, exchange] : running) curl_multi_remove_handle(all_, exchange->Handle());
  }

  bool TakeAdded(std::map<uint64_t, std::unique_ptr<Exchange>>& running) {
    std::lock_guard lock(mutex_);
    for (auto& exchange : std::exchange(added_, {})) {
      curl_multi_add_handle(all_, exchange->Handle());
      running.emplace(exchange->id, std::move(exchange));
    }
    return !stop_;
  }

  void Finish(std::map<uint64_t, std::unique_ptr<Exchange>>& running, CURL* handle, CURLcode result) {
    Exchange* exchange = nullptr;
    curl_easy_getinfo(handle, CURLINFO_PRIVATE, &exchange);
    curl_multi_remove_handle(all_, handle);
    const uint64_t id = exchange->id;
    const auto response = std::make_shared<HttpResponse>(exchange->Finish(result));
    running.erase(id);
    MainThread::Post([this, id, response] { Complete(id, std::move(*response)); });
  }

  void Complete(uint64_t id, HttpResponse response) {
    auto entry = waiting_.extract(id);
    if (entry && entry.mapped()) entry.mapped()(std::move(response));
  }

  uint64_t lastId_ = 0;
  std::map<uint64_t, Done> waiting_;
  std::thread thread_;
  CURLM* all_ = nullptr;
  std::mutex mutex_;  // guards the two below
  std::vector<std::unique_ptr<Exchange>> added_;
  bool stop_ = false;
};

WebThread& Web() {
  static WebThread thread;
  return thread;
}

}  // namespace

std::string_view HttpResponse::Header(std::string_view name) const {
  const auto found = std::ranges::find_if(headers, [&](const HttpHeader& h) { return EqualsIgnoreCase(h.name, name); });
  return found == headers.end() ? std::string_view() : found->value;
}

Task<HttpResponse> Http::Send(HttpRequest request) {
  TaskSource<HttpResponse> source;
  Send(std::move(request), [source](HttpResponse response) mutable { source.Complete(std::move(response)); });
  return source.GetTask();
}

void Http::TrustAuthority(const std::filesystem::path& file) { Web().authority = file; }

Http& Http::Real() { return Web(); }

}  // namespace sixfold
