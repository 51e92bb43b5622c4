#include "slot/picks/match_three.h"

#include "ui/delay_manager.h"

void MatchThree::Draw(Node& open, int which) {
  const auto number = std::size_t(which);
  const int kind = number < kinds_.size() ? kinds_[number] : others[number - kinds_.size()];
  const std::string shown = "Face" + std::to_string(face ? face(kind) : kind);
  for (Node* const each : open.Children())
    if (each->name.starts_with("Face")) each->SetActive(each->name == shown);
}

Task<> MatchThree::Opened(Node&, int which) {
  if (onOpened) co_await onOpened(kinds_[std::size_t(which)]);
}

void MatchThree::Tapped() {
  const auto count = std::min(taps.size(), kinds_.size());
  if (onTapped) onTapped({kinds_.begin(), kinds_.begin() + std::ptrdiff_t(count)});
}

void MatchThree::Seen() {
  const auto count = std::min(std::size_t(faces), kinds_.size());
  if (onSeen) onSeen({kinds_.begin(), kinds_.begin() + std::ptrdiff_t(count)});
  if (glows > 0)
    After(*this, glows, [this, count] { Mark(count, false); });
  else
    Mark(count, false);
}

void MatchThree::Mark(std::size_t count, bool isOver) {
  constexpr int kNeeded = 3;
  const auto seen = std::span(kinds_).first(count);
  const auto wilds = std::ranges::count(seen, wild);
  const auto with = [&](int kind) { return std::ranges::count(seen, kind) + (kind == wild ? 0 : wilds); };
  std::ptrdiff_t most = 0;
  for (const int kind : seen) most = std::max(most, with(kind));
  for (std::size_t i = 0; i < seen.size(); ++i) {
    const auto alike = seen[i] == wild ? most : with(seen[i]);
    Node& tile = Tile(taps[i]);
    tile.FindDeep("Glow")->SetActive(alike >= kNeeded - 1);
    if (isOver && alike < kNeeded) Fade(tile);
    if (isOver && alike >= kNeeded) PunchScale(tile, {0.2F, 0.2F, 0}, 1, 4);
  }
}

Task<> MatchThree::Play(std::vector<int> kinds, SavedProgress<std::vector<int>>& kept) {
  kinds_ = std::move(kinds);
  co_await Pick(int(kinds_.size()), kept);
  if (shines > 0) co_await DelayManager::WaitTimeAsync(shines);
  Mark(std::min(taps.size(), kinds_.size()), true);  // there may be more kinds than tiles
  if (onOver) onOver();
  if (!others.empty()) co_return co_await RevealRemaining(int(others.size()));
  FadeClosed();
  co_await DelayManager::WaitTimeAsync(ends);
}

void MatchMarks::Show(const std::vector<int>& tiers, int wild, bool showsWin) {
  node->SetActive(true);
  for (int tier = 0; tier < kTiers; ++tier) {
    const auto lit = std::ranges::count(tiers, tier) + std::ranges::count(tiers, wild);
    for (int i = 0; i < kMarksPerTier; ++i) marks[tier * kMarksPerTier + i]->SetActive(i < lit);
    const bool isWon = showsWin && lit >= kMarksPerTier;
    near[tier]->SetActive(lit >= kMarksPerTier - 1);
    if (isWon && !won[tier]->ActiveSelf())
      for (Element<Node>* const shines : {&near[tier], &won[tier]}) PunchScale(**shines, {0.1F, 0.3F, 0}, 1.1F, 4);
    won[tier]->SetActive(isWon);
  }
}
