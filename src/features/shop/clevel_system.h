#pragma once

#include "api/shop.h"
#include "ui/popup/pop_scene_manager.h"

// The server's timed activities: which of them run, what they multiply, what they award, and when they show by
// themselves.
class CLevelSystem : public AbstractSystem, public ICLevelSystem, public IPopJudge {
 public:
  void SetCLevelInfo(CLevel kind, const msg::Sub<PlatEvent::ActiveData>& data) override;
  std::int64_t CLevelStartTime(CLevel kind) override;
  std::int64_t CLevelEndTime(CLevel kind) override;
  bool IsActiveOpen(CLevel kind) override;
  bool IsActiveInTime(CLevel kind, std::int64_t specialTime) override;
  msg::Sub<PlatEvent::UserNewLevelRushInfo> GetNewLevelRushInfo() override;
  int GetNextLevelRush(msg::Sub<PlatEvent::UserNewLevelRushInfo> data) override;
  bool IsCLevelStarCollect(CLevel kind) override;
  void RefreshCLevel() override;

  double GetDoubleSellMult(int type, double price) override;
  double GetDoubleSellMultOf(CLevel sale, int type, double price) override;
  double GetDoublePiggyMult() override;
  double GetDoublePiggyMultOf(CLevel sale) override;

  std::span<const std::string_view> BindUI() const override;
  bool PopSceneCondition(PopScene popScene, std::string_view UIPanelName, int giftID) override;
  void RegisterToPopScene() override;

 protected:
  const std::string* CfgBytes(CLevel kind) override;
  const std::string* InfoBytes(CLevel kind) override;

 private:
  void OnInit() override;
  msg::Sub<PlatEvent::ActiveData> Entry(CLevel kind);
  std::int64_t TimeOf(CLevel kind, bool end);
  bool StarIsOpen(CLevel kind);
  bool LotteryIsOpen();
  double BandMult(int type, double price);

  void TakeAll(const PlatEvent::Rsp_RefreshActive& all);
  void ShowAward(const msg::Sub<PlatEvent::Rsp_CollectActiveAward>& award);
  void CountBingoCards();
  void CollectPaidOffer(int itemID);

  bool JudgeStars(CLevel kind, int panel, bool alsoDaily);
  bool JudgeWheel();
  bool JudgeLottery();
  bool JudgeRepeatWin();
  bool JudgeRepeatWinRule();
  bool MayShowRepeatWinRule();

  int starsShown_ = -1;  // how many he had when their panel last came in the lobby
};
