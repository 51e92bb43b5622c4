#include "ui/popup/gift_counts.h"

#include "api/pop_scene.h"
#include "base/numbers.h"
#include "base/texts.h"

namespace {

constexpr std::size_t kScenes = std::size_t(PopScene::Max);

// Resizes a gift's list to one count for each PopScene.
void Fit(std::vector<int>& showTimeLst) { showTimeLst.resize(kScenes); }

}  // namespace

GiftCounts::GiftCounts(const std::vector<Gift>& gifts) {
  for (const Gift& gift : gifts) {
    const auto known = std::ranges::find(gifts_, gift.giftId, &Gift::giftId);
    Gift& entered = known == gifts_.end() ? gifts_.emplace_back() : *known;
    entered = gift;
    Fit(entered.showTimeLst);
  }
}

const GiftCounts::Gift* GiftCounts::Find(int giftId) const {
  const auto found = std::ranges::find(gifts_, giftId, &Gift::giftId);
  return found == gifts_.end() ? nullptr : &*found;
}

bool GiftCounts::MayShow(PopScene popScene, int giftId) const {
  const Gift* const gift = Find(giftId);
  return gift && (gift->ctrlTimes == -1 || gift->showTimeLst[int(popScene) - 1] < gift->ctrlTimes);
}

void GiftCounts::Count(PopScene popScene, int giftId) {
  const auto gift = std::ranges::find(gifts_, giftId, &Gift::giftId);
  if (gift == gifts_.end()) return;  // only gifts with a limit are counted
  int& times = gift->showTimeLst[int(popScene) - 1];
  times = WrapAdd(times, 1);
}

void GiftCounts::Reset() {
  for (Gift& gift : gifts_) std::ranges::fill(gift.showTimeLst, 0);
}

std::string GiftCounts::ToText() const {
  std::string text;
  for (const Gift& gift : gifts_) {
    text += std::to_string(gift.giftId);
    for (const int times : gift.showTimeLst) text += "_" + std::to_string(times);
    text += ";";
  }
  return text;
}

void GiftCounts::FromText(std::string_view text) {
  for (const std::string& piece : Split(text, ';')) {
    const std::vector<std::string> parts = Split(piece, '_');
    const auto gift = std::ranges::find(gifts_, NumberOr<int>(parts[0]), &Gift::giftId);
    if (gift == gifts_.end()) continue;
    gift->showTimeLst.clear();
    for (std::size_t i = 1; i < parts.size(); ++i) gift->showTimeLst.push_back(NumberOr<int>(parts[i]));
    Fit(gift->showTimeLst);
  }
}
