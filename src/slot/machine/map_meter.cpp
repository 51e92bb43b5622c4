#include "slot/machine/map_meter.h"

#include "api/slot.h"
#include "slot/board/object_pool.h"
#include "slot/board/slot_game.h"
#include "slot/events/board.h"
#include "slot/events/turn.h"
#include "slot/machine/flights.h"
#include "slot/machine/machine_dialog.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

static void Flash(Skeleton& light) {
  light.Show(true);
  if (const auto flash = light.Set(0, "play", false)) flash->onComplete = [&light] { light.Show(false); };
}

void MapMeter::OnInit() {
  constexpr int kPoolSize = 10;
  AbstractMonoController::OnInit();
  template_ = loader_->LoadSync<Template>(flying_);
  BEObjectPool::AddPoolItem(template_, kPoolSize);
  Refresh();
  lock_ = node->Add<BetLock>();
  lock_->Init(
      {.lock = ObjectLockTip,
       .tip = collectTipNode,
       .button = ButtonUnLock,
       .sounds = sounds_.lock,
       .displayTime = tipStays,
       .swings = tipSwings},
      [this] { return GetModel<ISlotGameModel>()->UnLockBgCoin; },
      [this](bool isLocked) {
        colelctLoopAniNode->Show(!isLocked);
        if (hidesMapIfLocked) ButtonMap->Show(!isLocked);
        if (!isLocked) colelctLoopAniNode->Set(0, "play", true);
      });
}

void MapMeter::OnListenButton() {
  ButtonMap->Click([this] { OpenMap({}); });
}

void MapMeter::OnListenEvent() {
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) { Refresh(); });
  Listen<MapStepEvent>([this](const MapStepEvent&) { Refresh(); });
  Listen<SpinStartEvent>([this](const SpinStartEvent&) { mapSign->SetActive(false); });
  Listen<SpinEndEvent>([this](const SpinEndEvent&) { mapSign->SetActive(true); });
}

void MapMeter::OnFrame() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (isClosedInTurn) ButtonMap->SetInteractable(!slot->ReqSpining.Value() && !slot->SpinResult);
}

// --- The bar ---

void MapMeter::Refresh() {
  Tweens::Kill(collectCoinProgressImage.Get());
  collectCoinProgressImage->SetFill(Progress());
  for (int i = 0; i < nextLevelImage.Count(); ++i) nextLevelImage[i]->SetActive(i == NextPicture());
}

void MapMeter::FillUpTo(float part) {
  FillTo(*collectCoinProgressImage, part, 0.5F)->OnComplete([this, part] {
    if (part >= 1) OnFull();
  });
}

void MapMeter::OnFull() {
  sounds_.lock.Play(sounds_.full);
  const auto flash = [this] { Flash(*hit); };
  Sequence(*this)->AppendCallback(flash)->AppendInterval(0.1F)->AppendCallback(flash);
}

void MapMeter::Dance(float seconds) {
  hit->Show(true);
  hit->Set(0, "play", true);
  PunchScale(*node, {0.06F, 0.12F, 0}, seconds, 5);
  PunchScale(*ButtonMap->node, {0.35F, 0.35F, 0}, seconds, 5);
  After(*this, seconds, [this] { hit->Show(false); });
}

// --- Spin ends ---

bool MapMeter::IsFeatureNext() const {
  const Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();
  return slot->HasFreeGame || slot->HasBonusGame;
}

// Reads the meter's new level at once, because the next spin may begin before the symbols arrive.
Task<> MapMeter::Collect() {
  const std::vector<Vec3> places = Collected();
  StartRoutine(FlyAndFill(places, HasStep() ? 1 : Progress()));
  if (const float seconds = Waits(!places.empty()); seconds > 0) co_await WaitTimeAsync(seconds);
}

std::vector<Vec3> MapMeter::Collected() const {
  std::vector<Vec3> places;
  if (lock_->IsLocked()) return places;
  SlotGame::instance->IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (Collects(at.SymbolId)) places.push_back(at.SymbolPos);
  });
  return places;
}

Task<> MapMeter::FlyAndFill(std::vector<Vec3> places, float part) {
  constexpr float kPause = 0.3F;
  if (places.empty()) {
    co_await WaitTimeAsync(kPause);
  } else {
    ::After(*this, soundDelay, [this] { sounds_.lock.Play(sounds_.flightSound); });
    co_await Fly(std::move(places), {.what = template_,
                                     .layer = flights ? flights : Ref<Node>(node),
                                     .to = coin_receive,
                                     .rest = swellTime,
                                     .flightTime = flightTime,
                                     .arrived = [this](std::size_t which) {
                                       if (which == 0) sounds_.lock.Play(sounds_.arrivalSound);
                                       Flash(*spFull);
                                     }});
    if (fillDelay > 0) co_await WaitTimeAsync(fillDelay);
  }
  FillUpTo(part);
}

static bool IsMapOpen() {
  return std::ranges::any_of(
      UIKit::Table(), [](const UIPanel* panel) { return dynamic_cast<const StageMap*>(panel) && !panel->Leaving(); });
}

// Waits until the figure on the map has reached the next step, or until the map is closed.
Task<> MapMeter::Advance(float delay) {
  ButtonMap->SetInteractable(false);
  co_await WaitTimeAsync(delay);
  if (!IsMapOpen()) co_await WhenUncovered();  // waits until no panel covers the game
  const auto arrived = std::make_shared<Promised<bool>>(*this);
  map_ = OpenMap({.advances = true, .arrived = [arrived] { arrived->Set(true); }});
  co_await *arrived;
}

Task<> MapMeter::LeaveMap() {
  ButtonMap->SetInteractable(true);
  if (!map_ || map_->Leaving()) co_return;
  const auto closed = std::make_shared<Promised<bool>>(*this);
  map_->OnClosed([closed] { closed->Set(true); });
  map_->HideSelf();
  co_await *closed;
}

void MapMeter::CloseMap() {
  ButtonMap->SetInteractable(true);
  if (map_) map_->CloseSelf();
}
