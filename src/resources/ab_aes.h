#pragma once
// Encrypted resource files: the ten letters "AESEncrypt", then the whole file in AES-256.

#include <optional>
#include <string>
#include <string_view>

struct ABAes {
  static constexpr std::string_view AESHead = "AESEncrypt";

  // --- Files, in place. What goes wrong is logged, and the file stays as it was. ---
  static void AESFileEncrypt(const std::string& path, std::string_view EncrptyKey);  // once only
  static void AESFileDecrypt(const std::string& path, std::string_view EncrptyKey);
  // The decrypted content; none for a file that is not encrypted.
  static std::optional<std::string> AESFileByteDecrypt(const std::string& path, std::string_view EncrptyKey);

  // --- Bytes. Empty data, an empty key, a wrong one and damaged data throw std::runtime_error. ---
  static std::string AESEncrypt(std::string_view EncryptByte, std::string_view EncryptKey);
  static std::string AESDecrypt(std::string_view DecryptByte, std::string_view DecryptKey);
  // The same as text in Base64.
  static std::string AESEncryptText(std::string_view EncryptString, std::string_view EncryptKey);
  static std::string AESDecryptText(std::string_view DecryptString, std::string_view DecryptKey);
};
