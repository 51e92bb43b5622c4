#pragma once

#include "api/bases.h"
#include "engine/element.h"

// The season's best players, and those around the player himself: a long way through the clouds, on "Town_7".
class DearmRank : public AbstractMonoController {
 public:
  void UpDataUI(bool show);  // false: it is still locked
  void UnLockRank();
  void UpdateRankInfo();  // the list has changed

 private:
  enum class BuildDreamRankType { Bottom, Middle, Top };  // the part of the way that he is on
  int FindHimself() const;
  void ShowLowest();
  void ShowAround();
  void ShowRows(const Node& holder, int first, int count);  // in its slots, from that place on
  void UpdateShowType();

  Element<ScrollView> Scroll{*this, "Scroll"};
  Element<Node> Content{*this, "Content"}, top{*this, "top"}, mid{*this, "mid"}, bottom{*this, "bottom"};
  Prototype<Node> rankItem{*this, "rankItem"};
  BuildDreamRankType myRankType = BuildDreamRankType::Bottom;
  int myRankIndex = -1;  // places begin at 0
};
