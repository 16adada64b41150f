// How a test takes the place of a service of the platform.
#pragma once
#include <utility>

namespace sixfold {

// Base of a service T. T::Real() is the machine's own; Current() is that one, or the stand-in of a test.
template <class T>
class Service {
 public:
  static T& Current() { return standIn_ ? *standIn_ : T::Real(); }

 private:
  template <class>
  friend class StandIn;
  static inline constinit T* standIn_ = nullptr;
};

// Answers for the service T as long as it lives: `FakeClipboard fake; StandIn<Clipboard> in(fake);`
template <class T>
class StandIn {
 public:
  explicit StandIn(T& other) : previous_(std::exchange(Service<T>::standIn_, &other)) {}
  ~StandIn() { Service<T>::standIn_ = previous_; }
  StandIn(const StandIn&) = delete;
  StandIn& operator=(const StandIn&) = delete;

 private:
  T* previous_;
};

}  // namespace sixfold
