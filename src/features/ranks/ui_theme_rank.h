#pragma once

#include "engine/element.h"
#include "slot/bars/top_labels.h"

// The league's label in a machine: the points for a spin, the time left, and the players with similar ranks.
class UIThemeRank : public AbstractMonoController, public IRankLabel {
 public:
  void OnBetChange() override;
  void PlayAnim() override;

 private:
  static constexpr int kRows = 4;
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void ChangeNumber();
  void UpdatePlayerEnter();
  void ShowTip();

  Element<Button> BtnOpen{*this, "BtnOpen"};
  Element<Node> nRank{*this, "nRank"}, Rows{*this, "Rows"}, Tip{*this, "Tip"};
  Element<Text> lScore{*this, "lScore"}, lLeftTime{*this, "lLeftTime"}, lTip{*this, "lTip"};
  Elements<Node> rows_{*this, "Row{}", kRows};
};
