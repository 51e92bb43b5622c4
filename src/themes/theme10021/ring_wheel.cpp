#include "themes/theme10021/ring_wheel.h"

#include "engine/draw/ahead.h"
#include "engine/tween.h"
#include "slot/sound/slot_sound.h"
#include "slot/wheels/wheel_face.h"
#include "slot/wheels/wheel_spin.h"
#include "themes/theme10021/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;

namespace Theme10021 {

namespace {

constexpr int kGames[] = {RingWheel::kGrandOnRing, 20, 12, 10, 8, 12, 10, 8, 10, 8, 12, 10};
constexpr int kRows[] = {5, 8, 6, 5, 8, 6, 5, 8, 6, 5, 8, 6};

AssetRef<Sprite> OuterFace() {
  constexpr const char* kTones[] = {"blue", "green", "purple"};
  std::vector<WheelSector> sectors;
  for (const int games : kGames) {
    const bool isGrand = games == RingWheel::kGrandOnRing;
    sectors.push_back({.degrees = 30,
                       .tone = isGrand       ? "red"
                               : games == 20 ? "gold"
                                             : kTones[sectors.size() % 3],
                       .words = isGrand ? "GRAND" : std::to_string(games)});
  }
  return WheelFace("mine_games", std::move(sectors));
}

AssetRef<Sprite> InnerFace() {
  std::vector<WheelSector> sectors;
  for (const int rows : kRows)
    sectors.push_back({.degrees = 30,
                       .tone = rows == 5   ? "pink"
                               : rows == 6 ? "teal"
                                           : "orange",
                       .words = std::to_string(rows)});
  return WheelFace("mine_rows", std::move(sectors));
}

}  // namespace

void RingWheel::DrawFaces() {
  outer->sprite = OuterFace();
  inner->sprite = InnerFace();
  DrawAhead(*root);
}

Task<> RingWheel::Turn(int games, int rows) {
  constexpr float kEntryTime = 1, kReadyTime = 1, kStartDelay = 1, kPause = 1.4F, kShowTime = 3.1F,
                  kOutsidePlace = -900;
  const WheelSpinSettings slow{.seconds = 6}, slower{.seconds = 8};
  SlotSound& sound = SlotSound::Instance();
  outer->node->rotation = inner->node->rotation = {};
  shine->SetActive(false);
  title->SetText("FREE GAMES, AND THEIR ROWS");
  sound.StopAllLoopMusic();
  sound.DealMusic_EnterBonusGame("th10021_wheel_bg");
  Play("WheelBonus");
  Play("wheel_appear");
  FadeIn(*node);
  root->anchoredPosition.x = kOutsidePlace;
  AnchorMoveTo(*root, {0, root->anchoredPosition.y}, kEntryTime)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kEntryTime + kReadyTime);
  Play("wheel_spin");
  co_await WaitTimeAsync(kStartDelay);
  Play("wheel_stop");
  SpinWheelTo(*outer->node, AngleOf(kGames, games), slow).Detach();
  co_await SpinWheelTo(*inner->node, AngleOf(kRows, rows), slower);
  co_await WaitTimeAsync(kPause);
  sound.StopAllLoopMusic();
  Play("wheel_result");
  shine->SetActive(true);
  title->SetText(games == kGrandOnRing ? "GRAND JACKPOT!"
                                       : std::to_string(games) + " FREE GAMES, " + std::to_string(rows) + " ROWS");
  PunchScale(*title->node, {0.2F, 0.2F, 0}, 0.4F, 1);
  co_await WaitTimeAsync(kShowTime);
}

Task<> RingWheel::Leave() {
  constexpr float kExitTime = 0.85F, kOutsidePlace = 900;
  Play("wheel_appear");
  AnchorMoveTo(*root, {kOutsidePlace, root->anchoredPosition.y}, kExitTime)->SetEase(Ease::InQuad);
  co_await WaitTimeAsync(kExitTime);
  FadeOut(*node);  // the next screen brings its own dark background
}

}  // namespace Theme10021
