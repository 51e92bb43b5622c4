#pragma once

#include "base/json/json_text.h"

namespace Tavo::Core {

// Reads replies of the phone's native layer: standard JSON into the public members of a new T, by their exact names.
class Json {
 public:
  // A text that is no JSON object gives a T with default values. Throws JsonError if a value doesn't convert to its
  // member's type.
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
