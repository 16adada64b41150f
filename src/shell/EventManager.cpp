/*
 * Delivers events to callbacks, with the address of a token as the event's identity. A listener
 * waits for one event, or for a set of events that must all have fired since its last call. Firing
 * serves the single listeners first and then the sets, each from a copy of the list, so a callback
 * may add or remove listeners while it runs.
 */
#include "shell/EventManager.h"

#include <algorithm>

namespace sixfold {

const EventType* EventType::Create() { return new EventType; }  // tokens are made once and never end

EventListener::EventListener(Call call) : call_(std::move(call)) {
  // Gives each wrapped call a number of its own, so wrapping the same function twice makes two
  // different keys. Keep the listener that was added in order to remove it.
  static uintptr_t last = 0;
  key_ = {++last, 0};
}

void EventManager::AddListener(const EventType* eventType, EventListener listener) {
  EventManager* manager = IsGameQuitting() || !listener ? nullptr : Instance();
  if (manager) manager->singleEventListeners[eventType].push_back(std::move(listener));
}

void EventManager::RemoveListener(const EventType* eventType, const EventListener& listener) {
  EventManager* manager = IsGameQuitting() || !listener ? nullptr : Instance();
  if (!manager) return;
  const auto entry = manager->singleEventListeners.find(eventType);
  if (entry == manager->singleEventListeners.end()) return;
  auto& all = entry->second;
  // If a listener was added more than once, the latest goes: A, B, A becomes A, B.
  const auto last = std::find(all.rbegin(), all.rend(), listener);
  // The base of a reverse iterator lies one place further on, so it takes next(last).base() to
  // reach the element that was found.
  if (last != all.rend()) all.erase(std::next(last).base());
  if (all.empty()) manager->singleEventListeners.erase(entry);
}

void EventManager::MoveToLast(const EventType* eventType, const EventListener& listener) {
  EventManager* manager = Existing();
  if (!manager) return;
  auto& all = manager->singleEventListeners[eventType];
  // Rotating by one place keeps the others in order: moving A in A, B, C gives B, C, A.
  if (const auto at = std::ranges::find(all, listener); at != all.end()) std::rotate(at, at + 1, all.end());
}

void EventManager::FireEvent(const EventType* eventType, EventParam param) {
  EventManager* manager = Instance();
  if (!manager) return;
  // Without a parameter the listeners get the token, so one callback used for several events can
  // tell which fired.
  if (!param.has_value()) param = eventType;
  if (const auto entry = manager->singleEventListeners.find(eventType); entry != manager->singleEventListeners.end()) {
    std::erase_if(entry->second, [](const EventListener& listener) { return listener.Gone(); });
    // A callback may change this list or erase the whole entry. A listener removed during the
    // round is still called in it, and one added waits for the next.
    const std::vector<EventListener> all = entry->second;
    for (const EventListener& listener : all) listener(param);
  }
  if (const auto entry = manager->multiEventListeners.find(eventType); entry != manager->multiEventListeners.end()) {
    const auto all = entry->second;
    for (const auto& listener : all) listener->Check(eventType, param);
  }
}

void EventManager::AddListeners(std::vector<const EventType*> eventTypes, EventListener callback) {
  EventManager* manager = eventTypes.empty() || !callback ? nullptr : Instance();
  if (!manager) return;
  // One object is shared by the lists of all its events, so each of them adds to the same
  // progress.
  const auto listener = std::make_shared<MultiEventListener>(callback, std::set(eventTypes.begin(), eventTypes.end()));
  for (const EventType* eventType : eventTypes) manager->multiEventListeners[eventType].push_back(listener);
  auto& known = manager->callbackToListeners;
  // Registrations with an equal callback gather in one entry, through which RemoveListeners finds
  // their objects again.
  auto entry = std::find_if(known.begin(), known.end(), [&](const auto& e) { return e.first == callback; });
  if (entry == known.end()) entry = known.insert(known.end(), {callback, {}});
  entry->second.push_back(listener);
}

void EventManager::RemoveListeners(const std::vector<const EventType*>& eventTypes, const EventListener& callback) {
  EventManager* manager = eventTypes.empty() || !callback ? nullptr : Instance();
  if (!manager) return;
  auto& known = manager->callbackToListeners;
  const auto entry = std::find_if(known.begin(), known.end(), [&](const auto& e) { return e.first == callback; });
  if (entry == known.end()) return;
  for (const EventType* eventType : eventTypes) {
    const auto at = manager->multiEventListeners.find(eventType);
    if (at == manager->multiEventListeners.end()) continue;
    std::erase_if(at->second, [&](const auto& l) {
      return std::find(entry->second.begin(), entry->second.end(), l) != entry->second.end();
    });
    if (at->second.empty()) manager->multiEventListeners.erase(at);
  }
  known.erase(entry);
}

void EventManager::ClearAllListeners() {
  EventManager* manager = Instance();
  if (manager) manager->BeforeDestroy();
}

void EventManager::BeforeDestroy() {
  singleEventListeners.clear();
  multiEventListeners.clear();
  callbackToListeners.clear();
}

EventManager::MultiEventListener::MultiEventListener(EventListener callback, std::set<const EventType*> requiredEvents)
    : _callback(std::move(callback)), _requiredEvents(std::move(requiredEvents)) {}

bool EventManager::MultiEventListener::Check(const EventType* eventType, const EventParam& param) {
  if (!_requiredEvents.contains(eventType)) return false;
  _triggeredEvents.insert(eventType);
  // Only required events get into the triggered set, so equal sets mean that all have fired. Order
  // and repeats don't matter: for A and B, firing A, A, B calls back once, with the parameter of
  // B.
  if (_triggeredEvents != _requiredEvents) return false;
  _triggeredEvents.clear();  // first: the callback may fire one of them again
  _callback(param);
  return true;
}

}  // namespace sixfold
