#pragma once

#include "api/red_point.h"
#include "framework/architecture.h"

class RedPointModel : public AbstractModel, public IRedPointModel {
 public:
  RedPoint* GetData(PointID id, int uid) override;
  int MaxDepth(PointID id) override { return trees_.at(id).maxDepth; }
  void AddNode(PointID id, int parentUID) override;

 private:
  void OnInit() override;
  struct Tree {
    RedPoint root;
    int maxDepth = 1;
  };
  std::map<PointID, Tree> trees_;
};
