// An X server of the test's own (Xvfb), with OpenGL in software. Windows open on it for as long as it lives.
#pragma once
#include <sys/types.h>

#include <string>
#include <utility>
#include <vector>

class VirtualDisplay {
 public:
  VirtualDisplay();  // throws if the server does not start
  ~VirtualDisplay();
  VirtualDisplay(const VirtualDisplay&) = delete;

 private:
  void SetVariable(const char* name, const std::string& value);

  pid_t server = 0;
  std::vector<std::pair<const char*, std::string>> variablesBefore;
};
