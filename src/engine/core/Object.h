// Objects and the handles that outlive them.
#pragma once
#include <compare>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace sixfold {

// An object's identity. It is never reused: each object gets a new generation, higher than those of all older ones.
struct ObjectId {
  uint32_t slot = 0, generation = 0;
  auto operator<=>(const ObjectId&) const = default;
};

// A link of an intrusive circular list. It unlinks itself when destroyed.
struct Link {
  Link *prev = this, *next = this;
  Link() = default;
  Link(const Link&) = delete;
  Link& operator=(const Link&) = delete;
  ~Link() { Unlink(); }
  bool Empty() const { return next == this; }
  void Unlink() { prev->next = next, next->prev = prev, prev = next = this; }
  void PushBack(Link& item) { item.Unlink(), item.prev = prev, item.next = this, prev->next = &item, prev = &item; }
  void TakeAll(Link& from) {  // appends the other list in one step
    if (from.Empty()) return;
    from.next->prev = prev, prev->next = from.next, from.prev->next = this, prev = from.prev;
    from.prev = from.next = &from;
  }
};

// The base of nodes and components. After Forget, Refs to it are null; its memory stays until the last hold is
// released.
class Object {
 public:
  Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;
  ObjectId Id() const { return id_; }
  void Hold() const { ++holds_; }
  void Release() const {
    if (--holds_ == 0) delete this;
  }
  static Object* Find(ObjectId id);
  static int Alive();  // objects whose memory is still held

 protected:
  virtual ~Object();
  void Forget();  // Refs to it are null from now on

 private:
  ObjectId id_;
  mutable int holds_ = 1;
};

struct MissingReference : std::runtime_error {
  MissingReference() : runtime_error("missing reference") {}
};

// An untyped weak handle. Equality and ordering still work after the target is gone.
struct AnyRef {
  ObjectId id;
  AnyRef() = default;
  AnyRef(const Object* target) {
    if (target) id = target->Id();
  }
  explicit operator bool() const { return Object::Find(id) != nullptr; }
  auto operator<=>(const AnyRef&) const = default;
};

// The only way to keep an engine object in a field, a container or across a wait.
template <class T>
struct Ref : AnyRef {
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : AnyRef(target) {}
  template <class D>
    requires std::derived_from<D, T>
  Ref(const Ref<D>& other) : AnyRef(other) {}
  T* Get() const { return static_cast<T*>(Object::Find(id)); }
  // Dereferencing a null Ref throws; the engine catches and logs it where it called your code.
  T* operator->() const {
    if (T* target = Get()) return target;
    throw MissingReference();
  }
  T& operator*() const { return *operator->(); }
};

// An intrusive reference-counted pointer (Hold and Release).
template <class T>
class Shared {
 public:
  Shared() = default;
  explicit Shared(T* target) : target_(target) {
    if (target_) target_->Hold();
  }
  Shared(const Shared& other) : Shared(other.target_) {}
  template <class D>
    requires std::derived_from<D, T>
  Shared(const Shared<D>& other) : Shared(other.Get()) {}
  // Creates an object with this as its only owner.
  template <class... A>
  static Shared Make(A&&... args) {
    Shared made;
    made.target_ = new T(std::forward<A>(args)...);  // begins with one hold
    return made;
  }
  Shared(Shared&& other) noexcept : target_(std::exchange(other.target_, nullptr)) {}
  Shared& operator=(Shared other) {
    std::swap(target_, other.target_);
    return *this;
  }
  ~Shared() {
    if (target_) target_->Release();
  }
  T* operator->() const { return target_; }
  T& operator*() const { return *target_; }
  T* Get() const { return target_; }
  explicit operator bool() const { return target_ != nullptr; }

 private:
  T* target_ = nullptr;
};

// The base of objects that are loaded once and never freed, such as assets and configuration. Raw pointers to them may
// be kept.
struct Permanent {
 protected:
  Permanent() = default;
  Permanent(const Permanent&) = default;
  Permanent& operator=(const Permanent&) = default;
  ~Permanent() = default;
};

}  // namespace sixfold

template <>
struct std::hash<sixfold::AnyRef> {
  size_t operator()(const sixfold::AnyRef& ref) const {
    return std::hash<uint64_t>()(uint64_t(ref.id.slot) << 32 | ref.id.generation);
  }
};
template <class T>
struct std::hash<sixfold::Ref<T>> : std::hash<sixfold::AnyRef> {};
