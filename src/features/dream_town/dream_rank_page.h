#pragma once

#include "features/dream_town/build_dream_model.h"
#include "ui/panels/system_view.h"

class DearmRank;

// The ranking on the dream town's screen. The whole screen, UIBuildDreamMain, is derived from this class.
class DreamRankPage : public SystemView {
 protected:
  static constexpr int kRankPage = BuildDreamModel::kBooks;
  static constexpr int kPages = kRankPage + 1;

  // --- The screen's state ---
  std::vector<Ref<Node>> _townList;  // pages that have been loaded so far
  int _curTownIndex = 0;
  bool _showDetail = false, _showRankDetail = false;
  std::array<bool, kPages> dailyLockLst{};  // for each page: true if its daily box can be opened, in spite of the name

  // --- The rank ---
  void InitRank();
  void ShowDreamRank(int index);
  void TakeRankPoints(const PlatEvent::RankCommonAddPoint& change);
  DearmRank* RankStrip() const;  // the list of players in the ranking; null until its page has been loaded

  void ChangeBottomImg(int index);
  void ShowTownDetail();
  void ShowRankDetail();

  Element<Node> bottom{*this, "bottom"}, normal{*this, "normal"}, top{*this, "top"}, topStar{*this, "topStar"};
  Element<Node> dreamBuild{*this, "dreamBuild"}, buildBox{*this, "buildBox"}, dailyGift{*this, "dailyGift"};
  Element<Node> dreamRank{*this, "dreamRank"}, rank{*this, "dreamBuild/rank"}, buildDetail{*this, "buildDetail"};
  Element<Node> btn_down{*this, "btn_down"}, coinMask{*this, "coinMask"};
  Element<Button> dailyBox{*this, "dailyBox"};
  Element<Text> rankPoint{*this, "dreamBuild/rank/rankPoint"};

 private:
  enum class Cap { Thousand, None };  // Thousand: shows places above 999 as "999+"; None: shows all places in full
  void FindOwnEntry();
  void ShowOwnRank(Cap cap);
  void ChangeRankProgress();
  void DressStars(int look);
  void ShowHead(bool isRank);

  msg::Sub<PlatEvent::UserRankPointsInfo> _myRankInfo;
  bool _playChangeDetail = false;
};
