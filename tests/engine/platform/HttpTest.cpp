#include "engine/platform/Http.h"

#include <gmock/gmock.h>

#include <atomic>
#include <chrono>

#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/platform/MainThread.h"
#include "engine/platform/TestServer.h"

namespace sixfold {
namespace {

using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

double Now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

// Plays the frames of the main thread until it is so.
template <class F>
bool FramesUntil(F condition) {
  for (const double end = Now() + 60; !condition(); std::this_thread::sleep_for(std::chrono::milliseconds(1))) {
    if (Now() > end) return false;
    MainThread::RunPosted();
  }
  return true;
}

HttpResponse Ask(HttpRequest request) {
  std::optional<HttpResponse> response;
  Http::Send(std::move(request), [&](HttpResponse r) { response = std::move(r); });
  EXPECT_FALSE(response);
  if (!FramesUntil([&] { return response.has_value(); })) Http::AbortAll();
  return response.value_or(HttpResponse{.error = "no answer in this test"});
}

class HttpTest : public testing::Test {
 protected:
  HttpTest() { Log::Clear(); }
  ~HttpTest() override {
    Http::AbortAll();
    Http::TrustAuthority({});
    EXPECT_THAT(Log::Entries(), IsEmpty());  // nothing that travels is logged
  }
};

TEST_F(HttpTest, PostsOverHttps) {
  const std::string body(300000, 'x');
  TestServer server(
      [](const auto& request) {
        return TestServer::Reply("got " + std::to_string(request.body.size()), "X-Kind:  a b \r\n");
      },
      TestCertificate{});
  Http::TrustAuthority(server.authority);
  const HttpResponse response = Ask({.method = HttpMethod::Post,
                                     .url = server.Url("/api?a=b"),
                                     .headers = {{"Content-Type", "application/json"}, {"Authorization", "secret"}},
                                     .body = body});
  EXPECT_EQ(response.error, "");
  EXPECT_EQ(response.status, 200);
  EXPECT_EQ(response.body, "got 300000");
  EXPECT_EQ(response.Header("x-kind"), "a b");
  EXPECT_EQ(response.Header("absent"), "");
  const auto request = server.Requests().at(0);
  EXPECT_EQ(request.method + request.path, "POST/api?a=b");
  EXPECT_EQ(request.body, body);
  EXPECT_THAT(request.headers, HasSubstr("Content-Type: application/json\r\n"));
  EXPECT_THAT(request.headers, HasSubstr("Authorization: secret\r\n"));
}

Task<std::string> AskTwice(std::string url) {
  const HttpResponse first = co_await Http::Send({.url = url + "/1"});
  const HttpResponse second = co_await Http::Send({.url = url + first.body});
  co_return second.body;
}

TEST_F(HttpTest, TasksAwaitTheirAnswers) {
  World world;
  TestServer server([](const auto& request) { return TestServer::Reply(request.path + "2"); });
  const Task<std::string> task = AskTwice(server.Url(""));
  EXPECT_TRUE(FramesUntil([&] {
    world.Step(0);
    return task.Done();
  }));
  EXPECT_EQ(task.Result(), "/122");
}

TEST_F(HttpTest, OnlySoundCertificatesCount) {
  struct Case {
    const char* what;
    TestCertificate certificate;
    bool trusted, sound;
  };
  for (const Case& c : {Case{"sound", {}, true, true}, Case{"of an unknown authority", {}, false, false},
                        Case{"of another host", {.names = "DNS:example.com"}, true, false},
                        Case{"expired", {.seconds = -60}, true, false}}) {
    TestServer server([](const auto&) { return TestServer::Reply("fine"); }, c.certificate);
    Http::TrustAuthority(c.trusted ? server.authority : "");
    const HttpResponse response = Ask({.url = server.Url()});
    EXPECT_EQ(response.Succeeded(), c.sound) << c.what << ": " << response.error;
    EXPECT_EQ(response.body, c.sound ? "fine" : "") << c.what;
    EXPECT_EQ(server.Requests().size(), c.sound ? 1u : 0u) << c.what;
  }
}

TEST_F(HttpTest, AnErrorStatusFailsButKeepsItsHeaders) {
  TestServer server([](const auto& request) {
    const std::string head = "HTTP/1.1 503 Busy\r\nDate: Tue, 14 Nov 2023 22:13:20 GMT\r\nContent-Length: 4\r\n\r\n";
    return request.method == "HEAD" ? head : head + "busy";
  });
  for (const HttpMethod method : {HttpMethod::Head, HttpMethod::Get}) {
    const HttpResponse response = Ask({.method = method, .url = server.Url()});
    EXPECT_EQ(response.error, "HTTP 503");
    EXPECT_EQ(response.status, 503);
    EXPECT_EQ(response.Header("Date"), "Tue, 14 Nov 2023 22:13:20 GMT");
    EXPECT_EQ(response.body, method == HttpMethod::Head ? "" : "busy");
  }
}

TEST_F(HttpTest, FailuresAreTold) {
  TestServer silent([](const auto&) { return ""; });
  TestServer cut([](const auto&) { return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf"; });
  TestServer endless([](const auto&) { return "HTTP/1.1 200 OK\r\n\r\n" + std::string(2000, 'x'); });
  TestServer chatty([](const auto&) { return "HTTP/1.1 200 OK\r\nA: " + std::string(2000, 'x') + "\r\n\r\n"; });
  std::string closed;
  closed = TestServer([](const auto&) { return ""; }).Url();

  struct Case {
    std::string url, error;
  };
  for (const Case& c : {Case{silent.Url(), "timed out"},
                        {cut.Url(), "96 bytes"},
                        {endless.Url(), "too long"},
                        {chatty.Url(), "too long"},
                        {closed, "connect"},
                        {"file:///etc/passwd", "rotocol"},
                        {"ftp://127.0.0.1/", "rotocol"},
                        {"", "URL"},
                        {"https://[", "URL"}}) {
    const double start = Now();
    const bool waits = c.error == "timed out";
    const HttpResponse response = Ask({.url = c.url, .seconds = waits ? 0.3 : 60, .maxBytes = 1000});
    EXPECT_THAT(response.error, HasSubstr(c.error)) << c.url;
    EXPECT_EQ(response.status, 0) << c.url;
    EXPECT_THAT(response.body, IsEmpty()) << c.url;
    EXPECT_LT(Now() - start, 30) << c.url;
  }
}

// Callers log the error.
TEST_F(HttpTest, TheErrorDoesNotContainTheProxysPassword) {
  const TestServer server([](const auto&) { return ""; });  // which sets the proxy's exceptions
  setenv("https_proxy", "http://name:secret@127.0.0.1:port", 1);
  const std::string error = Ask({.url = "https://localhost:1"}).error;
  unsetenv("https_proxy");
  EXPECT_THAT(error, HasSubstr("proxy"));
  EXPECT_THAT(error, Not(HasSubstr("secret")));
}

TEST_F(HttpTest, TheConnectionHasATimeOutOfItsOwn) {
  const int full = socket(AF_INET, SOCK_STREAM, 0);  // takes one connection and lets the next ones wait
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t length = sizeof address;
  ASSERT_EQ(bind(full, reinterpret_cast<sockaddr*>(&address), length), 0);
  ASSERT_EQ(listen(full, 0), 0);
  getsockname(full, reinterpret_cast<sockaddr*>(&address), &length);
  const int first = socket(AF_INET, SOCK_STREAM, 0);
  ASSERT_EQ(connect(first, reinterpret_cast<sockaddr*>(&address), length), 0);

  const double start = Now();
  const std::string url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
  EXPECT_THAT(Ask({.url = url, .seconds = 50, .connectSeconds = 0.2}).error, Not(IsEmpty()));
  EXPECT_LT(Now() - start, 40);
  close(first);
  close(full);
}

TEST_F(HttpTest, RedirectionsStayWithinTheScheme) {
  TestServer plain([](const auto&) { return TestServer::Reply("plain"); });
  TestServer server(
      [&](const auto& request) {
        if (request.path == "/end") return TestServer::Reply("end");
        const std::string to = request.path == "/down"   ? plain.Url()
                               : request.path == "/file" ? "file:///etc/passwd"
                                                         : "/end";
        return TestServer::Reply("moved", "Location: " + to + "\r\nX-Old: 1\r\n", "307 Moved");
      },
      TestCertificate{});
  Http::TrustAuthority(server.authority);
  const HttpResponse followed = Ask({.url = server.Url("/start")});
  EXPECT_EQ(followed.body, "end");
  EXPECT_EQ(followed.Header("X-Old"), "");
  EXPECT_THAT(Ask({.url = server.Url("/down")}).error, HasSubstr("rotocol"));
  EXPECT_THAT(Ask({.url = server.Url("/file")}).error, HasSubstr("rotocol"));
  EXPECT_THAT(plain.Requests(), IsEmpty());
  EXPECT_EQ(Ask({.method = HttpMethod::Post, .url = server.Url("/post"), .body = "code"}).error, "HTTP 307");
  EXPECT_EQ(server.Requests().back().path, "/post");  // what is posted is not passed on
}

TEST_F(HttpTest, ManyRequestsRunAtATime) {
  constexpr int kMany = 40;
  std::atomic<int> arrived = 0;
  TestServer server([&](const auto& request) {
    for (++arrived; arrived < kMany;) std::this_thread::yield();  // none is answered before all are here
    return TestServer::Reply(request.path);
  });
  int right = 0;
  for (int i = 0; i < kMany; ++i) {
    const std::string path = "/" + std::to_string(i);
    Http::Send({.url = server.Url(path)}, [&right, path](const HttpResponse& r) { right += r.body == path; });
  }
  EXPECT_TRUE(FramesUntil([&] { return right == kMany; }));
  arrived = kMany;
}

TEST_F(HttpTest, AbortingIsQuickAndSilent) {
  TestServer server([](const auto& request) { return request.path == "/never" ? "" : TestServer::Reply("ok"); });
  const auto held = std::make_shared<int>();
  bool called = false;
  for (int i = 0; i < 10; ++i)
    Http::Send({.url = server.Url("/never")}, [&called, held](const HttpResponse&) { called = true; });
  ASSERT_TRUE(FramesUntil([&] { return server.Requests().size() == 10; }));
  const double start = Now();
  Http::AbortAll();
  EXPECT_LT(Now() - start, 10);
  EXPECT_EQ(held.use_count(), 1);
  MainThread::RunPosted();
  EXPECT_FALSE(called);
  EXPECT_EQ(Ask({.url = server.Url("/")}).body, "ok");
}

}  // namespace
}  // namespace sixfold
