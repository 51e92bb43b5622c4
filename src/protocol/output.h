#pragma once
// The buffer into which generated code writes a message's bytes.

#include "protocol/message.h"

namespace msg {

// Writes a message from its end to its beginning. In the format, a part's length comes before the part. Written
// backwards, the part is finished by then, so its length is known. Each function takes the current position and returns
// the new one.
class Output {
 public:
  std::string Serialized(const Message& message);

  template <class T, auto... Default>
  char* Put(const Field<T, Default...>& field, std::uint32_t number, char* at) {
    return field.has() ? One<T>(*field, number, at) : at;
  }
  template <class T>
  char* Put(const std::vector<T>& list, std::uint32_t number, char* at) {
    for (std::size_t i = list.size(); i-- > 0;) at = One<T>(list[i], number, at);
    return at;
  }
  template <class T>
  char* Put(const Sub<T>& part, std::uint32_t number, char* at) {
    return part ? Part(part, number, at) : at;
  }
  template <class T>
  char* Put(const std::vector<Sub<T>>& list, std::uint32_t number, char* at) {
    for (std::size_t i = list.size(); i-- > 0;) at = Part(list[i], number, at);
    return at;
  }

 private:
  template <class T>
  char* One(const T& value, std::uint32_t number, char* at) {
    if constexpr (std::is_integral_v<T>)
      return Integer(value, number, at);
    else if constexpr (std::is_floating_point_v<T>)
      return Real(value, number, at);
    else
      return Text(value, number, at);
  }
  char* Integer(std::int64_t value, std::uint32_t number, char* at);
  char* Real(float value, std::uint32_t number, char* at);
  char* Real(double value, std::uint32_t number, char* at);
  char* Text(std::string_view value, std::uint32_t number, char* at);
  char* Part(const Any& part, std::uint32_t number, char* at);

  char* Write(const Message& message, char* at);
  char* Bytes(std::string_view bytes, char* at);

  // Makes sure that at least `size` bytes are free before the position `at`. Returns the position, which may be in new
  // memory.
  char* Room(char* at, std::size_t size) { return static_cast<std::size_t>(at - begin_) < size ? Grow(at, size) : at; }
  char* Grow(char* at, std::size_t size);

  std::unique_ptr<char[]> memory_;
  char* begin_ = nullptr;
  char* end_ = nullptr;
};

}  // namespace msg
