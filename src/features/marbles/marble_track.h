#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"

// The bar with rewards for the total number of gold marbles that the player has won.
class MarbleTrack : public AbstractMonoController {
 public:
  void InitMarbelReward();

  // The filled part of the bar, from 0 to 1.
  static float FillOf(int marbles, const std::vector<int>& levels);

 private:
  void OnListenButton() override;
  void OnListenEvent() override;

  static constexpr int kLevels = 5;
  Elements<Node> item_{*this, "item_{}", kLevels}, done_{*this, "item_{}/done", kLevels},
      canGet_{*this, "item_{}/canGet", kLevels};
  Elements<Button> getAward_{*this, "item_{}/getAward", kLevels};
  Elements<Image> img_{*this, "item_{}/goods/img", kLevels};
  Elements<Text> amounts_{*this, "item_{}/goods/Text", kLevels}, goals_{*this, "item_{}/Text", kLevels};
  Element<Text> cur{*this, "cur/Text"};
  Element<Image> filamount{*this, "filamount"};
  ButtonRequest reward_{*this, PlatEvent::COLLECT_HOLIDAY_GOLD_MARBLE_REWARD};
};
