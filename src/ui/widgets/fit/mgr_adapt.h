#pragma once
// Moves, stretches or enlarges nodes if the device's screen is wider or higher than the design.

#include "engine/node.h"
#include "startup/game_env.h"

struct DesignResolution {  // the design of landscape pages, in units
  static constexpr int width = 1280, height = 720;
  static constexpr float scale = 1.7777778f;
};
// the design of portrait pages
using DesignResolutionH = AdaptCanvas::DesignResolutionH;

enum class FitType {
  Default,  // as large as the screen
  Left,     // stays at the screen's left edge
  Right,
  Top,
  Bottom,
  Center,          // stays in the middle of its parent
  AutoScale,       // gets larger by as much as the screen is larger than the design
  Width,           // gets wider by as much as the screen is wider than the design
  WidthAndBottom,  // covers the whole screen
  CenterScreen,
  Height  // gets higher by as much as the screen is higher than the design; only on portrait screens
};

struct AdaptObject {  // a registered node, with its position and size in the layout
  Ref<Node> node;
  Vec3 initPos;
  FitType fitType = FitType::Default;
  // How strongly the node reacts to `ScreenShape::more`, in x and y. 1: fully; 0: it stays as in the layout.
  Vec2 offScale{1, 1};
  Vec3 offSetVec;  // additional offset on screens that are higher than the design
  float initWidth = 0, initHeight = 0;
};

// How the device's screen differs from the design.
struct ScreenShape {
  float aspect;  // width divided by height
  Vec2 visible;  // width and height of the visible area, in units of the interface
  // - x: additional width, if the screen is scaled to the design's height
  // - y: additional height, if the screen is scaled to the design's width
  Vec2 more;
  bool taller;  // true: the screen is higher than the design; false: it is wider, or has the same shape
  // Returns the design's size after it was extended to the shape of the screen.
  Vec2 Covered(Vec2 design) const;
};

class AdaptRegistry {
 public:
  enum class Family { Landscape, Portrait };
  explicit AdaptRegistry(Family family) : family_(family) {}

  // adds a node, and fits it at once
  void Register(Node* obj, FitType fitType, Vec2 offScale = {1, 1}, Vec3 offSetVec = {});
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
