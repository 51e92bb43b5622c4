#include "sum_checks.h"

#include <gtest/gtest.h>

#include <cmath>

#include "api/game_app.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "machine_panels.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/board/slot_game.h"
#include "ui/coins/coins.h"

namespace {

// Returns 1,500,000 for "1.5M", or none if the text isn't a number.
std::optional<std::int64_t> AmountIn(std::string text) {
  constexpr std::pair<char, double> kUnits[] = {{'K', 1e3}, {'M', 1e6}, {'B', 1e9}};
  if (text.empty() || text.find_first_not_of("0123456789,.KMB") != text.npos) return {};
  const auto* const unit = std::ranges::find(kUnits, text.back(), &std::pair<char, double>::first);
  std::erase(text, ',');
  return std::llround(std::strtod(text.c_str(), nullptr) * (unit == std::end(kUnits) ? 1 : unit->second));
}
std::int64_t AmountIn(const Text& text) { return AmountIn(text.GetText()).value_or(0); }

bool IsBelowZero(const std::string& words) {  // "4-10" isn't below zero
  for (std::size_t i = 0; i + 1 < words.size(); ++i)
    if (words[i] == '-' && std::isdigit(words[i + 1]) && (i == 0 || !std::isalnum(words[i - 1]))) return true;
  return false;
}
// Returns the number in "SPINS LEFT: 2 OF 3" or "2 SPINS LEFT"; none for other texts.
std::optional<std::int64_t> SpinsIn(const std::string& words) {
  const std::size_t digit = words.find_first_of("0123456789");
  if (digit == words.npos || words.find("SPIN") == words.npos || words.find(" LEFT") == words.npos) return {};
  return std::atoll(&words[digit]);
}

// Returns true for sums that grow with each single coin. Other sums may grow by several coins at once.
bool GrowsCoinByCoin(const Text& sum) {
  constexpr std::string_view kSums[] = {"reward", "TextBox", "TextCollected", "TextCounter", "TextGathered"};
  return std::ranges::count(kSums, sum.node->name) > 0;
}

}  // namespace

const Text* SumChecks::Dialog() const {
  for (const Node* const panel : UIKit::Root().GetTransform(UILevel::PopUI)->Children()) {
    const bool isWinSize =
        panel->name.find("igWin") != std::string::npos || panel->name.find("igwin") != std::string::npos;
    const Node* const win = IsOfMachine(*panel, ending_) && !isWinSize ? panel->FindDeep("TextTotalWin") : nullptr;
    if (win && win->Active()) return win->Get<Text>();
  }
  return nullptr;
}

std::int64_t SumChecks::OnTheReels() {
  if (!SlotGame::instance) return 0;
  const Rect reels = SlotGame::instance->node->WorldRect();
  std::int64_t coins = 0;
  for (const Text* const text : SlotGame::instance->node->GetAllBelow<Text>())
    if (text->node->name == "Amount" && reels.Contains(text->node->WorldRect().Center())) coins += AmountIn(*text);
  return coins;
}

bool SumChecks::IsShown(std::int64_t amount, std::int64_t sum) const {
  // For how many frames an amount counts as shown: kRecentFrames on a single coin, kNewFrames as the sum of all coins.
  constexpr int kRecentFrames = 360, kNewFrames = 120;
  constexpr std::int64_t kBillion = 1'000'000'000;
  // Large sums are shown with few digits: 1,176,000,000 as 1.1B. So amounts may differ by up to `close`.
  const std::int64_t close = std::max(amount / (amount < kBillion ? 100 : 10), sum < kBillion ? 0 : kBillion / 10);
  const auto within = [&](const Seen& seen, int frames) {
    return std::any_of(seen.lower_bound(amount - close), seen.upper_bound(amount + close),
                       [&](const auto& each) { return frames_ - each.second < frames; });
  };
  return within(shown_, kRecentFrames) || within(together_, kNewFrames);
}

void SumChecks::Read(const Text& text, Numbers& sums, Numbers& spins) {
  constexpr std::int64_t kCoins = 1'000;  // smaller numbers aren't coins
  const std::string& words = text.GetText();
  const std::string& name = text.node->name;
  EXPECT_FALSE(IsBelowZero(words)) << name << " says " << words;
  if (const auto left = SpinsIn(words)) {
    const auto before = spins_.find(&text);
    if (before != spins_.end()) EXPECT_GE(*left, before->second - 1) << name << " says " << words;
    spins[&text] = *left;
  }
  const auto amount = AmountIn(words);
  const auto before = sums_.find(&text);
  if (!amount || name == "TableOwn") return;  // "TableOwn" belongs to the table-wide game, and not to the spin
  if (*amount == 0) {
    sums[&text] = steady_[&text] = 0;
    return;
  }
  if (before == sums_.end() || *amount < before->second) return;
  sums[&text] = *amount;
  std::int64_t& steady = steady_[&text];
  const bool isSteady = *amount == before->second && *amount > steady;
  if (isSteady && GrowsCoinByCoin(text)) {
    const std::int64_t more = *amount - std::exchange(steady, *amount);
    EXPECT_TRUE(IsShown(more, *amount)) << name << " has grown by " << more << " to " << words;
  }
  if (*amount >= kCoins && *amount > before->second) counted_ = *amount;
}

void SumChecks::ReadJackpots() {
  constexpr int kDigits = 12;
  const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
  const auto add = [this](const auto& game) {
    if (!game) return;
    std::int64_t all = 0;
    for (const auto& jackpot : game->jpWin) {
      if (*jackpot->jpWin <= 0) continue;
      const std::int64_t paid = AmountIn(Coins::TransGoldValue(jackpot->jpWin, kDigits)).value_or(0);
      jackpots_.try_emplace(paid, false);
      all += paid;
    }
    // One coin may stand for several jackpots, as in "X3 MINOR". So their sum counts as shown, too.
    shown_[all] = frames_;
  };
  add(slot->MainGame), add(slot->FreeGame), add(slot->BonusGame);
}

// Marks jackpots of this amount as shown. Skips the jackpot bar, which shows what the next win would pay.
void SumChecks::FindJackpot(const Text& text, std::int64_t amount) {
  if (text.node->name.starts_with("textJp") || text.node->name.starts_with("TextJP")) return;
  for (auto& [paid, isRead] : jackpots_) isRead = isRead || std::abs(paid - amount) <= paid / 100;
}

void SumChecks::Forget() {
  counted_ = 0;
  // These machines add something to the jackpot or multiply it, and show only the result.
  constexpr std::string_view kChangingMachines[] = {"_10020", "_10025", "_10062"};
  for (auto& [paid, isRead] : jackpots_)
    EXPECT_TRUE(std::exchange(isRead, true) || std::ranges::count(kChangingMachines, ending_) > 0)
        << "no screen has told the player of a jackpot of " << paid;
}

void SumChecks::Look() {
  constexpr int kInterval = 6;
  if (++frames_ % kInterval != 0) return;
  const Node& popUI = *UIKit::Root().GetTransform(UILevel::PopUI);
  if (const Text* const dialog = Dialog(); dialog != dialog_) {
    if (dialog_ && sum_ > 0) Compare();
    dialog_ = dialog, sum_ = std::exchange(counted_, 0);
    isOfFreeGames_ = GameApp::Interface().GetModel<ISlotGameModel>()->HasFreeGame;
  }
  if (dialog_) said_ = AmountIn(*dialog_);
  total_ = AmountIn(*popUI.FindDeep("InfoTotalWin")->FindDeep("TextTotalWin")->Get<Text>());
  together_[OnTheReels()] = frames_;
  ReadJackpots();
  Numbers sums, spins;
  for (const Node* const layer : UIKit::Root().node->Children())
    for (const Node* const panel : layer->Children()) {
      if (!IsOfMachine(*panel, ending_)) continue;
      for (const Text* const text : panel->GetAllBelow<Text>()) {
        const std::string& words = text->GetText();
        const std::int64_t amount = AmountIn(words.starts_with('+') ? words.substr(1) : words).value_or(0);
        if (!GrowsCoinByCoin(*text)) shown_[amount] = frames_;
        FindJackpot(*text, amount);
        if (layer != &popUI) Read(*text, sums, spins);
      }
    }
  sums_ = std::move(sums), spins_ = std::move(spins);
}

void SumChecks::Compare() const {
  // Texts may be rounded. With few digits, 5,083,354,000 is written as 5B.
  constexpr std::int64_t kShortStep = 100'000'000;
  const bool agrees = std::abs(said_ - sum_) < std::max(said_ / 100, sum_ % kShortStep == 0 ? kShortStep : 0);
  // in free games, the dialog's sum may also include the wins on paylines, with or without those of the base game
  const bool hasMore = isOfFreeGames_ && said_ > sum_ && said_ <= total_;
  EXPECT_TRUE(agrees || hasMore) << sum_ << " were counted up, and the dialog says " << said_;
}
