#pragma once
// When the album is full, the player can fill it again for more coins. Shows the current round, and what each round
// pays.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/tween.h"

namespace PlatEvent {
struct StampSeasonCfg;
}

class UIStampRound : public AbstractMonoController {
 public:
  void UpdateShowRound();
  // Opens or closes the list of rounds. In each round, the player fills the album from the start.
  void OnMenuShowRound(bool isOpen);
  Element<Button> BtnShowRound{*this, "BtnShowRound"};

 private:
  static constexpr int kRows = 3;
  void OnListenButton() override;
  void ShowRow(int row, int round, const PlatEvent::StampSeasonCfg& cfg);

  Element<Node> nShowRound{*this, "nShowRound"}, nHideRound{*this, "nHideRound"}, nNextRound{*this, "nNextRound"},
      nGuide{*this, "nGuide"};
  Element<Button> BtnHideRound{*this, "BtnHideRound"}, BtnNextRound{*this, "BtnNextRound"};
  Element<Text> lRound{*this, "nCurRound/lRound"}, lNextTime{*this, "lNextTime"};
  Elements<Node> rows_{*this, "nRound{}", kRows};
  Ref<Tween> folding_;
};
