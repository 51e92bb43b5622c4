#pragma once

#include "api/bases.h"
#include "engine/element.h"
#include "protocol/message.h"

// What all gold marbles that he ever won lead to.
class MarbleTrack : public AbstractMonoController {
 public:
  void InitMarbelReward();
  void ShowCount();

  // How much of the bar is full, with that many marbles.
  static float FillOf(int marbles, const std::vector<int>& levels);

 private:
  void OnInit() override;
  void OnListenEvent() override;

  static constexpr int kLevels = 5;
  Elements<Node> item_{*this, "item_{}", kLevels};
  Element<Text> cur{*this, "cur/Text"};
  Element<Image> filamount{*this, "filamount"};
};
