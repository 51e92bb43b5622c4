#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// The ranking on the page "Town_7": a long path through the clouds, with the season's best players and those around the
// player.
class DearmRank : public AbstractMonoController {
 public:
  void UpDataUI(bool show);  // false: the ranking is still locked
  void UnLockRank();
  void UpdateRankInfo();  // shows the changed list

 private:
  enum class BuildDreamRankType { Bottom, Middle, Top };  // the player's part of the path
  int FindOwnPlace() const;
  void ShowLowest();
  void ShowAround();
  // Fills the holder's slots with the players from place `first` on.
  void ShowRows(const Node& holder, int first, int count);
  void UpdateShowType();

  Element<ScrollView> Scroll{*this, "Scroll"};
  Element<Node> Content{*this, "Content"}, top{*this, "top"}, mid{*this, "mid"}, bottom{*this, "bottom"};
  Prototype<Node> rankItem{*this, "rankItem"};
  BuildDreamRankType myRankType = BuildDreamRankType::Bottom;
  int myRankIndex = -1;  // from 0; -1: none
};
