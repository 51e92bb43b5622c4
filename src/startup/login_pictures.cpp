#include "startup/login_pictures.h"

#include <ctime>

#include "base/files/file_util.h"
#include "base/hashes.h"
#include "base/res_path.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/web.h"
#include "startup/sdk/sdk_parts.h"

namespace LoginPictures {
namespace {

constexpr std::string_view kPermanent = "Permanent";

std::string Folder() { return AssetDataDefine::PersistentDataPath() + "/ExImg"; }

std::string Month() {
  const std::time_t now = sdkParts.serverTime();
  std::tm local{};
  localtime_r(&now, &local);
  char text[16];
  std::strftime(text, sizeof text, "%Y_%m", &local);
  return text;
}

}  // namespace

std::int32_t HashOf(std::string_view address) { return std::int32_t(CRC32Algorithm::Compute(address)); }

std::string GetLocalFilePath(std::string_view picUrl, Kept kept) {
  const std::string folder = Folder() + "/" + (kept == Kept::ForGood ? std::string(kPermanent) : Month());
  Files::MakeFolder(folder);
  return folder + "/" + std::to_string(HashOf(picUrl)) + ".png";
}

void CleanupOldExImg() {
  if (!FileUtil::DirectoryIsExit(Folder())) return;
  const std::string month = Month();
  for (const Files::Entry& entry : Files::List(Folder()))
    if (const std::string name = Files::NameOf(entry.path); entry.folder && name != kPermanent && name < month)
      FileUtil::DeleteDire(entry.path, FileUtil::Contents::Delete);
}

Task<AssetRef<Sprite>> LoadSpriteFromFileAsync(std::string filePath) {
  if (!FileUtil::FileIsExit(filePath)) co_return nullptr;
  co_return ReadAsset<Sprite>(filePath, co_await FileUtil::Read(filePath));
}

Task<AssetRef<Sprite>> DownloadSpriteAsync(std::string url) {
  const WebRequestRef request = Web::Get(url);
  co_await *request;
  if (!request->Failed()) co_return ReadAsset<Sprite>(url, request->Body());
  LogInfo("error url:" + url);
  LogError("Error downloading image: " + request->Error());
  co_return nullptr;
}

}  // namespace LoginPictures
