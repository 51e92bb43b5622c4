#pragma once
// Six jackpots. Gold raises the lower four, which stand still; the others climb as they do elsewhere. When gold sings,
// marks under those that are open fill up in free games, and win them.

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
  void Explain(bool explains);  // what the marks are for; not while a wheel tells of itself
  void Fill(const std::vector<int>& counts, bool isNew);
  void Announce(int jackpot) { bar_->Announce(jackpot).Detach(); }  // it was won: its row catches the eye

 private:
  Elements<Node> rows{*this, "Row{}", kAll}, marks{*this, "Marks{}", kAll};
  Elements<Text> scores{*this, "textJp{}", kAll};
  Element<Node> words{*this, "freeText"};
  std::vector<Ref<Node>> lights_;  // around a row that lacks one mark
  Ref<JackpotBar> bar_;
  bool isOpen_ = false, explains_ = true;
  std::vector<int> tenths_;
  std::vector<std::int64_t> shown_;
};

}  // namespace Theme10051
