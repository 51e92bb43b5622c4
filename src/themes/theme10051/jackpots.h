#pragma once
// Six jackpots. The lower four have fixed values, which rise when the gold frog eats. The upper two grow by themselves,
// as in other machines. In free games with the gold frog, bubbles on the reels contain marks of jackpots. Marks are
// collected in a row below their jackpot, and a full row wins it.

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
  // Shows or hides the words below the jackpots, which explain how marks win them. The words are hidden while a wheel
  // has its title in that place.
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
