#pragma once
// Parts around the level bar: the tip below it, and the line with boosts.

#include "api/base_classes.h"
#include "api/level.h"
#include "engine/element.h"
#include "ui/widgets/level_bar.h"

// A tip that opens below the level bar. It shows the next level's rewards, and how many points are missing.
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

// The line of text below the level bar. It shows the running boosts and level rushes in turn, each with its time left.
class UIDoubleShow : public AbstractMonoController {
 public:
  static constexpr int UPDATE_VIEW = 5;  // seconds for which each text is shown
  // Returns the texts that can be shown now, in the order in which the player sees them.
  std::vector<ShowType> Lines();

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void UpdateShowType();
  void RemoveExpired();
  void GoTo(ShowType type);
  void UpdateShow();
  std::string TextOf(ShowType type);  // returns an empty text if the boost or the rush has expired
  void UpdateText(const std::string& text, bool slides);

  Element<Node> root{*this, "root"}, room{*this, "mask"};
  Element<Button> BtnEntry{*this, "BtnEntry"};  // covers the line of text; a press opens the level rush
  Element<Text> front{*this, "timeGroupA"}, back{*this, "timeGroupB"};
  std::vector<ShowType> showTypes_;
  std::size_t viewIndex_ = 0;
  int updateViewTime_ = 0;
};
