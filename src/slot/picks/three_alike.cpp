#include "slot/picks/three_alike.h"

#include "engine/skeleton.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

static constexpr float kFaint = 0.4F;

void ThreeAlike::Close() {
  tiles_.clear();
  while (Node* const tile = node->FindDeep("Tile" + std::to_string(tiles_.size())))
    tiles_.push_back(tile->Get<Button>());
  for (const Ref<Button>& tile : tiles_) {
    tile->node->FindDeep("Closed")->SetActive(true);
    tile->node->FindDeep("Open")->SetActive(false);
    tile->node->GetOrAdd<CanvasGroup>()->alpha = 1;
    tile->node->scale = {1, 1, 1};
  }
}

void ThreeAlike::Open(int tile, int kind) {
  Node* const open = tiles_[std::size_t(tile)]->node->FindDeep("Open");
  tiles_[std::size_t(tile)]->node->FindDeep("Closed")->SetActive(false);
  open->SetActive(true);
  show(*open, kind);
}

void ThreeAlike::Mark(const std::vector<int>& taps, const std::vector<int>& kinds, bool isOver) {
  const auto seen = std::span(kinds).first(std::min(taps.size(), kinds.size()));
  if (onSeen) onSeen({seen.begin(), seen.end()});
  const auto wilds = std::ranges::count(seen, wild);
  const auto with = [&](int kind) { return std::ranges::count(seen, kind) + (kind == wild ? 0 : wilds); };
  std::ptrdiff_t most = 0;
  for (const int kind : seen) most = std::max(most, with(kind));
  for (std::size_t i = 0; i < seen.size(); ++i) {
    const auto alike = seen[i] == wild ? most : with(seen[i]);
    Node& tile = *tiles_[std::size_t(taps[i])]->node;
    tile.FindDeep("Glow")->SetActive(alike >= needed - 1);
    if (isOver && alike < needed) FadeTo(tile, kFaint, 0.3F);
    if (isOver && alike >= needed) PunchScale(tile, {0.2F, 0.2F, 0}, 1, 4);
  }
}

void ThreeAlike::ShowOthers(const std::vector<int>& taps) {
  auto next = others.begin();
  for (int tile = 0; tile < int(tiles_.size()) && next != others.end(); ++tile) {
    if (std::ranges::count(taps, tile) != 0) continue;
    Open(tile, *next++);
    FadeTo(*tiles_[std::size_t(tile)]->node, kFaint, 0.3F);
  }
}

Task<> ThreeAlike::Play(std::vector<int> kinds, KeptPlace<std::vector<int>>& kept) {
  constexpr float kDeaf = 2, kOpens = 0.5F, kSeen = 2;
  Close();
  std::vector<int> taps = kept.Get();
  taps.resize(std::min(taps.size(), kinds.size()));
  for (std::size_t i = 0; i < taps.size(); ++i) Open(taps[i], kinds[i]);
  Mark(taps, kinds, false);
  co_await WaitTimeAsync(kDeaf);
  while (taps.size() < kinds.size()) {
    std::vector<int> closed;
    std::vector<Ref<Button>> buttons;
    for (int tile = 0; tile < int(tiles_.size()); ++tile)
      if (std::ranges::count(taps, tile) == 0) closed.push_back(tile), buttons.push_back(tiles_[std::size_t(tile)]);
    const int tapped = closed[std::size_t(co_await Tapped(buttons))], kind = kinds[taps.size()];
    taps.push_back(tapped);
    kept.Set(taps);
    if (!tapSound.empty()) SlotSound::Instance().PlaySound(tapSound);
    PunchScale(*tiles_[std::size_t(tapped)]->node, {0.2F, 0.2F, 0}, kOpens, 2);
    co_await WaitTimeAsync(kOpens / 2);
    Open(tapped, kind);
    Mark(taps, kinds, false);
    co_await WaitTimeAsync(kOpens / 2);
    if (onOpened) co_await onOpened(kind);
  }
  Mark(taps, kinds, true);
  ShowOthers(taps);
  co_await WaitTimeAsync(others.empty() ? kOpens : kSeen);
}

void MatchMarks::Show(const std::vector<int>& tiers, int wild) {
  node->SetActive(true);
  for (int tier = 0; tier < kTiers; ++tier) {
    const auto lit = std::ranges::count(tiers, tier) + std::ranges::count(tiers, wild);
    for (int i = 0; i < kEach; ++i) marks[tier * kEach + i]->SetActive(i < lit);
  }
}
