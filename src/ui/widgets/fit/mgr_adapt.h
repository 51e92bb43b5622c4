#pragma once
// Screens are laid out for one shape of screen. What is registered here moves outwards, stretches or grows by as much
// as the screen at hand is wider or taller than that.

#include "engine/node.h"
#include "startup/game_env.h"

struct DesignResolution {  // of what lies on its side
  static constexpr int width = 1280, height = 720;
  static constexpr float scale = 1.7777778f;
};
using DesignResolutionH = AdaptCanvas::DesignResolutionH;  // of what stands upright, as the game does

enum class FitType {
  Default,  // as large as the screen
  Left,     // stays at that edge
  Right,
  Top,
  Bottom,
  Center,          // in the middle of its parent
  AutoScale,       // grows with the difference
  Width,           // gets wider by as much as the screen is
  WidthAndBottom,  // as large as the screen, and at its lower edge
  CenterScreen,
  Height  // upright screens only: gets taller by as much as the screen is
};

struct AdaptObject {  // as it was laid out
  Ref<Node> node;
  Vec3 initPos;
  FitType fitType = FitType::Default;
  Vec2 offScale{1, 1};  // how much of the difference it follows
  Vec3 offSetVec;       // besides, on taller screens
  float initWidth = 0, initHeight = 0;
};

// How the screen at hand differs from the design.
struct ScreenShape {
  float aspect;                     // width by height
  Vec2 visible;                     // in the interface's units
  Vec2 more;                        // how much wider it is at the design's height, and how much taller at its width
  bool taller;                      // than the design; otherwise it is wider, or of that shape
  Vec2 Covered(Vec2 design) const;  // what is seen where the design fits in whole
};

class AdaptRegistry {
 public:
  enum class Family { Landscape, Portrait };
  explicit AdaptRegistry(Family family) : family_(family) {}

  void Register(Node* obj, FitType fitType, Vec2 offScale = {1, 1}, Vec3 offSetVec = {});  // and fits it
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
