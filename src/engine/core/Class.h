// Reflection for components: a class lists its values, references and handlers once, for templates, copies and checks.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Record.h"

namespace sixfold {

class Component;
class Node;

namespace detail {
constexpr std::string_view LastWord(std::string_view text) {
  const size_t end = text.find_last_not_of("]>)");
  text = text.substr(0, end + 1);
  return text.substr(text.find_last_of(": &=") + 1);
}
template <class T>
constexpr std::string_view PrettyType() {
  return __PRETTY_FUNCTION__;
}
template <auto M>
constexpr std::string_view PrettyMember() {
  return __PRETTY_FUNCTION__;
}
}  // namespace detail

// The simple name of a class or a member function, without namespaces: "PnlTitle", "OnBtnStartClick".
template <class T>
constexpr std::string_view ClassName() {
  return detail::LastWord(detail::PrettyType<T>());
}
template <auto Member>
constexpr std::string_view MemberName() {
  return detail::LastWord(detail::PrettyMember<Member>());
}

using HandlerCall = void (*)(Component&);

// A handler that a template names: "click": "OnBtnCloseClick". The nearest component above that lists it is called.
struct HandlerRef {
  std::string name;
  Ref<Component> target;
  HandlerCall call = nullptr;
  void Invoke() const {
    if (Component* at = target.Get(); at && call) call(*at);
  }
};

struct ClassInfo {
  struct Reference {
    const char* name;
    size_t offset;
    const char* path;  // null: use the node named like the field
    bool optional, list;
    Object* (*pick)(Node&);                     // gets the wanted object from a node
    std::span<AnyRef> (*items)(void* field);    // one for a single reference
    void (*resize)(void* field, size_t count);  // lists only
  };
  struct Handler {
    std::string_view name;
    HandlerCall call;
  };
  struct Value {
    const char* name;
    size_t offset;
    void (*read)(JsonReader& from, void* value);
    void (*copy)(void* to, const void* from);
  };
  struct HandlerField {
    const char* name;
    size_t offset;
  };
  std::string_view name;
  const std::type_info* type;
  Component* (*make)();
  std::vector<Value> values;
  std::vector<Reference> references;
  std::vector<Handler> handlers;
  std::vector<HandlerField> handlerFields;
};

// Given to Component::Describe:
//   void PnlSetting::Describe(Fields& fields) {
//     UIBase::Describe(fields);
//     fields("fadeInDuration", fadeInDuration);                     // a value that templates set by this name
//     fields("btnClose", btnClose);                                 // a reference to the node "BtnClose"
//     fields("sliderMusic", sliderMusic, "ImgWindow/SliderMusic");  // by path; "." is the component's own node
//     fields("imgHead", imgHead, "?ImgHead");                       // optional
//     fields("imgStars", imgStars, "Stars/*");                      // a std::vector<Ref<Image>> of the children
//     fields.On<&PnlSetting::OnBtnCloseClick>();                    // a handler that templates can name
//   }
// List only members of the object itself, and the same ones on every call.
class Fields {
 public:
  Fields(ClassInfo& info, Component& sample) : info_(info), sample_(reinterpret_cast<char*>(&sample)) {}

  template <class V>
  Fields& operator()(const char* name, V& value) {
    info_.values.push_back({name, Offset(&value), ReadErased<V>,
                            [](void* to, const void* from) { *static_cast<V*>(to) = *static_cast<const V*>(from); }});
    return *this;
  }
  template <class T>
  Fields& operator()(const char* name, Ref<T>& ref, const char* path = nullptr) {
    return Refer<T>(name, &ref, path, false);
  }
  template <class T>
  Fields& operator()(const char* name, std::vector<Ref<T>>& refs, const char* path = nullptr) {
    return Refer<T>(name, &refs, path, true);
  }
  Fields& operator()(const char* name, HandlerRef& handler) {
    info_.handlerFields.push_back({name, Offset(&handler)});
    return *this;
  }
  template <auto Handler>
  Fields& On() {
    info_.handlers.push_back({MemberName<Handler>(), CallOf<Handler>(Handler)});
    return *this;
  }

 private:
  size_t Offset(const void* member) const { return size_t(static_cast<const char*>(member) - sample_); }
  template <class T>
  Fields& Refer(const char* name, const void* member, const char* path, bool list);
  template <auto Handler, class C, class R>
  static HandlerCall CallOf(R (C::*)()) {
    return [](Component& at) { (static_cast<C&>(at).*Handler)(); };
  }
  ClassInfo& info_;
  const char* sample_;
};

// The description of a class, made on first use.
template <class T>
const ClassInfo& ClassOf();

// Makes the class known by name to templates. Each folder has one function that registers its classes.
void RegisterClass(const ClassInfo& info);
template <class... T>
void RegisterClasses() {
  (RegisterClass(ClassOf<T>()), ...);
}
const ClassInfo* FindClass(std::string_view name);
std::vector<const ClassInfo*> AllClasses();

}  // namespace sixfold
