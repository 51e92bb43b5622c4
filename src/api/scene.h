#pragma once
// Scenes (login, lobby, machine), and the orientation of the screen.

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

  virtual const std::string& GetCurSceneName() const = 0;  // empty until the first scene is loaded
  bool IsAtLogin() const { return GetCurSceneName() == "LoginScene"; }
  virtual bool IsInGame() const = 0;  // true: the player is in a machine, not at the login or in the lobby
  virtual void LoadScene(const std::string& assetName) = 0;
  // Loads the scene. Ends all panels, waits, animations and sounds of the previous one.
  virtual void LoadSceneAsync(const std::string& assetName, Loading callLoading = {}, Call callStart = {},
                              Call callFinish = {}, float waitStartTime = 0) = 0;
  // Loads the scene in the background. The scene appears once `call` lets the load continue.
  virtual void PreLoadSceneAsync(const std::string& assetName, SceneMode loadSceneMode, Loading call) = 0;
  // lets animations with this key continue in the next scene
  virtual void AddTargetsToExclude(const TweenKey& idOrTarget) = 0;

  // --- Machines ---
  virtual void ResetThemeData() = 0;
  // Loads a machine. Returns false if the machine is unknown, or if one is already being loaded.
  virtual bool LoadTheme(const TableInfo& tableInfo, int minPosBet, Define::C_UILobby::LobbyEntryAreaEnum area) = 0;
  virtual Task<> LoadThemeAB(std::string abName, Call onDownloadComplete) = 0;
  // opens a machine that belongs to a feature, from the lobby or from another machine
  virtual void OpenFeatureTheme(int themeId) = 0;
  virtual void BackToLastScene() = 0;  // leaves a feature's machine, and returns to where the player was before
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
  virtual void ResetScreenOrientation() = 0;   // applies the current orientation again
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

// Sent when the player's finger touches a machine's tile: the player may enter this machine soon.
struct MachineTouchedEvent {
  int sceneID = 0;
};
