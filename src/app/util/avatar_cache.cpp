// Pictures of players from the web. Each picture is downloaded once, and saved as a file.

#include <ctime>
#include <filesystem>

#include "app/util/util_system.h"
#include "base/numbers.h"
#include "engine/draw/bitmap.h"
#include "engine/folders.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/ui.h"
#include "engine/web.h"
#include "startup/login_pictures.h"
#include "startup/sdk/sdk_parts.h"

namespace fs = std::filesystem;

namespace {

constexpr double kTimeOut = 10;
// Limits for the size of a picture, because another player has chosen the file.
constexpr std::size_t kMaxBytes = 4u << 20;
constexpr std::uint64_t kMaxPixels = 2048 * 2048;

// True for pictures on the game's own server, which stay on the device. Other pictures are deleted when a new month
// begins.
bool IsPermanent(std::string_view address) { return address.find("app/vmora/server/head") != address.npos; }

std::string MonthFolder() {
  const std::time_t now = sdkParts.serverTime();
  std::tm local{};
  localtime_r(&now, &local);
  char name[16];
  std::strftime(name, sizeof name, "%Y_%m", &local);
  return name;
}

AssetRef<Sprite> ReadHead(const std::string& path, const std::string& bytes) {
  const auto texture = PixelsOf(bytes) <= kMaxPixels ? ReadAsset<Texture>(path, bytes) : nullptr;
  if (texture) return SpriteOf(*texture);
  LogWarning("Invalid image data at: " + path);
  return {};
}

// The picture that an image has requested last. Earlier pictures that arrive late are ignored.
struct AskedPicture : Component {
  std::string url;
};

}  // namespace

std::string UtilSystem::GetLocalFilePath(const std::string& picUrl, bool isPermanent) {
  const std::string folder = Folders::Persistent() + "/Avatars/" + (isPermanent ? "Permanent" : MonthFolder());
  std::error_code ignored;
  fs::create_directories(folder, ignored);
  return folder + "/" + std::to_string(LoginPictures::HashOf(picUrl)) + ".png";
}

void UtilSystem::ShowRemoteImg(const std::string& picUrl, Image* image, Shown callback) {
  LoadOrDownloadNetworkAvatarAsync(picUrl, image, std::move(callback), IsPermanent(picUrl)).Detach();
}

void UtilSystem::Expect(Image* image, const std::string& picUrl) {
  if (image) image->node->GetOrAdd<AskedPicture>()->url = picUrl;
}

Task<> UtilSystem::LoadOrDownloadNetworkAvatarAsync(std::string picUrl, Ref<Image> image, Shown callback,
                                                    bool permanent) {
  AssetRef<Sprite> sprite;
  Expect(image.Get(), picUrl);
  if (picUrl.empty()) {
    LogWarning("Empty avatar URL provided");
  } else {
    const std::string path = GetLocalFilePath(picUrl, permanent);
    if (const auto kept = ReadFile(path)) sprite = ReadHead(path, *kept);
    if (!sprite) sprite = co_await DownloadAndSaveSpriteAsync(picUrl, path);
    if (image && image->node->GetOrAdd<AskedPicture>()->url != picUrl) co_return;
    if (image) image->SetSprite(sprite);
  }
  if (callback) callback(sprite);
}

Task<AssetRef<Sprite>> UtilSystem::DownloadAndSaveSpriteAsync(std::string url, std::string localPath) {
  auto picture = std::make_shared<std::string>();
  WebOptions options;
  options.timeOut = kTimeOut;
  options.sink = [picture](std::string_view block) {
    if (picture->size() + block.size() > kMaxBytes) return false;
    picture->append(block);
    return true;
  };
  const WebRequestRef request = Web::Send(url, std::move(options));
  co_await *request;
  std::error_code ignored;
  // If there is a saved copy, it is damaged: a good one would have been used instead of this download.
  fs::remove(localPath, ignored);
  if (request->Failed()) {
    LogWarning("Download failed: " + url.substr(0, url.find('?')) + " | Error: " + request->Error());
    co_return nullptr;
  }
  // Saves only pictures that can be decoded, because a damaged one could crash the game at each start.
  const AssetRef<Sprite> sprite = ReadHead(localPath, *picture);
  if (sprite && !ReplaceFile(localPath, *picture)) LogError("File write error: " + localPath);
  co_return sprite;
}

void UtilSystem::CleanupOldAvatars() {
  const std::string thisMonth = MonthFolder();
  std::error_code ignored;
  std::vector<fs::path> old;
  for (const auto& folder : fs::directory_iterator(Folders::Persistent() + "/Avatars", ignored))
    if (folder.is_directory() && folder.path().filename() != "Permanent" && folder.path().filename() < thisMonth)
      old.push_back(folder.path());
  for (const fs::path& folder : old) fs::remove_all(folder, ignored);
}
