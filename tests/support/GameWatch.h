// What a launched TestGame checks around each stretch of frames.
#pragma once
#include <memory>

#include "support/PartyWatch.h"
#include "support/SaveWatch.h"

class GameWatch {
 public:
  // Brackets a call that runs frames; only the outermost one counts. It shares the watch, which may be null, because
  // the condition of a wait may destroy the game.
  class Frames {
   public:
    explicit Frames(std::shared_ptr<GameWatch> watch) : watch_(std::move(watch)) {
      if (!watch_ || watch_->depth_++ > 0) return;
      watch_->saves.BeforeFrames();
      watch_->party_.BeforeFrames();
    }
    ~Frames() {
      if (!watch_ || --watch_->depth_ > 0 || watch_->ended_) return;
      watch_->saves.AfterFrames();
      watch_->party_.AfterFrames();
    }

   private:
    std::shared_ptr<GameWatch> watch_;
  };

  void AtEndOfTest() {
    ended_ = true;
    saves.AtEndOfTest();
  }

  SaveWatch saves;

 private:
  PartyWatch party_;
  int depth_ = 0;
  bool ended_ = false;
};
