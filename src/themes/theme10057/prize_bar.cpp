#include "themes/theme10057/prize_bar.h"

#include "api/jackpots.h"
#include "engine/tween.h"
#include "protocol/Theme1057.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/machine_view.h"
#include "ui/coins/coins.h"

namespace Theme10057 {

std::int64_t PrizeBar::Prize(int quickHits, std::int64_t bet) {
  const auto info = OwnMessage<Slot2::TDider777ThemeInfo>(GameApp::Interface().GetModel<ISlotGameModel>()->MainGame);
  const int place = quickHits - kPaysFrom;
  const bool isThere = quickHits >= kPrizeFrom && quickHits < kJackpotFrom && place < int(info->quickHitList.size());
  return isThere ? bet * (info->quickHitList[std::size_t(place)] - kQuick) / 10 : 0;
}

void PrizeBar::OnInit() {
  AbstractMonoController::OnInit();
  FollowBetChanges(*this, [this](std::int64_t bet, bool) { Show(bet); });
}

void PrizeBar::Show(std::int64_t bet) {
  const int unit = GetSystem<IJackPotSystem>()->Indent();
  for (int i = 0; i < kPrizes; ++i) prizes[i]->SetText(Coins::GetNumberIndent(Prize(kPrizeFrom + i, bet), unit));
}

void PrizeBar::Win(int quickHits) {
  ClearWin();
  if (quickHits < kPrizeFrom || quickHits > kMaxHits) return;
  Node& glow = *glows[quickHits - kPrizeFrom];
  glow.SetActive(true);
  PunchScale(*glow.Parent(), {0.15F, 0.2F, 0}, 2, 6);
}

void PrizeBar::ClearWin() {
  for (int i = 0; i < kRows; ++i) glows[i]->SetActive(false);
}

}  // namespace Theme10057
