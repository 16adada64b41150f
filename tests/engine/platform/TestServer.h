// A web server on loopback for tests, with a certificate of its own making.
#pragma once
#include <arpa/inet.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <poll.h>
#include <pthread.h>
#include <sys/socket.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace sixfold {

// Whom the certificate names and how long it holds. It is its own authority.
struct TestCertificate {
  // In OpenSSL's notation for alternative names. A name other than the address in Url() makes
  // clients that check it refuse the connection.
  const char* names = "IP:127.0.0.1";
  // Counted from now. As validity begins two hours ago, -3600 gives a certificate that was valid
  // once and has expired.
  long seconds = 3600;
};

// One thread accepts connections, and each connection gets a thread of its own that reads one
// request, answers it and hangs up. Answers can therefore run at the same time, and the function
// must guard what it shares.
class TestServer {
 public:
  // The headers are kept as raw text without the request line, each still ending in "\r\n".
  struct Request {
    std::string method, path, headers, body;
  };
  // Gives the whole answer, from "HTTP/1.1 …" on, on a thread of the server. An empty one never comes.
  using Answer = std::function<std::string(const Request&)>;

  // Each extra header must end in "\r\n" itself, because the blank line follows directly.
  static std::string Reply(const std::string& body, const std::string& headers = "",
                           const std::string& status = "200 OK") {
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + headers + "\r\n" +
           body;
  }

  explicit TestServer(Answer answer) : answer_(std::move(answer)) { Listen(); }
  TestServer(Answer answer, const TestCertificate& certificate) : answer_(std::move(answer)) {
    // Must come before Listen(), since the serving threads read tls_ without a lock.
    Certify(certificate);
    Listen();
  }
  ~TestServer() {
    // Wakes the accept() that the listener waits in. The socket is closed only after the join, so
    // that its number cannot be reused while the listener still has it.
    shutdown(socket_, SHUT_RDWR);
    listener_.join();
    close(socket_);
    {
      std::lock_guard lock(mutex_);
      // Ends reads that still wait, such as those of requests that get no answer; the joins below
      // would hang without this.
      for (const int connection : connections_) shutdown(connection, SHUT_RDWR);
    }
    // Not under the lock, which Serve() may still need to record its request. The listener is
    // gone, so nobody adds threads any more.
    for (std::thread& thread : threads_) thread.join();
    for (const int connection : connections_) close(connection);
    if (!authority.empty()) std::filesystem::remove(authority);
  }
  TestServer(const TestServer&) = delete;
  TestServer& operator=(const TestServer&) = delete;

  std::string Url(const std::string& path = "/") const {
    return (tls_ ? "https://127.0.0.1:" : "http://127.0.0.1:") + std::to_string(port_) + path;
  }
  // A copy, as other threads may go on adding. A request is recorded before its answer is made, so
  // whoever has the answer finds it here.
  std::vector<Request> Requests() {
    std::lock_guard lock(mutex_);
    return requests_;
  }

  std::filesystem::path authority;  // the certificate, for those who are to trust it

 private:
  // Turns a C function that frees an object into a deleter for unique_ptr.
  template <auto Free>
  struct Freed {
    template <class T>
    void operator()(T* object) const {
      Free(object);
    }
  };

  void Certify(const TestCertificate& wanted) {
    const std::unique_ptr<EVP_PKEY, Freed<EVP_PKEY_free>> key(EVP_EC_gen("P-256"));
    const std::unique_ptr<X509, Freed<X509_free>> certificate(X509_new());
    // The number counts from zero: 2 means version 3, the first to have extensions.
    X509_set_version(certificate.get(), 2);
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -7200);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), wanted.seconds);
    X509_set_pubkey(certificate.get(), key.get());
    X509_NAME* name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>("test"), -1, -1, 0);
    // Issuer and subject are the same, so a client needs just this one certificate as its
    // authority.
    X509_set_issuer_name(certificate.get(), name);
    X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, wanted.names);
    X509_add_ext(certificate.get(), names, -1);
    // The certificate took a copy.
    X509_EXTENSION_free(names);
    // The signature covers all that was set above, so it comes last.
    X509_sign(certificate.get(), key.get(), EVP_sha256());

    tls_.reset(SSL_CTX_new(TLS_server_method()));
    // The context holds its own references to certificate and key, so both may be freed at the end
    // of this method.
    SSL_CTX_use_certificate(tls_.get(), certificate.get());
    SSL_CTX_use_PrivateKey(tls_.get(), key.get());

    std::string path = std::filesystem::temp_directory_path() / "sixfold-authority-XXXXXX";
    // mkstemp() creates the file and writes its real name over the X's in path.
    FILE* file = fdopen(mkstemp(path.data()), "w");
    PEM_write_X509(file, certificate.get());
    fclose(file);
    authority = path;
  }

  void Listen() {
    // Clients that heed this variable, such as curl, then connect directly even where a proxy is
    // set.
    setenv("no_proxy", "127.0.0.1", 1);
    socket_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    // Port 0 lets the system choose a free one, so servers can run side by side; getsockname()
    // tells which it was.
    if (bind(socket_, reinterpret_cast<sockaddr*>(&address), length) != 0 || listen(socket_, 128) != 0) std::abort();
    getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &length);
    port_ = ntohs(address.sin_port);
    listener_ = std::thread([this] {
      int connection;
      while ((connection = accept(socket_, nullptr, nullptr)) != -1) {
        // Connection and thread are added under one lock.
        std::lock_guard lock(mutex_);
        connections_.push_back(connection);
        threads_.emplace_back([this, connection] { Serve(connection); });
      }
    });
  }

  struct Stream {
    int connection;
    SSL* tls;
    int Read(char* to, int size) { return tls ? SSL_read(tls, to, size) : int(recv(connection, to, size_t(size), 0)); }
    void Write(const std::string& text) {
      // SSL_write() is undefined for zero bytes.
      if (text.empty()) return;
      if (tls)
        SSL_write(tls, text.data(), int(text.size()));
      else
        send(connection, text.data(), text.size(), 0);
    }
  };

  void Serve(int connection) {
    sigset_t pipe;
    sigemptyset(&pipe);
    sigaddset(&pipe, SIGPIPE);
    // Writing to a client that has gone would otherwise raise SIGPIPE and end the whole test
    // program.
    pthread_sigmask(SIG_BLOCK, &pipe, nullptr);
    const std::unique_ptr<SSL, Freed<SSL_free>> tls(tls_ ? SSL_new(tls_.get()) : nullptr);
    if (tls) {
      SSL_set_fd(tls.get(), connection);
      // A client that refuses the certificate ends up here and leaves no request behind.
      if (SSL_accept(tls.get()) != 1) return void(shutdown(connection, SHUT_RDWR));
    }
    Stream stream{connection, tls.get()};
    Request request;
    if (Read(stream, request)) {
      {
        std::lock_guard lock(mutex_);
        requests_.push_back(request);
      }
      const std::string answer = answer_(request);
      stream.Write(answer);
      char rest;
      if (answer.empty())
        stream.Read(&rest, 1);  // until the other side gives up
      else if (tls)
        SSL_shutdown(tls.get());
    }
    // Tells the client that the answer is over. The descriptor stays open until the destructor
    // closes it, so its number in connections_ cannot come to mean another connection.
    shutdown(connection, SHUT_RDWR);
  }

  // Collects pieces until the blank line and the announced length of body are there. With the
  // blank line at 50 and a length of 10 it needs 50 + 4 + 10 = 64 bytes. Without a length the
  // request ends at the blank line. False means that the connection ended first.
  static bool Read(Stream& stream, Request& request) {
    std::string text;
    char piece[4096];
    size_t end, length = 0;
    while ((end = text.find("\r\n\r\n")) == text.npos || text.size() < end + 4 + length) {
      const int got = stream.Read(piece, sizeof piece);
      if (got <= 0) return false;
      text.append(piece, size_t(got));
      // Looked up again after each piece, as the number itself may have been cut in two.
      if (const size_t at = text.find("Content-Length: "); at != text.npos)
        length = std::strtoul(&text[at + 16], nullptr, 10);
    }
    // For "GET /a HTTP/1.1" the spaces are at 3 and 6, so the path starts at 4 and is 6 - 3 - 1 =
    // 2 long.
    const size_t method = text.find(' '), path = text.find(' ', method + 1), line = text.find("\r\n");
    request = {text.substr(0, method), text.substr(method + 1, path - method - 1), text.substr(line + 2, end - line),
               text.substr(end + 4)};
    return true;
  }

  Answer answer_;
  std::unique_ptr<SSL_CTX, Freed<SSL_CTX_free>> tls_;
  int socket_ = -1, port_ = 0;
  std::thread listener_;
  std::mutex mutex_;  // guards the three below
  std::vector<Request> requests_;
  std::vector<int> connections_;
  std::vector<std::thread> threads_;
};

}  // namespace sixfold
