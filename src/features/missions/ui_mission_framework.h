#pragma once
// The frame around the pages of the missions. A page is a template with the component of the same name, and is made
// when it is first shown: "UIPass", "UIDailyMission", "UIWeeklyMission".

#include "api/mission.h"
#include "features/missions/mission_panels.h"
#include "ui/popup/pop_back_view.h"

class UIMissionFramework : public PopBackView {
 public:
  UIMissionFramework() { BNeedShowSound = true; }
  static Ref<UIMissionFramework> Find();  // none while it isn't open

  void PickLabel(PointMissionID page);
  Node* Page(PointMissionID page) const { return pages_[std::size_t(page)].Get(); }  // none before it was shown
  Node* GetPassCollectBtn() const;                                                   // of the pass

  // What a mission brings for the pass is seen for so many seconds, and flies to its tab; the copy goes when it has
  // arrived.
  Task<> FlyToPass(Ref<Node> star, float isSeen);

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void OnOpen() override;
  void OnShow() override { GetArchitecture().SendEvent<ShowMissionFrameWorkEvent>(); }
  void OnClose() override;
  void CloseButton() override;
  bool IsBusy();  // a press on a tab or the cross would lose something
  Task<> Fly(Ref<Node> star, float isSeen);
  void PlayPassEffect();

  Element<Button> CloseBtn{*this, "CloseBtn"};
  Element<Button> LabelPass{*this, "LabelPass"}, LabelDaily{*this, "LabelDaily"}, LabelWeekly{*this, "LabelWeekly"};
  Element<Node> Pages{*this, "Pages"}, passEffect{*this, "passEffect"};
  Element<Button>* const labels_[3] = {&LabelPass, &LabelDaily, &LabelWeekly};
  std::array<Ref<Node>, 3> pages_;
};
