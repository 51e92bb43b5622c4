#pragma once
// The prizes for many quick hits, the symbols that pay by how many of them land: six amounts that depend on the bet,
// and two jackpots.

#include "api/base_classes.h"
#include "engine/element.h"
#include "themes/theme10057/define.h"

namespace Theme10057 {

class PrizeBar : public AbstractMonoController {
 public:
  // Returns the coins for this number of quick hits, the symbols that pay by how many of them land. 0: there are too
  // few of them, or so many that they win a jackpot instead of coins.
  static std::int64_t Prize(int quickHits, std::int64_t bet);
  void Show(std::int64_t bet);
  void Win(int quickHits);
  void ClearWin();

 private:
  static constexpr int kPrizes = kJackpotFrom - kPrizeFrom, kRows = kMaxHits - kPrizeFrom + 1;
  Elements<Text> prizes{*this, "Prize{}", kPrizes, kPrizeFrom};
  Elements<Node> glows{*this, "PrizeGlow{}", kRows, kPrizeFrom};

  void OnInit() override;
};

}  // namespace Theme10057
