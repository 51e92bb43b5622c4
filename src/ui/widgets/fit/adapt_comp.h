#pragma once
// Lists of nodes that are fitted to the device's screen. Each list has its own rule, such as "stay at the left edge".

#include "ui/widgets/fit/mgr_adapt.h"

// Optional settings for a node that is fitted to the screen.
//  offScale: how strongly the node reacts to the screen's size; 1: fully
//  offSetVec: additional offset on high screens
class AdaptScale : public Component {
 public:
  Vec2 offScale{1, 1};
  Vec3 offSetVec;
  void CopyFrom(const Component& other) override;
};
class AdaptScaleComp : public AdaptScale {};
class AdaptScaleCompH : public AdaptScale {};

class AdaptLists : public Component {
 public:
  using Nodes = std::vector<Ref<Node>>;
  Nodes nodeAdaptLeft, nodeAdaptRight, nodeAdaptTop, nodeAdaptBottom, nodeAdaptWidth, nodeAdaptAutoScale;
  Nodes nodeAdaptHeight;  // only fitted on portrait screens
  bool _bOpenAdapt = true;

  void InitAdapt();
  void ResetAdapt() { Registry().FitAllNode(); }
  void SetIsActiveAdapt(bool active) { _bOpenAdapt = active; }

  void OnWake() override { InitAdapt(); }
  void CopyFrom(const Component& other) override;

 protected:
  virtual AdaptRegistry& Registry() const = 0;
  virtual const AdaptScale* ScaleOf(const Node& node) const = 0;
};

class AdaptComp : public AdaptLists {
  AdaptRegistry& Registry() const override { return MgrAdapt(); }
  const AdaptScale* ScaleOf(const Node& node) const override { return node.Get<AdaptScaleComp>(); }
};
class AdaptCompH : public AdaptLists {
 public:
  bool IsNotch() const { return true; }

 private:
  AdaptRegistry& Registry() const override { return MgrAdaptH(); }
  const AdaptScale* ScaleOf(const Node& node) const override { return node.Get<AdaptScaleCompH>(); }
};
