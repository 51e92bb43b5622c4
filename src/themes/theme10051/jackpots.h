#pragma once
// Six jackpots. The lower four have fixed values, which rise when the gold frog eats. The upper two grow by themselves,
// as in other machines. In free games with the gold frog, each jackpot has a row of marks below it. Bubbles contain
// further marks, and a full row wins the jackpot.

#include "engine/element.h"
#include "slot/machine/jackpot_bar.h"

namespace Theme10051 {

class Jackpots : public AbstractMonoController {
 public:
  static constexpr int kJackpots = 6;

  void Init();
  bool Raises(int jackpot, int tenths) const { return tenths_[std::size_t(jackpot)] != tenths; }
  // `tenths`: the jackpots' values, in tenths of their first values.
  void ShowRaised(const std::vector<int>& tenths, bool rolls);
  Node* PlaceOf(int jackpot) { return rows[jackpot].Get(); }

  void OpenMarks(bool isOpen);
  // Shows or hides the words that explain the marks below the jackpots. The words are hidden while a wheel has its
  // title there.
  void Explain(bool explains);
  void Fill(const std::vector<int>& counts, bool isNew);
  // Highlights the row of a jackpot that was won.
  void Announce(int jackpot) { bar_->HighlightJackpot(jackpot).Detach(); }

 private:
  Elements<Node> rows{*this, "Row{}", kJackpots}, marks{*this, "Marks{}", kJackpots};
  Elements<Text> scores{*this, "textJp{}", kJackpots};
  Element<Node> words{*this, "freeText"};
  std::vector<Ref<Node>> lights_;  // lights around jackpots that need only one more mark to be won
  Ref<JackpotBar> bar_;
  bool isOpen_ = false, explains_ = true;
  std::vector<int> tenths_;
  std::vector<std::int64_t> shown_;
};

}  // namespace Theme10051
