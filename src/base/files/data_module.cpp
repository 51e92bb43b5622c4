#include "base/files/data_module.h"

#include <openssl/evp.h>

#include <filesystem>

#include "base/debuger.h"
#include "base/files/file_util.h"
#include "base/files/zip_helper.h"
#include "base/hashes.h"
#include "base/secrets.h"
#include "base/texts.h"
#include "engine/folders.h"
#include "engine/web.h"

namespace DataModule {
namespace {

constexpr std::string_view Sign = " vexgame";
constexpr std::size_t kBlock = 8;
constexpr int kNormal = 1, kDownloadFailed = -2;

// The default key, until the game sets its own with SetKeys.
std::string Keys = "gamedata";

bool HasSign(std::string_view encrypBytes) { return encrypBytes.starts_with(Sign); }

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

// Encrypts or decrypts with DES, as triple DES with three equal keys. OpenSSL's main library has no plain DES.
std::string Des(std::string_view input, bool encrypt) {
  const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  const std::string key = Keys + Keys + Keys;
  std::string output(input.size() + kBlock, '\0');
  auto* to = reinterpret_cast<unsigned char*>(output.data());
  int first = 0, last = 0;
  if (!EVP_CipherInit_ex(cipher.get(), EVP_des_ede3_cbc(), nullptr, Bytes(key), Bytes(Keys), encrypt) ||
      !EVP_CipherUpdate(cipher.get(), to, &first, Bytes(input), int(input.size())) ||
      !EVP_CipherFinal_ex(cipher.get(), to + first, &last))
    throw CipherError("The encrypted data is damaged");
  output.resize(std::size_t(first + last));
  return output;
}

// Runs `step`. If it throws an IoError, adds `prefix` before the error's message.
template <class Step>
auto WithPrefix(const char* prefix, Step step) {
  try {
    return step();
  } catch (const IoError& failure) {
    throw IoError(prefix + std::string(failure.what()));
  }
}

template <class Step>
std::string DigestOf(Step feed) {
  try {
    DigestStream digest;
    feed(digest);
    return HexText(digest.Finish());
  } catch (const std::exception& failure) {
    throw std::runtime_error(std::string("GetMD5FromFileAndDecrypt Exception : ") + failure.what());
  }
}

void WaitFor(WebRequest& request) {
  while (!request.Wait(60)) {
  }
}

std::string ReadPlain(const std::string& path) {
  return WithPrefix("Read file Exception : read file faild = ",
                    [&] { return ReadFileAndDecrypByByteBackByte(Files::Read(path)); });
}

}  // namespace

void SetKeys(std::string_view keys) {
  if (keys.size() != kBlock) throw std::invalid_argument("The key of the data files has 8 bytes");
  Keys = keys;
}

std::string EncryptBytesBackBytes(std::string_view cbRead) {
  return HasSign(cbRead) ? std::string(cbRead) : std::string(Sign) + Des(cbRead, true);
}

std::string ReadFileAndDecrypByByteBackByte(std::string_view cbRead) {
  return HasSign(cbRead) ? Des(cbRead.substr(Sign.size()), false) : std::string(cbRead);
}

std::string ReadFileAndDecrypByByte(std::string_view cbRead) {
  return FileUtil::GetUTF8String(ReadFileAndDecrypByByteBackByte(cbRead));
}

std::string ReadFileAndDecryp(const std::string& fullLocalPath) {
  return FileUtil::GetUTF8String(ReadPlain(fullLocalPath));
}

std::string ReadFileAndDecrypBackByte(const std::string& fullLocalPath) {
  std::string plain = ReadPlain(fullLocalPath);
  return FileUtil::HasBom(plain) ? FileUtil::GetUTF8String(plain) : plain;
}

void WriteFileAndEncrypt(const std::string& fullLocalPath, std::string_view data) {
  FileUtil::WriteToFile(fullLocalPath, EncryptBytesBackBytes(data));
}

void WriteFileAndEncrypt(const std::string& fullLocalPath) {
  const std::string data =
      WithPrefix("Write file Exception : write file faild = ", [&] { return Files::Read(fullLocalPath); });
  WriteFileAndEncrypt(fullLocalPath, data);
}

std::string GetMD5FromFileAndDecrypt(const std::string& fullLocalPath) {
  return DigestOf(
      [&](DigestStream& digest) { digest.Add(ReadFileAndDecrypByByteBackByte(Files::Read(fullLocalPath))); });
}

std::string GetMD5FromFile(const std::string& fulleLocalPath) {
  return DigestOf([&](DigestStream& digest) { digest.AddFile(fulleLocalPath); });
}

std::string JudgeAndCreatePersisDircetory(std::string_view pathComponent) {
  const std::string path = Folders::Persistent() + std::string(pathComponent);
  try {
    if (!pathComponent.empty()) Files::MakeFolder(path);
  } catch (const IoError& failure) {
    Debuger::LogErrorFormat("The process failed: {0}", {failure.what()});
  }
  return path;
}

void DeleteAllFiles(const std::string& fullLocalPath) {
  if (!FileUtil::DirectoryIsExit(fullLocalPath)) return;
  for (const Files::Entry& entry : Files::List(fullLocalPath))
    if (!entry.folder) std::filesystem::remove(entry.path);
  std::filesystem::remove(fullLocalPath);
}

bool DownLoadFile(const std::string& fullRemotePath, const std::string& fullLocalPath) {
  Files::MakeFolderOf(fullLocalPath);
  const WebRequestRef request = Web::Send(fullRemotePath, {.file = fullLocalPath});
  WaitFor(*request);
  if (!request->Failed()) return true;
  Debuger::LogError("DownLoadFile Error : " + request->Error());
  FileUtil::DeleteFile(fullLocalPath);
  return false;
}

bool DownLoadFileAndEncrypt(const std::string& fullRemotePath, const std::string& fullLocalPath) {
  try {
    const WebRequestRef request = Web::Get(fullRemotePath);
    WaitFor(*request);
    if (request->Failed()) throw IoError(request->Error());
    FileUtil::WriteToFile(fullLocalPath, EncryptBytesBackBytes(request->Body()));
    return true;
  } catch (const std::exception& failure) {
    Debuger::LogError(std::string("DownLoadFileAndEncrypt Exception : ") + failure.what());
    FileUtil::DeleteFile(fullLocalPath);
    return false;
  }
}

void DownLoadFileAsync(const std::string& fullRemotePath, const std::string& fullLocalPath,
                       DownLoadFileFinishAsync callback) {
  DownLoadFileAsyncAndUnGZip(fullRemotePath, fullLocalPath, 0, "", std::move(callback));
}

void DownLoadFileAsyncAndUnGZip(const std::string& fullRemotePath, const std::string& fullLocalPath,
                                std::int64_t blockSize, const std::string& fullLocalUnZipPath,
                                DownLoadFileFinishAsync callback) {
  Files::MakeFolderOf(fullLocalPath);
  const WebRequestRef request = Web::Send(fullRemotePath, {.file = fullLocalPath});
  request->OnDone([=, request = request.get()] {
    const auto report = [&](bool ret, const std::string& filename, int errorMsg, std::int64_t size) {
      if (callback) callback(ret, filename, errorMsg, size);
    };
    if (request->Failed()) {
      Debuger::LogError("DownLoadFileAsync error " + request->Error() + " url " + MaskSecrets(fullRemotePath));
      FileUtil::DeleteFile(fullLocalPath);
      report(false, fullLocalPath, kDownloadFailed, 0);
    } else if (fullLocalUnZipPath.empty()) {
      report(true, fullLocalPath, kNormal, 0);
    } else {
      ZipHelper::UnZip(fullLocalPath, fullLocalUnZipPath, blockSize, FileUtil::Existing::Replace, "",
                       [&](int ret, std::int64_t size) {
                         FileUtil::DeleteFile(fullLocalPath);
                         report(ret == kNormal, fullLocalUnZipPath, ret, ret == kNormal ? size : 0);
                       });
    }
  });
}

}  // namespace DataModule
