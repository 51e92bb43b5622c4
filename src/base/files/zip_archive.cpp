#include "base/files/zip_archive.h"

#include <sys/stat.h>
#include <zip.h>

#include <algorithm>
#include <fstream>

#include "base/texts.h"

namespace {

ZipHandle Open(const std::string& path, int flags) {
  int reason = 0;
  if (zip* archive = zip_open(path.c_str(), flags, &reason)) return ZipHandle(archive);
  zip_error_t error;
  zip_error_init_with_code(&error, reason);
  const std::string message = std::string(zip_error_strerror(&error)) + " : \"" + path + "\"";
  zip_error_fini(&error);
  if (reason == ZIP_ER_NOENT) throw FileNotFound(message);
  throw IoError(message);
}

}  // namespace

void ZipDiscard::operator()(zip* archive) const { zip_discard(archive); }

ZipReader::ZipReader(const std::string& path, const std::string& password, std::int64_t atMost)
    : archive_(Open(path, ZIP_RDONLY)), left_(atMost) {
  if (!password.empty()) zip_set_default_password(archive_.get(), password.c_str());
  const std::int64_t count = zip_get_num_entries(archive_.get(), 0);
  for (std::int64_t i = 0; i < count; ++i) {
    zip_stat_t about;
    if (zip_stat_index(archive_.get(), std::uint64_t(i), 0, &about) != 0) throw IoError(zip_strerror(archive_.get()));
    ZipEntry entry{.index = about.index, .name = ReplaceAll(about.name, "\\", "/"), .size = std::int64_t(about.size)};
    if (!Files::StaysInside(entry.name) || entry.size < 0)
      throw IoError("The archive holds an unsafe entry: " + entry.name);
    const std::size_t slash = entry.name.rfind('/');
    if (slash != std::string::npos) entry.folder = entry.name.substr(0, slash);
    entry.file = entry.name.substr(slash + 1);
    entries_.push_back(std::move(entry));
  }
}

int ZipReader::FileCount() const {
  return int(std::ranges::count_if(entries_, [](const ZipEntry& entry) { return !entry.file.empty(); }));
}

std::int64_t ZipReader::Extract(const ZipEntry& entry, const std::string& target, std::int64_t atMost) {
  const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> from(zip_fopen_index(archive_.get(), entry.index, 0),
                                                               zip_fclose);
  if (!from) throw IoError(zip_strerror(archive_.get()));
  std::ofstream to(target, std::ios::binary | std::ios::trunc);
  char block[1 << 16];
  std::int64_t written = 0, count = 0;
  while (to && written <= std::min(atMost, left_) && (count = zip_fread(from.get(), block, sizeof block)) > 0) {
    to.write(block, count);
    written += count;
  }
  to.close();
  if (count < 0) throw IoError(zip_file_strerror(from.get()));
  if (to && written <= left_) {
    left_ -= written;
    return written;
  }
  std::remove(target.c_str());  // deletes the incomplete file
  throw IoError(to ? "The archive unpacks to more than it may" : "Could not write \"" + target + "\"");
}

ZipWriter::ZipWriter(std::string path, int level, std::string password)
    : path_(std::move(path)),
      password_(std::move(password)),
      level_(level),
      archive_(Open(path_, ZIP_CREATE | ZIP_TRUNCATE)) {}

void ZipWriter::Fail() const { throw IoError(std::string(zip_strerror(archive_.get())) + " : \"" + path_ + "\""); }

void ZipWriter::Add(const std::string& name, zip_source* source, std::time_t time) {
  if (!source) Fail();
  const std::int64_t added = zip_file_add(archive_.get(), name.c_str(), source, ZIP_FL_ENC_UTF_8 | ZIP_FL_OVERWRITE);
  if (added < 0) {
    zip_source_free(source);
    Fail();
  }
  const auto index = std::uint64_t(added);
  const int method = level_ == 0 ? ZIP_CM_STORE : ZIP_CM_DEFLATE;
  if (zip_set_file_compression(archive_.get(), index, method, std::uint32_t(std::clamp(level_, 0, 9))) != 0) Fail();
  if (time && zip_file_set_mtime(archive_.get(), index, time, 0) != 0) Fail();
  if (!password_.empty() && zip_file_set_encryption(archive_.get(), index, ZIP_EM_AES_256, password_.c_str()) != 0)
    Fail();
}

void ZipWriter::AddFile(const std::string& name, const std::string& source, Dated dated) {
  struct stat about;
  if (stat(source.c_str(), &about) != 0) throw FileNotFound("There is no file \"" + source + "\"");
  Add(name, zip_source_file(archive_.get(), source.c_str(), 0, -1), dated == Dated::AsTheFile ? about.st_mtime : 0);
}

void ZipWriter::AddBytes(const std::string& name, std::string bytes) {
  bytes_.push_back(std::move(bytes));
  Add(name, zip_source_buffer(archive_.get(), bytes_.back().data(), bytes_.back().size(), 0), 0);
}

void ZipWriter::Close() {
  if (zip_get_num_entries(archive_.get(), 0) == 0) {
    // Libzip doesn't write an archive that has no entries. These bytes are an empty archive.
    Files::Write(path_, std::string("PK\5\6", 4) + std::string(18, '\0'));
    archive_.reset();
    return;
  }
  if (zip_close(archive_.get()) != 0) Fail();
  (void)archive_.release();
}
