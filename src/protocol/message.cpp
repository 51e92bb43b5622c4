#include "protocol/message.h"

#include <algorithm>
#include <cstring>
#include <functional>

#include "protocol/fields.h"

namespace msg {
namespace {

bool Same(const Any& a, const Any& b) { return a && b ? Equal(*a.get(), *b.get()) : a.has() == b.has(); }

template <class T>
bool Same(const T& a, const T& b) {
  if constexpr (std::is_floating_point_v<T>)
    // Compares the bits: 0.0 and -0.0 are different, and a NaN is the same as itself.
    return std::memcmp(&a, &b, sizeof a) == 0;
  else
    return a == b;
}

template <class List>
bool SameItems(const List& a, const List& b) {
  return std::ranges::equal(a, b, [](const auto& x, const auto& y) { return Same(x, y); });
}

std::size_t HashOf(const Any& part) { return part ? Hash(*part.get()) : 1; }

template <class T>
std::size_t HashOf(const T& value) {
  if constexpr (std::is_floating_point_v<T>)
    return std::hash<std::string_view>()({reinterpret_cast<const char*>(&value), sizeof value});
  else
    return std::hash<T>()(value);
}

}  // namespace

AbsentMessage::AbsentMessage(const MessageType& type)
    : std::runtime_error("read through an absent " + std::string(type.name)), type(type) {}
AbsentItem::AbsentItem(std::size_t place, std::size_t size)
    : std::runtime_error("no place " + std::to_string(static_cast<std::ptrdiff_t>(place)) + " in a list of " +
                         std::to_string(size)) {}

void Any::Destroy(Message* message) noexcept { message->type_->destroy(message); }

// Reads lists by index, because `to` and `from` may be the same message, or may share sub-messages. Then a list grows
// while it is read.
void Merge(Message& to, const Message& from) {
  if (&TypeOf(to) != &TypeOf(from)) throw std::invalid_argument("merge of different message types");
  for (const FieldInfo& field : TypeOf(from).fields) {
    const auto merge = [&](Any& into, const Any part) {
      if (!into) into = Access::Create(*field.message);
      if (part) Merge(*into.get(), *part.get());
    };
    if (field.kind == Kind::Message) {
      if (!field.repeated) {
        if (const Any& part = Access::At<Any>(from, field)) merge(Access::At<Any>(to, field), part);
        continue;
      }
      const std::size_t count = Access::Items(from, field).size();
      const std::span<Any> added = Access::Extend(to, field, count);
      for (std::size_t i = 0; i < count; ++i) merge(added[i], Access::Items(from, field)[i]);
      continue;
    }
    WithType(field.kind, [&]<class T>(T) {
      if (!field.repeated) {
        if (const auto& value = Access::At<Value<T>>(from, field); value.present)
          Access::At<Value<T>>(to, field) = value;
        return;
      }
      const auto& more = Access::At<std::vector<T>>(from, field);
      auto& list = Access::At<std::vector<T>>(to, field);
      const std::size_t count = more.size();
      list.reserve(list.size() + count);
      for (std::size_t i = 0; i < count; ++i) list.push_back(more[i]);
    });
  }
  const std::string more(Access::Unknown(from));
  if (more.empty()) return;
  std::unique_ptr<std::string>& unknown = Access::Unknown(to);
  if (!unknown) unknown = std::make_unique<std::string>();
  *unknown += more;
}

bool Equal(const Message& a, const Message& b) {
  if (&a == &b) return true;
  if (&TypeOf(a) != &TypeOf(b)) return false;
  for (const FieldInfo& field : TypeOf(a).fields) {
    const auto same = [&]<class T>(const T&) {
      if (field.repeated) return SameItems(Access::At<std::vector<T>>(a, field), Access::At<std::vector<T>>(b, field));
      return Same(Access::At<Value<T>>(a, field).value, Access::At<Value<T>>(b, field).value);
    };
    const bool equal = field.kind != Kind::Message ? WithType(field.kind, same)
                       : field.repeated            ? SameItems(Access::Items(a, field), Access::Items(b, field))
                                                   : Same(Access::At<Any>(a, field), Access::At<Any>(b, field));
    if (!equal) return false;
  }
  const std::string_view x = Access::Unknown(a), y = Access::Unknown(b);
  return x == y || Grouped(x, Numbers::Ascending) == Grouped(y, Numbers::Ascending);
}

std::size_t Hash(const Message& message) {
  std::size_t hash = 1;
  const auto add = [&](const auto& value) { hash = hash * 31 + HashOf(value); };
  for (const FieldInfo& field : TypeOf(message).fields) {
    if (field.kind == Kind::Message) {
      if (field.repeated)
        std::ranges::for_each(Access::Items(message, field), add);
      else
        add(Access::At<Any>(message, field));
      continue;
    }
    WithType(field.kind, [&]<class T>(const T&) {
      if (!field.repeated) return add(Access::At<Value<T>>(message, field).value);
      for (const T& value : Access::At<std::vector<T>>(message, field)) add(value);
    });
  }
  if (const std::string_view unknown = Access::Unknown(message); !unknown.empty())
    add(Grouped(unknown, Numbers::Ascending));
  return hash;
}

}  // namespace msg
