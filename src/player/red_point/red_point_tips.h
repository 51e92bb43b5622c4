#pragma once
// The red point on a button, which tells that something new is there.

#include "api/base_classes.h"
#include "api/lobby_button.h"
#include "engine/frame.h"

class RedPointTips : public AbstractMonoController {
 public:
  enum class PointType { HasNum, NoNum };
  std::function<int()> badgeCount;
  std::function<bool()> isNew;  // returns true if the point is shown even though `badgeCount` is 0
  Vec2 offset;                  // position relative to the button's middle
  float scaleSize = 1;
  PointType pointType = PointType::HasNum;

  void InitView();  // updates the point now, without waiting for the next second
  bool IsOn() const { return redObj && redObj->ActiveSelf(); }

  void CopyFrom(const Component& other) override;
  void OnEnable() override;
  void OnDisable() override { ::Cancel(asking_); }

 private:
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  Ref<Node> redObj;
  TimerId asking_;
};

RedPointTips& AddRedPoint(Node& part, std::function<int()> waiting, Vec2 offset,
                          RedPointTips::PointType type = RedPointTips::PointType::HasNum, float scale = 1);
// Adds a red point for a feature. The feature's button (api/lobby_button.h) says when the point is shown.
RedPointTips& AddRedPoint(Node& part, LobbyButton::Id feature, Vec2 offset, float scale = 1);
