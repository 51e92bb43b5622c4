#include "slot/machine/coin_symbols.h"

#include "engine/tween.h"
#include "slot/events/wins.h"
#include "slot/machine/symbol_looks.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"

namespace {

constexpr const char* kAmount = "Amount";

void ShowWorth(const Node& symbol, int id, const WorthOf& worthOf) {
  constexpr int kDigits = 3;
  Node* const amount = symbol.FindDeep(kAmount);
  if (!amount || !worthOf) return;
  const CoinWorth worth = worthOf(id, StateBet());
  amount->SetActive(worth.jackpot < 0 && (worth.coins > 0 || worth.number > 0));
  amount->Get<Text>()->SetText(worth.number > 0 ? std::to_string(worth.number)
                                                : Coins::TransSymbolValue(worth.coins, kDigits));
}

}  // namespace

std::int64_t StateBet() {
  const Ref<ISlotGameSystem> slot = GameApp::Interface().GetSystem<ISlotGameSystem>();
  return slot->FeatureSlotBetCfg(slot->LocalCurStatus()).bet;
}

void CoinSymbol::OnShow(int value, SymbolType) {
  SymbolId = value;
  ShowWorth(*node, value, worth);
}
void CoinSymbol::OnListenEvent() {
  Listen<BetChangeEvent>([this](const BetChangeEvent&) { ShowWorth(*node, SymbolId, worth); });
}

void CoinSymbolAnim::OnInit(int column, int row, int value, SymbolType type) {
  AbstractSlotSymbolAnim::OnInit(column, row, value, type);
  ShowWorth(*node, value, worth);
}
void CoinSymbolAnim::OnListenEvent() {
  Listen<BetChangeEvent>([this](const BetChangeEvent&) { ShowWorth(*node, symbolID, worth); });
}

void ShowRaise(const Node& coin, Node& layer, std::int64_t coins, float riseTime, float fadeTime) {
  constexpr int kDigits = 3, kFont = 40;
  constexpr float kRiseDistance = 80;
  const float scale = coin.Parent()->WorldScale().x / layer.WorldScale().x;  // on a small board, the text is small, too
  Text* const more = AddSymbolText(layer, "Raise", 0, kFont);
  more->SetText("+" + Coins::TransSymbolValue(coins, kDigits));
  more->node->SetPosition(coin.Position());
  more->node->scale = {scale, scale, 1};
  Sequence(*more->node)
      ->Append(LocalMoveBy(*more->node, {0, kRiseDistance * scale, 0}, riseTime))
      ->Append(FadeTo(*more, 0, fadeTime))
      ->AppendCallback([text = more->node] { text->DestroyLater(); });
}

SymbolLook CoinLook(const std::string& machine, SymbolLook look, WorthOf worth) {
  look.standing = [machine, worth, own = look.standing, id = look.symbol](Node& root) {
    if (own) own(root);
    AddSymbolAmount(root, machine, id, kAmount);
    root.GetOrAdd<CoinSymbol>()->worth = worth;
  };
  look.moving = [machine, worth, own = look.moving, id = look.symbol](Node& root) {
    if (own) own(root);
    AddSymbolAmount(root, machine, id, kAmount);
    root.GetOrAdd<CoinSymbolAnim>()->worth = worth;
  };
  return look;
}
