// The event bus. Listeners subscribe to a token and are called synchronously, in the order they were added.
#pragma once
#include <any>
#include <array>
#include <cstring>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/core/ManagerSingleton.h"

namespace sixfold {

// An event's identity. Tokens live for the whole run; BattleEvents holds those of the battle.
class EventType {
 public:
  static const EventType* Create();

 private:
  friend class BattleEvents;
  constexpr EventType() = default;
};

// The payload: an int, a bool, a text, a token, a handle. Listeners know what their event carries.
using EventParam = std::any;

// A callback with an identity, so that it can be removed.
class EventListener {
 public:
  using Call = std::function<void(const EventParam&)>;
  EventListener() = default;
  // Two listeners made from the same object and function are equal. If the owner is an engine object, the listener
  // stops when the owner is destroyed. Any other owner must remove it first.
  template <class C>
  EventListener(C* owner, void (C::*handler)(const EventParam&)) : owner_(owner) {
    static_assert(sizeof handler <= sizeof key_);
    std::memcpy(key_.data(), &handler, sizeof handler);
    if constexpr (std::derived_from<C, Object>) {
      guarded_ = true;
      guard_ = Ref<C>(owner);
    }
    call_ = [owner, handler](const EventParam& param) { (owner->*handler)(param); };
  }
  // A listener with a unique identity. Keep a copy to remove it.
  explicit EventListener(Call call);

  explicit operator bool() const { return call_ != nullptr; }
  bool operator==(const EventListener& o) const { return owner_ == o.owner_ && key_ == o.key_ && guard_ == o.guard_; }
  bool Gone() const { return guarded_ && !guard_; }
  void operator()(const EventParam& param) const {
    if (!Gone()) call_(param);
  }

 private:
  const void* owner_ = nullptr;
  std::array<uintptr_t, 2> key_{};
  AnyRef guard_;
  bool guarded_ = false;
  Call call_;
};

class EventManager : public ManagerSingleton<EventManager> {
 public:
  static void AddListener(const EventType* eventType, EventListener listener);
  static void RemoveListener(const EventType* eventType, const EventListener& listener);
  static void MoveToLast(const EventType* eventType, const EventListener& listener);  // if it is subscribed
  static void FireEvent(const EventType* eventType, EventParam param = {});  // the default payload is the token itself

  // The callback runs once all of the events have fired, and again each time they all have fired anew.
  static void AddListeners(std::vector<const EventType*> eventTypes, EventListener callback);
  static void RemoveListeners(const std::vector<const EventType*>& eventTypes, const EventListener& callback);
  static void ClearAllListeners();

  class MultiEventListener {
   public:
    MultiEventListener(EventListener callback, std::set<const EventType*> requiredEvents);
    bool Check(const EventType* eventType, const EventParam& param);  // true when it called its callback
    const EventListener& Callback() const { return _callback; }

   private:
    EventListener _callback;
    std::set<const EventType*> _requiredEvents, _triggeredEvents;
  };

 protected:
  void BeforeDestroy() override;

 private:
  std::map<const EventType*, std::vector<EventListener>> singleEventListeners;
  std::map<const EventType*, std::vector<std::shared_ptr<MultiEventListener>>> multiEventListeners;
  std::vector<std::pair<EventListener, std::vector<std::shared_ptr<MultiEventListener>>>> callbackToListeners;
};

}  // namespace sixfold
