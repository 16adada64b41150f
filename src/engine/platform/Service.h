// How a test replaces a platform service.
#pragma once
#include <utility>

namespace sixfold {

// The base of a service T. T::Real() is the real implementation; Current() returns it or a test's stand-in.
template <class T>
class Service {
 public:
  static T& Current() { return standIn_ ? *standIn_ : T::Real(); }

 private:
  template <class>
  friend class StandIn;
  static inline constinit T* standIn_ = nullptr;
};

// Replaces the service T while it exists: `FakeClipboard fake; StandIn<Clipboard> in(fake);`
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
