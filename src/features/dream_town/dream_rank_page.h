#pragma once

#include "features/dream_town/build_dream_model.h"
#include "ui/panels/system_view.h"

class DearmRank;

// One half of the town's screen: the rank on its last page, what lies over the pages, and how the lower part looks
// beside each of them.
class DreamRankPage : public SystemView {
 protected:
  static constexpr int kRankPage = BuildDreamModel::kBooks;
  static constexpr int kPages = kRankPage + 1;

  // --- How the screen stands ---
  std::vector<Ref<Node>> _townList;  // its pages, as far as they are there
  int _curTownIndex = 0;
  bool _showDetail = false, _showRankDetail = false;
  std::array<bool, kPages> dailyLockLst{};  // whose daily box can be opened

  // --- The rank ---
  void InitRank();
  void ShowDreamRank(int index);  // that page has come
  void TakeRankPoints(const PlatEvent::RankCommonAddPoint& change);
  DearmRank* RankStrip() const;  // none until that page is there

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
  enum class Cap { Thousand, None };  // of the place that is told
  void FindHimself();
  void ShowOwnRank(Cap cap);
  void ChangeRankProgress();
  void DressStars(int look);
  void ShowHead(bool isRank);

  msg::Sub<PlatEvent::UserRankPointsInfo> _myRankInfo;
  bool _playChangeDetail = false;
};
