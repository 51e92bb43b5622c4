#include "slot/picks/three_alike.h"

#include "engine/skeleton.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

void ThreeAlike::Close() {
  for (Element<Button>& tile : tiles) {
    tile->node->FindDeep("Closed")->SetActive(true);
    tile->node->FindDeep("Open")->SetActive(false);
    tile->node->GetOrAdd<CanvasGroup>()->alpha = 1;
    tile->node->scale = {1, 1, 1};
  }
}

void ThreeAlike::Open(int tile, int kind) {
  Node* const open = tiles[tile]->node->FindDeep("Open");
  tiles[tile]->node->FindDeep("Closed")->SetActive(false);
  open->SetActive(true);
  show(*open, kind);
}

void ThreeAlike::Mark(const std::vector<int>& taps, const std::vector<int>& kinds, bool isOver) {
  constexpr float kFaint = 0.4F;
  const auto seen = std::span(kinds).first(std::min(taps.size(), kinds.size()));
  for (std::size_t i = 0; i < seen.size(); ++i) {
    const auto alike = std::ranges::count(seen, seen[i]);
    Node& tile = *tiles[taps[i]]->node;
    tile.FindDeep("Glow")->SetActive(alike >= needed - 1);
    if (isOver && alike < needed) FadeTo(tile, kFaint, 0.3F);
    if (isOver && alike >= needed) PunchScale(tile, {0.2F, 0.2F, 0}, 1, 4);
  }
}

Task<> ThreeAlike::Play(std::vector<int> kinds, KeptPlace<std::vector<int>>& kept) {
  constexpr float kDeaf = 2, kOpens = 0.5F;
  Close();
  std::vector<int> taps = kept.Get();
  taps.resize(std::min(taps.size(), kinds.size()));
  for (std::size_t i = 0; i < taps.size(); ++i) Open(taps[i], kinds[i]);
  Mark(taps, kinds, false);
  co_await WaitTimeAsync(kDeaf);
  while (taps.size() < kinds.size()) {
    std::vector<int> closed;
    std::vector<Ref<Button>> buttons;
    for (int tile = 0; tile < kTiles; ++tile)
      if (std::ranges::count(taps, tile) == 0) closed.push_back(tile), buttons.push_back(tiles[tile]);
    const int tapped = closed[std::size_t(co_await Tapped(buttons))], kind = kinds[taps.size()];
    taps.push_back(tapped);
    kept.Set(taps);
    if (!tapSound.empty()) SlotSound::Instance().PlaySound(tapSound);
    PunchScale(*tiles[tapped]->node, {0.2F, 0.2F, 0}, kOpens, 2);
    co_await WaitTimeAsync(kOpens / 2);
    Open(tapped, kind);
    Mark(taps, kinds, false);
    co_await WaitTimeAsync(kOpens / 2);
    if (onOpened) co_await onOpened(kind);
  }
  Mark(taps, kinds, true);
  co_await WaitTimeAsync(kOpens);
}
