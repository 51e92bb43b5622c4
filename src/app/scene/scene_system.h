#pragma once

#include "api/scene.h"
#include "framework/architecture.h"
#include "framework/res_loader.h"

void DrawLoadingTableAhead(int sceneID);  // loads a machine's loading screen in advance, so that it opens without delay

class SceneSystem : public AbstractSystem, public ISceneSystem {
 public:
  const std::string& GetCurSceneName() const override { return CurSceneName; }
  bool IsInGame() const override;
  void LoadScene(const std::string& assetName) override;
  void LoadSceneAsync(const std::string& assetName, Loading callLoading, Call callStart, Call callFinish,
                      float waitStartTime) override;
  void PreLoadSceneAsync(const std::string& assetName, SceneMode loadSceneMode, Loading call) override;
  void AddTargetsToExclude(const TweenKey& idOrTarget) override;

  void ResetThemeData() override;
  bool LoadTheme(const TableInfo& tableInfo, int minPosBet, Define::C_UILobby::LobbyEntryAreaEnum area) override;
  Task<> LoadThemeAB(std::string abName, Call onDownloadComplete) override;
  void OpenFeatureTheme(int themeId) override;
  void BackToLastScene() override;
  bool IsInFeatureTheme() const override { return InFeatureTheme; }
  const std::string& GetFeatureLoadingImg() const override { return FeatureLoadingImg; }
  void SetFeatureLoadingImg(const std::string& url) override { FeatureLoadingImg = url; }
  void Print() const override { mResLoader->Dump(); }

 private:
  void OnInit() override {
    Listen<MachineTouchedEvent>([](const MachineTouchedEvent& event) { DrawLoadingTableAhead(event.sceneID); });
  }
  void CheckHeadFrame();  // removes the frame around the player's picture if it has expired
  void AbandonMachine();
  void SceneLoaded(const std::string& assetName);
  void EnterFeature(int playID);

  enum class OpenFeatureSate { Login, Lobby, Journey, Theme };  // where the player was before the feature was opened
  OpenFeatureSate openState = OpenFeatureSate::Lobby;
  bool InFeatureTheme = false;
  bool isLeaving_ = false;  // true while the login scene is being loaded; no other scene can be loaded during this time
  std::string CurSceneName, FeatureLoadingImg;
  std::vector<TweenKey> idsOrTargetsToExclude;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
