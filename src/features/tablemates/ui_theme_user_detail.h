#pragma once

#include "api/bases.h"
#include "engine/element.h"

namespace PlatEvent {
struct UserStatsInfo;
}

// A small box beside the seat of somebody else: who he is, a like for him, and the way to his profile.
class UIThemeUserDetail : public AbstractMonoController {
 public:
  void ShowFor(std::int64_t userID, const Node& seat);  // seen once the server has told of him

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
  std::int64_t asked_ = 0;                        // whose details are wanted
  msg::Sub<PlatEvent::UserStatsInfo> statsInfo_;  // and have come
};
