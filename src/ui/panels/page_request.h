#pragma once
// Data that a page requests from the server when it opens. If the reply takes longer than half a second, "Please wait"
// is shown in its place. After a reconnect, the request is sent again.
//
//   class UIThreeDRank : public SystemView {
//     Element<Node> Rows{*this, "Rows"};
//     PageRequest list_{*this, Rows, [this] { GetNet<IPlatNet>()->ReqGetRankList(RankType::ThreeDRank, 0); }};
//
//     void OnInit() override { list_.Ask(); }
//     Listen<RspGetRankListEvent>([this](const auto& event) {
//       list_.Came();

#include <functional>

#include "engine/element.h"
#include "engine/frame.h"

class PageRequest {
 public:
  PageRequest(Object& page, const Element<Node>& place, std::function<void()> ask);

  void Ask();
  bool Came();  // the reply is here; false: nothing was requested

 private:
  void ShowSign();

  Object& page_;
  const Element<Node>& place_;  // where the sign is shown; in a list: over the whole list
  const std::function<void()> ask_;
  bool isDue_ = false;
  TimerId late_;
  Ref<Node> sign_;
};
