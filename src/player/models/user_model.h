#pragma once

#include "api/balance.h"
#include "api/user.h"
#include "framework/architecture.h"
#include "protocol/message.h"

namespace vexosdk {
struct Ans_Pro_GetUserInfo;
struct Ans_UserInfoChg;
}  // namespace vexosdk

class GFW_User;

class UserModel : public AbstractModel, public IUserModel {
 public:
  std::int64_t Gold() const override { return mGold; }
  void Gold(std::int64_t gold) override;
  std::int64_t VisibleGold() const override;
  void HideCoins(std::int64_t coins) override;
  void HideBeforeFlight(std::int64_t coins) override;
  void RevealCoins(std::int64_t coins) override;
  void RevealTurnWin() override;
  void RevealAllCoins() override;
  void ReserveCoins(std::int64_t coins) override { reserved_ = coins; }
  std::int64_t Reserved() const { return std::min(rewards_, reserved_); }
  // Total of coins that were revealed without being hidden before. This should be 0, which a test checks.
  std::int64_t Surplus() const { return surplus_; }
  const std::string& Gold_S0() const override { return mGold_S0; }
  std::int64_t Diamond() const override { return mDiamond; }
  void Diamond(std::int64_t diamond) override;
  const std::string& Diamond_S0() const override { return mDiamond_S0; }
  std::int64_t Exp() const override { return mExp; }
  void Exp(std::int64_t exp) override;

 private:
  void OnInit() override;
  void OnUserInfo(const msg::Sub<vexosdk::Ans_Pro_GetUserInfo>& info);
  void OnUserChange(const msg::Sub<vexosdk::Ans_UserInfoChg>& change);
  void TakeBalances();
  void HoldBack(std::int64_t coins, int why);
  void LogCoins() const;
  void PublishGold(int why);
  void PublishIfChanged(int why);

  GFW_User* mUser = nullptr;
  std::int64_t mGold = 0, mDiamond = 0, mExp = 0;
  // Hidden coins, which the game shows later: those of rewards, and those of the current turn.
  std::int64_t rewards_ = 0, win_ = 0;
  // Part of `rewards_` that was already hidden before the last spin. The next spin reveals these coins.
  std::int64_t oldRewards_ = 0;
  // Part of `rewards_` that the shown balance had already when the coins began to fly to it.
  std::int64_t flying_ = 0;
  std::int64_t reserved_ = 0;   // part of `rewards_` that a new spin doesn't reveal; a panel shows it later
  std::int64_t shownGold_ = 0;  // balance that was last sent to the counters on the screen
  std::int64_t surplus_ = 0;
  std::string mGold_S0, mDiamond_S0;
  int mReasonGold = -1;
  GoldChangeType mGoldChangeType = GoldChangeType::UNKOWN;
  std::int64_t mAddGold = 0;
};

class PersonalInformationModel : public AbstractModel, public IPersonalInformationModel {
 public:
  int ChooseHeadCount() const override { return count_; }
  void ChooseHeadCount(int count) override { count_ = count; }

 private:
  void OnInit() override {}
  int count_ = 23;
};
