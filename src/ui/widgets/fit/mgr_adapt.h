#pragma once
// Fits nodes to the device's screen. All pages are designed for one shape of screen. If the device is wider or taller
// than that, registered nodes are moved outwards, stretched or enlarged by the difference.

#include "engine/node.h"
#include "startup/game_env.h"

struct DesignResolution {  // for landscape pages
  static constexpr int width = 1280, height = 720;
  static constexpr float scale = 1.7777778f;
};
using DesignResolutionH = AdaptCanvas::DesignResolutionH;  // for portrait pages, which this game has

enum class FitType {
  Default,  // as large as the screen
  Left,     // stays at the screen's left edge
  Right,
  Top,
  Bottom,
  Center,          // in the middle of its parent
  AutoScale,       // enlarged by the difference between screen and design
  Width,           // gets wider by the same amount as the screen
  WidthAndBottom,  // as large as the screen, and at its lower edge
  CenterScreen,
  Height  // portrait screens only: gets taller by the same amount as the screen
};

struct AdaptObject {  // a node with its original layout
  Ref<Node> node;
  Vec3 initPos;
  FitType fitType = FitType::Default;
  Vec2 offScale{1, 1};  // how much the node follows the difference between screen and design; 1: fully
  Vec3 offSetVec;       // additional offset on taller screens
  float initWidth = 0, initHeight = 0;
};

// How the device's screen differs from the design.
struct ScreenShape {
  float aspect;                     // width divided by height
  Vec2 visible;                     // in the interface's units
  Vec2 more;                        // additional width at the design's height; additional height at the design's width
  bool taller;                      // true: taller than the design; false: wider, or of the same shape
  Vec2 Covered(Vec2 design) const;  // the visible area if the whole design fits in
};

class AdaptRegistry {
 public:
  enum class Family { Landscape, Portrait };
  explicit AdaptRegistry(Family family) : family_(family) {}

  void Register(Node* obj, FitType fitType, Vec2 offScale = {1, 1}, Vec3 offSetVec = {});  // also fits the node at once
  void FitNode(const AdaptObject& object) const;
  void FitAllNode();
  void Remove(const Node& obj);
  void ClearAll() { allAdaptObj.clear(); }
  FitType GetFitType(const Node& obj) const;
  int getID() { return ++objID; }

  Vec2 Design() const;
  ScreenShape Screen() const;

 private:
  void Move(const AdaptObject& object, const ScreenShape& screen) const;
  void Resize(const AdaptObject& object, const ScreenShape& screen) const;

  Family family_;
  std::vector<AdaptObject> allAdaptObj;
  int objID = 0;
};

AdaptRegistry& MgrAdapt();
AdaptRegistry& MgrAdaptH();
