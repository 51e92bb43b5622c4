#pragma once
// Files of the resource folders: copied, also out of the app itself, digested and verified.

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
  static std::string FileCRC32Safely(const std::string& filePath);  // empty when it cannot be read
  static std::string FileMd5(const std::string& filePath);          // throws IoError
  static std::string FileCRC32SafelyMd5(const std::string& filePath);
  static std::string StreamMd5(std::istream& stream);
  static std::int64_t GetFileSize(const std::string& filePath);  // throws IoError

  // Without isCFR32, it is enough that the file is there.
  static EFileVerifyResult FileVerify(const std::string& filePath, const std::string& fileCRC, bool isCFR32);

  // --- Copies through a web request, as files inside of the app need it ---
  // `callback` gets the request when it is done, whatever came of it: read the result in there.
  using Progress = std::function<void(float fraction)>;
  using Copied = std::function<void(const WebRequest* request)>;
  // Straight into the file. While a copy of the same source runs, another call only calls back, without a request.
  void CopyAsyn(const std::string& inPath, const std::string& savePath, Progress progress, Copied callback);
  // The file is written once all is there, and then in one step; a failed copy leaves what was there.
  void CopyAsynNewFile(const std::string& inPath, const std::string& savePath, Copied callback);
  void Dispose(const std::string& url);  // ends the copy of that source
  // The same, while everything else waits.
  static void Copy(const std::string& inPath, const std::string& outPath, const Progress& progress,
                   const Copied& callback);
  static void CopyNewFile(const std::string& inPath, const std::string& outPath, const Progress& progress,
                          const Copied& callback);

 private:
  friend TSingleton;
  BaseFileUtil() = default;
  void Begin(const std::string& source, WebOptions options, Progress progress, Copied callback);
  SlotMap<std::string, WebRequestRef> downReqMap;  // the copies under way, by their source
};
