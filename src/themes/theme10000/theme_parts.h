#pragma once

#include "slot/machine/machine_parts.h"
#include "themes/theme10000/define.h"

namespace Theme10000 {

class ThemeModel : public MachineModel<IThemeModel, ThemeLocalCfg, FirstGame> {
 public:
  const std::vector<int>& JpWinIndex() const override { return jpWinIndex_; }
  void JpWinIndex(std::vector<int> index) override;

 private:
  std::vector<int> jpWinIndex_ = std::vector<int>(JP_NUM);
};

class ThemeSystem : public AbstractSystem, public IThemeSystem {
 public:
  void JpIndexPlus(int jpID) override;
  Task<> JpDialog(int jpId, std::int64_t win, std::function<void()> closeBack) override;
  void NetMsgReceive(E_FEATURE_GAME eState) override;
  std::int64_t GetJpWin(int jpID, const std::vector<msg::Sub<Slot2::TJpWin>>& jpWinList) override;
  std::int64_t GetSymbolGold(int) override { return GetSystem<IBetSystem>()->GetCurBet(); }
  void ChangeNextSpinStatus(E_FEATURE_GAME curState, bool isReEnter) override;

 protected:
  void OnInit() override {}

 private:
  void Announce(E_FEATURE_GAME next, TURN_SPIN_STATUS turn, bool isReEnter, bool isChangeNext);
};

class ThemeNet : public MachineNet<IThemeNet> {
 protected:
  void SetFeatureMainGame(const Spin& spin, E_FEATURE_GAME state) override;
  void SetFeatureFreeGame(const Spin& spin, E_FEATURE_GAME state) override;
  void SetFeatureBonusGame(const Spin& spin, E_FEATURE_GAME state) override;

 private:
  void Decode(const Spin& spin, E_FEATURE_GAME state);
};

}  // namespace Theme10000
