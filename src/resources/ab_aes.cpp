#include "resources/ab_aes.h"

#include <openssl/evp.h>

#include "base/files/file_util.h"
#include "base/hashes.h"
#include "engine/folders.h"
#include "engine/log.h"

namespace {

constexpr std::string_view kVector = "Xm2TqP9wLc5HzN8sVd3eFA==", kSalt = "Hp6RyK3nWb7JtQ1gZx4uCw==";

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

std::string FromBase64(std::string_view text) {
  std::string bytes(text.size(), '\0');
  const int size = text.size() % 4 == 0
                       ? EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), Bytes(text), int(text.size()))
                       : -1;
  if (size < 0) throw std::runtime_error("The text is not in Base64");
  const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  bytes.resize(std::size_t(size) - padding);
  return bytes;
}

std::string ToBase64(std::string_view bytes) {
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(
      std::size_t(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), Bytes(bytes), int(bytes.size()))));
  return text;
}

std::string Sha1(std::string_view bytes) {
  DigestStream digest("SHA1");
  digest.Add(bytes);
  return digest.Finish();
}

// Makes the key from a pass phrase, like the tools that write the files: PBKDF1 with 100 rounds, extended by a counter.
std::string KeyOf(std::string_view passPhrase) {
  constexpr int kRounds = 100;
  constexpr std::size_t kKeySize = 32;
  std::string base = Sha1(std::string(passPhrase) + FromBase64(kSalt));
  for (int round = 2; round < kRounds; ++round) base = Sha1(base);
  return (Sha1(base) + Sha1("1" + base)).substr(0, kKeySize);
}

std::string Cipher(std::string_view input, std::string_view passPhrase, bool encrypt) {
  if (input.empty()) throw std::runtime_error(encrypt ? "明文不得为空" : "密文不得为空");
  if (passPhrase.empty()) throw std::runtime_error("密钥不得为空");
  const std::string key = KeyOf(passPhrase), vector = FromBase64(kVector);
  const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  std::string output(input.size() + EVP_MAX_BLOCK_LENGTH, '\0');
  auto* to = reinterpret_cast<unsigned char*>(output.data());
  int first = 0, last = 0;
  if (!EVP_CipherInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr, Bytes(key), Bytes(vector), encrypt) ||
      !EVP_CipherUpdate(cipher.get(), to, &first, Bytes(input), int(input.size())) ||
      !EVP_CipherFinal_ex(cipher.get(), to + first, &last))
    throw std::runtime_error("The data is damaged, or its key is another one");
  output.resize(std::size_t(first + last));
  return output;
}

enum class Wanted { Encrypted, Plain };

// Returns the file's bytes without the leading text "AESEncrypt". Returns none if the file is missing, or if it isn't
// as wanted (encrypted or plain).
std::optional<std::string> ReadBody(const std::string& path, Wanted wanted) {
  if (!FileUtil::FileIsExit(path)) return {};
  std::string bytes = Files::Read(path);
  if (bytes.starts_with(ABAes::AESHead) != (wanted == Wanted::Encrypted)) return {};
  if (wanted == Wanted::Encrypted) bytes.erase(0, ABAes::AESHead.size());
  return bytes;
}

void Replace(const std::string& path, std::string_view bytes) {
  if (!ReplaceFile(path, bytes)) throw IoError(path + " cannot be written");
}

template <class Step>
void Logged(const std::string& path, Step step) {
  try {
    step();
  } catch (const std::exception& failure) {
    LogError(path + ": " + failure.what());
  }
}

}  // namespace

std::string ABAes::AESEncrypt(std::string_view EncryptByte, std::string_view EncryptKey) {
  return Cipher(EncryptByte, EncryptKey, true);
}
std::string ABAes::AESDecrypt(std::string_view DecryptByte, std::string_view DecryptKey) {
  return Cipher(DecryptByte, DecryptKey, false);
}
std::string ABAes::AESEncryptText(std::string_view EncryptString, std::string_view EncryptKey) {
  return ToBase64(AESEncrypt(EncryptString, EncryptKey));
}
std::string ABAes::AESDecryptText(std::string_view DecryptString, std::string_view DecryptKey) {
  return AESDecrypt(FromBase64(DecryptString), DecryptKey);
}

void ABAes::AESFileEncrypt(const std::string& path, std::string_view EncrptyKey) {
  Logged(path, [&] {
    if (const auto plain = ReadBody(path, Wanted::Plain))
      Replace(path, std::string(AESHead) + AESEncrypt(*plain, EncrptyKey));
  });
}

void ABAes::AESFileDecrypt(const std::string& path, std::string_view EncrptyKey) {
  Logged(path, [&] {
    if (const auto body = ReadBody(path, Wanted::Encrypted)) Replace(path, AESDecrypt(*body, EncrptyKey));
  });
}

std::optional<std::string> ABAes::AESFileByteDecrypt(const std::string& path, std::string_view EncrptyKey) {
  std::optional<std::string> plain;
  Logged(path, [&] {
    if (const auto body = ReadBody(path, Wanted::Encrypted)) plain = AESDecrypt(*body, EncrptyKey);
  });
  return plain;
}
