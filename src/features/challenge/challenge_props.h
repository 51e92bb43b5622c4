#pragma once

#include "api/bases.h"
#include "engine/element.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_GetRankList;
}

// The bar below a game: its boosts, how many of them he has, and the way to more.
class UIChallengeProp : public AbstractMonoController {
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  bool IsRanked();  // some players have no ranking
  void UpdateUI();
  void ShowTier();
  void InitRankUpDown(const PlatEvent::Rsp_GetRankList& list);

  Element<Button> Prop1{*this, "Prop1"}, Prop2{*this, "Prop2"}, Prop3{*this, "Prop3"}, PassInfo{*this, "PassInfo"},
      BLevelRank{*this, "BLevelRank"};
  Element<Text> lTier{*this, "lTier"}, TimeText{*this, "TimeText"};  // of the ranking
  Element<Text> P1{*this, "P1"}, P2{*this, "P2"}, P3{*this, "P3"};
};
