#include "themes/theme10018/doors.h"

#include "protocol/Theme1018.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/board/slot_game.h"
#include "slot/machine/flights.h"
#include "themes/theme10018/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10018 {

namespace {
constexpr float kClosed = 100, kOpen = 280;
}

void Doors::Lay() {
  node->Add<BetLock>()->Init(
      {.lock = collectLock, .tip = collectTip, .button = collectButton},
      [this] { return GetModel<ISlotGameModel>()->UnLockBgCoin; }, [](bool) {});
  FollowBetChanges(*this, [this](std::int64_t, bool) { ShowAtOnce(); });
}

// Returns each door's distance from the middle. After free games, the doors are closed.
float Doors::Place() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto own = OwnMessage<Slot2::TEgyptThemeInfo>(slot->MainGame);
  const bool isOver =
      slot->HasFreeGameInSpin && !slot->HasFreeGame && OwnMessage<Slot2::TEgyptFreeGame>(slot->FreeGame)->trWildFG;
  const float part = own->maxDoorLv > 0 && !isOver ? float(*own->doorLv) / float(*own->maxDoorLv) : 0;
  return kClosed + (kOpen - kClosed) * std::clamp(part, 0.F, 1.F);
}

void Doors::ShowAtOnce() {
  shown_ = Place();
  doorLeft->anchoredPosition.x = -shown_;
  doorRight->anchoredPosition.x = shown_;
  ShowLamps();
}

Task<> Doors::Follow() {
  constexpr float kMoveTime = 1;
  const float place = Place(), before = std::exchange(shown_, place);
  if (place == before) co_return;
  if (place > before) Play("coin_upgradation");
  if (place == kClosed) Play("door_close");
  AnchorMoveTo(*doorLeft, {-place, doorLeft->anchoredPosition.y}, kMoveTime)->SetEase(Ease::Linear);
  AnchorMoveTo(*doorRight, {place, doorRight->anchoredPosition.y}, kMoveTime)->SetEase(Ease::Linear);
  co_await WaitTimeAsync(kMoveTime);
}

Task<> Doors::CloseAgain() {
  if (Place() < shown_) co_await Follow();
}

Task<> Doors::Collect(SlotGame& board) {
  constexpr float kFlightTime = 0.4F;
  bool isAny = false;
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    const Node* const wild = at.SymbolId == kWild ? board.GetCell(at.x, at.y) : nullptr;
    if (wild) FlyCopy(*wild, wild->Position(), *gate, {}, kFlightTime), isAny = true;
  });
  if (isAny) {
    Play("coin_fly");
    co_await WaitTimeAsync(kFlightTime);
    Play("coin_hit");
    PunchScale(*gate, {0.06F, 0.06F, 0}, 0.4F, 1);
  }
  co_await Follow();
}

// Lights a lamp for each time that the player has won free games. Free games that a bonus still has to reveal don't
// count.
void Doors::ShowLamps() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto game = OwnMessage<Slot2::TEgyptFreeGame>(slot->FreeGame);
  const bool areInJar = slot->HasBonusGame && slot->HasFreeGame && !game->trWildFG;
  const int lit = game->trSFG && !slot->HasFreeGame ? 0 : *game->trFgTimes - areInJar;
  for (int i = 0; i < kLamps; ++i) {
    const bool isNew = i < lit && !lamps[i]->ActiveSelf();
    lamps[i]->SetActive(i < lit);
    if (isNew) PunchScale(*lamps[i], {0.8F, 0.8F, 0}, 0.6F, 2);
  }
}

}  // namespace Theme10018
