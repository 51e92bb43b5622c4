#include "player/models/user_model.h"

#include "api/level.h"
#include "api/slot.h"
#include "base/numbers.h"
#include "base/secrets.h"
#include "base/texts.h"
#include "engine/log.h"
#include "protocol/SDK_User.msg.h"
#include "sdk/modules/gfw_user.h"

namespace {

// Why the balance has changed. After kLevelUp and kShownLater, new coins stay hidden until a panel shows them.
enum Why { kCollected = -2, kSpin = 1, kLevelUp = 2, kShownLater = 3 };

}  // namespace

void UserModel::OnInit() {
  mUser = &BaseModule::Module<GFW_User>();
  mDiamond_S0 = std::to_string(mDiamond);
  mUser->AddListenerEvent(GFW_User::EVENT_USER_INFO, [this](const auto& info) { OnUserInfo(info); });
  mUser->AddListenerEvent(GFW_User::EVENT_USER_CHG, [this](const auto& change) { OnUserChange(change); });
}

// --- Coins ---

void UserModel::Gold(std::int64_t gold) {
  const std::int64_t last = std::exchange(mGold, gold);
  mGold_S0 = GroupedText(mGold);
  const bool isSeen = VisibleGold() != shownGold_ || mGold == last;
  LogCoins();
  SendEvent(CheckGoldSyncEvent{mGoldChangeType, last, mGold, mAddGold, mReasonGold, isSeen, false});
  if (isSeen) PublishGold(mReasonGold);
}

std::int64_t UserModel::VisibleGold() const { return std::max<std::int64_t>(mGold - BoundedAdd(rewards_, win_), 0); }

void UserModel::LogCoins() const {
  LogInfo(FormatText("Coins: {0}, shown {1}, held back: win {2}, rewards {3}", mGold, VisibleGold(), win_, rewards_));
}
void UserModel::PublishGold(int why) {
  const std::int64_t last = std::exchange(shownGold_, VisibleGold());
  SendEvent(GoldChangeEvent{.OldGold = last, .NewGold = shownGold_, .Reason = why});
}
void UserModel::PublishIfChanged(int why) {
  if (VisibleGold() == shownGold_) return;
  LogCoins();
  PublishGold(why);
}

void UserModel::HideCoins(std::int64_t coins) {
  if (coins < 0) return;  // a damaged message: the shown balance would be higher than the real one
  rewards_ = BoundedAdd(rewards_, coins);
  PublishIfChanged(kCollected);
}
void UserModel::HideBeforeFlight(std::int64_t coins) {
  const std::int64_t missing = std::max<std::int64_t>(coins - (rewards_ - Reserved()), 0);
  surplus_ += missing;
  flying_ += missing;
  HideCoins(missing);
}
void UserModel::RevealCoins(std::int64_t coins) {
  flying_ = std::max<std::int64_t>(flying_ - coins, 0);
  surplus_ += std::max<std::int64_t>(coins - rewards_, 0);
  rewards_ = std::max(rewards_ - coins, Reserved());
  oldRewards_ = std::min(oldRewards_, rewards_);
  PublishIfChanged(kCollected);
}
void UserModel::RevealTurnWin() {
  win_ = 0;
  PublishIfChanged(kSpin);
}
void UserModel::RevealAllCoins() {
  rewards_ = oldRewards_ = Reserved();
  win_ = 0;
  PublishIfChanged(kCollected);
}

// Hides new coins from the visible balance until the game shows them.
void UserModel::HoldBack(std::int64_t coins, int why) {
  const Ref<ISlotGameModel> slot = GetArchitecture().GetModel<ISlotGameModel>();
  // A new spin reveals the previous spin's win, and rewards from before the previous spin (`oldRewards_`).
  if (why == kSpin && coins < 0) {
    win_ = 0;
    // If the visible coins don't cover the bet, the player pays with the reserved ones, so they become visible.
    if (mGold + coins < Reserved()) {
      reserved_ = 0, oldRewards_ = rewards_;
      SendEvent(ReservedCoinsUsedEvent());
    }
    oldRewards_ = rewards_ = std::max(rewards_ - oldRewards_, Reserved());
  } else if (coins > 0 && (why == kShownLater || why == kLevelUp)) {
    // If the coins began to fly before this notice, they are hidden already.
    const std::int64_t hidden = std::min(flying_, coins);
    flying_ -= hidden;
    surplus_ -= hidden;
    rewards_ = BoundedAdd(rewards_, coins - hidden);
  } else if (coins > 0 && (slot->SpinResult || slot->ReqSpining.Value())) {
    win_ = BoundedAdd(win_, coins);
  }
}

void UserModel::Diamond(std::int64_t diamond) {
  const std::int64_t last = std::exchange(mDiamond, diamond);
  mDiamond_S0 = std::to_string(mDiamond);
  SendEvent(DiamondChangeEvent{.OldDiamond = last, .NewDiamond = mDiamond});
}

void UserModel::Exp(std::int64_t exp) {
  if (exp == mExp) return;
  const std::int64_t last = std::exchange(mExp, exp);
  SendEvent(UpdateExEvent{.exp = mExp, .lastExp = last});
}

void UserModel::TakeBalances() {
  const auto game = mUser->UserGameInfo();
  Gold(mUser->Bean());
  Diamond(game ? *game->gameGd : 0);
  Exp(game ? *game->points : 0);
}

void UserModel::OnUserInfo(const msg::Sub<vexosdk::Ans_Pro_GetUserInfo>& info) {
  LogInfo("102 收到用户信息 " + MaskSecrets(msg::ToText(*info)));
  mAddGold = 0;
  mReasonGold = 0;
  mGoldChangeType = GoldChangeType::UPDATE;
  HoldBack(mUser->Bean() - mGold, mReasonGold);
  TakeBalances();
  LogInfo(FormatText("EVENT_USER_INFO 金币:{0},钻石:{1},经验:{2}", mGold, mDiamond, mExp));
}

void UserModel::OnUserChange(const msg::Sub<vexosdk::Ans_UserInfoChg>& change) {
  LogInfo("126 收到用户信息 " + MaskSecrets(msg::ToText(*change)));
  mReasonGold = change->subreason;
  mGoldChangeType = GoldChangeType::CHANGE;
  mAddGold = change->chgcoin;
  HoldBack(mAddGold, mReasonGold);
  TakeBalances();
  LogInfo(FormatText("EVENT_USER_CHG 金币:{0},钻石:{1},经验:{2},来源:{3}", mGold, mDiamond, mExp, mReasonGold));
}
