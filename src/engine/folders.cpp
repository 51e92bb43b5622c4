#include "engine/folders.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/log.h"

namespace fs = std::filesystem;

namespace {

struct Places {
  std::string data, persistent, content, shipped, temporary;

  ~Places() {
    std::error_code ignored;
    if (!temporary.empty()) fs::remove_all(temporary, ignored);
  }
  void SetData(const std::string& folder) {
    data = fs::absolute(folder).lexically_normal().string();
    if (data.size() > 1 && data.back() == '/') data.pop_back();
    persistent = data + "/files";
    fs::create_directories(persistent);
  }
  void SetContent(const std::string& folder) {
    content = fs::absolute(folder).lexically_normal().string();
    if (content.size() > 1 && content.back() == '/') content.pop_back();
    shipped = content + "/shipped";
  }
};

Places& All() {
  static Places places;
  return places;
}

Places& WithData() {
  Places& places = All();
  if (places.data.empty()) {
    std::string name = (fs::temp_directory_path() / "game-XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("no temporary folder can be made in " + name);
    places.temporary = name;
    places.SetData(name);
  }
  return places;
}

// Searches the program's folder, and then each parent folder, for the folder "content".
Places& WithContent() {
  Places& places = All();
  if (places.content.empty()) {
    std::error_code ignored;
    fs::path folder = fs::read_symlink("/proc/self/exe", ignored).parent_path();
    while (folder.has_relative_path() && !fs::is_directory(folder / "content", ignored)) folder = folder.parent_path();
    places.SetContent((folder / "content").string());
  }
  return places;
}

}  // namespace

bool Folders::ClaimData() {
  const int file = open((Data() + "/in_use").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644);
  // The lock lasts until the program ends. The system releases the lock even after a crash.
  return file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0;
}
const std::string& Folders::Data() { return WithData().data; }
const std::string& Folders::Persistent() { return WithData().persistent; }
const std::string& Folders::Content() { return WithContent().content; }
const std::string& Folders::Shipped() { return WithContent().shipped; }
std::string Folders::Resources() { return WithContent().content + "/resources"; }
void Folders::SetData(const std::string& folder) { All().SetData(folder); }
void Folders::SetContent(const std::string& folder) { All().SetContent(folder); }

std::optional<std::string> ReadFile(const std::string& path) {
  std::error_code failed;
  if (!fs::is_regular_file(path, failed)) return {};
  const auto size = fs::file_size(path, failed);
  if (failed) return {};
  std::string bytes(size, '\0');
  std::ifstream in(path, std::ios::binary);
  in.read(bytes.data(), std::streamsize(size));
  if (!in) return {};
  return bytes;
}

bool ReplaceFile(const std::string& path, std::string_view bytes) {
  const std::string next = path + ".new";
  int file = open(next.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (file < 0) return false;
  bool whole = true;
  while (whole && !bytes.empty()) {
    ssize_t written = write(file, bytes.data(), bytes.size());
    if (written > 0)
      bytes.remove_prefix(std::size_t(written));
    else
      whole = written < 0 && errno == EINTR;
  }
  // Writes the data to the disk before the file is renamed. Otherwise a power cut could leave an empty file with the
  // new name.
  whole = whole && fdatasync(file) == 0;
  whole = close(file) == 0 && whole;
  if (whole && rename(next.c_str(), path.c_str()) == 0) return true;
  unlink(next.c_str());
  return false;
}
