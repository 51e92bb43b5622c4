// The one codec for all messages, driven by their field tables. Varints come from protozero; its pbf_reader is not
// used since it refuses groups and some field numbers (which are to be kept) and cuts 64-bit lengths to 32 bits.
#include <protozero/varint.hpp>

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>
#include <cstring>
#include <unordered_map>

#include "protocol/message.h"

namespace msg {
namespace {

static_assert(std::endian::native == std::endian::little, "fixed-size values are copied as they are");

constexpr int kMaxDepth = 100;
constexpr int kMaxParts = 100'000;  // sub-messages in one parse: two bytes of input can cost 700 bytes of memory

enum WireType : std::uint32_t { kVarint = 0, kFixed64 = 1, kLength = 2, kStartGroup = 3, kEndGroup = 4, kFixed32 = 5 };

struct Malformed {};

// Calls f with a default value of the field's C++ type. Not for messages.
template <class F>
decltype(auto) WithType(Kind kind, F&& f) {
  switch (kind) {
    case Kind::Int32:
      return f(std::int32_t{});
    case Kind::Int64:
      return f(std::int64_t{});
    case Kind::Bool:
      return f(bool{});
    case Kind::Float:
      return f(float{});
    case Kind::Double:
      return f(double{});
    default:
      return f(std::string{});
  }
}

template <class T>
constexpr WireType kWireOf = std::is_integral_v<T>       ? kVarint
                             : std::is_same_v<T, float>  ? kFixed32
                             : std::is_same_v<T, double> ? kFixed64
                                                         : kLength;

template <class T>
std::uint64_t ToVarint(T value) {
  return static_cast<std::uint64_t>(static_cast<std::int64_t>(value));  // negative int32: ten bytes
}

std::size_t VarintSize(std::uint64_t value) { return (std::bit_width(value | 1) + 6) / 7; }

template <class T>
std::size_t SizeOf(const T& value) {
  if constexpr (std::is_integral_v<T>)
    return VarintSize(ToVarint(value));
  else if constexpr (std::is_floating_point_v<T>)
    return sizeof value;
  else
    return VarintSize(value.size()) + value.size();
}

char* WriteVarint(char* out, std::uint64_t value) { return out + protozero::add_varint_to_buffer(out, value); }

template <class T>
char* Write(char* out, const T& value) {
  if constexpr (std::is_integral_v<T>)
    return WriteVarint(out, ToVarint(value));
  else if constexpr (std::is_floating_point_v<T>)
    return static_cast<char*>(std::memcpy(out, &value, sizeof value)) + sizeof value;
  else
    return std::copy(value.begin(), value.end(), WriteVarint(out, value.size()));
}

template <class T>
bool Same(const T& a, const T& b) {
  if constexpr (std::is_floating_point_v<T>)
    return std::memcmp(&a, &b, sizeof a) == 0;  // -0.0 differs, NaN does not
  else
    return a == b;
}

const FieldInfo* Find(std::span<const FieldInfo> fields, std::uint32_t number) {
  if (number - 1 < fields.size() && fields[number - 1].number == number)
    return &fields[number - 1];  // no gap before it
  const auto it = std::ranges::lower_bound(fields, number, {}, &FieldInfo::number);
  return it != fields.end() && it->number == number ? &*it : nullptr;
}

void AppendQuoted(std::string& out, std::string_view text) {
  out += '"';
  for (const char c : text) {
    switch (c) {
      case '"':
        out += "\\\"";
        break;
      case '\\':
        out += "\\\\";
        break;
      case '\n':
        out += "\\n";
        break;
      case '\r':
        out += "\\r";
        break;
      case '\t':
        out += "\\t";
        break;
      default:
        if (static_cast<unsigned char>(c) < 0x20) {
          constexpr char kHex[] = "0123456789abcdef";
          out.append("\\u00").append({kHex[c >> 4], kHex[c & 15]});
        } else {
          out += c;
        }
    }
  }
  out += '"';
}

void AppendBase64(std::string& out, std::string_view bytes) {
  constexpr char kDigits[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
  out += '"';
  for (std::size_t i = 0; i < bytes.size(); i += 3) {
    std::uint32_t bits = 0;
    for (std::size_t k = 0; k < 3; ++k)
      bits = bits << 8 | (i + k < bytes.size() ? static_cast<unsigned char>(bytes[i + k]) : 0);
    for (std::size_t k = 0; k < 4; ++k) out += i + k <= bytes.size() ? kDigits[bits >> (18 - 6 * k) & 63] : '=';
  }
  out += '"';
}

// The JSON mapping: 64-bit numbers and the numbers that JSON lacks are texts.
template <class T>
void AppendText(std::string& out, const T& value, Kind kind) {
  if constexpr (std::is_same_v<T, bool>) {
    out += value ? "true" : "false";
  } else if constexpr (std::is_arithmetic_v<T>) {
    bool quoted = std::is_same_v<T, std::int64_t>;
    if constexpr (std::is_floating_point_v<T>) {
      if (std::isnan(value)) return void(out += "\"NaN\"");
      if (std::isinf(value)) return void(out += value > 0 ? "\"Infinity\"" : "\"-Infinity\"");
    }
    char digits[40];
    const auto end = std::to_chars(digits, digits + sizeof digits, value).ptr;
    if (quoted) out += '"';
    out.append(digits, end);
    if (quoted) out += '"';
  } else if (kind == Kind::Bytes) {
    AppendBase64(out, value);
  } else {
    AppendQuoted(out, value);
  }
}

}  // namespace

struct Codec::Reader {
  const char* at;
  const char* end;

  std::uint64_t Varint() { return protozero::decode_varint(&at, end); }

  std::uint32_t Tag() {
    const std::uint64_t tag = Varint();
    if (tag >> 32 || tag >> 3 == 0) throw Malformed{};
    return static_cast<std::uint32_t>(tag);
  }

  std::string_view Take(std::uint64_t size) {
    if (size > static_cast<std::uint64_t>(end - at)) throw Malformed{};
    return {std::exchange(at, at + size), static_cast<std::size_t>(size)};
  }

  template <class T>
  T Read() {
    if constexpr (std::is_same_v<T, bool>) {
      return Varint() != 0;
    } else if constexpr (std::is_integral_v<T>) {
      return static_cast<T>(Varint());  // an int32 takes the low 32 bits
    } else if constexpr (std::is_floating_point_v<T>) {
      T value;
      std::memcpy(&value, Take(sizeof value).data(), sizeof value);
      return value;
    } else {
      return std::string(Take(Varint()));
    }
  }

  void Skip(std::uint32_t tag, int depth) {
    switch (tag & 7) {
      case kVarint:
        Varint();
        return;
      case kFixed64:
        Take(8);
        return;
      case kLength:
        Take(Varint());
        return;
      case kFixed32:
        Take(4);
        return;
      case kStartGroup:
        if (depth >= kMaxDepth) throw Malformed{};
        for (std::uint32_t inner; (inner = Tag()) != (tag ^ kStartGroup ^ kEndGroup);) Skip(inner, depth + 1);
        return;
      default:
        throw Malformed{};
    }
  }
};

struct Codec::Impl {
  template <class T, class M>
  static auto& At(M& message, const FieldInfo& field) {
    using Byte = std::conditional_t<std::is_const_v<M>, const char, char>;
    using Member = std::conditional_t<std::is_const_v<M>, const T, T>;
    return *reinterpret_cast<Member*>(reinterpret_cast<Byte*>(&message) + field.offset);
  }
  template <class M>
  static void* List(M& message, const FieldInfo& field) {
    return &At<char>(message, field);
  }
  static std::span<const Any> Items(const Message& message, const FieldInfo& field) {
    return field.list->items(&At<char>(message, field));
  }

  static const MessageType& Type(const Message& message) { return *message.type_; }

  // ---- Parse ----

  static Any ParseNew(const MessageType& type, std::string_view bytes) {
    Any message(type.create());
    int parts = 0;
    Parse(*message.message_, {bytes.data(), bytes.data() + bytes.size()}, 0, parts);
    return message;
  }

  static void Parse(Message& message, Reader in, int depth, int& parts) {
    while (in.at != in.end) {
      const char* const start = in.at;
      const std::uint32_t tag = in.Tag();
      const FieldInfo* const field = Find(message.type_->fields, tag >> 3);
      if (field && ParseField(message, *field, tag & 7, in, depth, parts)) continue;
      in.Skip(tag, depth);
      if (!message.unknown_) message.unknown_ = std::make_unique<std::string>();
      message.unknown_->append(start, in.at);
    }
  }

  // False, with nothing read, when the field does not travel as this wire type.
  static bool ParseField(Message& message, const FieldInfo& field, std::uint32_t wire, Reader& in, int depth,
                         int& parts) {
    if (field.kind == Kind::Message) {
      if (wire != kLength) return false;
      if (depth >= kMaxDepth || ++parts > kMaxParts) throw Malformed{};
      Any& part = field.repeated ? field.list->append(List(message, field)) : At<Any>(message, field);
      if (!part) part = Any(field.message->create());
      const std::string_view bytes = in.Take(in.Varint());
      Parse(*part.message_, {bytes.data(), bytes.data() + bytes.size()}, depth + 1, parts);
      return true;
    }
    return WithType(field.kind, [&]<class T>(T) {
      if (wire == kWireOf<T>) {
        if (field.repeated)
          At<std::vector<T>>(message, field).push_back(in.Read<T>());
        else
          At<Value<T>>(message, field) = {in.Read<T>(), true};
        return true;
      }
      if (!field.repeated || wire != kLength) return false;
      const std::string_view bytes = in.Take(in.Varint());  // the packed form
      for (Reader run{bytes.data(), bytes.data() + bytes.size()}; run.at != run.end;)
        At<std::vector<T>>(message, field).push_back(run.Read<T>());
      return true;
    });
  }

  // The unknown fields as they are written: grouped by number, the numbers in the order in which each was first met.
  static std::string_view Unknown(const Message& message) {
    if (!message.unknown_) return {};
    std::string& fields = *message.unknown_;
    std::vector<std::string> groups;
    std::unordered_map<std::uint32_t, std::size_t> groupOf;
    bool sorted = true;
    std::uint32_t last = 0;
    for (Reader in{fields.data(), fields.data() + fields.size()}; in.at != in.end; in.Skip(last, 0)) {
      const std::uint32_t tag = in.Tag();
      sorted &= last >> 3 <= tag >> 3;
      last = tag;
    }
    if (sorted) return fields;
    for (Reader in{fields.data(), fields.data() + fields.size()}; in.at != in.end;) {
      const char* const start = in.at;
      const std::uint32_t tag = in.Tag();
      in.Skip(tag, 0);
      const std::size_t group = groupOf.try_emplace(tag >> 3, groups.size()).first->second;
      if (group == groups.size()) groups.emplace_back();
      groups[group].append(start, in.at);
    }
    fields.clear();
    for (const std::string& group : groups) fields += group;
    return fields;
  }

  // ---- Serialize: one pass for the sizes, one for the bytes ----

  static std::size_t Size(const Message& message, int depth) {
    if (depth > kMaxDepth) throw std::length_error("message nested too deeply");
    std::size_t size = Unknown(message).size();
    for (const FieldInfo& field : message.type_->fields) {
      const std::size_t tag = VarintSize(field.number << 3);
      const auto add = [&](const Any& part) {
        const std::size_t inner = part ? Size(*part.message_, depth + 1) : 0;
        size += tag + VarintSize(inner) + inner;
      };
      if (field.kind == Kind::Message) {
        if (field.repeated)
          std::ranges::for_each(Items(message, field), add);
        else if (const Any& part = At<Any>(message, field))
          add(part);
        continue;
      }
      WithType(field.kind, [&]<class T>(T) {
        if (!field.repeated) {
          const auto& [value, present] = At<Value<T>>(message, field);
          if (present) size += tag + SizeOf(value);
        } else {
          for (const T& value : At<std::vector<T>>(message, field)) size += tag + SizeOf(value);
        }
      });
    }
    if (size > INT32_MAX) throw std::length_error("message too large");
    message.size_ = static_cast<std::uint32_t>(size);
    return size;
  }

  static char* Write(const Message& message, char* out) {
    if (message.size_ == 0) return out;
    for (const FieldInfo& field : message.type_->fields) {
      const auto put = [&](const Any& part) {
        out = WriteVarint(out, field.number << 3 | kLength);
        out = WriteVarint(out, part ? part.message_->size_ : 0);
        if (part) out = Write(*part.message_, out);
      };
      if (field.kind == Kind::Message) {
        if (field.repeated)
          std::ranges::for_each(Items(message, field), put);
        else if (const Any& part = At<Any>(message, field))
          put(part);
        continue;
      }
      WithType(field.kind, [&]<class T>(T) {
        const auto put = [&](const T& value) {
          out = msg::Write(WriteVarint(out, field.number << 3 | kWireOf<T>), value);
        };
        if (!field.repeated) {
          const auto& [value, present] = At<Value<T>>(message, field);
          if (present) put(value);
        } else {
          for (const T& value : At<std::vector<T>>(message, field)) put(value);
        }
      });
    }
    return message.unknown_ ? std::copy(message.unknown_->begin(), message.unknown_->end(), out) : out;
  }

  // ---- Merge, Equal, ToText ----

  // `to` and `from` may share sub-messages or be the same, so lists are read by index while they grow.
  static void Merge(Message& to, const Message& from) {
    for (const FieldInfo& field : from.type_->fields) {
      const auto merge = [&](Any& into, const Any part) {
        if (!into) into = Any(field.message->create());
        if (part) Merge(*into.message_, *part.message_);
      };
      if (field.kind == Kind::Message) {
        if (!field.repeated) {
          if (const Any& part = At<Any>(from, field)) merge(At<Any>(to, field), part);
          continue;
        }
        for (std::size_t i = 0, count = Items(from, field).size(); i < count; ++i) {
          const Any part = Items(from, field)[i];
          merge(field.list->append(List(to, field)), part);
        }
        continue;
      }
      WithType(field.kind, [&]<class T>(T) {
        if (!field.repeated) {
          if (const auto& value = At<Value<T>>(from, field); value.present) At<Value<T>>(to, field) = value;
          return;
        }
        const auto& more = At<std::vector<T>>(from, field);
        auto& list = At<std::vector<T>>(to, field);
        const std::size_t count = more.size();
        list.reserve(list.size() + count);
        for (std::size_t i = 0; i < count; ++i) list.push_back(more[i]);
      });
    }
    if (!from.unknown_) return;
    if (!to.unknown_) to.unknown_ = std::make_unique<std::string>();
    *to.unknown_ += *from.unknown_;
  }

  static bool Equal(const Message& a, const Message& b) {
    if (&a == &b) return true;
    if (a.type_ != b.type_) return false;
    const auto same = [](const Any& x, const Any& y) {
      return x && y ? Equal(*x.message_, *y.message_) : x.has() == y.has();
    };
    for (const FieldInfo& field : a.type_->fields) {
      const bool equal =
          field.kind == Kind::Message
              ? field.repeated ? std::ranges::equal(Items(a, field), Items(b, field), same)
                               : same(At<Any>(a, field), At<Any>(b, field))
              : WithType(field.kind, [&]<class T>(T) {
                  // An absent field holds its default, so presence does not matter here.
                  if (!field.repeated) return Same(At<Value<T>>(a, field).value, At<Value<T>>(b, field).value);
                  return std::ranges::equal(At<std::vector<T>>(a, field), At<std::vector<T>>(b, field), Same<T>);
                });
      if (!equal) return false;
    }
    return Unknown(a) == Unknown(b);
  }

  static void Text(const Message& message, std::string& out) {
    out += "{ ";
    const std::size_t start = out.size();
    for (const FieldInfo& field : message.type_->fields) {
      const auto name = [&] {
        if (out.size() > start) out += ", ";
        out.append("\"").append(field.name).append("\": ");
      };
      const auto list = [&](const auto& items, auto&& append) {
        if (items.empty()) return;
        name();
        out += "[ ";
        for (bool first = true; const auto& item : items) {
          if (!std::exchange(first, false)) out += ", ";
          append(item);
        }
        out += " ]";
      };
      const auto part = [&](const Any& ref) { ref ? Text(*ref.message_, out) : void(out += "{ }"); };
      if (field.kind == Kind::Message) {
        if (field.repeated)
          list(Items(message, field), part);
        else if (const Any& ref = At<Any>(message, field))
          name(), part(ref);
        continue;
      }
      WithType(field.kind, [&]<class T>(T) {
        const auto append = [&](const T& value) { AppendText(out, value, field.kind); };
        if (field.repeated)
          list(At<std::vector<T>>(message, field), append);
        else if (const auto& value = At<Value<T>>(message, field); value.present)
          name(), append(value.value);
      });
    }
    out += out.size() > start ? " }" : "}";
  }
};

AbsentMessage::AbsentMessage(const MessageType& type)
    : std::runtime_error("read through an absent " + std::string(type.name)) {}

void Any::Destroy(Message* message) noexcept { message->type_->destroy(message); }

const MessageType& TypeOf(const Message& message) { return Codec::Impl::Type(message); }

Any Parse(const MessageType& type, std::string_view bytes) noexcept try {
  return Codec::Impl::ParseNew(type, bytes);
} catch (...) {
  return {};
}

std::string Serialize(const Message& message) {
  std::string bytes(Codec::Impl::Size(message, 0), '\0');
  Codec::Impl::Write(message, bytes.data());
  return bytes;
}

void Merge(Message& to, const Message& from) {
  if (&TypeOf(to) != &TypeOf(from)) throw std::invalid_argument("merge of different message types");
  Codec::Impl::Merge(to, from);
}

bool Equal(const Message& a, const Message& b) { return Codec::Impl::Equal(a, b); }

std::string ToText(const Message& message) {
  std::string text;
  Codec::Impl::Text(message, text);
  return text;
}

}  // namespace msg
