#pragma once

#include <concepts>
#include <ranges>
#include <string>

#include "framework/callbacks.h"

inline namespace Ostrel {

// A value with listeners, which are called when the value changes:
//
//   BindableProperty<bool> ReqSpining{false};
//   ReqSpining = true;
//   model->ReqSpining.Register(*this, [this](bool spins) { ... });
template <class T>
class BindableProperty {
 public:
  explicit BindableProperty(T value = {}) : mValue(std::move(value)) {}

  const T& Value() const { return mValue; }
  operator const T&() const { return mValue; }
  void SetValue(T value) {
    if (Same(value, mValue)) return;
    mValue = value;
    mOnValueChanged.Trigger(value);
  }
  BindableProperty& operator=(T value) {
    SetValue(std::move(value));
    return *this;
  }
  void SetValueWithoutEvent(T value) { mValue = std::move(value); }

  template <class F>
  Subscription Register(Object& owner, F onValueChanged) {
    return mOnValueChanged.Register(owner, std::move(onValueChanged));
  }
  template <class F>
  Subscription RegisterWithInitValue(Object& owner, F onValueChanged) {
    onValueChanged(mValue);
    return Register(owner, std::move(onValueChanged));
  }

 private:
  static bool Same(const T& a, const T& b) {
    // Lists aren't compared: each new list counts as a change.
    if constexpr (std::ranges::range<T> && !std::same_as<T, std::string>)
      return false;
    else
      return a == b;
  }
  T mValue;
  EasyEvent<T> mOnValueChanged;
};

}  // namespace Ostrel
