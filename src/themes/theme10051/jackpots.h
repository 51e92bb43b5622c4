#pragma once
// The machine's six jackpots. In free games, a jackpot is won when all lamps in its row are lit.

#include "engine/element.h"
#include "slot/machine/jackpot_bar.h"

namespace Theme10051 {

class Jackpots : public AbstractMonoController {
 public:
  static constexpr int kJackpots = 6;

  void Init();
  bool Raises(int jackpot, int tenths) const { return tenths_[std::size_t(jackpot)] != tenths; }
  // Counts up or down to the jackpots' values.
  // - tenths: these values, in tenths of the jackpots' lowest values
  // - leaps: true if rows with a new value leap
  void ShowRaised(const std::vector<int>& tenths, bool leaps);
  Node* PlaceOf(int jackpot) { return rows[jackpot].Get(); }

  void OpenMarks(bool isOpen);
  // Shows or hides the explanation below the jackpots.
  void Explain(bool explains);
  void Fill(const std::vector<int>& counts, bool isNew);
  void Announce(int jackpot) { bar_->HighlightJackpot(jackpot).Detach(); }

 private:
  Elements<Node> rows{*this, "Row{}", kJackpots}, marks{*this, "Marks{}", kJackpots};
  Elements<Text> scores{*this, "textJp{}", kJackpots};
  Element<Node> words{*this, "freeText"};
  std::vector<Ref<Node>> lights_;  // glowing frames around jackpots that are almost won
  Ref<JackpotBar> bar_;
  bool isOpen_ = false, explains_ = true;
  std::vector<int> tenths_;
  std::vector<std::int64_t> shown_;
};

}  // namespace Theme10051
