#pragma once

#include "engine/element.h"
#include "slot/bars/top_labels.h"

// The league's label in a machine: his place and what a spin brings. Touched, it shows who is around him.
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
  void ShowList(bool shown);
  void ShowTip();

  Element<Button> BtnOpen{*this, "BtnOpen"}, BtnMain{*this, "BtnMain"}, Mask{*this, "Mask"};
  Element<Node> nRank{*this, "nRank"}, List{*this, "List"}, Tip{*this, "Tip"};
  Element<Text> lPlace{*this, "lPlace"}, lScore{*this, "lScore"}, lLeftTime{*this, "lLeftTime"},
      lDouble{*this, "lDouble"}, lTip{*this, "lTip"};
  Elements<Node> rows_{*this, "Row{}", kRows};
};
