#pragma once

#include "api/balance.h"
#include "api/user.h"
#include "framework/architecture.h"
#include "protocol/message.h"

class GFW_User;

class UserModel : public AbstractModel, public IUserModel {
 public:
  bool NeedSyncValue() const override { return needSyncValue; }
  void NeedSyncValue(bool needSync) override { needSyncValue = needSync; }
  std::int64_t LastGold() const override { return mLastGold; }
  std::int64_t Gold() const override { return mGold; }
  void Gold(std::int64_t gold) override;
  const std::string& Gold_S0() const override { return mGold_S0; }
  std::int64_t LastDiamond() const override { return mLastDiamond; }
  std::int64_t Diamond() const override { return mDiamond; }
  void Diamond(std::int64_t diamond) override;
  const std::string& Diamond_S0() const override { return mDiamond_S0; }
  std::string NickName() const override;
  std::string PicUrl() const override;
  void PicUrl(const std::string& url) override;
  std::string PicUrl2() const override;
  std::int64_t Exp() const override { return mExp; }
  void Exp(std::int64_t exp) override;
  std::int64_t UserID() const override;
  std::int64_t CreateTime() const override;

 private:
  void OnInit() override;
  void OnUserInfo(const msg::Sub<vexosdk::Ans_Pro_GetUserInfo>& info);
  void OnUserChange(const msg::Sub<vexosdk::Ans_UserInfoChg>& change);
  void TakeBalances();

  GFW_User* mUser = nullptr;
  bool needSyncValue = true;
  std::int64_t mLastGold = 0, mGold = 0, mLastDiamond = 0, mDiamond = 0, mExp = 0;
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
