#pragma once
// Small helpers of the SDK. They are in the SDK's name space, because the game has its own Util and Timer.

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/texts.h"

class PoolTimer;

namespace SDK {

struct Util {
  static int GID();  // returns a new number at each call: 1, 2, 3 ...; main thread only

  // Read a number from a text. Return 0 if the text is no number.
  static std::int32_t string2int(std::string_view str);
  static std::int64_t string2long(std::string_view str);
  static std::int32_t StringToInt(std::string_view str);  // reads only the digits: "v1.2.3" gives 123
  static bool string2bool(std::string_view str);          // true for a number above 0
  // Read a number from a text. Throw std::invalid_argument if the text is no number.
  static float string2float(std::string_view str);
  static double string2double(std::string_view str);

  static int sortAsc(int a, int b) { return (a > b) - (a < b); }
  static std::string IntToBytes(std::int32_t value);  // returns 4 bytes, the lowest one first
  static std::int32_t BytesToInt(std::string_view src, std::size_t offset);
  // a table of bytes, one string per row; the two functions below join it into one string, and split it again
  using ByteTable = std::vector<std::string>;
  static std::string ByteArrToByte(const ByteTable& b, int nNum1, int nNum2);
  static ByteTable ByteToByteArr(std::string_view b, int nNum1, int nNum2);
  static bool IsNumeric(std::string_view str);
  static std::string RemoveWhitespace(std::string_view str);
  static std::string md5(std::string_view source);      // returns lower-case hexadecimal text
  static std::string md5file(const std::string& file);  // throws std::runtime_error if the file can't be read

  // --- Functions for JSON objects (nlohmann::json) ---
  template <class Json, class V>
  static void AddJsonObjectPropertie(Json& json, const std::string& key, V&& value) {
    json[key] = std::forward<V>(value);
  }
  // Returns the member, or `defaultValue` if there is none. A member of another type is converted only if T is int or a
  // string.
  template <class T, class Json>
  static auto JsonData(const Json& obj, const std::string& key, T defaultValue) {
    using Value = std::conditional_t<std::is_same_v<T, const char*>, std::string, T>;
    if (!obj.is_object()) return Value(defaultValue);
    const auto member = obj.find(key);
    if (member == obj.end()) return Value(defaultValue);
    if constexpr (std::is_same_v<Value, std::int32_t>)
      return string2int(JsonText(*member));
    else if constexpr (std::is_same_v<Value, std::string>)
      return JsonText(*member);
    else
      return member->template get<Value>();
  }
  template <class Json>
  static std::string JsonText(const Json& value) {
    if (value.is_string()) return value.template get<std::string>();
    if (value.is_null()) return {};
    if (value.is_boolean()) return TextOf(value.template get<bool>());
    if (value.is_number_float()) return TextOf(value.template get<double>());
    return value.dump();
  }
};

struct Timer {
  // Returns the seconds since 1970 in UTC, or the milliseconds if `isMS` is true.
  static std::int64_t GetTimeStamp(bool isMS);

  // Calls `cb` once after `time` milliseconds of real time, on another thread.
  static std::shared_ptr<PoolTimer> SetTimeOut(std::function<void()> cb, int time);
  static void ClearTimeOut(const std::shared_ptr<PoolTimer>& timer);

  // Runs `func` and returns how many milliseconds that takes. If `func` throws, logs the failure.
  static double SubtractFunc(const std::function<void()>& func);
};

struct CodeTimer {
  // Runs the action `iteration` times, and logs how long that takes.
  static void Time(std::string_view name, int iteration, const std::function<void()>& action);
};

}  // namespace SDK
