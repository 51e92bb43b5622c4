#pragma once
// Writes values as bytes, one after the other, and reads them again. The lowest byte of a number comes first.

#include <bit>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

static_assert(std::endian::native == std::endian::little);

struct EndOfStream : std::runtime_error {
  EndOfStream() : std::runtime_error("the data ends too early") {}
};

class BinaryWriter {
 public:
  template <class N>
  requires std::is_trivially_copyable_v<N> void Write(N value) {
    bytes_.append(reinterpret_cast<const char*>(&value), sizeof value);
  }
  void WriteBytes(std::string_view bytes) { bytes_ += bytes; }
  void WriteLength(std::uint32_t length);  // writes 7 bits per byte, the lowest bits first

  const std::string& Bytes() const { return bytes_; }

 private:
  std::string bytes_;
};

// Reads values from `bytes`. The bytes aren't copied, so they must stay in memory as long as this object exists.
class BinaryReader {
 public:
  explicit BinaryReader(std::string_view bytes) : left_(bytes) {}

  template <class N>
  requires std::is_trivially_copyable_v<N> N Read() {
    N value;
    std::memcpy(&value, ReadBytes(sizeof value).data(), sizeof value);
    return value;
  }
  std::string_view ReadBytes(std::size_t count);
  std::uint32_t ReadLength();
  // Reads the number of values that follow. Throws if there are fewer bytes left than values.
  std::size_t ReadCount();
  std::size_t Left() const { return left_.size(); }

  // Exists while an object is read, to count how deep objects are nested. Throws at more than 200 levels.
  class Nested {
   public:
    explicit Nested(BinaryReader& reader);
    ~Nested() { --reader_.depth_; }
    Nested(const Nested&) = delete;

   private:
    BinaryReader& reader_;
  };

 private:
  std::string_view left_;
  int depth_ = 0;
};
