#include "slot/picks/pick_tiles.h"

#include "engine/frame.h"
#include "engine/random.h"
#include "slot/machine/machine_view.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/widgets/button_feedback.h"

using DelayManager::WaitTimeAsync;

void PickTiles::Close() {
  if (tiles_.empty())
    while (Node* const tile = node->FindDeep("Tile" + std::to_string(tiles_.size()))) {
      const int number = int(tiles_.size());
      tiles_.push_back(tile->Get<Button>()->Click([this, number] { Tap(number); }));
    }
  for (int tile = 0; tile < int(tiles_.size()); ++tile) {
    if (!tapSound.empty()) KeepOwnSound(Tile(tile));
    Node* const closed = Tile(tile).FindDeep("Closed");
    Tweens::Kill(closed);
    closed->SetActive(true);
    if (fades > 0) closed->GetOrAdd<CanvasGroup>()->alpha = 1;
    Node* const open = Tile(tile).FindDeep("Open");
    open->SetActive(false);
    if (CanvasGroup* const faded = open->Get<CanvasGroup>()) faded->alpha = 1;
    if (Node* const glow = Tile(tile).FindDeep("Glow")) glow->SetActive(false);
    Tile(tile).GetOrAdd<CanvasGroup>()->alpha = 1;
    Tile(tile).scale = {1, 1, 1};
  }
}

void PickTiles::Open(int tile, int which) {
  Node* const open = Tile(tile).FindDeep("Open");
  Node* const closed = Tile(tile).FindDeep("Closed");
  if (fades > 0)
    FadeTo(*closed, 0, fades)->OnComplete([closed] { closed->SetActive(false); });
  else
    closed->SetActive(false);
  open->SetActive(true);
  Draw(*open, which);
}

void PickTiles::Tap(int tile) {
  if (IsTaken(tile)) return;
  if (const auto next = std::exchange(next_, nullptr))
    next->Set(tile);
  else if (meanwhile != Meanwhile::Nothing && std::ranges::count(waiting_, tile) == 0)
    waiting_.push_back(tile);
}

std::vector<int> PickTiles::Closed() const {
  std::vector<int> closed;
  for (int tile = 0; tile < int(tiles_.size()); ++tile)
    if (!IsTaken(tile) && Tile(tile).Active()) closed.push_back(tile);
  return closed;
}

void PickTiles::Shimmer() {
  constexpr float kSeconds = 0.9F;
  const std::vector<int> closed = Closed();
  if (closed.empty()) return;
  Node& any = Tile(closed[std::size_t(Random::Int(0, int(closed.size())))]);
  PunchScale(*any.FindDeep("Closed"), {0.22F, 0.22F, 0}, kSeconds, 3);
}

Task<int> PickTiles::Next() {
  if (!waiting_.empty()) {
    const int tile = waiting_.front();
    waiting_.erase(waiting_.begin());
    co_return tile;
  }
  Waits(true);
  const auto next = next_ = std::make_shared<Promised<int>>(*this);
  TimerId shimmer = shimmers > 0 ? Every(*this, shimmers, [this] { Shimmer(); }) : TimerId();
  const int tile = co_await *next;
  Cancel(shimmer);
  Waits(false);
  co_return tile;
}

Task<> PickTiles::Pick(int count, SavedProgress<std::vector<int>>& kept) {
  // Number of the tile that is being opened, from 1; 0: none. After re-entry, this tile is opened first.
  SavedProgress<> opening("Opening" + node->name);
  Close();
  taps = kept.Get();
  taps.resize(std::min(taps.size(), std::size_t(std::max(count, 0))));
  std::erase_if(taps, [&](int tile) { return tile < 0 || tile >= int(tiles_.size()); });
  faces = int(taps.size());
  for (int which = 0; which < faces; ++which) Open(taps[std::size_t(which)], which);
  Tapped();
  Seen();
  int interrupted = opening.Get() - 1;
  const float delay = interrupted < 0 && taps.empty() ? inputDelay : resumeDelay;
  if (delay > 0) co_await WaitTimeAsync(delay);
  waiting_.clear();
  const int last = std::min(count, int(tiles_.size())) - 1;
  while (int(taps.size()) <= last) {
    int tile = std::exchange(interrupted, -1);
    if (tile < 0 || tile >= int(tiles_.size()) || IsTaken(tile)) tile = co_await Next();
    const int which = int(taps.size());
    taps.push_back(tile);
    Tapped();
    opening.Set(tile + 1);
    if (meanwhile == Meanwhile::AtOnce && which < last)
      StartRoutine(Turn(tile, which));
    else
      co_await Turn(tile, which);
    kept.Set(taps);
    opening.Set(0);
  }
}

Task<> PickTiles::Turn(int tile, int which) {
  constexpr float kPopTime = 0.5F;
  if (!tapSound.empty()) SlotSound::Instance().PlaySound(tapSound);
  PunchScale(Tile(tile), {0.2F, 0.2F, 0}, kPopTime, 2);
  if (opens > 0) co_await WaitTimeAsync(opens);
  Open(tile, which);
  ++faces;
  Seen();
  if (pauseTime > 0) co_await WaitTimeAsync(pauseTime);
  MachineState::ResetSkip();  // an earlier press of STOP doesn't count for what follows
  co_await Opened(Tile(tile), which);
}

static constexpr float kFadedAlpha = 0.4F, kFadeTime = 0.3F;

void PickTiles::Fade(Node& tile) { FadeTo(tile, kFadedAlpha, kFadeTime); }

void PickTiles::FadeClosed() const {
  for (int tile = 0; tile < int(tiles_.size()); ++tile)
    if (!IsTaken(tile)) Fade(Tile(tile));
}

Task<> PickTiles::RevealRemaining(int count) {
  int which = int(taps.size());
  const int end = which + count;
  for (int tile = 0; tile < int(tiles_.size()) && which < end; ++tile) {
    if (IsTaken(tile)) continue;
    if (fades <= 0) FadeOut(*Tile(tile).FindDeep("Closed"), kFadeTime);
    Open(tile, which++);
    Node* const open = Tile(tile).FindDeep("Open");
    open->GetOrAdd<CanvasGroup>()->alpha = 0;
    FadeTo(*open, kFadedAlpha, kFadeTime);
  }
  if (count > 0) co_await WaitTimeAsync(seen);
}
