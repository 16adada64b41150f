// For tests: while it exists, the address behaves as if its file were missing, even if it was loaded before.
//
//   const MissingAsset missing("Assets/Videos/UI/Lucky666.mp4");
#pragma once
#include <string>

namespace sixfold {

class MissingAsset {
 public:
  explicit MissingAsset(std::string address);
  ~MissingAsset();
  MissingAsset(const MissingAsset&) = delete;
  MissingAsset& operator=(const MissingAsset&) = delete;

 private:
  std::string address_;
};

}  // namespace sixfold
