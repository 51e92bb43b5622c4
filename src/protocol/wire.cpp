// Messages from and to bytes, driven by their field tables. Varints are protozero's; its pbf_reader is not used since
// it refuses groups and some field numbers (which are to be kept) and cuts 64-bit lengths to 32 bits.
#include <protozero/varint.hpp>

#include <algorithm>
#include <bit>
#include <cstring>
#include <map>
#include <unordered_map>

#include "protocol/fields.h"

namespace msg {
namespace {

static_assert(std::endian::native == std::endian::little, "fixed-size values are copied as they are");

constexpr int kMaxGroups = 100;     // unknown ones, one inside the other; the schemas' messages nest less than ten deep
constexpr int kMaxParts = 100'000;  // sub-messages and texts of lists: two bytes of input can cost 700 bytes of memory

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

  // Passes the one or two bytes of a tag when they follow once more.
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
  void Read(T& value) {
    if constexpr (std::is_same_v<T, bool>)
      value = Varint() != 0;
    else if constexpr (std::is_integral_v<T>)
      value = static_cast<T>(Varint());  // an int32 takes the low 32 bits
    else if constexpr (std::is_floating_point_v<T>)
      std::memcpy(&value, Take(sizeof value).data(), sizeof value);
    else
      value = Take(Varint());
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
    return &fields[number - 1];  // no gap before it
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
  // False, with nothing read, when the field does not travel as this wire type.
  bool ParseField(Message& message, const FieldInfo& field, std::uint32_t wire, const char* tag, Input& in) {
    const std::ptrdiff_t tagSize = in.at - tag;
    if (field.kind == Kind::Message) {
      if (wire != kLength) return false;
      if (!field.repeated) {
        ParsePart(Access::At<Any>(message, field), *field.message, in);
        return true;
      }
      do ParsePart(Access::Append(message, field), *field.message, in);
      while (in.Again(tag, tagSize));
      return true;
    }
    return WithType(field.kind, [&]<class T>(T) {
      if (!field.repeated) {
        if (wire != kWireOf<T>) return false;
        auto& [value, present] = Access::At<Value<T>>(message, field);
        in.Read(value);
        present = true;
        return true;
      }
      auto& list = Access::At<std::vector<T>>(message, field);
      if (wire == kWireOf<T>) {
        do Add(list, in);
        while (in.Again(tag, tagSize));
      } else if (wire == kLength) {  // the packed form
        for (Input run = in.Part(); run.at != run.end;) Add(list, run);
      } else {
        return false;
      }
      return true;
    });
  }

  void ParsePart(Any& part, const MessageType& type, Input& in) {
    if (++parts_ > kMaxParts) throw Malformed{};
    if (!part) part = Access::Create(type);
    Parse(*part.get(), in.Part());
  }

  template <class T>
  void Add(std::vector<T>& list, Input& in) {
    if (std::is_same_v<T, std::string> && ++parts_ > kMaxParts) throw Malformed{};
    if (list.size() == list.capacity()) list.reserve(std::max<std::size_t>(4, 2 * list.size()));
    T value;
    in.Read(value);
    list.push_back(std::move(value));
  }

  int parts_ = 0;
};

std::size_t VarintSize(std::uint64_t value) { return (std::bit_width(value | 1) + 6) / 7; }

// Written from the back to the front: a part's length is known when its turn comes, so one pass is enough. The position
// is handed from step to step.
class Output {
 public:
  char* End() { return end_; }
  std::string_view From(const char* at) const { return {at, static_cast<std::size_t>(end_ - at)}; }

  char* Write(const Message& message, char* at) {
    if (const std::string_view unknown = Access::Unknown(message); !unknown.empty())
      at = Bytes(Grouped(unknown, Numbers::AsMet), at);
    const std::span<const FieldInfo> fields = TypeOf(message).fields;
    for (std::size_t i = fields.size(); i-- > 0;) at = Write(message, fields[i], at);
    return at;
  }

 private:
  char* Write(const Message& message, const FieldInfo& field, char* at) {
    const std::uint32_t tag = field.number << 3;
    if (field.kind == Kind::Message) {
      if (!field.repeated) {
        const Any& part = Access::At<Any>(message, field);
        return part ? Part(part, tag, at) : at;
      }
      const std::span<const Any> parts = Access::Items(message, field);
      for (std::size_t i = parts.size(); i-- > 0;) at = Part(parts[i], tag, at);
      return at;
    }
    return WithType(field.kind, [&]<class T>(T) {
      if (!field.repeated) {
        const auto& [value, present] = Access::At<Value<T>>(message, field);
        return present ? Scalar(value, tag, at) : at;
      }
      const auto& list = Access::At<std::vector<T>>(message, field);
      for (std::size_t i = list.size(); i-- > 0;) at = Scalar<T>(list[i], tag, at);
      return at;
    });
  }

  char* Part(const Any& part, std::uint32_t tag, char* at) {
    const std::ptrdiff_t behind = end_ - at;
    if (part) at = Write(*part.get(), at);
    at = Room(at, 16);
    return Varint(tag | kLength, Varint(static_cast<std::uint64_t>(end_ - at - behind), at));
  }

  template <class T>
  char* Scalar(const T& value, std::uint32_t tag, char* at) {
    if constexpr (std::is_same_v<T, std::string>) {
      at = Bytes(value, at);
      at = Varint(value.size(), Room(at, 16));
    } else {
      at = Room(at, 16);
      if constexpr (std::is_integral_v<T>)
        at = Varint(static_cast<std::uint64_t>(std::int64_t{value}), at);
      else
        at = static_cast<char*>(std::memcpy(at - sizeof value, &value, sizeof value));
    }
    return Varint(tag | kWireOf<T>, at);
  }

  char* Bytes(std::string_view bytes, char* at) {
    at = Room(at, bytes.size()) - bytes.size();
    std::copy(bytes.begin(), bytes.end(), at);
    return at;
  }

  static char* Varint(std::uint64_t value, char* at) {
    if (value < 0x80) {
      *--at = static_cast<char>(value);
      return at;
    }
    at -= VarintSize(value);
    protozero::add_varint_to_buffer(at, value);
    return at;
  }

  char* Room(char* at, std::size_t size) { return static_cast<std::size_t>(at - begin_) < size ? Grow(at, size) : at; }

  [[gnu::noinline]] char* Grow(char* at, std::size_t size) {
    const std::size_t written = static_cast<std::size_t>(end_ - at);
    if (written + size > INT32_MAX) throw std::length_error("message too large");
    const std::size_t capacity = 2 * (written + size);
    std::unique_ptr<char[]> more(new char[capacity]);
    char* const end = more.get() + capacity;
    std::copy(at, end_, end - written);
    grown_ = std::move(more);
    begin_ = grown_.get();
    end_ = end;
    return end - written;
  }

  char first_[4096];
  std::unique_ptr<char[]> grown_;
  char* begin_ = first_;
  char* end_ = first_ + sizeof first_;
};

}  // namespace

std::string Grouped(std::string_view fields, Numbers order) {
  std::unordered_map<std::uint32_t, std::size_t> met;
  std::map<std::pair<std::size_t, int>, std::string> groups;  // by number and kind
  for (Input in{fields.data(), fields.data() + fields.size()}; in.at != in.end;) {
    constexpr int kKinds[] = {0, 2, 3, 4, 5, 1};  // varints, then 32 bits, 64 bits, texts, groups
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
  Output out;
  return std::string(out.From(out.Write(message, out.End())));
}

}  // namespace msg
