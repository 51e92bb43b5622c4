#pragma once

#include "api/rank.h"
#include "ui/popup/pop_scene_manager.h"

// What the player's division brings, and when the league shows by itself.
class RankSystem : public AbstractSystem, public IRankSystem, public IPopJudge {
 public:
  static bool CheckNewFrame();   // the season that was settled brings one
  static void UpdateRedPoint();  // on until he has looked
  static void SeenByPlayer();

  double SectionStoreAdd() override;
  double SectionBonusAdd() override;
  void UpdateLastRank(int rankType) override;

  std::span<const std::string_view> BindUI() const override;
  bool PopSceneCondition(PopScene popScene, std::string_view UIPanelName, int giftID) override;
  void RegisterToPopScene() override;

 private:
  void OnInit() override;
  bool IsLocked();
};

void AddRankParts();  // widgets of the league, also in other screens
