#pragma once

#include "base/json/json_text.h"

namespace Tavo::Core {

// Reads JSON replies of the phone's native layer into public members with the same names.
class Json {
 public:
  // Returns a new T, with default values if the text is no JSON object. Throws JsonError if a value can't be converted.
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
