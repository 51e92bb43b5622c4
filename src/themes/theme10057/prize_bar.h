#pragma once
// Shows the prizes for quick hits, symbols that pay by how many land.

#include "api/base_classes.h"
#include "engine/element.h"
#include "themes/theme10057/define.h"

namespace Theme10057 {

class PrizeBar : public AbstractMonoController {
 public:
  // Returns the coins that this number of quick-hit symbols wins. Returns 0 if they win nothing, or a jackpot.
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
