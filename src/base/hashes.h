#pragma once
// Digests of data and files. Byte arrays are strings.

#include <cstdint>
#include <istream>
#include <memory>
#include <string>
#include <string_view>

// A digest that is fed piece by piece. Throws std::invalid_argument for an algorithm that OpenSSL does not know.
class DigestStream {
 public:
  explicit DigestStream(const std::string& algorithm = "MD5");
  ~DigestStream();
  void Add(std::string_view bytes);
  void AddFile(const std::string& path);  // throws IoError
  std::string Finish();                   // the digest's raw bytes; to be called once

 private:
  struct Context;
  std::unique_ptr<Context> context_;
};

struct MD5 {
  static std::string GetMD5(std::string_view strToEncrypt);  // 32 lower-case hexadecimal digits
};

// CRC-32 as in zip and PNG files. An object computes a digest piece by piece; static functions work on whole byte
// arrays. They throw std::out_of_range for a range outside of the array.
class CRC32Algorithm {
 public:
  void Initialize() { crc_ = 0; }
  void HashCore(std::string_view bytes) { crc_ = Append(crc_, bytes); }
  std::string HashFinal() const;  // 4 bytes, the lowest first
  std::string ComputeHash(std::string_view bytes);
  std::string ComputeHash(std::istream& stream);

  static std::uint32_t Append(std::uint32_t initial, std::string_view input);
  static std::uint32_t Append(std::uint32_t initial, std::string_view input, std::int64_t offset, std::int64_t length);
  static std::uint32_t Compute(std::string_view input) { return Append(0, input); }
  static std::uint32_t Compute(std::string_view input, std::int64_t offset, std::int64_t length) {
    return Append(0, input, offset, length);
  }
  // Writes the CRC of the range into the 4 bytes that follow it.
  static std::uint32_t ComputeAndWriteToEnd(std::string& input, std::int64_t offset, std::int64_t length);
  static std::uint32_t ComputeAndWriteToEnd(std::string& input);
  static bool IsValidWithCrcAtEnd(std::string_view input, std::int64_t offset, std::int64_t lengthWithCrc);
  static bool IsValidWithCrcAtEnd(std::string_view input);

 private:
  std::uint32_t crc_ = 0;
};
