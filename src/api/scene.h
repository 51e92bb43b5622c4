#pragma once
// Scenes and the screen's shape.

#include <functional>
#include <memory>
#include <string>

#include "engine/scenes.h"
#include "engine/tween.h"
#include "framework/ui_panel.h"

namespace Define::C_UILobby {
enum class LobbyEntryAreaEnum;
}

struct TableInfo;

struct ISceneSystem {
  using Call = std::function<void()>;
  using Loading = std::function<void(const std::shared_ptr<SceneLoad>& load)>;

  virtual const std::string& GetCurSceneName() const = 0;  // empty before the first one
  bool IsAtLogin() const { return GetCurSceneName() == "LoginScene"; }
  virtual bool IsInGame() const = 0;  // in a machine, not in the login or the lobby
  virtual void LoadScene(const std::string& assetName) = 0;
  // Loads the scene, and ends the panels, waits, tweens and sounds of the last one.
  virtual void LoadSceneAsync(const std::string& assetName, Loading callLoading = {}, Call callStart = {},
                              Call callFinish = {}, float waitStartTime = 0) = 0;
  // Loads the scene, but shows it only when the load is allowed to continue.
  virtual void PreLoadSceneAsync(const std::string& assetName, SceneMode loadSceneMode, Loading call) = 0;
  virtual void AddTargetsToExclude(const TweenKey& idOrTarget) = 0;  // these tweens survive a change of scenes

  // --- Machines ---
  virtual void ResetThemeData() = 0;
  // False if there is nothing to load: the machine is unknown, or one is already being loaded.
  virtual bool LoadTheme(const TableInfo& tableInfo, int minPosBet, Define::C_UILobby::LobbyEntryAreaEnum area) = 0;
  virtual Task<> LoadThemeAB(std::string abName, Call onDownloadComplete) = 0;
  virtual void OpenFeatureTheme(int themeId) = 0;  // opens the machine of a feature, from the lobby or another machine
  virtual void BackToLastScene() = 0;              // returns from the machine of a feature
  virtual bool IsInFeatureTheme() const = 0;
  virtual const std::string& GetFeatureLoadingImg() const = 0;
  virtual void SetFeatureLoadingImg(const std::string& url) = 0;
  virtual void Print() const = 0;  // logs the contents of all scenes

 protected:
  ~ISceneSystem() = default;
};

struct IScreenSystem {
  virtual void SetPortraitTheme(bool bPortrait) = 0;
  virtual bool GetIsPortrait() const = 0;
  virtual void SetScreenOrientation(bool bPortrait) = 0;
  virtual void ResetScreenOrientation() = 0;   // applies the current one again
  virtual void ResumeScreenOrientation() = 0;  // returns to the previous orientation

 protected:
  ~IScreenSystem() = default;
};

// --- Panel data ---

enum class LoadingType { TransToMachine, TransToLobby, TransToLobbyDiy, TransToFeatureMachine, HideAnim };
// The loading screen between lobby and machines.
struct UILoadingTableData : UIPanelData {
  std::string sceneName;
  int sceneID = 0;
  LoadingType type = LoadingType::TransToMachine;
  std::function<void()> LoadStartBack, LoadFinishBack;
  float WaitStartTime = 0;
};

// The player touches a machine's tile and may enter it soon.
struct MachineTouchedEvent {
  int sceneID = 0;
};
