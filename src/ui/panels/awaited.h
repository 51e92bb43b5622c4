#pragma once
// What a page asks the server for when it opens. "Please wait" stands in its place until then, unless the answer comes
// at once, and a lost connection only makes it later.
//
//   class UIThreeDRank : public SystemView {
//     Element<Node> Rows{*this, "Rows"};
//     Awaited list_{*this, Rows, [this] { GetNet<IPlatNet>()->ReqGetRankList(RankType::ThreeDRank, 0); }};
//
//     void OnInit() override { list_.Ask(); }
//     Listen<RspGetRankListEvent>([this](const auto& event) {
//       list_.Came();

#include <functional>

#include "engine/element.h"
#include "engine/frame.h"

class Awaited {
 public:
  Awaited(Object& page, const Element<Node>& place, std::function<void()> ask);

  void Ask();
  bool Came();  // false: nothing was due

 private:
  void ShowSign();

  Object& page_;
  const Element<Node>& place_;  // or the list around it
  const std::function<void()> ask_;
  bool isDue_ = false;
  TimerId late_;
  Ref<Node> sign_;
};
