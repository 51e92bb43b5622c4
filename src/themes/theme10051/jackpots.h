#pragma once
// Six jackpots. Gold raises the lower four, which stand still; the others climb as they do elsewhere. When gold sings,
// marks under each fill up in free games, and win it.

#include "engine/element.h"
#include "slot/machine/jackpot_bar.h"

namespace Theme10051 {

class Jackpots : public AbstractMonoController {
 public:
  static constexpr int kAll = 6;

  void Lay();
  bool Raises(int jackpot, int tenths) const { return tenths_[std::size_t(jackpot)] != tenths; }
  void ShowRaised(const std::vector<int>& tenths, bool rolls);  // in tenths of what they begin with
  Node* PlaceOf(int jackpot) { return rows[jackpot].Get(); }

  void OpenMarks(bool isOpen);
  void Fill(const std::vector<int>& counts, bool isNew);

 private:
  Elements<Node> rows{*this, "Row{}", kAll}, marks{*this, "Marks{}", kAll};
  Elements<Text> scores{*this, "textJp{}", kAll};
  std::vector<int> tenths_;
  std::vector<std::int64_t> shown_;
};

}  // namespace Theme10051
