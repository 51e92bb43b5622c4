#pragma once
// Copies and verifies resource files, even those inside the app's package.

#include <cstdint>
#include <functional>
#include <istream>
#include <string>
#include <string_view>

#include "base/files/file_util.h"
#include "base/singleton.h"
#include "base/slot_map.h"
#include "engine/web.h"

enum class EFileVerifyResult : std::int32_t {
  Exception = -7,
  CacheNotFound,
  InfoFileNotExisted,
  DataFileNotExisted,
  FileNotComplete,
  FileOverflow,
  FileCrcError,
  None,
  Succeed,
};

class BaseFileUtil : public TSingleton<BaseFileUtil> {
 public:
  // --- Digests: MD5 as 32 lower-case hexadecimal digits, CRC-32 as 8, its lowest byte first ---
  static std::string StringCRC32(std::string_view str) { return BytesCRC32(str); }
  static std::string BytesCRC32(std::string_view buffer);
  static std::string StreamCRC32(std::istream& stream);
  static std::string FileCRC32(const std::string& filePath);        // throws IoError
  static std::string FileCRC32Safely(const std::string& filePath);  // empty: unreadable
  static std::string FileMd5(const std::string& filePath);          // throws IoError
  static std::string FileCRC32SafelyMd5(const std::string& filePath);
  static std::string StreamMd5(std::istream& stream);
  static std::int64_t GetFileSize(const std::string& filePath);  // throws IoError

  // Verifies a file by its CRC-32; with isCFR32 false, the file only has to exist.
  static EFileVerifyResult FileVerify(const std::string& filePath, const std::string& fileCRC, bool isCFR32);

  // --- Copies by web request, which can also read files inside the app's package ---
  // `callback` gets the finished request, even after a failure; the result has to be read during the call.
  using Progress = std::function<void(float fraction)>;
  using Copied = std::function<void(const WebRequest* request)>;
  // Copies directly into the file. If the same source is being copied already, it only calls `callback` with none.
  void CopyAsyn(const std::string& inPath, const std::string& savePath, Progress progress, Copied callback);
  // Writes the file in one step, after all bytes have arrived. A failed copy leaves the old file unchanged.
  void CopyAsynNewFile(const std::string& inPath, const std::string& savePath, Copied callback);
  void Dispose(const std::string& url);  // stops the copy of this source
  // Like these, but block until the copy is finished.
  static void Copy(const std::string& inPath, const std::string& outPath, const Progress& progress,
                   const Copied& callback);
  static void CopyNewFile(const std::string& inPath, const std::string& outPath, const Progress& progress,
                          const Copied& callback);

 private:
  friend TSingleton;
  BaseFileUtil() = default;
  void Begin(const std::string& source, WebOptions options, Progress progress, Copied callback);
  SlotMap<std::string, WebRequestRef> downReqMap;  // copies in progress, by source
};
