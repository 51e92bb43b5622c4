#include "slot/bars/bet_gear_bar.h"

#include "api/bets.h"
#include "api/constants.h"
#include "api/gems.h"
#include "api/guide.h"
#include "api/hunts.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/plat_config.h"
#include "api/plat_system.h"
#include "api/slot.h"
#include "base/texts.h"
#include "engine/log.h"
#include "engine/tween.h"
#include "protocol/PlatData/gems.msg.h"
#include "slot/events/bars.h"
#include "slot/events/wins.h"
#include "ui/coins/coins.h"

namespace {

constexpr float kFadeTime = 0.4F, kStayTime = 3;
constexpr Define::C_Common::EnumCollectSys kFeatures[] = {Define::C_Common::EnumCollectSys::WorldHunt,
                                                          Define::C_Common::EnumCollectSys::ThreeDExtraBet};

// Returns how full the gems' progress bar is for a bet, from 0 to 1.
// - `place`: the bet's position in the list of bets
// - `gears`: the positions from which on the bar is a quarter full, half full, and so on
float GearProgress(int place, std::span<const std::int32_t> gears) {
  constexpr float kQuarter = 0.25F;
  float progress = 0;
  int last = 0;
  for (const std::int32_t gear : gears) {
    if (place < gear) return progress + float(place - last) * kQuarter / float(gear - last);
    progress += kQuarter;
    last = gear;
  }
  return progress;
}

}  // namespace

void ButtonBar::OnInit() {
  AbstractMonoController::OnInit();
  group->alpha = 0;
  group->blocksRays = false;
  InitUI();
}

void ButtonBar::OnListenEvent() {
  Listen<BetChangeEvent>([this](const BetChangeEvent& event) { UpdateBetChange(event.CurBet); });
  // With a new level, the highest bet may change, and the texts that depend on it.
  Listen<BetListChangeEvent>([this](const BetListChangeEvent&) {
    if (isOpen_) ShowCaptions();
  });
  Listen<OnNotifyBottomSpinClickEvent>([this](const OnNotifyBottomSpinClickEvent&) { Close(); });
  Listen<HuntStakeEvent>([this](const HuntStakeEvent&) {
    InitUI();
    UpdateBetChange(shown_[0]);
  });
  Listen<OnShowButtonBarEvent>([this](const OnShowButtonBarEvent&) {
    if (isOpen_ || shown_[0] == 0) return;  // 0: the server hasn't sent the bets yet
    UpdateBetChange(shown_[0]);             // adds the extra bet of a feature that a new level has unlocked
    UpdateWish(shown_[0]);
    Open();
  });
  Listen<TopBottomMoveDisappearEvent>([this](const TopBottomMoveDisappearEvent& event) {
    if (!event.IsBottom) return;
    isBarHidden_ = event.Disappear;
    if (isBarHidden_) Close();
  });
}

// Shows a row for each unlocked feature, and fits the panel's height to the rows.
void ButtonBar::InitUI() {
  constexpr float kWidth = 489, kTitleHeight = 64, kMeterHeight = 40, kGemsHeight = 175;
  float height = kTitleHeight + kMeterHeight + (GetSystem<IWishGemSystem>()->CheckShow() ? kGemsHeight : 0);
  for (int i = 1; i < kRows; ++i)
    betItem[i]->SetActive(GetSystem<IPlatSystem>()->GetCollectSysisoping(int(kFeatures[i - 1])));
  for (const Node* const row : bet->Children())
    if (row->ActiveSelf()) height += row->Size().y;
  root->SetSize({kWidth, height});
}

void ButtonBar::UpdateBetChange(std::int64_t theBet) {
  constexpr int kMaxDigits = 9;
  const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
  const std::vector now{theBet, bets->GetExtraBet(kFeatures[0], false), bets->GetExtraBet(kFeatures[1], false)};
  if (std::ranges::equal(now, shown_)) return;
  UpdateWish(theBet);
  const int unit = Coins::GetIndent(theBet, kMaxDigits);
  for (int i = 0; i < kRows; ++i)
    if (const std::int64_t coins = now[std::size_t(i)]; i == 0 || coins > 0)
      textBet[i]->SetText(Coins::GetNumberIndent(coins, unit));
  Open();
  SetFill(theBet);
  std::ranges::copy(now, shown_);
}

// Opens the panel for some seconds. If it is open already, the time starts again.
void ButtonBar::Open() {
  if (isBarHidden_ || GetSystem<IGuideSystem>()->IsNeedGuide() || GetModel<ISlotGameModel>()->FeatureNum > 1) return;
  if (hide_) hide_->Kill();
  hide_ = Delayed(kStayTime, [this] { Close(); })->SetTarget(*this);
  ShowCaptions();
  if (std::exchange(isOpen_, true)) return;
  group->blocksRays = true;
  FadeTo(*group, 1, kFadeTime);
}

void ButtonBar::ShowCaptions() {
  const bool hasStamps = !GetSystem<ILobbySystem>()->GetIsLock(Define::C_UILobby::LobbyBtnIDEnum::Stamp);
  const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
  ShowPlace(bets->GetCurBet());
  const bool isHighest = bets->GetCurBet() >= bets->GetMaxBet();
  StampCaption->SetText(isHighest   ? hasStamps ? "MOST STAMPS AT THIS BET" : "THE HIGHEST BET"
                        : hasStamps ? "HIGHER BETS WIN MORE STAMPS"
                                    : "HIGHER BETS WIN MORE");
  GemCaption->SetText(isHighest ? "BEST GEMS AT THIS BET" : "HIGHER BETS WIN BETTER GEMS");
}

void ButtonBar::Close() {
  if (!std::exchange(isOpen_, false)) return;
  group->blocksRays = false;
  FadeTo(*group, 0, kFadeTime);
}

void ButtonBar::SetFill(std::int64_t theBet) {
  ShowPlace(theBet);
  if (theBet <= shown_[0]) return;
  effect->SetActive(false);  // restarts the effect
  effect->SetActive(true);
}

void ButtonBar::ShowPlace(std::int64_t theBet) {
  constexpr float kSeconds = 0.2F;
  const auto& list = GetModel<ISlotGameModel>()->BetList();
  const auto place = std::ranges::find(list, theBet);
  const auto reached = place == list.end() ? 1 : place - list.begin() + 1;
  betTitle->SetText(list.empty() ? "BET" : "BET " + TextOf(reached) + " OF " + TextOf(list.size()));
  if (!list.empty()) FillTo(*stampFill, float(reached) / float(list.size()), kSeconds);
}

void ButtonBar::UpdateWish(std::int64_t theBet) {
  constexpr float kTipStayTime = 1;
  InitUI();  // the player's new level may have unlocked the gems (nWish)
  nWish->SetActive(GetSystem<IWishGemSystem>()->CheckShow());
  if (!nWish->ActiveSelf()) return;
  const auto winBoxCfg = GetModel<IPlatConfig>()->Section<PlatEvent::WinBoxCfg>();
  const auto gears = winBoxCfg ? winBoxCfg->betGear : std::vector<std::int32_t>();
  if (gears.size() < kGems) {
    LogError("UpdateWish betGear Error");
    return nWish->SetActive(false);
  }
  const int place = GetSystem<IBetSystem>()->GetBetIndex(theBet) + 1;
  for (int i = 0; i < kGems; ++i) gemMasks[i]->SetActive(place < gears[std::size_t(i)]);
  spPro->SetFill(GearProgress(place, std::span(gears).first(kGems)));
  if (place <= gears[kGems - 1]) return;
  spTip0->SetActive(shown_[0] < theBet);
  spTip1->SetActive(shown_[0] > theBet);
  if (hideTips_) hideTips_->Kill();
  hideTips_ = Delayed(kTipStayTime, [this] {
                spTip0->SetActive(false);
                spTip1->SetActive(false);
              })->SetTarget(*this);
}
