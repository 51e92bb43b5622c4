#pragma once
// The red point on a button. While it is active, it updates itself once a second by the functions below.

#include "api/base_classes.h"
#include "api/lobby_button.h"
#include "engine/frame.h"

class RedPointTips : public AbstractMonoController {
 public:
  enum class PointType { HasNum, NoNum };
  std::function<int()> badgeCount;
  std::function<bool()> isNew;  // true: shows a dot without a number, if `badgeCount` returns 0
  Vec2 offset;                  // from the button's middle
  float scaleSize = 1;
  PointType pointType = PointType::HasNum;

  void InitView();  // updates the point at once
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
// Adds the red point of a feature (api/lobby_button.h).
RedPointTips& AddRedPoint(Node& part, LobbyButton::Id feature, Vec2 offset, float scale = 1);
