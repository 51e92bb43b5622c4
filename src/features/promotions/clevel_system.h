#pragma once

#include "api/activities.h"
#include "api/game_app.h"
#include "api/pop_scene.h"

namespace PlatEvent {
struct RewardInfo;
struct Rsp_RefreshActive;
}  // namespace PlatEvent

// The server's timed activities: which ones run, their multipliers, their rewards and their pop-ups.
class CLevelSystem : public AbstractSystem, public ICLevelSystem {
 public:
  void SetCLevelInfo(CLevel kind, const msg::Sub<PlatEvent::ActiveData>& data) override;
  void SetCLevelStanding(CLevel kind, const msg::Message& standing) override;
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

  // --- Pop-ups: clevel_judge.cpp ---
  bool ShowStarJourney(PopScene at);
  bool ShowStarStamps(PopScene at);
  bool ShowWheel(PopScene at);
  bool ShowLottery(PopScene at);
  bool ShowDraw(PopScene at);
  bool ShowThreeSales(PopScene at);
  bool ShowRepeatWinRule(PopScene at) { return at == PopScene::Login && JudgeRepeatWinRule(); }
  bool ShowRepeatWin(PopScene at) { return at == PopScene::SpinFinish && JudgeRepeatWin(); }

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
  void Show(const msg::Sub<PlatEvent::RewardInfo>& reward, bool isBought);
  void ShowPaidOffer(const PlatEvent::Rsp_NotifyPayResult& result);

  bool JudgeStars(CLevel kind, int panel, bool alsoAgain);
  bool JudgeWheel();
  bool JudgeLottery();
  bool JudgeRepeatWin();
  bool JudgeRepeatWinRule();
  bool MayShowRepeatWinRule();

  int starsShown_ = -1;  // number of stars when the panel UIStarStamp last opened; -1: it hasn't opened yet
};
