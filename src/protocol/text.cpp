// Writes messages as a line of JSON. 64-bit numbers, infinity and NaN are written as texts, and bytes as Base64.
#include <openssl/evp.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

#include "protocol/fields.h"

namespace msg {
namespace {

// Adds a text or bytes. Replaces invalid UTF-8 in a text.
void Append(std::string& out, const std::string& text, const FieldInfo& field) {
  if (field.kind == Kind::Bytes) {
    std::string digits((text.size() + 2) / 3 * 4 + 1, '\0');
    const int size =
        EVP_EncodeBlock(reinterpret_cast<unsigned char*>(digits.data()),
                        reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    out.append("\"").append(digits, 0, static_cast<std::size_t>(size)).append("\"");
  } else {
    out += nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
  }
}

template <class T>
void Append(std::string& out, T value, const FieldInfo&) {
  if constexpr (std::is_floating_point_v<T>) {
    if (std::isnan(value)) return void(out += "\"NaN\"");
    if (std::isinf(value)) return void(out += value > 0 ? "\"Infinity\"" : "\"-Infinity\"");
  }
  const char* quote = std::is_same_v<T, std::int64_t> ? "\"" : "";
  char digits[40];
  out.append(quote).append(digits, std::to_chars(digits, std::end(digits), value).ptr).append(quote);
}

void Append(std::string& out, bool value, const FieldInfo&) { out += value ? "true" : "false"; }

void Append(std::string& out, std::int32_t value, const FieldInfo& field) {
  const std::span<const EnumValue> names = field.names ? field.names->values : std::span<const EnumValue>();
  const auto named = std::ranges::find(names, value, &EnumValue::number);
  if (named != names.end())
    out.append("\"").append(named->name).append("\"");
  else
    out += std::to_string(value);
}

void Append(std::string& out, const Message& message) {
  out += "{ ";
  const std::size_t start = out.size();
  for (const FieldInfo& field : TypeOf(message).fields) {
    const auto name = [&] {
      if (out.size() > start) out += ", ";
      out.append("\"").append(field.name).append("\": ");
    };
    const auto list = [&](const auto& items, auto&& append) {
      if (items.empty()) return;
      name();
      out += "[ ";
      for (std::size_t i = 0; i < items.size(); ++i) {
        if (i > 0) out += ", ";
        append(items[i]);
      }
      out += " ]";
    };
    const auto part = [&](const Any& ref) { ref ? Append(out, *ref.get()) : void(out += "{ }"); };
    if (field.kind == Kind::Message) {
      if (field.repeated)
        list(Access::Items(message, field), part);
      else if (const Any& ref = Access::At<Any>(message, field))
        name(), part(ref);
      continue;
    }
    WithType(field.kind, [&]<class T>(const T&) {
      const auto append = [&](const T& value) { Append(out, value, field); };
      if (field.repeated)
        list(Access::At<std::vector<T>>(message, field), append);
      else if (const auto& value = Access::At<Value<T>>(message, field); value.present)
        name(), append(value.value);
    });
  }
  out += out.size() > start ? " }" : "}";
}

}  // namespace

std::string ToText(const Message& message) {
  std::string text;
  Append(text, message);
  return text;
}

}  // namespace msg
