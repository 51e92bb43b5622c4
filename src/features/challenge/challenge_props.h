#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_GetRankList;
}

// The bar below the merge board or the water pipes. It shows the player's boosts, the ranking, and the pass.
class UIChallengeProp : public AbstractMonoController {
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  bool IsRanked();  // true if the player takes part in the ranking
  void UpdateUI();
  void ShowTier();
  void InitRankUpDown(const PlatEvent::Rsp_GetRankList& list);

  Element<Button> Prop1{*this, "Prop1"}, Prop2{*this, "Prop2"}, Prop3{*this, "Prop3"}, PassInfo{*this, "PassInfo"},
      BLevelRank{*this, "BLevelRank"};
  // The player's tier in the ranking, and the time until the ranking's end.
  Element<Text> lTier{*this, "lTier"}, TimeText{*this, "TimeText"};
  Element<Text> P1{*this, "P1"}, P2{*this, "P2"}, P3{*this, "P3"};
};
