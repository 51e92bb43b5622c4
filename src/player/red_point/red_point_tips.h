#pragma once
// The red point on a button. Nobody tells it anything: it asks how many things wait, once a second while it is seen.

#include "api/bases.h"
#include "api/lobby_button.h"
#include "engine/frame.h"

class RedPointTips : public AbstractMonoController {
 public:
  enum class PointType { HasNum, NoNum };
  std::function<int()> waiting;
  std::function<bool()> isNew;  // a mere dot, while nothing waits
  Vec2 offset;                  // from its own middle
  float scaleSize = 1;
  PointType pointType = PointType::HasNum;

  void InitView();  // asks at once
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
// That of a feature (api/lobby_button.h).
RedPointTips& AddRedPoint(Node& part, LobbyButton::Id feature, Vec2 offset, float scale = 1);
