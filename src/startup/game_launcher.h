#pragma once
// The first component that runs. It reads the shipped configurations, loads the first bundles and opens their screens.

#include <optional>
#include <string>
#include <vector>

#include "base/slot_map.h"
#include "engine/bundle.h"
#include "engine/node.h"

class GameLauncher : public Component {
 public:
  AssetRef<TextAsset> proCfg;  // the product configuration, which is read first
  AssetRef<TextAsset> gameCfg;
  std::string gameCfgName;  // file with the game configuration; used if gameCfg is null
  Ref<Node> nCanvas;        // the parent node of the screens

  // --- Values from the configurations ---
  // parts of the path of the bundles' folder: gameName/gameId/bundleName.
  static inline std::string gameName, gameId, bundleName;
  static inline bool targetName = false;  // true: the path of the bundles' folder also ends with the platform's name
  static inline std::string GameVersion;  // the game's shipped version; empty before the configuration is read
  // True if an update clears only the files of the types in firstTypeList.
  static inline bool isTypeDelete = false;
  // After an update, all downloads are cleared if they were made for a version lower than this.
  static inline std::int32_t removeTagGameVersion = 0;
  static inline std::vector<std::string> firstTypeList = {"0", "10001"};
  static inline std::vector<std::string> beforeHotResoureList;  // names of the bundles that the launcher loads
  // The screen to open for each bundle, by the bundle's name.
  static inline SlotMap<std::string, std::string> gameHotCFG;
  static const std::vector<std::string>& GetLocalFirstTypeList() { return firstTypeList; }

  // Starts with `text` as the game configuration, instead of a shipped one.
  static void initWithCfgText(const std::string& text);
  static const std::string& GetInitJsonCfg() { return gameCfgInitJsonStr; }

  // --- Folders of bundles, and paths. The path of a folder ends in "/". ---
  static std::string GetAssetBundlePathDir();            // folder of downloaded bundles
  static std::string GetAssetBundleSteamAssetPathDir();  // folder of shipped bundles
  // The path of a bundle: the downloaded file if there is one, else the shipped one. The path stays the same until the
  // next start.
  static std::string GetAssetBundlePath(const std::string& name);
  static std::string GetPlatformName();  // name of this platform's folder; empty if it has none
  // A bundle that the launcher has loaded; null if it isn't in beforeHotResoureList.
  static BundleRef GetAbAssetBundle(const std::string& name);

  // --- Clearing after an update. Deletes only files in the list of downloads. Throws IoError. ---
  static void deletAllFile();
  // Deletes only files whose type is "0" or in firstTypeList. Files without a type count as type "0".
  static void deleteTypeFile();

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
  // The game's ID in the game configuration; none before the configuration is read.
  static inline std::optional<std::string> versionedGameId_;
  std::size_t bundleCount = 0;  // number of bundles that are still loading
};
