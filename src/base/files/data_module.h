#pragma once
// Encrypted data files, and downloads. Data without the marker of an encrypted file is plain: decrypting leaves it as
// it is, so readers take both kinds.

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

struct CipherError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

namespace DataModule {

void SetKeys(std::string_view keys);  // the 8 bytes with which the data files were written

std::string EncryptBytesBackBytes(std::string_view cbRead);
std::string ReadFileAndDecrypByByteBackByte(std::string_view cbRead);  // throws CipherError for damaged data
std::string ReadFileAndDecrypByByte(std::string_view cbRead);          // as a text without a byte-order mark

// --- Files: failures throw IoError ---
std::string ReadFileAndDecryp(const std::string& fullLocalPath);
std::string ReadFileAndDecrypBackByte(const std::string& fullLocalPath);
void WriteFileAndEncrypt(const std::string& fullLocalPath, std::string_view data);
void WriteFileAndEncrypt(const std::string& fullLocalPath);                 // a file in its place
std::string GetMD5FromFileAndDecrypt(const std::string& fullLocalPath);     // lower-case hexadecimal; of the plain data
std::string GetMD5FromFile(const std::string& fulleLocalPath);              // of the file as it is stored
std::string JudgeAndCreatePersisDircetory(std::string_view pathComponent);  // a folder below the persistent one
void DeleteAllFiles(const std::string& fullLocalPath);  // a folder with its files; throws when it holds folders

// --- Downloads: false, with an error line and without the file, when they fail ---
bool DownLoadFile(const std::string& fullRemotePath, const std::string& fullLocalPath);
bool DownLoadFileAndEncrypt(const std::string& fullRemotePath, const std::string& fullLocalPath);

// Called once. `errorMsg`: 1 normal, -2 download failed; after unpacking the result of that, with the unpacked size.
using DownLoadFileFinishAsync =
    std::function<void(bool ret, const std::string& filename, int errorMsg, std::int64_t size)>;
void DownLoadFileAsync(const std::string& fullRemotePath, const std::string& fullLocalPath,
                       DownLoadFileFinishAsync callback);
void DownLoadFileAsyncAndUnGZip(const std::string& fullRemotePath, const std::string& fullLocalPath,
                                std::int64_t blockSize, const std::string& fullLocalUnZipPath,
                                DownLoadFileFinishAsync callback);  // an empty folder: not unpacked

}  // namespace DataModule
