#include "themes/theme10065/cash_symbols.h"

#include "engine/resources.h"
#include "rules/walking_block.h"
#include "slot/machine/coin_symbols.h"
#include "themes/theme10065/define.h"
#include "ui/coins/coins.h"

namespace Theme10065 {

namespace {

constexpr const char* kMachine = "10065";
const std::string kHalves[] = {"Half0", "Half1"};

AssetRef<Sprite> PictureOf(const BlockPrize& prize, bool isGem) {
  constexpr int kFirstCoin = 21, kFirstGem = 121;
  const int symbol = prize.jackpot < 0 ? (isGem ? kGem : kCoin) : prize.jackpot + (isGem ? kFirstGem : kFirstCoin);
  return Resources::Load<Sprite>("theme10065/symbol_" + std::to_string(symbol));
}

void ShowPrize(Node& on, const BlockPrize& prize, bool isGem) {
  constexpr int kDigits = 3;
  on.Get<Image>()->sprite = PictureOf(prize, isGem);
  Text& amount = *on.Find("Amount")->Get<Text>();
  amount.node->SetActive(prize.jackpot < 0);
  amount.SetText(prize.isSpin ? "SPIN" : Coins::TransSymbolValue(StateBet() * prize.tenths / 10, kDigits));
}

void Draw(Node& symbol, int id) {
  const BlockSymbol read = CashSymbol10065(id);
  const bool isGem = read.kind == BlockSymbol::Gem, isTwo = read.prizes.size() > 1;
  for (std::size_t i = 0; i < std::size(kHalves); ++i) {
    Node* const half = symbol.Find(kHalves[i]);
    half->SetActive(isTwo);
    if (isTwo) ShowPrize(*half, read.prizes[i], isGem);
  }
  symbol.Get<Image>()->SetEnabled(!isTwo);
  if (isTwo)
    symbol.Find("Amount")->SetActive(false);
  else if (!read.prizes.empty())
    ShowPrize(symbol, read.prizes.front(), isGem);
}

class CashSymbol : public AbstractSlotSymbol {
  void OnShow(int value, SymbolType) override {
    SymbolId = value;
    Draw(*node, value);
  }
};
class CashSymbolAnim : public AbstractSlotSymbolAnim {
  void OnInit(int column, int row, int value, SymbolType type) override {
    AbstractSlotSymbolAnim::OnInit(column, row, value, type);
    Draw(*node, value);
  }
  using AbstractSlotSymbolAnim::OnInit;
  void OnShowWin() override {}
};

void AddHalves(Node& root, int symbol) {
  AddSymbolAmount(root, kMachine, symbol);
  constexpr float kSize = 72, kShiftX = 36;
  for (std::size_t i = 0; i < std::size(kHalves); ++i) {
    Node* const half = Node::Create(kHalves[i], &root);
    half->Place({i == 0 ? -kShiftX : kShiftX, i == 0 ? 18.F : -18.F}, {kSize, kSize});
    half->Add<Image>()->rayTarget = false;
    AddSymbolAmount(*half, kMachine, symbol);
  }
}

}  // namespace

SymbolLook CashLook(int symbol) {
  return {.symbol = symbol,
          .standing =
              [symbol](Node& root) {
                AddHalves(root, symbol);
                root.Add<CashSymbol>();
              },
          .moving =
              [symbol](Node& root) {
                AddHalves(root, symbol);
                root.Add<CashSymbolAnim>();
              }};
}

Node* HalfOf(Node& symbol, int which) {
  Node* const half = which < int(std::size(kHalves)) ? symbol.Find(kHalves[which]) : nullptr;
  return half && half->ActiveSelf() ? half : &symbol;
}

}  // namespace Theme10065
