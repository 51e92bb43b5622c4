#pragma once

#include "slot/machine/machine_parts.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

class ThemeModel : public MachineModel<IThemeModel, ThemeLocalCfg, FirstGame> {
 public:
  int CurProcess() const override { return curProcess_; }
  void CurProcess(int credits) override;

 private:
  int curProcess_ = -1;
};

class ThemeSystem : public AbstractSystem, public IThemeSystem {
 public:
  void HandleServerSpinResult(E_FEATURE_GAME eState, bool isReEnter, TURN_SPIN_STATUS eTurnState) override;
  void HandleSpinEnd(E_FEATURE_GAME eState, bool isReEnter) override;
  std::int64_t GetSymbolGold(int symbolID) const override;
  void StopControl(E_FEATURE_GAME eState) override;
  int Stage() const override;
  bool MapNodeFinish(const MapNodeInfo& node) const override { return node.step <= Stage(); }

 protected:
  void OnInit() override {}

 private:
  void TellFreeTimes();
  void AddSmallWin(E_FEATURE_GAME eState, AddTotalWinType type);
};

class ThemeNet : public MachineNet<IThemeNet> {
 protected:
  void SetFeatureMainGame(const Spin& spin, E_FEATURE_GAME state) override;
  void SetFeatureFreeGame(const Spin& spin, E_FEATURE_GAME state) override;
  void SetFeatureBonusGame(const Spin& spin, E_FEATURE_GAME state) override;
  void SetMapInfo(const Spin& spin) override;
};

// Which reels of a base result stand out: coins that make the later reels slow, and reels that land with their sound.
struct CoinMarks {
  int count = 0;
  std::vector<bool> anticipation = std::vector<bool>(SPIN_COL), sound = std::vector<bool>(SPIN_COL);
};
CoinMarks MarkCoins(const std::vector<std::vector<int>>& reels);

// Each building of the map has a board for its free game, of which boosters open more rows.
struct BuildingBoard {
  int stage;
  SpinBoardType type;
};
BuildingBoard BoardOfBuilding(int stage, bool isOneRow, bool isTwoRow);

}  // namespace Theme10001
