#pragma once
// Reads and writes encrypted data files, and downloads files. Files that aren't encrypted can be read, too.

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

struct CipherError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

namespace DataModule {

void SetKeys(std::string_view keys);  // sets the 8-byte key with which data files are encrypted

std::string EncryptBytesBackBytes(std::string_view cbRead);
std::string ReadFileAndDecrypByByteBackByte(std::string_view cbRead);  // decrypts; throws CipherError for damaged data
std::string ReadFileAndDecrypByByte(std::string_view cbRead);  // decrypts a text, and removes its byte-order mark

// --- Files. If reading or writing fails, these functions throw IoError. ---
std::string ReadFileAndDecryp(const std::string& fullLocalPath);
std::string ReadFileAndDecrypBackByte(const std::string& fullLocalPath);
void WriteFileAndEncrypt(const std::string& fullLocalPath, std::string_view data);
void WriteFileAndEncrypt(const std::string& fullLocalPath);  // replaces the file by its encrypted content
// MD5 digest of the decrypted content, as lower-case hexadecimal text.
std::string GetMD5FromFileAndDecrypt(const std::string& fullLocalPath);
// MD5 digest of the file as it is, which may be encrypted.
std::string GetMD5FromFile(const std::string& fulleLocalPath);
// Makes the folder `pathComponent` in the persistent folder, and returns its path.
std::string JudgeAndCreatePersisDircetory(std::string_view pathComponent);
void DeleteAllFiles(const std::string& fullLocalPath);  // deletes a folder with its files; throws if it has subfolders

// --- Downloads. If a download fails, these functions log an error, leave no file, and return false. ---
bool DownLoadFile(const std::string& fullRemotePath, const std::string& fullLocalPath);
bool DownLoadFileAndEncrypt(const std::string& fullRemotePath, const std::string& fullLocalPath);

// Called once, at the end. `errorMsg`:
// - 1: the download has succeeded
// - -2: the download has failed
// - after unpacking: the result of ZipHelper::UnZip; `size` is then the unpacked size
using DownLoadFileFinishAsync =
    std::function<void(bool ret, const std::string& filename, int errorMsg, std::int64_t size)>;
void DownLoadFileAsync(const std::string& fullRemotePath, const std::string& fullLocalPath,
                       DownLoadFileFinishAsync callback);
void DownLoadFileAsyncAndUnGZip(const std::string& fullRemotePath, const std::string& fullLocalPath,
                                std::int64_t blockSize, const std::string& fullLocalUnZipPath,
                                DownLoadFileFinishAsync callback);  // if `fullLocalUnZipPath` is empty, doesn't unpack

}  // namespace DataModule
