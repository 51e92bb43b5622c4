#pragma once
// What the feature of levels puts beside a level's bar.

#include "api/bases.h"
#include "api/level.h"
#include "engine/element.h"
#include "ui/widgets/level_bar.h"

// Opens below the bar: what the next level brings, and how far it is.
class UILevelTip : public AbstractMonoController, public ILevelTip {
 public:
  void Open() override;
  void Close() override;
  void UpdateUI() override;

 private:
  void OnInit() override;
  void OnListenButton() override;
  void ShowCoins(std::int64_t coins);
  void ShowMultiplier();
  void UpdateLevelRush();

  Element<Button> Mask{*this, "Mask"}, InfoBtn{*this, "InfoBtn"}, rush{*this, "UILevelRushBuff"};
  Element<Node> root{*this, "root"}, nVip{*this, "nVip"}, nDouble{*this, "nDouble"}, nNext{*this, "nNext"},
      Rows{*this, "Rows"};
  Element<Text> WinGold{*this, "WinGold"}, DoubleGold{*this, "DoubleGold"}, xpNum{*this, "xpNum"},
      vipPoint{*this, "vipPoint"}, CurMult{*this, "CurMult"}, NextMult{*this, "NextMult"}, AvaLvl{*this, "AvaLvl"},
      lTarget{*this, "lTarget"}, lLeftTime{*this, "lLeftTime"};
};

// The line under the bar. It takes turns in telling what makes the levels grow faster, and for how long.
class UIDoubleShow : public AbstractMonoController {
 public:
  static constexpr int UPDATE_VIEW = 5;  // seconds for each line
  // The lines that there are now, in their order.
  std::vector<ShowType> Lines();

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void UpdateShowType();
  void GoTo(ShowType type);
  void UpdateShow();
  std::string TextOf(ShowType type);  // empty: what it tells of is over
  void UpdateText(const std::string& text, bool slides);

  Element<Node> root{*this, "root"}, room{*this, "mask"};
  Element<Button> BtnEntry{*this, "BtnEntry"};  // to the level rush
  Element<Text> front{*this, "timeGroupA"}, back{*this, "timeGroupB"};
  std::vector<ShowType> showTypes_;
  std::size_t viewIndex_ = 0;
  int updateViewTime_ = 0;
};
