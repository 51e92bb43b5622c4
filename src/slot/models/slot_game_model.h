#pragma once

#include "api/slot.h"
#include "slot/config/config_rows.h"
#include "slot/models/model_ex.h"

enum class E_FEATURE_GAME;

class SlotGameModel : public AbstractModelEx, public ISlotGameModel {
 public:
  void Reset() override { AbstractModelEx::Reset(); }
  const std::vector<std::int64_t>& BetList() const override { return betList_; }
  void BetList(std::vector<std::int64_t> list) override;
  const std::vector<std::int64_t>& BonusLevel() const override { return bonusLevel_; }
  void BonusLevel(std::vector<std::int64_t> list) override;
  bool IsAutoSpin() override;
  void IsAutoSpin(bool on) override { isAutoSpin_ = on; }
  float SpinSpeed() const override;

  void SetSlotMachineInfo(const Slot2::Rsp_NotifyEnterTheme& notice) override;
  void UpdateMachineInfo(const msg::Sub<PlatEvent::MachineInfo>& info) override;
  std::int64_t TotalJpWin(E_FEATURE_GAME state) const override;
  std::int64_t FeatureBaseWin(E_FEATURE_GAME state) const override;
  std::int64_t FeatureTotalWin(E_FEATURE_GAME state) const override;
  msg::Sub<Slot2::TJpWin> GetJpWinInfo(int jpId, E_FEATURE_GAME state) const override;
  bool AwardPreview() const override;
  std::int64_t GetTotalWin() const override { return totalWin_; }
  void AddTotalWin(std::int64_t addWin) override;
  void ClearTotalWin() override { totalWin_ = 0; }
  int GetJpResetTime(int jpMul) const override;
  void SetJpResetTime(int jpMul, int resetTime) override;
  int ServeIdToJpMul(int serveId) const override;
  int ServeJpMulToId(int jpMul) const override;

 protected:
  void OnInit() override;
  void OnReset() override;

 private:
  const std::vector<msg::Sub<Slot2::TJpWin>>* JackpotWins(E_FEATURE_GAME state) const;
  void SetBaseMaxBet(std::int64_t baseMaxBet, std::int64_t normalMinBet);
  void UpdateBetList(const std::vector<std::int64_t>& serverList);

  std::vector<std::int64_t> betList_, bonusLevel_;
  bool isAutoSpin_ = false;
  std::int64_t totalWin_ = 0;
};
