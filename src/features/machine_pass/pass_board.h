#pragma once
// The board above the levels of the pass. It shows the current mission, and the progress to the next level.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "features/machine_pass/mission_part.h"

class PassBoardView : public AbstractMonoController {
 public:
  void SetData(int themeID, int index, std::function<void()> goOn);
  void UpdateView();

 private:
  void ShowLevel();

  Element<Image> Icon{*this, "Icon"}, passFill{*this, "passFill"}, missionFill{*this, "missionFill"};
  Element<Text> passTxt{*this, "passTxt"}, missionTxt{*this, "missionTxt"}, missionDes{*this, "missionDes"},
      nextLvText{*this, "nextLvText"}, exTxt{*this, "exTxt"}, goldTxt{*this, "goldTxt"};
  Element<Node> gold{*this, "gold"}, badge_{*this, "NextLevel"};
  Element<Button> GoBtn{*this, "GoBtn"};
  Ref<ResLoader> loader_ = ResLoader::Allocate(*this);
  int themeID_ = 0, index_ = 0;
};

// The button that opens the jigsaw, with the jigsaw's progress.
class PassPuzzleNodeView : public AbstractMonoController {
 public:
  void SetBtn(std::function<void()> open);
  void UpdateFill(int themeID);

 private:
  Element<Image> Fill{*this, "Fill"};
  Element<Text> Txt{*this, "Txt"};
  Element<Button> Btn{*this, "Btn"};
};
