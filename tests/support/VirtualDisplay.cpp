#include "support/VirtualDisplay.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <stdexcept>

// With a real window, D-Bus, Mesa and SDL keep a few blocks until the process ends. The leak check is therefore off for
// what this thread allocates while a display exists.
#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
static void CheckLeaks(bool on) { on ? __lsan_enable() : __lsan_disable(); }
#else
static void CheckLeaks(bool) {}
#endif

VirtualDisplay::VirtualDisplay() {
  int ends[2];
  if (pipe(ends) != 0) throw std::runtime_error("no pipe for Xvfb");
  const std::string reportTo = std::to_string(ends[1]);
  server = fork();
  if (server == 0) {
    prctl(PR_SET_PDEATHSIG, SIGTERM);  // it must not outlive a test that crashes
    dup2(open("/dev/null", O_WRONLY), STDERR_FILENO);
    execlp("Xvfb", "Xvfb", "-displayfd", reportTo.c_str(), "-screen", "0", "1280x2560x24", "-noreset", "-nolisten",
           "tcp", nullptr);
    _exit(1);
  }
  close(ends[1]);
  std::string number;  // the server picks a free one, and writes it when it is ready
  for (char digit; read(ends[0], &digit, 1) == 1 && digit != '\n';) number += digit;
  close(ends[0]);
  if (number.empty()) throw std::runtime_error("Xvfb did not start");
  CheckLeaks(false);
  SetVariable("DISPLAY", ":" + number);
  SetVariable("SDL_VIDEODRIVER", "x11");
  SetVariable("LIBGL_ALWAYS_SOFTWARE", "1");
  SetVariable("MESA_SHADER_CACHE_DISABLE", "true");
}

VirtualDisplay::~VirtualDisplay() {
  CheckLeaks(true);
  kill(server, SIGTERM);
  waitpid(server, nullptr, 0);
  for (const auto& [name, value] : variablesBefore) value.empty() ? unsetenv(name) : setenv(name, value.c_str(), 1);
}

void VirtualDisplay::SetVariable(const char* name, const std::string& value) {
  const char* before = std::getenv(name);
  variablesBefore.push_back({name, before ? before : ""});
  setenv(name, value.c_str(), 1);
}
