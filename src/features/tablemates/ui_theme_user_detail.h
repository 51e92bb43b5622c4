#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

namespace PlatEvent {
struct UserStatsInfo;
}

// A box beside another player's seat. It shows the player's data, and has buttons for a like and for the profile.
class UIThemeUserDetail : public AbstractMonoController {
 public:
  void ShowFor(std::int64_t userID, const Node& seat);  // opens the box when the server has replied

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void Hide();
  void Fill(const msg::Sub<PlatEvent::UserStatsInfo>& stats);

  Element<Button> BtnMaskDetail{*this, "BtnMaskDetail"}, BtnZan{*this, "BtnZan"}, BtnView{*this, "BtnView"};
  Element<Node> root{*this, "Box"}, nUserHead{*this, "nUserHead"}, nRank{*this, "nRank"};
  Element<Image> spCountry{*this, "spCountry"}, spVip{*this, "spVip"};
  Element<Text> lName{*this, "lName"}, lCountry{*this, "lCountry"}, lLevel{*this, "lLevel"}, lCoin{*this, "lCoin"},
      lZan{*this, "lZan"};
  std::int64_t requestedID_ = 0;                  // player whose details were requested; 0: none
  msg::Sub<PlatEvent::UserStatsInfo> statsInfo_;  // null until the reply
};
