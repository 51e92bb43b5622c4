#include "themes/theme10015/frames.h"

#include "api/bets.h"
#include "engine/resources.h"
#include "engine/templates.h"
#include "engine/tween.h"
#include "slot/board/object_pool.h"
#include "slot/machine/flights.h"
#include "themes/theme10015/ui_theme.h"

namespace Theme10015 {

void Frames::OnInit() {
  AbstractMonoController::OnInit();
  for (int colour = 0; colour < kBoards; ++colour) {
    AssetRef<Template>& shell = shells_[std::size_t(colour)];
    const std::string number = std::to_string(kFirstCannon + colour);
    shell = MakeTemplate("Shell_" + number + "_10015", [number](Node& root) {
      root.SetSize({70, 70});
      auto* const ball = root.Add<Image>();
      ball->sprite = Resources::Load<Sprite>("theme10015/symbol_" + number);
      ball->rayTarget = false;
    });
    BEObjectPool::CreatePool(shell, 2);
  }
}

void Frames::Crack(int board, int shots) {
  taken_[std::size_t(board)] = shots;
  for (int i = 0; i < 2; ++i) cracks[2 * board + i]->SetActive(LookOf(shots) > i);
}
void Frames::Show(Shots shots) {
  // hides shots that are still in the air, as they may belong to another bet
  flights->GetOrAdd<CanvasGroup>()->alpha = 0;
  for (int board = 0; board < kBoards; ++board) {
    Crack(board, shots[std::size_t(board)]);
    masks[board]->node->SetActive(shots[std::size_t(board)] < kShotsToOpen);
  }
}

Task<> Frames::Shoot(Vec3 from, int board) {
  constexpr float kSoundInterval = 0.23F, kTravelTime = 0.5F, kShakeTime = 0.4F;
  const Ref<CanvasGroup> seen = flights->GetOrAdd<CanvasGroup>();
  seen->alpha = 1;
  SlotSound::Instance().PlaySoundWithInterval("th10015_land_fly", kSoundInterval);
  co_await Fly({from}, {.what = shells_[std::size_t(board)],
                        .layer = flights.Get(),
                        .to = frames[board].Get(),
                        .rest = kSoundInterval,
                        .flightTime = kTravelTime,
                        .small = 1.4F});
  if (seen->alpha == 0) co_return;
  SlotSound::Instance().PlaySoundWithInterval("th10015_land_boom", kSoundInterval);
  ShakePosition(*frames[board], kShakeTime, {9, 9, 0});
}

Task<> Frames::Collect(SlotGame& board, Shots shots) {
  constexpr float kLoadTime = 0.667F;
  std::vector<std::pair<Vec3, int>> firing;
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    const int colour = CannonOf(at.SymbolId);
    Node* const cannon = colour < 0 ? nullptr : board.GetCell(at.x, at.y);
    if (!cannon) return;
    PunchScale(*cannon, {0.3F, 0.3F, 0}, kLoadTime, 2);
    firing.emplace_back(cannon->Position(), colour);
  });
  if (firing.empty()) co_return;
  co_await DelayManager::WaitTimeAsync(kLoadTime);
  Fire(std::move(firing), shots).Detach();
}

// Lets all cannons shoot at the same time. The frames change when the last shell has hit.
Task<> Frames::Fire(std::vector<std::pair<Vec3, int>> cannons, Shots shots) {
  const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
  const std::int64_t bet = bets->GetCurBet();
  std::vector<Task<>> flying;
  for (const auto& [from, colour] : cannons) flying.push_back(Shoot(from, colour));
  for (Task<>& shell : flying) co_await shell;
  if (bets->GetCurBet() != bet) co_return;
  // Lock plays a sound for each frame that opens. Show is silent.
  for (int frame = 0; frame < kBoards; ++frame) Lock(frame, shots[std::size_t(frame)] < kShotsToOpen);
  Show(shots);
}

// ---- The hold-and-spin ----

void Frames::Move(bool isRespin, float seconds) {
  flights->GetOrAdd<CanvasGroup>()->alpha = 1;
  for (int board = 0; board < kBoards; ++board) {
    const Node& to = isRespin ? *respinPlaces[board] : *basePlaces[board];
    Node& frame = *frames[board];
    Tweens::Kill(&frame);
    if (seconds > 0) {
      AnchorMoveTo(frame, to.anchoredPosition, seconds);
      ScaleTo(frame, to.scale, seconds);
    } else {
      frame.anchoredPosition = to.anchoredPosition;
      frame.scale = to.scale;
    }
    // Locked frames are darker in the respins than in the base game.
    constexpr float kDarkAlpha = 0.55F, kBrightAlpha = 0.12F;
    masks[board]->color.a = isRespin ? kDarkAlpha : kBrightAlpha;
    frame.FindDeep("Dim")->SetActive(isRespin);
  }
}

// Cracks a frame that a cannon has hit. `isOpen`: the frame breaks completely.
void Frames::Break(int board, bool isOpen) {
  Crack(board, isOpen ? kShotsToOpen : std::min(taken_[std::size_t(board)] + 1, kShotsToOpen - 1));
}

void Frames::Lock(int board, bool isLocked) {
  if (masks[board]->node->ActiveSelf() == isLocked) return;
  masks[board]->node->SetActive(isLocked);
  SlotSound::Instance().PlaySoundWithInterval(isLocked ? "th10015_respin_lock" : "th10015_respin_unlock", 1);
}

void Frames::ShowSign(int board, Sign sign, int spins) {
  constexpr const char* kWords[] = {"", "", "LOCKED", "INACTIVE", "FINISHED"};
  signs[board]->SetActive(sign != Sign::None);
  const bool hasCount = sign == Sign::Spins;
  const std::string count = hasCount ? std::to_string(spins) : std::string();
  if (count != counts[board]->GetText()) PunchScale(*signs[board], {0.15F, 0.15F, 0}, 0.4F, 1);
  counts[board]->SetText(count);
  words[board]->SetText(hasCount ? spins == 1 ? "SPIN REMAINING" : "SPINS REMAINING" : kWords[int(sign)]);
}

}  // namespace Theme10015
