#pragma once
// The first component that runs, in the first scene: reads the shipped configurations, clears downloads that are older
// than the app, loads the first bundles and opens their screens. Its static values stay for the whole process.

#include <optional>
#include <string>
#include <vector>

#include "base/slot_map.h"
#include "engine/bundle.h"
#include "engine/node.h"

class GameLauncher : public Component {
 public:
  AssetRef<TextAsset> proCfg;  // the product configuration
  AssetRef<TextAsset> gameCfg;
  std::string gameCfgName;  // file of the game configuration, if gameCfg is none
  Ref<Node> nCanvas;        // the screens' parent

  // --- Values from the configurations ---
  static inline std::string gameName, gameId, bundleName;  // the bundles' folder is gameName/gameId/bundleName
  static inline bool targetName = false;                   // true: the folder's path ends with the platform's name, too
  static inline std::string GameVersion;                   // the shipped version; empty: not read yet
  static inline bool isTypeDelete = false;                 // an update only clears the types of firstTypeList
  static inline std::int32_t removeTagGameVersion = 0;     // an update clears all downloads older than this
  static inline std::vector<std::string> firstTypeList = {"0", "10001"};
  static inline std::vector<std::string> beforeHotResoureList;  // bundles that are loaded first
  static inline SlotMap<std::string, std::string> gameHotCFG;   // bundle name to screen name
  static const std::vector<std::string>& GetLocalFirstTypeList() { return firstTypeList; }

  // Starts with `text` as the game configuration.
  static void initWithCfgText(const std::string& text);
  static const std::string& GetInitJsonCfg() { return gameCfgInitJsonStr; }

  // --- The bundles' folders, which end in "/", and paths ---
  static std::string GetAssetBundlePathDir();            // downloaded
  static std::string GetAssetBundleSteamAssetPathDir();  // shipped
  // The path of the downloaded bundle, or else of the shipped one. The first result for a name stays for the whole
  // process.
  static std::string GetAssetBundlePath(const std::string& name);
  static std::string GetPlatformName();  // name of the platform's folder; empty: the platform has none
  static BundleRef GetAbAssetBundle(const std::string& name);  // only of beforeHotResoureList; none: not loaded

  // --- Clearing after an update. Only deletes files in the list of downloads. Throws IoError. ---
  static void deletAllFile();
  static void deleteTypeFile();  // only the types in firstTypeList, and "0"

  void initStart();
  void init();

  void OnWake() override { instance = this; }
  void OnStart() override { initStart(); }

 private:
  Task<> Start();
  Task<> Launch();
  Task<> getGameCfgFile();
  Task<> DownLoadDlls();
  Task<> CoLoadBundle(std::string name, std::string path);
  void StartGame();

  static inline Ref<GameLauncher> instance;
  static inline bool isInit = false;
  static inline std::string gameCfgInitJsonStr;
  static inline std::optional<std::string> versionedGameId_;  // from the game configuration; none: not read yet
  std::size_t bundleCount = 0;                                // bundles that are still loading
};
