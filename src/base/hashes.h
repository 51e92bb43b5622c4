#pragma once
// Digests (checksums) of data and files. Strings are also used for bytes that are no text.

#include <cstdint>
#include <istream>
#include <memory>
#include <string>
#include <string_view>

// Calculates a digest of data that is added piece by piece. Throws std::invalid_argument if OpenSSL doesn't have the
// algorithm.
class DigestStream {
 public:
  explicit DigestStream(const std::string& algorithm = "MD5");
  ~DigestStream();
  void Add(std::string_view bytes);
  void AddFile(const std::string& path);  // throws IoError
  std::string Finish();                   // returns the digest as bytes, not as text; may be called only once

 private:
  struct Context;
  std::unique_ptr<Context> context_;
};

struct MD5 {
  static std::string GetMD5(std::string_view strToEncrypt);  // 32 lower-case hexadecimal digits
};

// CRC-32 as in zip and PNG files. An object computes a digest piece by piece; static functions work on whole byte
// arrays.
class CRC32Algorithm {
 public:
  void Initialize() { crc_ = 0; }
  void HashCore(std::string_view bytes) { crc_ = Append(crc_, bytes); }
  std::string HashFinal() const;  // returns 4 bytes, the lowest one first
  std::string ComputeHash(std::string_view bytes);
  std::string ComputeHash(std::istream& stream);

  static std::uint32_t Append(std::uint32_t initial, std::string_view input);
  static std::uint32_t Append(std::uint32_t initial, std::string_view input, std::int64_t offset, std::int64_t length);
  static std::uint32_t Compute(std::string_view input) { return Append(0, input); }
  static std::uint32_t Compute(std::string_view input, std::int64_t offset, std::int64_t length) {
    return Append(0, input, offset, length);
  }
  // Calculates the CRC of a part of `input`, and writes it into the 4 bytes after this part.
  static std::uint32_t ComputeAndWriteToEnd(std::string& input, std::int64_t offset, std::int64_t length);
  static std::uint32_t ComputeAndWriteToEnd(std::string& input);
  static bool IsValidWithCrcAtEnd(std::string_view input, std::int64_t offset, std::int64_t lengthWithCrc);
  static bool IsValidWithCrcAtEnd(std::string_view input);

 private:
  std::uint32_t crc_ = 0;
};
