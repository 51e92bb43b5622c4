#pragma once
// Encrypted resource files. Such a file begins with the text "AESEncrypt", followed by the content, encrypted with
// AES-256.

#include <optional>
#include <string>
#include <string_view>

struct ABAes {
  static constexpr std::string_view AESHead = "AESEncrypt";

  // --- Functions that convert a file in place. Errors are logged and leave the file unchanged. ---
  static void AESFileEncrypt(const std::string& path, std::string_view EncrptyKey);
  static void AESFileDecrypt(const std::string& path, std::string_view EncrptyKey);
  // Returns the file's decrypted content. None if the file isn't encrypted, or can't be decrypted.
  static std::optional<std::string> AESFileByteDecrypt(const std::string& path, std::string_view EncrptyKey);

  // --- Functions that convert bytes. They throw std::runtime_error for empty or damaged data, and for a wrong key. ---
  static std::string AESEncrypt(std::string_view EncryptByte, std::string_view EncryptKey);
  static std::string AESDecrypt(std::string_view DecryptByte, std::string_view DecryptKey);
  // Functions that convert texts. The encrypted data is Base64 text.
  static std::string AESEncryptText(std::string_view EncryptString, std::string_view EncryptKey);
  static std::string AESDecryptText(std::string_view DecryptString, std::string_view DecryptKey);
};
