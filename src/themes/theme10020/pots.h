#pragma once
// The six jackpots. Each has a row of places for jackpot symbols, and a full row wins the jackpot.

#include "themes/theme10020/patch.h"

namespace Theme10020 {

class Pots : public AbstractMonoController {
 public:
  // shows the amounts of the four lowest jackpots
  void Show(std::int64_t bet, const Candies::Pumpkins& now, bool isRolling);
  void ShowRows(bool isShown);
  void Count(const std::vector<int>& counts);  // shows the number of symbols in each row, without animation
  // Lets jackpot symbols fly into the rows. A full row stays full until Empty.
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
