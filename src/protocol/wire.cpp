// Parses and writes messages by their field tables. Uses protozero to read variable-length numbers, but not protozero's
// message reader: it refuses groups and some field numbers, which have to be kept, and it cuts 64-bit lengths to 32
// bits.
#include <protozero/varint.hpp>

#include <algorithm>
#include <bit>
#include <cstring>
#include <map>
#include <unordered_map>

#include "protocol/fields.h"
#include "protocol/output.h"

namespace msg {
namespace {

static_assert(std::endian::native == std::endian::little, "fixed-size values are copied as they are");

// Limit for groups inside each other, in unknown fields. Messages of the schemas are less than ten levels deep.
constexpr int kMaxGroups = 100;
// Limit for the number of sub-messages and texts in lists. It protects against small malicious messages that need a lot
// of memory: two bytes can become 700. The largest real message, with all of a player's data, has about 5,000.
constexpr std::size_t kMaxParts = 20'000;

enum WireType : std::uint32_t { kVarint = 0, kFixed64 = 1, kLength = 2, kStartGroup = 3, kEndGroup = 4, kFixed32 = 5 };

template <class T>
constexpr WireType kWireOf = std::is_integral_v<T>       ? kVarint
                             : std::is_same_v<T, float>  ? kFixed32
                             : std::is_same_v<T, double> ? kFixed64
                                                         : kLength;

struct Malformed {};

struct Input {
  const char* at;
  const char* end;

  std::uint64_t Varint() {
    if (at != end && *at >= 0) return static_cast<std::uint64_t>(*at++);
    const char* next = at;
    const std::uint64_t value = protozero::decode_varint(&next, end);
    at = next;
    return value;
  }

  std::uint32_t Tag() {
    const std::uint64_t tag = Varint();
    if (tag >> 32 || tag >> 3 == 0) throw Malformed{};
    return static_cast<std::uint32_t>(tag);
  }

  // If the next field has the same tag (number and type) as the last one, skips the tag and returns true. Only for tags
  // of one or two bytes.
  bool Again(const char* tag, std::ptrdiff_t size) {
    if (end - at <= size || *at != *tag || size > 2 || (size == 2 && at[1] != tag[1])) return false;
    at += size;
    return true;
  }

  std::string_view Take(std::uint64_t size) {
    if (size > static_cast<std::uint64_t>(end - at)) throw Malformed{};
    return {std::exchange(at, at + size), static_cast<std::size_t>(size)};
  }

  Input Part() {
    const std::string_view bytes = Take(Varint());
    return {bytes.data(), bytes.data() + bytes.size()};
  }

  template <class T>
  auto Read() {
    if constexpr (std::is_same_v<T, std::string>) {
      return Take(Varint());
    } else if constexpr (std::is_same_v<T, bool>) {
      return Varint() != 0;
    } else if constexpr (std::is_integral_v<T>) {
      return static_cast<T>(Varint());  // for an int32, only the lowest 32 bits count
    } else {
      T value;
      std::memcpy(&value, Take(sizeof value).data(), sizeof value);
      return value;
    }
  }

  void Skip(std::uint32_t tag, int groups) {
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
        if (groups >= kMaxGroups) throw Malformed{};
        for (std::uint32_t inner; (inner = Tag()) != (tag ^ kStartGroup ^ kEndGroup);) Skip(inner, groups + 1);
        return;
      default:
        throw Malformed{};
    }
  }
};

const FieldInfo* Find(std::span<const FieldInfo> fields, std::uint32_t number) {
  if (number - 1 < fields.size() && fields[number - 1].number == number)
    return &fields[number - 1];  // in most messages, the field numbers have no gaps, so no search is needed
  const auto it = std::ranges::lower_bound(fields, number, {}, &FieldInfo::number);
  return it != fields.end() && it->number == number ? &*it : nullptr;
}

class Parser {
 public:
  void Parse(Message& message, Input in) {
    const std::span<const FieldInfo> fields = TypeOf(message).fields;
    while (in.at != in.end) {
      const char* const start = in.at;
      const std::uint32_t tag = in.Tag();
      const FieldInfo* const field = Find(fields, tag >> 3);
      if (field && ParseField(message, *field, tag & 7, start, in)) continue;
      in.Skip(tag, 0);
      std::unique_ptr<std::string>& unknown = Access::Unknown(message);
      if (!unknown) unknown = std::make_unique<std::string>();
      unknown->append(start, in.at);
    }
  }

 private:
  // Reads a field. If its type in the data isn't the one in the schema, reads nothing and returns false.
  bool ParseField(Message& message, const FieldInfo& field, std::uint32_t wire, const char* tag, Input& in) {
    const std::ptrdiff_t tagSize = in.at - tag;
    // Counts how many values of a repeated field come one after the other, so that memory for them is allocated only
    // once.
    const auto run = [&](Input ahead) {
      std::size_t count = 0;
      do ahead.Skip(wire, 0), ++count;
      while (ahead.Again(tag, tagSize));
      return count;
    };
    if (field.kind == Kind::Message) {
      if (wire != kLength) return false;
      if (!field.repeated) {
        ParsePart(Access::At<Any>(message, field), *field.message, in);
        return true;
      }
      for (Any& part : Access::Extend(message, field, run(in))) {
        ParsePart(part, *field.message, in);
        in.Again(tag, tagSize);
      }
      return true;
    }
    return WithType(field.kind, [&]<class T>(T) {
      if (!field.repeated) {
        if (wire != kWireOf<T>) return false;
        auto& [value, present] = Access::At<Value<T>>(message, field);
        value = in.Read<T>();
        present = true;
        return true;
      }
      auto& list = Access::At<std::vector<T>>(message, field);
      if (wire == kWireOf<T>) {
        const std::size_t count = run(in);
        if (kWireOf<T> == kLength) Count(count);
        Reserve(list, count);
        do list.emplace_back(in.Read<T>());
        while (in.Again(tag, tagSize));
      } else if (wire == kLength) {  // packed: all values follow a single tag
        for (Input packed = in.Part(); packed.at != packed.end;) list.emplace_back(packed.Read<T>());
      } else {
        return false;
      }
      return true;
    });
  }

  void ParsePart(Any& part, const MessageType& type, Input& in) {
    Count(1);
    if (!part) part = Access::Create(type);
    Parse(*part.get(), in.Part());
  }

  void Count(std::size_t parts) {
    if ((parts_ += parts) > kMaxParts) throw Malformed{};
  }

  template <class T>
  static void Reserve(std::vector<T>& list, std::size_t more) {
    if (list.capacity() - list.size() < more) list.reserve(std::max(list.size() + more, 2 * list.size()));
  }

  std::size_t parts_ = 0;
};

std::size_t VarintSize(std::uint64_t value) { return (std::bit_width(value | 1) + 6) / 7; }

char* Varint(std::uint64_t value, char* at) {
  if (value < 0x80) {
    *--at = static_cast<char>(value);
    return at;
  }
  at -= VarintSize(value);
  protozero::add_varint_to_buffer(at, value);
  return at;
}

constexpr std::size_t kTwoVarints = 20;
// A larger buffer is freed after its message; a smaller one is used again.
constexpr std::ptrdiff_t kMaxKeptMemory = 4 << 20;

}  // namespace

char* Output::Write(const Message& message, char* at) {
  if (const std::string_view unknown = Access::Unknown(message); !unknown.empty())
    at = Bytes(Grouped(unknown, Numbers::AsMet), at);
  return TypeOf(message).write(message, *this, at);
}

char* Output::Part(const Any& part, std::uint32_t number, char* at) {
  const std::ptrdiff_t behind = end_ - at;
  if (part) at = Write(*part.get(), at);
  const std::ptrdiff_t size = end_ - at - behind;
  return Varint(number << 3 | kLength, Varint(static_cast<std::uint64_t>(size), Room(at, kTwoVarints)));
}

char* Output::Integer(std::int64_t value, std::uint32_t number, char* at) {
  return Varint(number << 3 | kVarint, Varint(static_cast<std::uint64_t>(value), Room(at, kTwoVarints)));
}

char* Output::Real(float value, std::uint32_t number, char* at) {
  at = Room(at, kTwoVarints) - sizeof value;
  std::memcpy(at, &value, sizeof value);
  return Varint(number << 3 | kFixed32, at);
}

char* Output::Real(double value, std::uint32_t number, char* at) {
  at = Room(at, kTwoVarints) - sizeof value;
  std::memcpy(at, &value, sizeof value);
  return Varint(number << 3 | kFixed64, at);
}

char* Output::Text(std::string_view value, std::uint32_t number, char* at) {
  at = Bytes(value, at);
  return Varint(number << 3 | kLength, Varint(value.size(), Room(at, kTwoVarints)));
}

char* Output::Bytes(std::string_view bytes, char* at) {
  at = Room(at, bytes.size()) - bytes.size();
  std::copy(bytes.begin(), bytes.end(), at);
  return at;
}

char* Output::Grow(char* at, std::size_t size) {
  const std::size_t written = static_cast<std::size_t>(end_ - at);
  if (written + size > INT32_MAX) throw std::length_error("message too large");
  const std::size_t capacity = std::max<std::size_t>(4096, 2 * (written + size));
  std::unique_ptr<char[]> memory(new char[capacity]);
  char* const end = memory.get() + capacity;
  std::copy(at, end_, end - written);
  memory_ = std::move(memory);
  begin_ = memory_.get();
  end_ = end;
  return end - written;
}

std::string Output::Serialized(const Message& message) {
  const char* const at = Write(message, end_);
  std::string bytes(at, static_cast<std::size_t>(end_ - at));
  if (end_ - begin_ > kMaxKeptMemory) *this = Output();
  return bytes;
}

std::string Grouped(std::string_view fields, Numbers order) {
  std::unordered_map<std::uint32_t, std::size_t> met;
  // Bytes of fields, by the place of their number and by their type.
  std::map<std::pair<std::size_t, int>, std::string> groups;
  for (Input in{fields.data(), fields.data() + fields.size()}; in.at != in.end;) {
    // Order of the wire types: varints first, then 32-bit values, 64-bit values, texts, groups.
    constexpr int kKinds[] = {0, 2, 3, 4, 5, 1};
    const char* const start = in.at;
    const std::uint32_t tag = in.Tag(), number = tag >> 3;
    in.Skip(tag, 0);
    const std::size_t place = order == Numbers::AsMet ? met.try_emplace(number, met.size()).first->second : number;
    groups[{place, kKinds[tag & 7]}].append(start, in.at);
  }
  std::string grouped;
  for (const auto& [key, values] : groups) grouped += values;
  return grouped;
}

Any Parse(const MessageType& type, std::string_view bytes) noexcept try {
  Any message = Access::Create(type);
  Parser().Parse(*message.get(), {bytes.data(), bytes.data() + bytes.size()});
  return message;
} catch (...) {
  return {};
}

std::string Serialize(const Message& message) {
  static thread_local Output out;  // one buffer per thread, which is used again for the next message
  return out.Serialized(message);
}

}  // namespace msg
