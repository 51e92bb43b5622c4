#include "startup/game_launcher.h"

#include <nlohmann/json.hpp>

#include "base/files/file_util.h"
#include "base/res_path.h"
#include "base/secrets.h"
#include "base/util.h"
#include "engine/device.h"
#include "engine/log.h"
#include "engine/time.h"
#include "engine/web.h"
#include "startup/start_progress.h"
#include "startup/version_gate.h"

using Json = nlohmann::ordered_json;
using SDK::Util;

namespace {

SlotMap<std::string, std::string> platDataPath;  // results of GetAssetBundlePath, by the bundle's name
SlotMap<std::string, BundleRef> s_abArray;

// Returns the path of the bundles' folder, such as "/a/b", relative to the folder for saved or shipped files.
std::string SubPath() {
  std::string path;
  for (const std::string& folder : {GameLauncher::gameName, GameLauncher::gameId, GameLauncher::bundleName,
                                    GameLauncher::targetName ? GameLauncher::GetPlatformName() : ""})
    if (!folder.empty()) path += "/" + folder;
  return path;
}

std::vector<std::string> TextsOf(const Json& from, const char* key) {
  std::vector<std::string> texts;
  if (from.contains(key))
    for (const Json& text : from.at(key)) texts.push_back(Util::JsonText(text));
  return texts;
}

void ReadProCfg(const std::string& text) {
  LogInfo("proCfg:" + MaskSecrets(text));
  const Json json = Json::parse(text);
  using Cfg = GameLauncher;
  Cfg::gameName = Util::JsonData(json, "gameName", Cfg::gameName);
  Cfg::gameId = Util::JsonData(json, "gameId", Cfg::gameId);
  Cfg::bundleName = Util::JsonData(json, "bundleName", Cfg::bundleName);
  Cfg::targetName = Util::JsonData(json, "targetName", Cfg::targetName);
  Cfg::isTypeDelete = Util::JsonData(json, "isTypeDelete", Cfg::isTypeDelete);
  Cfg::removeTagGameVersion = Util::JsonData(json, "removeTagGameVersion", Cfg::removeTagGameVersion);
  if (json.contains("firstTypeArray")) Cfg::firstTypeList = TextsOf(json, "firstTypeArray");
  LogInfo("proCfg:  gameName:" + Cfg::gameName + " gameId:" + Cfg::gameId + " bundleName:" + Cfg::bundleName +
          " targetName:" + TextOf(Cfg::targetName));

  Cfg::gameHotCFG.Clear();
  if (json.contains("GameHotabs"))
    for (const Json& screen : json.at("GameHotabs"))
      Cfg::gameHotCFG.Set(screen.at("abName").get<std::string>(), screen.at("prefabName").get<std::string>());
  Cfg::beforeHotResoureList = TextsOf(json, "BeforeHotGameList");
  for (const std::string& name : Cfg::beforeHotResoureList) LogInfo("对应首次加载的资源" + name);
}

}  // namespace

std::string GameLauncher::GetPlatformName() {
  static constexpr std::pair<Platform, const char*> kFolders[] = {
      {Platform::Mac, "OSX"},         {Platform::Windows, "Windows"}, {Platform::IPhone, "iOS"},
      {Platform::Android, "Android"}, {Platform::Linux, "Linux"},     {Platform::Web, "WebGL"}};
  const auto found = std::ranges::find(kFolders, Device().platform, &std::pair<Platform, const char*>::first);
  return found == std::end(kFolders) ? "" : found->second;
}

std::string GameLauncher::GetAssetBundlePathDir() { return AssetDataDefine::PersistentDataPath() + SubPath() + "/"; }
std::string GameLauncher::GetAssetBundleSteamAssetPathDir() {
  return AssetDataDefine::WwwStreamAssetsPath() + SubPath() + "/";
}

std::string GameLauncher::GetAssetBundlePath(const std::string& name) {
  if (const std::string* known = platDataPath.Find(name)) return *known;
  std::string path = GetAssetBundlePathDir() + name;
  if (!FileUtil::FileIsExit(path)) {
    LogInfo("可写目录路径不存在：   " + path + "    使用本地路径");
    path = GetAssetBundleSteamAssetPathDir() + name;
  }
  platDataPath.Set(name, path);
  return path;
}

BundleRef GameLauncher::GetAbAssetBundle(const std::string& name) { return s_abArray.Get(name); }

void GameLauncher::initWithCfgText(const std::string& text) {
  gameCfgInitJsonStr = text;
  if (instance) instance->initStart();
}

void GameLauncher::initStart() {
  if (!isInit) StartRoutine(Start());
}

Task<> GameLauncher::Start() {
  try {
    co_await Launch();
  } catch (const std::exception& failure) {
    LogError(std::string("GameLauncher: ") + failure.what());
    StartProgress::Fail("The game's files are damaged. Please install it again.");
  }
}

Task<> GameLauncher::Launch() {
  StartProgress::Tell("Loading ...");
  if (gameCfg || !gameCfgInitJsonStr.empty()) {
    isInit = true;
  } else {
    LogInfo("未挂载gameCfg");
    if (gameCfgName.empty()) throw std::runtime_error("gameCfgName 路径未设置");
    co_await getGameCfgFile();
  }
  const std::string text = gameCfg && gameCfgInitJsonStr.empty() ? gameCfg->text : gameCfgInitJsonStr;
  if (!text.empty()) {
    const Json json = Json::parse(text);
    GameVersion = Util::JsonData(json, "gameVersion", "");
    versionedGameId_ = Util::JsonData(json, "gameId", "");
  }
  init();
  co_await DownLoadDlls();
  StartGame();
}

// Reads the game configuration from its file. If the file is missing, the game starts without a check for old
// downloads.
Task<> GameLauncher::getGameCfgFile() {
  const WebRequestRef request = Web::Get(GetAssetBundlePath(Files::NameOf(gameCfgName)));
  co_await *request;
  if (request->Failed())
    LogError("gameCfgName 读取失败");
  else
    gameCfgInitJsonStr = FileUtil::GetUTF8String(request->Body());
}

void GameLauncher::init() {
  ReadProCfg(proCfg ? proCfg->text : "{}");
  if (versionedGameId_) CheckVersion(*versionedGameId_, GameVersion);
}

Task<> GameLauncher::DownLoadDlls() {
  bundleCount = beforeHotResoureList.size();
  for (const std::string& name : std::vector(beforeHotResoureList)) {
    LogInfo("start xz ab:" + name);
    StartRoutine(CoLoadBundle(name, GetAssetBundlePath(name)));
  }
  co_await Until([this] { return bundleCount == 0; });
}

Task<> GameLauncher::CoLoadBundle(std::string name, std::string path) {
  if (const BundleRef bundle = co_await LoadBundleAsync(path)) {
    LogInfo("dll:" + name + "  size:" + bundle->name);
    s_abArray.Set(name, bundle);
  } else {
    LogError("Read " + path + " failed");
  }
  --bundleCount;
}

void GameLauncher::StartGame() {
  for (const auto& [name, screen] : gameHotCFG) {
    const BundleRef bundle = GetAbAssetBundle(name);
    const auto layout = bundle ? bundle->Load<Template>(screen) : nullptr;
    if (layout)
      layout->Instantiate(nCanvas.Get());
    else
      StartProgress::Fail("A part of the game is missing. Please install it again.");
  }
}
