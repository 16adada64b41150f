// A disk in memory on which the save's thread stands still until the test lets it go on.
#pragma once
#include <gtest/gtest.h>

#include <chrono>
#include <future>
#include <thread>

#include "support/CrashDisk.h"

class SlowDisk : public CrashDisk {
 public:
  void Hold() { open_ = (opener_ = {}).get_future().share(); }
  // A little later, so that code which does not wait for the write gets ahead of it.
  void GoOnSoon() {
    timer_ = std::jthread([this] {
      std::this_thread::sleep_for(std::chrono::milliseconds(30));
      opener_.set_value();
    });
  }

  int Create(const Path& path) override {
    if (std::this_thread::get_id() != test_ && open_.valid())
      EXPECT_EQ(open_.wait_for(std::chrono::seconds(20)), std::future_status::ready) << "a frame waits for the disk";
    return CrashDisk::Create(path);
  }

 private:
  const std::thread::id test_ = std::this_thread::get_id();
  std::promise<void> opener_;
  std::shared_future<void> open_;
  std::jthread timer_;
};
