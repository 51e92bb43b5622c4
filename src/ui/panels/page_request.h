#pragma once
// Data that a page requests from the server when the page opens. If the reply takes longer than half a second, the page
// shows "Please wait" where the data will be. After a reconnect, the request is sent again.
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
  bool Came();  // call this when the reply has arrived; returns false if nothing was requested

 private:
  void ShowSign();

  Object& page_;
  // the element on which "Please wait" is shown; if it is in a list, the sign covers the whole list
  const Element<Node>& place_;
  const std::function<void()> ask_;
  bool isDue_ = false;
  TimerId late_;
  Ref<Node> sign_;
};
