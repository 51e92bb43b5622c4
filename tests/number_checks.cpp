#include "number_checks.h"

#include <gtest/gtest.h>

#include <optional>

#include "api/game_app.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/scene.h"
#include "api/user.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "protocol/PlatData/lounge.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/open_panels.h"

// Returns the numbers in a text. For "1,200/3M points", these are 1200 and 3000000.
static std::vector<double> NumbersIn(std::string_view words) {
  constexpr std::string_view kDigits = "0123456789", kThousands = "KMBT";
  std::vector<double> numbers;
  for (std::size_t at = 0; (at = words.find_first_of(kDigits, at)) != words.npos;) {
    const std::size_t end = std::min(words.find_first_not_of("0123456789,.", at), words.size());
    std::string digits(words.substr(at, end - at));
    std::erase(digits, ',');
    const std::size_t thousands = end < words.size() ? kThousands.find(words[end]) + 1 : 0;
    numbers.push_back(std::strtod(digits.c_str(), nullptr) * std::pow(1000, thousands));
    at = end;
  }
  return numbers;
}

static std::string PathOf(const Node& node) {
  return node.name.starts_with("UI") || !node.Parent() ? node.name : PathOf(*node.Parent()) + "/" + node.name;
}

// Returns the fraction that a text such as "3/5" or "60%" stands for, from 0 to 1, or none for other texts.
static std::optional<double> PartIn(const std::string& words) {
  const auto numbers = NumbersIn(words);
  if (std::ranges::count(words, '/') == 1 && words.find('<') == words.npos && numbers.size() == 2)
    return std::clamp(numbers[0] / std::max(numbers[1], 1.0), 0.0, 1.0);
  if (words.ends_with('%') && words.find_first_not_of("0123456789") == words.size() - 1)
    return std::clamp(numbers[0] / 100, 0.0, 1.0);
  return std::nullopt;
}
// Returns the text beside a progress bar, such as "3/5", or null if there is none.
static const Text* CountBeside(const Node& bar) {
  const Node* row = bar.Parent();
  for (int up = 0; up < 2 && row; ++up, row = row->Parent())
    for (const Node* const child : row->Children())
      if (const auto* const text = child->Get<Text>(); text && child->Active() && PartIn(text->GetText())) return text;
  return nullptr;
}

static void AddWrongBars(const Node& panel, std::vector<std::string>& wrong) {
  // Names of texts that are beside a progress bar, but don't say how far it is filled.
  constexpr std::string_view kIgnoredTexts[] = {"lCurPoint", "ProcTxt", "Count", "Lvl"};
  constexpr double kTolerance = 0.08;  // some bars are never completely empty
  for (const Image* const bar : panel.GetAllBelow<Image>()) {
    const bool isFilled = bar->type == Image::Type::Filled;
    if (!bar->node->Active() || (!isFilled && !(bar->sprite && bar->sprite->name.starts_with("fill_")))) continue;
    const Text* const count = CountBeside(*bar->node);
    if (!count || std::ranges::count(kIgnoredTexts, count->node->name) > 0) continue;
    const double shown = isFilled ? bar->fillAmount : 1;  // an image that isn't partly filled counts as full
    if (std::abs(shown - *PartIn(count->GetText())) > kTolerance)
      wrong.push_back(PathOf(*bar->node) + " shows " + std::to_string(shown) + " of " + count->GetText());
  }
}

// Checks that the places in a ranking follow each other without a gap: "1", "2", "3", "4-10", "11+".
static void AddWrongPlaces(const Node& list, std::vector<std::string>& wrong) {
  double last = 0;
  std::vector<const Node*> rows(list.Children().begin(), list.Children().end());
  std::ranges::stable_sort(rows, std::greater(), [](const Node* row) { return row->anchoredPosition.y; });
  for (const Node* const row : rows)
    for (const Text* const text : row->GetAllBelow<Text>()) {
      if (!text->node->Active() || !text->node->name.starts_with("rank")) continue;
      const auto places = NumbersIn(text->GetText());
      if (places.empty()) continue;
      if ((last > 0 && places.front() != last + 1) || places.back() < places.front())
        wrong.push_back(PathOf(*text->node) + " says " + text->GetText() + " after " + std::to_string(int(last)));
      last = places.back();
    }
}

static constexpr std::string_view kCoins = "coins";

bool NumberChecks::WasSaid(double number) const {
  constexpr double kRemembers = 20;
  const auto found = said_.find(number);
  return found != said_.end() && Time::RealNow() - found->second < kRemembers;
}

// Returns true if a screen has shown this amount, in full or shortened: 1,900,000 as "1M".
bool NumberChecks::WasWritten(double coins) const {
  constexpr double kTolerance = 0.01;
  const auto isIt = [&](const auto& said) {
    double unit = 1;
    while (unit * 10 <= said.first && std::fmod(said.first, unit * 10) == 0) unit *= 10;
    return coins <= said.first + std::max(unit, said.first * kTolerance) && WasSaid(said.first);
  };
  return std::any_of(said_.lower_bound(coins / 2), said_.upper_bound(coins * (1 + kTolerance)), isIt);
}

// Returns true for goods that come with spins, so that no panel announces them.
static bool ComesByTheWay(int goods, std::int64_t more) {
  using namespace Define::C_Common;
  const bool isBox = goods >= GoodsID::BuidDreamBox_1 && goods <= GoodsID::BuidDreamBox_4;
  return goods == GoodsID::LoungePoint || goods == GoodsID::MergeProp ||
         (isBox && more == 1 && GameApp::Interface().GetSystem<ISceneSystem>()->IsInGame());
}

void NumberChecks::Follow() {
  if (said_.empty()) return;  // no panel has shown a number yet, because the game is still starting
  const std::int64_t shown = GameApp::Interface().GetModel<IUserModel>()->VisibleGold();
  const std::int64_t more = shown - std::exchange(shown_, shown);
  if (countsCoins && more > 0 && more != shown)
    changes_.push_back({std::string(kCoins), Coins::MultiplyGold_1(double(more)), Time::RealNow()});
  constexpr int kDiamonds = 0;
  std::map<int, std::int64_t> has{{kDiamonds, GameApp::Interface().GetModel<IUserModel>()->Diamond()}};
  for (const auto& prop : GameApp::Interface().GetModel<IGoodsModel>()->NormalPropList())
    has[*prop->propID] += *prop->totalNum;
  for (const auto& [id, count] : has) {
    const auto before = has_.find(id);
    if (before == has_.end() || before->second == count || ComesByTheWay(id, count - before->second)) continue;
    // Goods may disappear at the end of a season. So if there is less than before, only diamonds are checked.
    if (id != kDiamonds && count < before->second) continue;
    changes_.push_back({id == kDiamonds ? "diamonds" : "goods " + std::to_string(id), double(count - before->second),
                        Time::RealNow()});
  }
  has_ = std::move(has);
}

void NumberChecks::Look() {
  constexpr double kMaxWait = 15;
  constexpr int kLasts = 4;
  for (const UIPanel* const panel : UIKit::Table())
    for (const Text* const text : panel->node->GetAllBelow<Text>())
      for (const double number : NumbersIn(text->GetText())) said_[number] = Time::RealNow();
  std::erase_if(changes_, [this](const Change& change) {
    if (!isTold || (change.what == kCoins ? WasWritten(change.number) : WasSaid(std::abs(change.number)))) return true;
    if (Time::RealNow() - change.since < kMaxWait) return false;
    ADD_FAILURE() << "no screen has told the player of " << change.number << " " << change.what;
    return true;
  });

  std::vector<std::string> wrong;
  for (const UIPanel* const panel : UIKit::Table()) {
    AddWrongBars(*panel->node, wrong);
    for (const ScrollView* const list : panel->node->GetAllBelow<ScrollView>())
      if (list->content) AddWrongPlaces(*list->content, wrong);
  }
  std::map<std::string, int> looks;
  for (const std::string& each : wrong)
    if ((looks[each] = wrong_[each] + 1) == kLasts) ADD_FAILURE() << each;
  wrong_ = std::move(looks);
}
