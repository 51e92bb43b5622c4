#include "overlay_checks.h"

#include <gtest/gtest.h>

#include "engine/audio.h"
#include "engine/effects.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "engine/ui/canvas.h"
#include "framework/audio_kit.h"
#include "framework/ui_kit.h"
#include "shown.h"
#include "slot/views/win_sizes.h"
#include "ui/panels/ui_mask.h"

// Returns the big-win celebration that covers the screen, or null.
static UIPanel* Display() {
  for (UIPanel* const panel : UIKit::Table())
    if (panel->node->Active() && panel->node->FindDeep("Title") && panel->node->FindDeep("TextTotalWin3")) return panel;
  return nullptr;
}

static int CoinsIn(const Node* rain) {
  int coins = 0;
  if (!rain) return 0;
  for (const ParticleSystem* const falling : rain->GetAllBelow<ParticleSystem>())
    if (falling->Playing()) coins += falling->perSecond;
  return coins;
}

// Returns the sounds that have begun in the last `seconds`.
static std::set<std::string> JustBegun(double seconds) {
  std::set<std::string> names;
  for (const AudioSource* const source : AudioKit::MusicPlayer()->node->Parent()->GetAllBelow<AudioSource>())
    for (const AudioSource::Voice& voice : source->Voices())
      if (voice.time <= seconds && source->HeardVolume(voice) > 0) names.insert(voice.clip->name);
  names.erase("common_winbgmend");  // a tap ends the music of all sizes with this sound
  return names;
}

static int RankOf(const std::string& size) {
  for (int type = int(UIBigWinType::NICE); type <= int(UIBigWinType::UNLIMITE); ++type)
    if (size == NameOf(UIBigWinType(type))) return type - int(UIBigWinType::NICE);
  ADD_FAILURE() << "no win has the size " << size;
  return 0;
}

// Checks the celebration of a win. Each size of win must have its own picture and sounds, and larger wins more falling
// coins.
void OverlayChecks::Compare(const Node& screen, const std::string& size) {
  constexpr double kFrameTime = 0.02;
  const int rank = RankOf(size);
  Look& look = looks_[size];
  look = {Shown::Picture(screen, "Sign"), Shown::Picture(screen, "Rays"), CoinsIn(screen.Find("Rain")),
          JustBegun(Time::RealNow() - since_ + kFrameTime)};
  EXPECT_NE(look.sign, "") << size << " has no sign";
  EXPECT_EQ(look.rays.empty(), rank == 0) << "the rays of " << size;
  EXPECT_EQ(look.coins == 0, rank == 0) << "coins that rain for " << size;
  for (const auto& [other, its] : looks_) {
    const int than = RankOf(other);
    if (than == rank) continue;
    EXPECT_NE(look.sign, its.sign) << size << " and " << other;
    EXPECT_NE(look.rays, its.rays) << size << " and " << other;
    EXPECT_EQ(look.coins > its.coins, rank > than) << size << " and " << other;
    if (rank > 0 && than > 0 && !look.calls.empty()) EXPECT_NE(look.calls, its.calls) << size << " and " << other;
  }
}

void OverlayChecks::Follow(const Node& screen, const std::string& size) {
  constexpr double kStartDelay = 0.05, kMaxDelay = 0.15, kMaxFlashTime = 0.7;  // seconds
  constexpr float kMinFlashAlpha = 0.15F, kFadedAlpha = 0.05F;
  const double now = Time::RealNow();
  const std::string sum = Shown::Words(screen, "TextTotalWin");
  for (const char* const under : {"TextTotalWin2", "TextTotalWin3"})
    EXPECT_EQ(Shown::Words(screen, under), sum) << "lies under the sum";
  if (std::exchange(size_, size) != size) since_ = brightSince_ = now, isCompared_ = false;
  const float flash = Shown::Is(screen, "Flash") ? screen.FindDeep("Flash")->Get<Image>()->color.a : 0;
  if (flash < kFadedAlpha) brightSince_ = now;
  if (now - brightSince_ > kMaxFlashTime) ADD_FAILURE() << "the flash of " << size << " stays", brightSince_ = now;
  if (now - since_ < kStartDelay || std::exchange(isCompared_, true)) return;
  if (now - since_ > kMaxDelay) return;  // after a very long frame, the flash is over
  EXPECT_NE(sum, "") << size << " has no sum";
  if (RankOf(size) > 0) EXPECT_GT(flash, kMinFlashAlpha) << size << " comes without a flash";
  Compare(screen, size);
}

// Checks what follows the celebration of a nice win, the smallest size: the sum appears once more, and then disappears.
void OverlayChecks::WatchAfterglow() {
  constexpr double kFadeInTime = 0.2, kMaxShowTime = 2.5;  // seconds
  const std::vector<UIPanel*> panels = UIKit::Table();
  const auto after = std::ranges::find_if(
      panels, [](const UIPanel* panel) { return panel->node->name == "UINiceWin_Text" && panel->node->Active(); });
  const double now = Time::RealNow();
  if (after == panels.end()) return void(glowsSince_ = now);
  const double glows = now - glowsSince_;
  if (glows > kFadeInTime && !(*after)->Leaving())
    EXPECT_GT((*after)->node->Get<CanvasGroup>()->alpha, 0.9F) << "isn't seen";
  EXPECT_LT(glows, kMaxShowTime) << "a nice win's sum stays";
}

// Checks that the dark mask behind a panel fades together with the panel.
void OverlayChecks::WatchMasks() {
  constexpr double kFadeTime = 0.35;  // seconds
  constexpr float kFadedAlpha = 0.1F;
  std::map<const Node*, double> leaving;
  for (const UIPanel* const panel : UIKit::Table()) {
    if (!panel->Leaving() || !panel->node->Active()) continue;
    for (const Node* const child : panel->node->Children()) {
      const auto* const mask = child->Get<UIMask>();
      if (!mask || !child->Active()) continue;
      const auto before = leaving_.find(child);
      const double since = leaving[child] = before == leaving_.end() ? Time::RealNow() : before->second;
      if (Time::RealNow() - since > kFadeTime)
        EXPECT_LT(GroupsOver(*child).alpha, kFadedAlpha) << panel->node->name << " goes and leaves the screen dark";
    }
  }
  leaving_ = std::move(leaving);
}

// Checks the end of a celebration: its last coins fall to the ground, and its sum is highlighted.
void OverlayChecks::WatchWin() {
  constexpr float kHighlightedScale = 1.01F, kMaxStartScale = 0.95F;
  // In frames. If a celebration takes at least this long to close, its sum must have been highlighted before.
  constexpr int kHighlightDelay = 10;
  UIPanel* const display = Display();
  if (shown_.Get() != display) {
    EXPECT_TRUE(isMarked_ || leaves_ < kHighlightDelay) << "the sum of " << size_ << " just ends";
    shown_ = display, size_.clear(), isMarked_ = false, leaves_ = 0;
    brightSince_ = Time::RealNow();
    if (display)
      EXPECT_LT(display->node->FindDeep("root")->scale.x, kMaxStartScale) << display->node->name << " doesn't jump in";
  }
  if (!display) return;
  const Node& screen = *display->node;
  isMarked_ = isMarked_ || screen.FindDeep("TextTotalWin")->scale.x > kHighlightedScale;
  if (!display->Leaving()) return Follow(screen, Shown::Words(screen, "Title"));
  if (++leaves_ > 1 || !isCompared_ || RankOf(size_) == 0) return;
  const Node* const rain = UIKit::Root().PopUI->Find("Rain");
  EXPECT_TRUE(rain) << "the coins of " << size_ << " vanish in the air";
  EXPECT_EQ(CoinsIn(rain), 0) << "it rains on after " << size_;
}

// Runs all checks, except while the player leaves a machine: behind the loading screen, all animations stand still.
void OverlayChecks::Watch() {
  if (const Node* const loading = UIKit::Root().node->FindDeep("UILoadingTable"); loading && loading->Active()) return;
  WatchWin();
  WatchAfterglow();
  WatchMasks();
}
