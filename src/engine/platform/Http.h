// Web requests. They run in the background and complete on the main thread.
#pragma once
#include <cstddef>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/platform/Service.h"

namespace sixfold {

enum class HttpMethod { Get, Head, Post };

struct HttpHeader {
  std::string name, value;
};

struct HttpRequest {
  HttpMethod method = HttpMethod::Get;
  std::string url;  // https, or http where the caller says so
  std::vector<HttpHeader> headers;
  std::string body;
  double seconds = 15;  // for the whole exchange
  double connectSeconds = 10;
  size_t maxBytes = 16u << 20;  // of the answer; a longer one is a failure
};

struct HttpResponse {
  int status = 0;  // 0: no answer came
  std::vector<HttpHeader> headers;
  std::string body;
  // A status outside 200 to 299 also fails, but keeps headers and body. The text names hosts at most: callers log it.
  std::string error;

  bool Succeeded() const { return error.empty(); }
  std::string_view Header(std::string_view name) const;  // ignoring case; "" when absent
};

// Called on the main thread only. Nothing of a request or an answer is ever logged.
class Http : public Service<Http> {
 public:
  using Done = std::function<void(HttpResponse)>;
  static void Send(HttpRequest request, Done done) { Current().Start(std::move(request), std::move(done)); }
  static Task<HttpResponse> Send(HttpRequest request);
  static void AbortAll() { Current().Abort(); }  // on quit; no callback runs afterwards

  // For a test server: also trusts this certificate authority (a PEM file). An empty path undoes it.
  static void TrustAuthority(const std::filesystem::path& file);

  static Http& Real();
  virtual ~Http() = default;
  virtual void Start(HttpRequest request, Done done) = 0;
  virtual void Abort() = 0;
};

}  // namespace sixfold
