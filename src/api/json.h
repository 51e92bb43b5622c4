#pragma once
// Typed values as JSON, for readers to whom a damaged text is as good as none.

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
  // Never fails: on a text that is no T it logs, calls `errBack` and gives `otherwise`.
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
  // Base64 of a gzip stream. Throws when it is none.
  static std::string DecompressData(std::string_view compressedBase64);

 protected:
  ~IJson() = default;

 private:
  static void Report(const std::exception& error, const Failed& errBack);
};
