#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// The ranking on the page "Town_7": a long path with the season's best players at the top.
class DearmRank : public AbstractMonoController {
 public:
  void UpDataUI(bool show);  // `show`: false while the ranking is locked
  void UnLockRank();
  void UpdateRankInfo();  // called after the ranking has changed: shows the new places

 private:
  // The three parts of the path on which the ranking is drawn.
  enum class BuildDreamRankType { Bottom, Middle, Top };
  int FindOwnPlace() const;
  void ShowLowest();
  void ShowAround();
  // Fills the slots below `holder` with `count` players. `first`: place of the first one, from 0.
  void ShowRows(const Node& holder, int first, int count);
  void UpdateShowType();

  Element<ScrollView> Scroll{*this, "Scroll"};
  Element<Node> Content{*this, "Content"}, top{*this, "top"}, mid{*this, "mid"}, bottom{*this, "bottom"};
  Prototype<Node> rankItem{*this, "rankItem"};
  BuildDreamRankType myRankType = BuildDreamRankType::Bottom;
  int myRankIndex = -1;  // the player's place, from 0; -1: not in the ranking
};
