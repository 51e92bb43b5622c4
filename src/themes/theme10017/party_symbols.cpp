// The symbols of the table-wide game, a party at the diner: food, stars, players and multipliers.

#include "rules/theme10017/party.h"
#include "slot/social/player_symbols.h"
#include "themes/theme10017/party.h"

namespace Theme10017 {

namespace {

// numbers of the symbols' pictures
constexpr int kFirstLook = 100, kStarLook = 110, kSeatLook = 111, kTimesLook = 112;
constexpr float kSize = 96;
constexpr const char* kFigures[Party::kSymbols] = {"🍔", "🌭", "🍟", "🍩", "🍦", "🧁", "🍪"};

Symbol Row(int id, SymbolType type, int look) {
  Symbol symbol = SymbolOf(kMachine, id, type, look);
  symbol.mPathKuang = "SymbolKuang_Party10017";
  return symbol;
}

void ShowTimes(const Node& symbol, int id) { symbol.FindDeep("Times")->Get<Text>()->SetText("X" + std::to_string(id)); }
void BuildTimes(Node& root) { AddSymbolText(root, "Times", 0, 40); }

template <void (*show)(const Node&, int)>
class Standing : public AbstractSlotSymbol {
  void OnShow(int value, SymbolType) override { show(*node, SymbolId = value); }
};
template <void (*show)(const Node&, int)>
class Moving : public AbstractSlotSymbolAnim {
  void OnInit(int column, int row, int value, SymbolType type) override {
    AbstractSlotSymbolAnim::OnInit(column, row, value, type);
    show(*node, value);
  }
};
template <void (*build)(Node&), void (*show)(const Node&, int)>
SymbolLook Look(int look, const char* sprite) {
  return {.symbol = look,
          .sprite = sprite,
          .standing = [](Node& root) { build(root), root.GetOrAdd<Standing<show>>(); },
          .moving = [](Node& root) { build(root), root.GetOrAdd<Moving<show>>(); },
          .size = kSize};
}

}  // namespace

void AddPartyLooks() {
  std::vector<SymbolLook> looks = {{.symbol = kStarLook, .sprite = "⭐", .size = kSize},
                                   {.symbol = kStarLook + 10, .sprite = "🥤", .size = kSize}};
  for (int i = 0; i < Party::kSymbols; ++i)
    looks.push_back({.symbol = kFirstLook + i, .sprite = kFigures[i], .size = kSize});
  looks.push_back(PlayerLook({.symbol = kSeatLook, .sprite = "theme10017/symbol_0", .size = kSize}, Party::kFirstSeat));
  looks.push_back(Look<BuildTimes, ShowTimes>(kTimesLook, "coin"));
  for (SymbolLook& look : looks) {
    if (!look.standing) look.standing = [](Node& root) { root.GetOrAdd<Standing<[](const Node&, int) {}>>(); };
    if (!look.moving) look.moving = [](Node& root) { root.GetOrAdd<AbstractSlotSymbolAnim>(); };
    AddSymbolLook(kMachine, look);
  }
  AddSymbolFrame("Party10017", {108, 108});
}

std::vector<Symbol> PartySymbols() {
  std::vector<Symbol> symbols;
  for (int id = 0; id < Party::kSymbols; ++id) symbols.push_back(Row(id, SymbolType::Normal, kFirstLook + id));
  symbols.push_back(Row(Party::kWild, SymbolType::Wild, kStarLook + 10));
  symbols.push_back(Row(Party::kStar, SymbolType::Scatter, kStarLook));
  return symbols;
}

Symbol PartySymbolOf(int id) { return Row(id, SymbolType::Bonus, id >= Party::kFirstSeat ? kSeatLook : kTimesLook); }

}  // namespace Theme10017
