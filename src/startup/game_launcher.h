#pragma once
// The component on the first scene that runs before all else: it reads what is shipped, clears downloads that are older
// than the app, loads the first bundles and makes the first screens of them. What it reads holds for the whole process.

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
  std::string gameCfgName;  // the game configuration's file, when none is attached
  Ref<Node> nCanvas;        // the screens' parent

  // --- What the configurations say ---
  static inline std::string gameName, gameId, bundleName;  // folders of the bundles, one in the other
  static inline bool targetName = false;                   // ... and one for the platform
  static inline std::string GameVersion;                   // the shipped version; empty until it is known
  static inline bool isTypeDelete = false;                 // an update always clears by type
  static inline std::int32_t removeTagGameVersion = 0;     // downloads of older versions are cleared whole
  static inline std::vector<std::string> firstTypeList = {"0", "10001"};
  static inline std::vector<std::string> beforeHotResoureList;  // bundles that are loaded first
  static inline SlotMap<std::string, std::string> gameHotCFG;   // bundle to screen
  static const std::vector<std::string>& GetLocalFirstTypeList() { return firstTypeList; }

  // Starts with a game configuration of the caller's.
  static void initWithCfgText(const std::string& text);
  static const std::string& GetInitJsonCfg() { return gameCfgInitJsonStr; }

  // --- Where bundles lie. Folders end in "/". ---
  static std::string GetAssetBundlePathDir();            // downloaded
  static std::string GetAssetBundleSteamAssetPathDir();  // shipped
  // The downloaded file, or else the shipped one. The first answer for a name holds for the whole process.
  static std::string GetAssetBundlePath(const std::string& name);
  static std::string GetPlatformName();                        // empty for a platform without a folder
  static BundleRef GetAbAssetBundle(const std::string& name);  // of the first bundles; none when it was not loaded

  // --- Clearing after an update: what the list of downloads names, and nothing else. They throw IoError. ---
  static void deletAllFile();
  static void deleteTypeFile();  // the types of firstTypeList, and "0"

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
  static inline std::optional<std::string> versionedGameId_;  // of the game configuration, once one was read
  std::size_t bundleCount = 0;                                // still being loaded
};
