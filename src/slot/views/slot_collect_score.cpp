#include "slot/views/slot_collect_score.h"

#include "engine/frame.h"
#include "engine/time.h"
#include "slot/views/win_sizes.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"

void SlotCollectScore::ShowCoinCollect(SlotCollectScoreData data) {
  data_ = std::move(data);
  shownAt_ = Time::RealNow();
  if (data_.bAddClose) AddButtonClose();
  if (data_.totalWin < 1) return QuickStop(data_.closeBack);
  const auto counted = [screen = data_.parent] {
    if (screen) MarkSum(*screen);
  };
  count_ = Coins::ShowCoinAnimation(*data_.textTotalWin, data_.oldValue, data_.totalWin, counted,
                                    EGoldShowType::DefaultAnim, data_.overPower, -1, data_.totalTime);
}

void SlotCollectScore::QuickStop(std::function<void()> closeBack) {
  constexpr double kPause = 0.16;  // seconds for which the final amount stays
  if (buttonClose_) buttonClose_->Show(false);
  const bool isCounting = count_ && !count_->Completed();
  if (isCounting) count_->Kill(Ending::Complete);
  count_ = nullptr;
  if (!closeBack) return;
  if (isCounting)
    ::After(*this, kPause, std::move(closeBack), Clocked::Real);
  else
    closeBack();
}

void SlotCollectScore::AddButtonClose() {
  if (buttonClose_ || !data_.parent) return;
  Image* const cover = AddImage(data_.parent.Get(), "ButtonClose", {});
  cover->node->Fill();
  cover->SetAlpha(0);
  buttonClose_ = cover->node->Add<Button>();
  buttonClose_->Click([this] {
    if (Time::RealNow() - shownAt_ >= lockTime) QuickStop(std::exchange(data_.closeBack, nullptr));
  });
}
