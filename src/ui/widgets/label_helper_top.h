#pragma once

#include "ui/widgets/label_helper.h"

// The tabs beside a running machine, one above the other, with the arrows "up" and "down", and with dots below "point".
// The third tab is for the team match, and only exists while the player can take part in it.
class LabelHelper_Top : public LabelStrip {
 public:
  void PickLabel(int index) override;  // also sends LabelHelperPickLabelEvent
  void BtnClick(int index);            // called for a press on an arrow; 0: up, else down
  void FlushState();                   // adds the third tab if the match has begun
  void HideLabel(int index);
  void ControlLabel(int index, bool active);  // shows or hides a tab
  int MaxIndex() const { return _maxIndex; }

  enum class Level { Counts, Ignored };
  static bool GroupRankOpen(Level level);  // true if the player can take part in the match

 protected:
  void InitEntity() override;

 private:
  void ShowTabs(bool groupRank);
  void ShowDot(int index, bool shown);

  std::vector<Ref<Node>> alivePoint;
  Ref<Node> btn_up, btn_down;
  int _index = 0, _maxIndex = 1;
};
