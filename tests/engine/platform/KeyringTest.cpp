// Credentials in a real keyring, which runs on a bus of the test's own.
#include "engine/platform/Keyring.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/World.h"
#include "engine/platform/Files.h"
#include "engine/platform/Module.h"
#include "engine/platform/SecretStore.h"
#include "engine/platform/TemporaryData.h"

namespace sixfold {
namespace {

namespace fs = std::filesystem;

class Process {
 public:
  // `input` is a file, or "" for none. It ends with the test.
  explicit Process(std::vector<std::string> command, const fs::path& input = "/dev/null") : id_(fork()) {
    if (id_ != 0) return;
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    dup2(open(input.c_str(), O_RDONLY), STDIN_FILENO);
    for (const int output : {STDOUT_FILENO, STDERR_FILENO}) dup2(open("/dev/null", O_WRONLY), output);
    std::vector<char*> words;
    for (std::string& word : command) words.push_back(word.data());
    words.push_back(nullptr);
    execvp(words[0], words.data());
    _exit(127);
  }
  ~Process() {
    kill(id_, SIGKILL);
    waitpid(id_, nullptr, 0);
  }
  Process(const Process&) = delete;
  Process& operator=(const Process&) = delete;
  void Signal(int signal) const { kill(id_, signal); }

 private:
  pid_t id_;
};

template <class F>
bool Becomes(F condition) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
  while (!condition()) {
    if (std::chrono::steady_clock::now() > end) return false;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return true;
}

class KeyringTest : public testing::Test {
 protected:
  KeyringTest() {
    Log::SetQuiet(true);
    Log::Clear();
    // Without folders of services: the bus starts nothing by itself, such as the developer's own keyring.
    Files::Replace(home / "bus.conf", AsBytes(Format(R"(<busconfig><type>session</type><listen>unix:path={0}</listen>
      <policy context="default"><allow send_destination="*" eavesdrop="true"/><allow eavesdrop="true"/>
      <allow own="*"/></policy>
      </busconfig>)",
                                                     (home / "bus").string())));
    Files::Replace(home / "password", AsBytes("of the login"));
    // A copy, because containers may not start a program that has capabilities.
    fs::copy_file("/usr/bin/gnome-keyring-daemon", home / "keyring");
    fs::create_directories(home / "keyrings-of-the-user");
    Set("HOME", home);
    Set("XDG_DATA_HOME", home / "keyrings-of-the-user");
    Set("XDG_RUNTIME_DIR", home);
    Set("DBUS_SESSION_BUS_ADDRESS", "unix:path=" + (home / "bus").string());
    bus = std::make_unique<Process>(
        std::vector<std::string>{"dbus-daemon", "--nofork", "--config-file", home / "bus.conf"});
    EXPECT_TRUE(Becomes([&] { return fs::exists(home / "bus"); }));
    LogIn();
  }
  ~KeyringTest() override {
    for (const auto& [name, value] : before) value ? setenv(name, value->c_str(), 1) : unsetenv(name);
  }

  void Set(const char* name, const std::string& value) {
    const char* old = std::getenv(name);
    before.emplace_back(name, old ? std::optional<std::string>(old) : std::nullopt);
    setenv(name, value.c_str(), 1);
  }
  // Starts the keyring anew, unlocked, and the game too.
  void LogIn() {
    daemon.reset();
    daemon = std::make_unique<Process>(
        std::vector<std::string>{home / "keyring", "--foreground", "--components=secrets", "--unlock"},
        home / "password");
    const auto open = reinterpret_cast<OpenKeyringFunction*>(FindInModule("keyring", "OpenKeyring"));
    ASSERT_TRUE(open);
    const std::unique_ptr<Keyring> keyring(open(Log::Warning));
    ASSERT_TRUE(Becomes([&] { return keyring->Find({"nowhere", "none"}).has_value(); }));
    StartGame();
  }
  static void StartGame() { const World forgetsTheLastRun; }
  static void Lock() {
    EXPECT_EQ(std::system("dbus-send --session --print-reply --dest=org.freedesktop.secrets /org/freedesktop/secrets "
                          "org.freedesktop.Secret.Service.Lock "
                          "array:objpath:/org/freedesktop/secrets/collection/login >/dev/null"),
              0);
    StartGame();
  }
  // Whether any file that was written holds the text.
  bool IsInTheClear(std::string_view text) const {
    for (const fs::path& folder : {home, data.folder})
      for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file() && AsText(Files::Read(entry)).find(text) != std::string::npos) return true;
    return false;
  }

  const TemporaryData other;  // its folder is for the keyring
  const fs::path home = other.folder;
  const TemporaryData data;
  std::vector<std::pair<const char*, std::optional<std::string>>> before;
  std::unique_ptr<Process> bus, daemon;
};

TEST_F(KeyringTest, KeepsTheCredentialsOfEachFolder) {
  ASSERT_TRUE(SecretStore::Set("code", "secret-4711"));
  EXPECT_FALSE(IsInTheClear("secret-4711"));
  LogIn();
  EXPECT_EQ(SecretStore::Get("code"), "secret-4711");
  EXPECT_EQ(SecretStore::Get("another"), "");
  {
    const TemporaryData second;
    EXPECT_EQ(SecretStore::Get("code"), "");
    EXPECT_TRUE(SecretStore::Set("code", "2222"));
  }
  Paths::UseData(data.folder / "." / "");
  StartGame();
  EXPECT_EQ(SecretStore::Get("code"), "secret-4711") << "the same folder by another name";
  EXPECT_TRUE(SecretStore::Set("code", "IJKL"));
  EXPECT_EQ(SecretStore::Get("code"), "IJKL");
  EXPECT_TRUE(SecretStore::Delete("code"));
  StartGame();
  EXPECT_EQ(SecretStore::Get("code"), "");
  EXPECT_FALSE(fs::exists(data.folder / "code.secret"));
  EXPECT_EQ(Log::ErrorCount(), 0);
}

// It was written when the keyring gave no answer, and so it is the newer one.
TEST_F(KeyringTest, TakesOverAFileWhichCountsMore) {
  ASSERT_TRUE(SecretStore::Set("code", "OLD"));
  Lock();
  EXPECT_EQ(SecretStore::Get("code"), "") << "locked: nobody is asked for a password";
  EXPECT_TRUE(SecretStore::Set("code", "secret-0815"));
  EXPECT_EQ(SecretStore::Get("code"), "secret-0815");
  StartGame();
  SecretStore::Protect("code");
  EXPECT_EQ(SecretStore::Get("code"), "secret-0815");
  EXPECT_TRUE(IsInTheClear("secret-0815"));

  LogIn();
  EXPECT_EQ(SecretStore::Get("code"), "secret-0815");
  SecretStore::Protect("code");
  EXPECT_FALSE(IsInTheClear("secret-0815"));
  EXPECT_EQ(SecretStore::Get("code"), "secret-0815");
  StartGame();
  EXPECT_EQ(SecretStore::Get("code"), "secret-0815");

  Lock();
  EXPECT_TRUE(SecretStore::Delete("code"));
  LogIn();
  EXPECT_EQ(SecretStore::Get("code"), "") << "deleted while the keyring was locked";
  SecretStore::Protect("code");
  EXPECT_FALSE(fs::exists(data.folder / "code.secret"));
  StartGame();
  EXPECT_EQ(SecretStore::Get("code"), "");
}

TEST_F(KeyringTest, IsAskedOnceAndNotForLong) {
  ASSERT_TRUE(SecretStore::Set("code", "secret-4711"));
  StartGame();
  daemon->Signal(SIGSTOP);
  const auto start = std::chrono::steady_clock::now();
  EXPECT_EQ(SecretStore::Get("code"), "");
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(15)) << "by itself it would wait for 25";
  daemon->Signal(SIGCONT);
  EXPECT_EQ(SecretStore::Get("code"), "") << "not again in this run";
  StartGame();
  EXPECT_EQ(SecretStore::Get("code"), "secret-4711");

  // The game goes on when the bus ends.
  daemon.reset();
  bus.reset();
  EXPECT_EQ(SecretStore::Get("code"), "secret-4711");
  StartGame();
  EXPECT_EQ(SecretStore::Get("code"), "");
}

}  // namespace
}  // namespace sixfold
