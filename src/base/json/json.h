#pragma once

#include "base/json/json_text.h"

namespace Tavo::Core {

// Reads what the native layer answers: standard JSON into the public members of a new T, by their exact names.
class Json {
 public:
  // A text that is no object gives the new T as it is; a value that can't become its member's type throws JsonError.
  template <class T>
  static T Deserialize(std::string_view json) {
    T value{};
    ReadObject(json, TypeOf<T>(), &value);
    return value;
  }

 private:
  static void ReadObject(std::string_view json, const TypeInfo& type, void* value);
};

}  // namespace Tavo::Core
