#pragma once

#include "api/bases.h"
#include "api/kinds.h"

// The red dot on a button: shows one node of a feature's tree.
class RedPointTips : public AbstractMonoController {
 public:
  enum class PointType { HasNum, NoNum };
  PointID id{};
  int parentIndex = 0, index = 0, deep = 0;
  Vec2 offset;  // from its own middle
  float scaleSize = 1;
  PointType pointType = PointType::HasNum;

  Node* RedObj() const { return redObj.Get(); }  // none while the dot is off
  void ChangeRedTip(bool bActive);
  void Reset();  // forgets the dot it made, without ending it
  void InitView();

  void CopyFrom(const Component& other) override;
  void OnEnable() override { InitView(); }
  void OnDisable() override;

 private:
  void OnListenEvent() override;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  Ref<Node> redObj;
};
