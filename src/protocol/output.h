#pragma once
// Where the generated code writes a message's fields.

#include "protocol/message.h"

namespace msg {

// Written from the back to the front: a part's length is known when its turn comes, so one pass is enough. The position
// is handed from step to step.
class Output {
 public:
  std::string Serialized(const Message& message);

  template <class T, auto... Default>
  char* Put(const Field<T, Default...>& field, std::uint32_t number, char* at) {
    return field.has() ? Scalar<T>(*field, number, at) : at;
  }
  template <class T>
  char* Put(const Sub<T>& part, std::uint32_t number, char* at) {
    return part ? Part(part, number, at) : at;
  }
  template <class T>
  char* Put(const std::vector<T>& list, std::uint32_t number, char* at) {
    return list.empty() ? at : List(list, number, at);
  }
  template <class T>
  char* Put(const std::vector<Sub<T>>& list, std::uint32_t number, char* at) {
    return list.empty() ? at : Parts(kListOf<T>.items(&list), number, at);
  }

 private:
  char* Write(const Message& message, char* at);
  template <class T>
  char* Scalar(const T& value, std::uint32_t number, char* at);
  template <class T>
  char* List(const std::vector<T>& list, std::uint32_t number, char* at);
  char* Part(const Any& part, std::uint32_t number, char* at);
  char* Parts(std::span<const Any> parts, std::uint32_t number, char* at);

  char* Bytes(std::string_view bytes, char* at);

  // A position with so many free bytes before it.
  char* Room(char* at, std::size_t size) { return static_cast<std::size_t>(at - begin_) < size ? Grow(at, size) : at; }
  char* Grow(char* at, std::size_t size);

  std::unique_ptr<char[]> memory_;
  char* begin_ = nullptr;
  char* end_ = nullptr;
};

}  // namespace msg
