#include "resources/lua_ab_gx.h"

#include "base/debuger.h"
#include "base/files/file_util.h"
#include "base/util.h"
#include "base/web_assists.h"
#include "engine/preferences.h"
#include "engine/time.h"
#include "resources/ab_fsm.h"
#include "resources/ab_platform.h"
#include "resources/ab_util.h"
#include "startup/base_config_manager.h"
#include "startup/base_vexo_game_plat.h"
#include "startup/game_launcher.h"

namespace {

using State = ABFSM::ABUpdateState;

constexpr const char* kServerCache = "serverCacheFiles.txt";
constexpr const char* kLocalServerList = "localServerCacheFiles.txt";

std::string GameVersion() {
  return GameLauncher::GameVersion.empty() ? BaseVexoGamePlat::GetInstance().GameVersion : GameLauncher::GameVersion;
}

using Log = void (*)(const TextValue& why);
// Reads a list of files. Logs `whyEmpty` if the text is empty.
FileItems ReadList(const std::string& text, const std::string& whyEmpty, Log log) {
  if (text.empty()) log(whyEmpty);
  return ABExtractResource::ParseXZFilesToData(text);
}

FileItems ReadNow(const std::string& path, const std::string& whyEmpty, Log log) {
  return ReadList(FileUtil::GetUTF8String(WWWAssist::LoadReadFile(path).value_or("")), whyEmpty + path, log);
}

Task<FileItems> ReadShipped(std::string path) {
  const auto file = co_await WWWAssist::LoadFile(path);
  co_return ReadList(file->Text(), "本地目录不存在 " + path, Debuger::LogWarning);
}

}  // namespace

// --- Reading the lists ---

Task<> LuaABGx::Initialize() {
  ABFSM& states = ABFSM::Instance();
  states.SetStatue(State::check);
  // A missing list of downloads is no error, since there is none at the game's first start.
  mPersistentVersion = ReadNow(ABUtil::GetPersistentDir() + "files.txt", "缓存目录不存在 ", Debuger::Log);
  mStreamingVersion = co_await ReadShipped(ABUtil::GetStreamingRealDir() + "files.txt");
  co_await ReadServerList();
  states.SetStatue(State::load);
  states.SetStatue(State::finish, {"1"});
  co_await FrameEnd();
}

// Reads the server's list of files as it was last saved. If the app is newer, reads the list that was shipped with the
// app.
Task<> LuaABGx::ReadServerList() {
  const std::string version = Preferences::GetText("gamesdk_gxGameInfoLastVersion");
  const std::string url = Preferences::GetText("gamesdk_gxGameInfoUrl");
  const std::string savedList = ABUtil::GetPersistentDir() + kServerCache;
  const std::int32_t gameId = BaseVexoGamePlat::GetInstance().GameId;
  const bool isCurrent = !version.empty() && !url.empty() && FileUtil::FileIsExit(savedList) &&
                         SDK::Util::StringToInt(version) >= SDK::Util::StringToInt(GameVersion());
  if (isCurrent) {
    ABPlatform::Instance().Initialize(gameId, version, url);
    mServerVersion = ReadNow(savedList, "缓存chche目录不存在 ", Debuger::LogError);
    co_return;
  }
  ABPlatform::Instance().Initialize(
      gameId, GameVersion(),
      BaseConfigManager::Instance().XzPath + "/" + std::to_string(gameId) + "/" + GameVersion() + "/");
  std::string path = ABUtil::GetPersistentDir() + kLocalServerList;
  if (!FileUtil::FileIsExit(path)) {
    LogInfo("可写目录本地配置路径不存在：   " + path + "    使用本地路径");
    path = ABUtil::GetStreamingRealDir() + kLocalServerList;
  }
  mServerVersion = co_await ReadShipped(path);
}

// --- What is on the device ---

FileItems LuaABGx::GetTypeTDictionary(const FileItems& list, const std::string& type) {
  FileItems items;
  for (const auto& [name, item] : list)
    if (item.Type == type) items.Add(name, item);
  return items;
}

// Returns why a file has to be downloaded, or an empty text if the right file is on the device.
std::string LuaABGx::WhyMissing(const FileItem& offered) const {
  const std::pair<const FileItems&, const char*> lists[] = {
      {mPersistentVersion, "缓存资源presentTypeDictionary md5 不匹配"},
      {mStreamingVersion, "缓存资源steamTypeDictionary md5 不匹配"}};
  for (const auto& [list, isOther] : lists)
    if (const FileItem* item = list.Find(offered.Name); item && item->Type == offered.Type)
      return item->MD5 == offered.MD5 ? "" : isOther + offered.Name;
  return "本地资源和缓存资源都不存在";
}

bool LuaABGx::isXzToType(const std::string& type) const {
  if (!mServerVersion) {
    LogInfo("远程配置不存在");
    return false;
  }
  bool isOffered = false;
  for (const auto& [name, item] : *mServerVersion) {
    if (item.Type != type) continue;
    isOffered = true;
    if (const std::string why = WhyMissing(item); !why.empty()) {
      LogInfo(why);
      return true;
    }
  }
  if (!isOffered) LogInfo("远程资源不存在");
  return false;
}

bool LuaABGx::isExitToType(const std::string& type) const {
  const auto isOfType = [&](const auto& entry) { return entry.second.Type == type; };
  return std::ranges::any_of(mPersistentVersion, isOfType) || std::ranges::any_of(mStreamingVersion, isOfType);
}

const FileItem* LuaABGx::ServerItem(const std::string& name) const {
  const FileItem* item = mServerVersion ? mServerVersion->Find(name) : nullptr;
  if (!item) LogError("mServerVersion is not exist");
  return item;
}

bool LuaABGx::IsXzToName(const std::string& name) const {
  const FileItem* offered = ServerItem(name);
  if (!offered) return false;
  const FileItem* here = mPersistentVersion.Find(name);
  if (!here) here = mStreamingVersion.Find(name);
  return !here || here->MD5 != offered->MD5;
}

bool LuaABGx::isExitToName(const std::string& name) const {
  return mStreamingVersion.Contains(name) || mPersistentVersion.Contains(name);
}

std::int32_t LuaABGx::ReplaceCheckCallBack(const std::string& type) const {
  if (startedModules_.contains(type)) return 2;
  return isXzToType(type) ? 1 : 0;
}

std::int64_t LuaABGx::GetNameXzSize(const std::string& name) const {
  const FileItem* item = ServerItem(name);
  return item ? item->Size : -1;
}
