#include "themes/theme10001/ui_collect.h"

#include "slot/board/object_pool.h"
#include "slot/board/slot_game.h"
#include "slot/machine/flights.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10001/piggy.h"
#include "themes/theme10001/ui_map.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10001 {

namespace {

void PlaySound(const char* name) { SlotSound::Instance().PlaySound(std::string("th10001_") + name); }

void Flash(Skeleton& light) {
  light.Show(true);
  if (const auto flash = light.Set(0, "play", false)) flash->onComplete = [&light] { light.Show(false); };
}

}  // namespace

void UICollect_10001::OnInit() {
  constexpr int kPoolSize = 10;
  AbstractMonoController::OnInit();
  pbCollectAnim = mResLoader->LoadSync<Template>("CollectCoin_10001");
  BEObjectPool::AddPoolItem(pbCollectAnim, kPoolSize);
  Refresh();
  lock_ = node->Add<BetLock>();
  lock_->Init(
      {.lock = ObjectLockTip, .tip = collectTipNode, .button = ButtonUnLock, .sounds = "th10001_"},
      [this] { return GetModel<ISlotGameModel>()->UnLockBgCoin; },
      [this](bool isLocked) {
        colelctLoopAniNode->Show(!isLocked);
        if (!isLocked) colelctLoopAniNode->Set(0, "play", true);
      });
}

void UICollect_10001::OnListenButton() {
  ButtonMap->Click([] {
    SlotSound::Instance().PlayClick();
    OpenMap({});
  });
}

void UICollect_10001::OnListenEvent() {
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) { Refresh(); });
  Listen<CollectProgressEvent>([this](const CollectProgressEvent&) { Refresh(); });
  Listen<SpinStartEvent>([this](const SpinStartEvent&) { mapSign->SetActive(false); });
  Listen<SpinEndEvent>([this](const SpinEndEvent&) { mapSign->SetActive(true); });
}

// --- The bar ---

void UICollect_10001::Refresh() {
  Tweens::Kill(collectCoinProgressImage.Get());
  collectCoinProgressImage->SetFill(Progress());
  const int next = Stage() + 1, picture = next > kMapSteps ? 0 : BuildingAt(next);
  for (int i = 0; i < nextLevelImageList.Count(); ++i) nextLevelImageList[i]->SetActive(i == picture);
}

float UICollect_10001::Progress() const {
  const auto map = Map();
  return map->mapNeedCredits > 0 ? std::clamp(float(map->mapCredits) / float(map->mapNeedCredits), 0.F, 1.F) : 0;
}

float UICollect_10001::FilledBySpin() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  return slot->HasBonusGame || (slot->HasFreeGame && FreeGame()->mapFg) ? 1 : Progress();
}

void UICollect_10001::FillUpTo(float part) {
  FillTo(*collectCoinProgressImage, part, 0.5F)->OnComplete([this, part] {
    if (part < 1) return;
    PlaySound("coin_collect");
    const auto flash = [this] { Flash(*hit); };
    Sequence(*this)->AppendCallback(flash)->AppendInterval(0.1F)->AppendCallback(flash);
  });
}

// --- Spin ends ---

// The bar moves when the next spin may be under way already: what it shall show is worked out now.
Task<> UICollect_10001::CollectCoins() {
  constexpr float kRest = 0.3F, kFlight = 1.2F;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const bool follows = slot->HasFreeGame || slot->HasBonusGame;
  StartRoutine(FlyAndFill(FilledBySpin()));
  co_await WaitTimeAsync(follows && !lock_->IsLocked() ? kFlight : kRest);
}

Task<> UICollect_10001::FlyAndFill(float part) {
  std::vector<Vec3> coins;
  SlotGame::instance->IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (IsCoin(at.SymbolId)) coins.push_back(at.SymbolPos);
  });
  if (!lock_->IsLocked() && !coins.empty())
    co_await Fly(std::move(coins), {.what = pbCollectAnim,
                                    .layer = ReelCoinFlyLayer ? ReelCoinFlyLayer : Ref<Node>(node),
                                    .to = coin_receive,
                                    .arrived = [this](std::size_t which) {
                                      if (which == 0) PlaySound("coin_fly");
                                      Flash(*spFull);
                                    }});
  FillUpTo(part);
}

// However the map goes, the machine goes on.
Task<> UICollect_10001::MovePiggy(float delay) {
  ButtonMap->SetInteractable(false);
  co_await WaitTimeAsync(delay);
  const auto closed = std::make_shared<Promised<bool>>(*this);
  OpenMap({.advances = true, .closeBack = [closed] { closed->Set(true); }});
  co_await *closed;
  ButtonMap->SetInteractable(true);
}

}  // namespace Theme10001
