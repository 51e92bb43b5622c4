#pragma once
// The panel around the missions' pages: "UIPass", "UIDailyMission", "UIWeeklyMission".

#include "api/mission.h"
#include "features/missions/mission_events.h"
#include "features/missions/mission_panels.h"
#include "ui/popup/pop_back_view.h"

class UIMissionFramework : public PopBackView {
 public:
  UIMissionFramework() { BNeedShowSound = true; }
  static Ref<UIMissionFramework> Find();  // null if the panel is closed

  void PickLabel(PointMissionID page);
  // Returns null if the page hasn't been shown yet.
  Node* Page(PointMissionID page) const { return pages_[std::size_t(page)].Get(); }
  Node* GetPassCollectBtn() const;  // null if the page of the pass hasn't been shown yet

  // Shows a star for `shownFor` seconds. Then the star flies to the pass's tab, and disappears.
  Task<> FlyToPass(Ref<Node> star, float shownFor, bool isHeard = true);

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void OnOpen() override;
  void OnShow() override { GetArchitecture().SendEvent<ShowMissionFrameWorkEvent>(); }
  void OnClose() override;
  void CloseButton() override;
  bool IsBusy();  // true: the tabs and the close button ignore presses
  Task<> Fly(Ref<Node> star, float shownFor, bool isHeard);
  void PlayPassEffect();

  Element<Button> CloseBtn{*this, "CloseBtn"};
  Element<Button> LabelPass{*this, "LabelPass"}, LabelDaily{*this, "LabelDaily"}, LabelWeekly{*this, "LabelWeekly"};
  Element<Node> Pages{*this, "Pages"}, passEffect{*this, "passEffect"};
  Element<Button>* const labels_[3] = {&LabelPass, &LabelDaily, &LabelWeekly};
  std::array<Ref<Node>, 3> pages_;
};
