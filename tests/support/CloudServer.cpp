/*
 * Answers the game's cloud-save requests from accounts kept in memory. Answer first waits while
 * responses are held, then gives the fixed response if one is set, and otherwise checks the
 * request and passes it to Serve. Tests read and change the same accounts through Put, Get and
 * Has, so one mutex guards them. Save IDs are normalized on every path, so different spellings can
 * reach the same account.
 */
#include "support/CloudServer.h"

#include "data/CloudSaveService.h"
#include "engine/platform/Base64.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"

using namespace sixfold;

namespace {

struct Asked {
  std::string saveId, recoveryCode, dataBase64;
  int64_t versionId = 0;
  SIXFOLD_RECORD(saveId, recoveryCode, dataBase64, versionId)
};

struct Answered {
  bool success = false;
  std::string recoveryCode = {}, message = {}, dataBase64 = {};
  bool alreadyRegistered = false;
  std::vector<CloudServer::Version> versions = {};
  SIXFOLD_RECORD(success, recoveryCode, message, dataBase64, alreadyRegistered, versions)
};

}  // namespace

CloudServer::CloudServer()
    : server_(
          std::make_unique<TestServer>([this](const auto& request) { return Answer(request); }, TestCertificate{})) {
  Http::TrustAuthority(server_->authority);
  Settings::Set("cloud.host", server_->Url(""));
  Settings::Set("save.key", Base64::Encode(AsBytes("0123456789abcdef0123456789abcdef")));
}

// Held requests are let go first, because Answer would otherwise go on waiting while the server
// closes. As the last member, server_ is destroyed first, while the mutex and accounts that Answer
// uses still exist.
CloudServer::~CloudServer() {
  Hold(false);
  Http::AbortAll();
  Http::TrustAuthority({});
  Settings::Reload();
}

void CloudServer::Put(const std::string& saveId, Account account) {
  std::lock_guard lock(mutex_);
  accounts_[CloudSaveService::Normalize(saveId)] = std::move(account);
}

CloudServer::Account CloudServer::Get(const std::string& saveId) {
  std::lock_guard lock(mutex_);
  return accounts_[CloudSaveService::Normalize(saveId)];
}

bool CloudServer::Has(const std::string& saveId) {
  std::lock_guard lock(mutex_);
  return accounts_.contains(CloudSaveService::Normalize(saveId));
}

void CloudServer::Say(std::string body, std::string status) {
  std::lock_guard lock(mutex_);
  said_ = std::move(body), status_ = std::move(status);
}

void CloudServer::Hold(bool hold) {
  std::lock_guard lock(mutex_);
  held_ = hold;
  released_.notify_all();
}

int CloudServer::Count(const std::string& operation) {
  return int(std::ranges::count(Requests(), "/api/v1/cloudsave/" + operation, &TestServer::Request::path));
}

// Waiting gives up the mutex, so a test can still call Say or Put during a hold, and the held
// request then sees the change. The fixed response comes before the checks, so even a malformed
// request receives it.
std::string CloudServer::Answer(const TestServer::Request& request) {
  std::unique_lock lock(mutex_);
  released_.wait(lock, [&] { return !held_; });
  if (!said_.empty()) return TestServer::Reply(said_, "", status_);
  const std::string root = "/api/v1/cloudsave/";
  if (request.method != "POST" || !request.path.starts_with(root) ||
      request.headers.find("Content-Type: application/json\r\n") == std::string::npos)
    return TestServer::Reply("{}", "", "400 Bad Request");
  return TestServer::Reply(Serve(request.path.substr(root.size()), request.body));
}

// Runs with the mutex already held by Answer. It must not call Put, Get or Has, which would lock
// the same mutex again.
std::string CloudServer::Serve(const std::string& operation, const std::string& body) {
  Asked asked;
  ReadJson(body, asked);
  const std::string id = CloudSaveService::Normalize(asked.saveId);
  if (operation == "register") {
    if (accounts_.contains(id)) return WriteJson(Answered{.message = "已注册", .alreadyRegistered = true});
    accounts_[id].code = kCode;
    return WriteJson(Answered{.success = true, .recoveryCode = kCode});
  }
  // Only the code from the request is normalized, so an account given to Put needs its code in
  // normalized form.
  if (!accounts_.contains(id) || accounts_[id].code != CloudSaveService::Normalize(asked.recoveryCode))
    return WriteJson(Answered{.message = "存档ID或恢复码错误"});

  std::vector<Version>& versions = accounts_[id].versions;
  if (operation == "upload") {
    const int size = int(Base64::Decode(asked.dataBase64).value().size());
    // The counter is shared by all accounts, so no two uploads have the same version ID. It also
    // sets the time: the first upload gets ID 1 and time 1700000001, and later ones are always
    // newer.
    versions.insert(versions.begin(), {++lastVersion_, 1700000000 + lastVersion_, size, asked.dataBase64});
  } else if (operation == "versions") {
    return WriteJson(Answered{.success = true, .versions = versions});
  } else if (operation == "download") {
    const auto found = std::ranges::find(versions, asked.versionId, &Version::versionId);
    if (found == versions.end()) return WriteJson(Answered{.message = "没有这个备份"});
    return WriteJson(Answered{.success = true, .dataBase64 = found->dataBase64});
  } else if (operation == "delete") {
    // This ends the life of the list that `versions` refers to, so it must not be used after this.
    accounts_.erase(id);
  }
  return WriteJson(Answered{.success = true});
}
