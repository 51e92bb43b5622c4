#pragma once
// Converts values to JSON and back.

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "base/json/json_text.h"

struct IJson {
  using Failed = std::function<void()>;

  template <class T>
  std::string Encode(const T& value) const {
    return ToJson(value);
  }
  // Never throws: if the text isn't a valid T, logs the error, calls `errBack` and returns `otherwise`.
  template <class T>
  std::optional<T> Decode(const std::string& json, std::optional<T> otherwise = {}, const Failed& errBack = {},
                          bool bDecpmress = false) const {
    try {
      return FromJson<T>(bDecpmress ? DecompressData(json) : json);
    } catch (const std::exception& error) {
      Report(error, errBack);
      return otherwise;
    }
  }
  // Unpacks Base64 of a gzip stream. Throws if the text is damaged.
  static std::string DecompressData(std::string_view compressedBase64);

 protected:
  ~IJson() = default;

 private:
  static void Report(const std::exception& error, const Failed& errBack);
};
