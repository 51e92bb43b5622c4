// The turn's win in the bottom bar, which is counted up when coins fly there.

#include "api/slot.h"
#include "base/numbers.h"
#include "engine/log.h"
#include "slot/bars/bottom_bar.h"
#include "slot/events/wins.h"
#include "slot/sound/slot_sound.h"
#include "slot/views/win_sizes.h"
#include "ui/coins/coins.h"

namespace {
constexpr int kDigits = 12;
}

// Shows the turn's win at once, without counting up.
void UIBottomNormalNode::ShowTotalWin() {
  curTotalWin_ = realTotalWin_ = GetModel<ISlotGameModel>()->GetTotalWin();
  textTotalWin->SetText(realTotalWin_ > 0 ? Coins::TransGoldValue(realTotalWin_, kDigits) : "");
}

void UIBottomNormalNode::AddTotalWinShown(const AddTotalWinEvent& event) {
  const std::int64_t total = GetModel<ISlotGameModel>()->GetTotalWin();
  if (BoundedAdd(realTotalWin_, event.AddWin) != total) {
    LogError("addTotalWinError:  totalWin:" + std::to_string(total) + "  addWin:" + std::to_string(event.AddWin) +
             "  errorCurWin:" + std::to_string(realTotalWin_));
    curTotalWin_ = BoundedSub(total, event.AddWin);
    if (curTotalWin_ > 0) textTotalWin->SetText(Coins::TransGoldValue(curTotalWin_, kDigits));
  }
  const bool isSmallWin = event.WinType == int(UIBigWinType::SMALL);
  ShowCoinAnimation(curTotalWin_, total, event.RollingTime, event.needFadeMusic, isSmallWin);
}

void UIBottomNormalNode::ShowCoinAnimation(std::int64_t start, std::int64_t end, float time, bool needFadeMusic,
                                           bool isSmallWin) {
  constexpr std::int64_t kMinDifference = 100;
  LogInfo("ShowCoinAnimation TransGoldValue:" + std::to_string(start) + ",sGold = " + std::to_string(end));
  realTotalWin_ = end;
  // True if the bar is still counting up to the last win. Then it also counts up to the new one, however small the
  // difference.
  const bool isCutShort = bool(rolling_);
  if (rolling_) rolling_->Kill();
  if (end < 1) {
    curTotalWin_ = 0;
    textTotalWin->SetText("");
    return Coins::NotifyCoinAnimEnd();
  }
  const std::int64_t way = BoundedSub(end, start);
  if (!isCutShort && way > -kMinDifference && way < kMinDifference) return;
  if (isSmallWin && time > 0) {
    soundPlays_ = true;
    SlotSound::Instance().PlayRollupSound(UIBigWinType::SMALL, true, needFadeMusic);
  }
  const auto write = [this, start, end](double part) {
    curTotalWin_ = RollingAmount(start, end, part);
    textTotalWin->SetText(Coins::TransGoldValue(curTotalWin_, kDigits));
  };
  const auto finish = [this, write, needFadeMusic] {
    write(1);
    EndRollupSound(needFadeMusic);
    Coins::NotifyCoinAnimEnd();
  };
  if (time <= 0) return finish();
  rolling_ =
      TweenTo([] { return 0.0; }, write, 1, time)->SetEase(Ease::Linear)->SetTarget(*this)->OnComplete([this, finish] {
        finish();
        Swell(*textTotalWin->node);
      });
}

// Called when a new spin begins. Stops counting up, and shows the whole win for a moment.
void UIBottomNormalNode::ShowFastCoinAnimation() {
  constexpr float kStayTime = 0.5F;
  if (rolling_) rolling_->Kill();
  if (realTotalWin_ > 0) textTotalWin->SetText(Coins::TransGoldValue(realTotalWin_, kDigits));
  curTotalWin_ = realTotalWin_ = 0;
  rolling_ = Delayed(kStayTime, [this] { textTotalWin->SetText(""); })->SetTarget(*this);
}

void UIBottomNormalNode::EndRollupSound(bool needFadeMusic) {
  if (std::exchange(soundPlays_, false)) SlotSound::Instance().StopRollupSound(UIBigWinType::SMALL, needFadeMusic);
}

void UIBottomNormalNode::FlyToBottomCoin(const FlyToBottomCoinEvent& event) {
  constexpr float kCountTime = 0.5F, kStayTime = 1;
  if (!event.pb) return;
  Node* const flying = event.pb->Copy(root.Get());
  flying->SetActive(true);
  flying->SetLocalPosition(Vec3(root->FromWorld(event.pos)));
  const auto arrive = [coin = Ref(flying)] {
    if (!coin) return;
    if (Node* const effect = coin->Find("root/Effect")) effect->SetActive(true);
    if (Node* const text = coin->Find("root/Text")) text->SetActive(false);
  };
  const auto count = [this, won = event.coin] {
    if (won <= 0) return;
    ShowCoinAnimation(curTotalWin_, curTotalWin_ + won, kCountTime, true);
    GetModel<ISlotGameModel>()->AddTotalWin(won);
  };
  Sequence(*this)
      ->Append(LocalMoveTo(*flying, infoTotalWin->LocalPosition(), event.time))
      ->AppendCallback(arrive)
      ->AppendInterval(std::max(0.F, event.exist - event.time))
      ->AppendCallback(count)
      ->AppendInterval(kStayTime)
      ->AppendCallback([coin = Ref(flying), original = event.pb] {
        for (const Ref<Node>& node : {coin, original})
          if (node) node->DestroyLater();
      });
}
