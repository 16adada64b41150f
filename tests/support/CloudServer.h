// A complete cloud-backup service on loopback, over HTTPS. The game's settings point to it while it exists.
#pragma once
#include <condition_variable>
#include <map>

#include "engine/core/Record.h"
#include "engine/platform/TestServer.h"

class CloudServer {
 public:
  CloudServer();
  ~CloudServer();

  struct Version {
    int64_t versionId = 0, createdAtUnix = 0;
    int size = 0;
    SIXFOLD_RECORD(versionId, createdAtUnix, size)
    std::string dataBase64 = {};
  };
  struct Account {
    std::string code;
    std::vector<Version> versions;  // the newest first
  };
  void Put(const std::string& saveId, Account account);
  Account Get(const std::string& saveId);
  bool Has(const std::string& saveId);

  // Overrides the response to the following requests. An empty body restores normal responses.
  void Say(std::string body, std::string status = "200 OK");
  // Delays responses until Hold(false).
  void Hold(bool hold);
  std::vector<sixfold::TestServer::Request> Requests() { return server_->Requests(); }
  int Count(const std::string& operation);  // requests so far: "upload"

  static constexpr const char* kCode = "MNPQRSTVWXYZ0123";  // the recovery code that it issues

 private:
  std::string Answer(const sixfold::TestServer::Request& request);
  std::string Serve(const std::string& operation, const std::string& body);

  std::mutex mutex_;  // guards all below but the server
  std::condition_variable released_;
  std::map<std::string, Account> accounts_;
  std::string said_, status_;
  bool held_ = false;
  int64_t lastVersion_ = 0;
  std::unique_ptr<sixfold::TestServer> server_;
};
