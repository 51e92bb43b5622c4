#pragma once
// Encrypted resource files: the text "AESEncrypt", then the whole file encrypted with AES-256.

#include <optional>
#include <string>
#include <string_view>

struct ABAes {
  static constexpr std::string_view AESHead = "AESEncrypt";

  // --- Convert a file in place. Errors are logged and leave the file unchanged. ---
  static void AESFileEncrypt(const std::string& path, std::string_view EncrptyKey);  // leaves encrypted files alone
  static void AESFileDecrypt(const std::string& path, std::string_view EncrptyKey);
  // The decrypted content; none: the file isn't encrypted, or can't be decrypted.
  static std::optional<std::string> AESFileByteDecrypt(const std::string& path, std::string_view EncrptyKey);

  // --- Convert bytes. Throw std::runtime_error for empty or damaged data, and for an empty or wrong key. ---
  static std::string AESEncrypt(std::string_view EncryptByte, std::string_view EncryptKey);
  static std::string AESDecrypt(std::string_view DecryptByte, std::string_view DecryptKey);
  // The same, with the encrypted data as Base64 text.
  static std::string AESEncryptText(std::string_view EncryptString, std::string_view EncryptKey);
  static std::string AESDecryptText(std::string_view DecryptString, std::string_view DecryptKey);
};
