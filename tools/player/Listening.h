#pragma once
#include <functional>

#include "shell/EventManager.h"

namespace sixfold {

// Subscribes to an event for as long as it lives.
class Listening {
 public:
  Listening(const EventType* event, std::function<void(const EventParam&)> call)
      : event(event), listener(std::move(call)) {
    EventManager::AddListener(event, listener);
  }
  ~Listening() { EventManager::RemoveListener(event, listener); }
  Listening(const Listening&) = delete;

 private:
  const EventType* event;
  EventListener listener;
};

}  // namespace sixfold
