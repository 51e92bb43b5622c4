#pragma once

#include "ui/widgets/label_helper.h"

// The tabs beside a running machine. The arrows "up" and "down" select a tab.
class LabelHelper_Top : public LabelStrip {
 public:
  void PickLabel(int index) override;  // selects a tab, and sends LabelHelperPickLabelEvent
  void BtnClick(int index);            // called when an arrow is pressed; `index` is 0 for the arrow "up"
  void FlushState();                   // shows the tab of the event "team match" if the event is open
  void HideLabel(int index);
  void ControlLabel(int index, bool active);  // shows a tab if `active` is true; HideLabel hides it
  int MaxIndex() const { return _maxIndex; }

  enum class Level { Counts, Ignored };
  // true if the player can take part in the team match; `level`: whether the player's level must be high enough
  static bool GroupRankOpen(Level level);

 protected:
  void InitEntity() override;

 private:
  void ShowTabs(bool groupRank);
  void ShowDot(int index, bool shown);

  std::vector<Ref<Node>> alivePoint;
  Ref<Node> btn_up, btn_down;
  int _index = 0, _maxIndex = 1;
};
