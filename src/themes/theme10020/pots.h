#pragma once
// The six jackpots. The lower four are worth more the more candy there is; in free games that play for them their
// symbols are collected in rows below.

#include "themes/theme10020/patch.h"

namespace Theme10020 {

class Pots : public AbstractMonoController {
 public:
  void Show(std::int64_t bet, const Candies::Pumpkins& now, bool rolls);  // what the lower ones are worth
  void ShowRows(bool isShown);
  void Count(const std::vector<int>& counts);  // of each row, at once
  // They fly in; a jackpot that was won is full then.
  Task<> Collect(const std::vector<Special>& found, std::vector<int> counts);
  void Empty(int pot);

 private:
  Elements<Node> rows{*this, "Row{}", Candies::kPots}, treats{*this, "Treats{}", Candies::kPots};
  Elements<Text> amounts{*this, "textJp{}", Candies::kFixedPots};
  std::array<std::int64_t, Candies::kFixedPots> shown_{};
  std::array<float, Candies::kPots> heights_{};

  void OnInit() override;
  void Fill(int pot, int count, bool isNew);
};

}  // namespace Theme10020
