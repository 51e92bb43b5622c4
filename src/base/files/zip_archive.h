#pragma once
// One zip archive, opened for reading or for writing. Failures throw IoError.

#include <cstdint>
#include <ctime>
#include <list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/files/file_io.h"

struct zip;
struct ZipDiscard {
  void operator()(zip* archive) const;
};
using ZipHandle = std::unique_ptr<zip, ZipDiscard>;

struct ZipEntry {
  std::uint64_t index = 0;
  std::string name;       // path inside the archive, with "/" between its parts
  std::string folder;     // the part of the name before its last "/"
  std::string file;       // the part after the last "/"; empty for a folder
  std::int64_t size = 0;  // unpacked size, according to the archive
};

class ZipReader {
 public:
  // Default limit for the total size of an archive's unpacked files, in bytes.
  static constexpr std::int64_t kMaxUnpackedSize = 1 << 30;

  // Throws if the archive has a file that would be unpacked outside of the target folder. `atMost`: limit for the size
  // of all unpacked files together, in bytes.
  explicit ZipReader(const std::string& path, const std::string& password = {}, std::int64_t atMost = kMaxUnpackedSize);

  const std::vector<ZipEntry>& Entries() const { return entries_; }
  int FileCount() const;  // number of entries that aren't folders

  static constexpr std::int64_t kNoLimit = INT64_MAX;
  // Unpacks the entry to `target`, and returns the number of written bytes. If the entry is larger than `atMost` bytes,
  // writes only its beginning.
  std::int64_t Extract(const ZipEntry& entry, const std::string& target, std::int64_t atMost = kNoLimit);

 private:
  ZipHandle archive_;
  std::vector<ZipEntry> entries_;
  std::int64_t left_;  // number of bytes that may still be unpacked
};

class ZipWriter {
 public:
  static constexpr int kUsualLevel = -1;
  // `level`: compression from 0 (none) to 9 (smallest file)
  ZipWriter(std::string path, int level, std::string password = {});

  enum class Dated { Now, AsTheFile };
  void AddFile(const std::string& name, const std::string& source, Dated dated = Dated::Now);
  void AddBytes(const std::string& name, std::string bytes);
  // Writes the archive. Without this call, nothing is written.
  void Close();

 private:
  void Add(const std::string& name, struct zip_source* source, std::time_t time);
  [[noreturn]] void Fail() const;

  std::string path_, password_;
  int level_;
  ZipHandle archive_;
  std::list<std::string> bytes_;  // content passed to AddBytes; must stay in memory until the archive is written
};
