#pragma once
// Encrypted data files, and downloads. Data without the marker of encrypted files counts as plain, so that readers
// accept both.

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

struct CipherError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

namespace DataModule {

void SetKeys(std::string_view keys);  // the 8-byte key of the data files

std::string EncryptBytesBackBytes(std::string_view cbRead);
std::string ReadFileAndDecrypByByteBackByte(std::string_view cbRead);  // throws CipherError for damaged data
std::string ReadFileAndDecrypByByte(std::string_view cbRead);          // as a text without a byte-order mark

// --- Files: failures throw IoError ---
std::string ReadFileAndDecryp(const std::string& fullLocalPath);
std::string ReadFileAndDecrypBackByte(const std::string& fullLocalPath);
void WriteFileAndEncrypt(const std::string& fullLocalPath, std::string_view data);
void WriteFileAndEncrypt(const std::string& fullLocalPath);  // encrypts an existing file
// digest of the decrypted content, in lower-case hex
std::string GetMD5FromFileAndDecrypt(const std::string& fullLocalPath);
std::string GetMD5FromFile(const std::string& fulleLocalPath);  // digest of the file as it is stored
// Makes this folder in the persistent one, and returns its path.
std::string JudgeAndCreatePersisDircetory(std::string_view pathComponent);
void DeleteAllFiles(const std::string& fullLocalPath);  // deletes a folder with its files; throws if it has subfolders

// --- Downloads. If one fails: returns false, logs an error, and leaves no file ---
bool DownLoadFile(const std::string& fullRemotePath, const std::string& fullLocalPath);
bool DownLoadFileAndEncrypt(const std::string& fullRemotePath, const std::string& fullLocalPath);

// Called once. `errorMsg`: 1: done, -2: download failed; after unpacking the result of ZipHelper::UnZip, with the
// unpacked size.
using DownLoadFileFinishAsync =
    std::function<void(bool ret, const std::string& filename, int errorMsg, std::int64_t size)>;
void DownLoadFileAsync(const std::string& fullRemotePath, const std::string& fullLocalPath,
                       DownLoadFileFinishAsync callback);
void DownLoadFileAsyncAndUnGZip(const std::string& fullRemotePath, const std::string& fullLocalPath,
                                std::int64_t blockSize, const std::string& fullLocalUnZipPath,
                                DownLoadFileFinishAsync callback);  // `fullLocalUnZipPath` empty: doesn't unpack

}  // namespace DataModule
