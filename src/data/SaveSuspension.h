#pragma once

namespace sixfold {

// While one exists, SaveManager drops all requests for a save. For games that are only simulated.
class SaveSuspension {
 public:
  SaveSuspension() { ++count; }
  ~SaveSuspension() { --count; }
  SaveSuspension(const SaveSuspension&) = delete;
  static bool Active() { return count > 0; }

 private:
  static inline int count = 0;
};

}  // namespace sixfold
