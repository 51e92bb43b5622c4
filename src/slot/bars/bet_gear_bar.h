#pragma once
// Shows each new bet for some seconds, on a scale from the lowest to the highest bet.

#include "api/base_classes.h"
#include "engine/element.h"

class ButtonBar : public AbstractMonoController {
 protected:
  void OnInit() override;
  void OnListenEvent() override;

 private:
  static constexpr int kRows = 3;  // rows of the panel: the bet, and the extra bets of two features

  Element<Node> root{*this, "root"}, bet{*this, "bet"};
  Elements<Node> betItem{*this, "betItem{}", kRows};
  Elements<Text> textBet{*this, "textBet{}", kRows};
  Element<Image> stampFill{*this, "stampFill"};
  Element<Text> StampCaption{*this, "StampCaption"}, betTitle{*this, "Title0"}, GemCaption{*this, "GemCaption"};
  Element<Node> effect{*this, "effect"};
  Element<CanvasGroup> group{*this};

  static constexpr int kGems = 4;
  Element<Node> nWish{*this, "nWish"}, spTip0{*this, "spTip0"}, spTip1{*this, "spTip1"};
  Elements<Node> gemMasks{*this, "img{}/mask", kGems};
  Element<Image> spPro{*this, "spPro"};

  void InitUI();
  void UpdateBetChange(std::int64_t bet);
  void ShowCaptions();
  void Open();
  void Close();
  void SetFill(std::int64_t bet);
  void ShowPlace(std::int64_t bet);
  void UpdateWish(std::int64_t bet);

  bool isOpen_ = false, isBarHidden_ = false;
  std::int64_t shown_[kRows] = {};
  Ref<Tween> hide_, hideTips_;
};
