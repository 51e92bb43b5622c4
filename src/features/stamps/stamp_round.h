#pragma once
// A full album can be filled again, and pays more then. This tells which round it is and what each pays.

#include "api/bases.h"
#include "engine/element.h"
#include "engine/tween.h"

namespace PlatEvent {
struct StampSeasonCfg;
}

class UIStampRound : public AbstractMonoController {
 public:
  void UpdateShowRound();
  void OnMenuShowRound(bool isOpen);  // unfolds the list, or folds it up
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
