#include "screen_checks.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "machine_panels.h"

static constexpr std::string_view kDigits = "0123456789";

// True if a counter is higher than its limit, as in "3 OF 2".
static bool HasTooMany(const std::string& words) {
  const std::size_t of = words.find(" OF ");
  if (of == words.npos || of == 0 || !std::isdigit(words[of - 1]) || !std::isdigit(words[of + 4])) return false;
  const std::size_t before = words.find_last_not_of(kDigits, of - 1);
  return std::atoll(&words[before == words.npos ? 0 : before + 1]) > std::atoll(&words[of + 4]);
}

static std::int64_t CoinsIn(std::string words) {
  std::erase(words, ',');
  return words.find_first_not_of(kDigits) == words.npos ? std::atoll(words.c_str()) : 0;
}

void ScreenChecks::Read(const Text& text) {
  const std::string& words = text.GetText();
  const std::string& name = text.node->name;
  EXPECT_FALSE(HasTooMany(words)) << name << " says " << words;
  if (name.find("Total") == name.npos && name.find("Sum") == name.npos) return;
  const std::int64_t now = sumsNow_[&text] = CoinsIn(words);
  const auto before = sums_.find(&text);
  if (before != sums_.end() && now > 0) EXPECT_GE(now, before->second) << name << " falls";
}

// Finds parts that cover each other and differ only in the number in their names, like "Cell3" and "Cell4".
void ScreenChecks::FindTwins(const Node& above) {
  // ignores parts thinner than kMinSize, which may be an edge that two pieces share
  constexpr float kMinAlpha = 0.1F, kMinSize = 10;
  std::map<std::tuple<std::string, long, long>, const Node*> seen;
  for (const Node* const node : above.Children()) {
    // skips paylines, because each consists of two strokes in the same place
    if (!node->ActiveSelf() || node->name == "WinLines") continue;
    FindTwins(*node);
    const auto* const graphic = node->Get<Graphic>();
    const auto* const group = node->Get<CanvasGroup>();
    if (!graphic || graphic->color.a < kMinAlpha || (group && group->alpha < kMinAlpha)) continue;
    const Rect at = node->WorldRect();
    const std::string kind = node->name.substr(0, node->name.find_last_not_of(kDigits) + 1);
    if (at.width < kMinSize || at.height < kMinSize || kind.empty()) continue;
    const auto [twin, isAlone] = seen.try_emplace({kind, std::lround(at.Center().x), std::lround(at.Center().y)}, node);
    if (isAlone) continue;
    const std::string twins = above.name + "/" + twin->second->name + " and " + node->name;
    twinsNow_[twins] = twins_[twins] + 1;
  }
}

void ScreenChecks::FindStunted(const Node& above) {
  constexpr float kMinAlpha = 0.1F, kMinScale = 0.02F, kMinSize = 0.29F;
  constexpr int kPatience = 6;
  for (const Node* const node : above.Children()) {
    const auto* const group = node->Get<CanvasGroup>();
    if (!node->ActiveSelf() || (group && group->alpha < kMinAlpha)) continue;
    const float scale = std::min(std::abs(node->scale.x), std::abs(node->scale.y));
    if (scale < kMinScale) continue;
    FindStunted(*node);
    if (scale > kMinSize || !node->GetBelow<Graphic>()) continue;
    const auto before = small_.find(node);
    const int looks = before != small_.end() && before->second.scale == scale ? before->second.looks + 1 : 0;
    smallNow_[node] = {scale, looks};
    EXPECT_NE(looks, kPatience) << above.name << "/" << node->name << " stays small: " << scale;
  }
}

void ScreenChecks::Look() {
  // Two parts in the same place are a mistake after kPatience checks in a row. Before, one may be fading in over the
  // other.
  constexpr int kInterval = 20, kPatience = 10;
  if (++frames_ % kInterval != 0) return;
  for (const Node* const layer : UIKit::Root().node->Children())
    for (const Node* const panel : layer->Children()) {
      if (!IsOfMachine(*panel, ending_) || !panel->Active()) continue;
      for (const Text* const text : panel->GetAllBelow<Text>()) Read(*text);
      FindTwins(*panel);
      FindStunted(*panel);
    }
  for (const auto& [twins, looks] : twinsNow_) EXPECT_NE(looks, kPatience) << twins << " lie in one place";
  sums_ = std::exchange(sumsNow_, {}), twins_ = std::exchange(twinsNow_, {});
  small_ = std::exchange(smallNow_, {});
}
