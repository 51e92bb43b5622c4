#include "themes/theme10018/prize.h"

#include "engine/resources.h"
#include "engine/ui.h"
#include "themes/theme10018/define.h"
#include "ui/coins/coins.h"

namespace Theme10018 {

void DrawPrize(const Node& open, const std::string& sprite, const std::string& words) {
  open.FindDeep("Picture")->Get<Image>()->SetSprite(Resources::Load<Sprite>(sprite));
  open.FindDeep("Words")->Get<Text>()->SetText(words);
}

void DrawPrize(const Node& open, int id) {
  constexpr const char* kJackpots[] = {"MINI", "MINOR", "MAJOR", "GRAND", "SUPER"};
  const CoinWorth worth = WorthOf(id, StateBet());
  if (worth.jackpot >= 0)
    DrawPrize(open, std::string("theme10018/coin_") + kJackpots[worth.jackpot], "");
  else if (id == kScatter)
    DrawPrize(open, "theme10018/symbol_2001", "");
  else
    DrawPrize(open, "coin", Coins::TransSymbolValue(worth.coins, 3));
}

}  // namespace Theme10018
