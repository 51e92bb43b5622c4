#pragma once

#include "api/red_point.h"
#include "framework/architecture.h"

class RedPointSystem : public AbstractSystem, public IRedPointSystem {
 public:
  void ChangeState(PointID id, int parentIndex, int index, bool state) override;
  void ChangeNum(PointID id, int parentIndex, int index, int num, int deep) override;

 private:
  void OnInit() override;
  void UpdateReverse(RedPoint* node);  // and all above it
};
