#include "ui/widgets/fit/mgr_adapt.h"

#include "engine/log.h"
#include "framework/ui_root.h"

AdaptRegistry& MgrAdapt() {
  static AdaptRegistry registry(AdaptRegistry::Family::Landscape);
  return registry;
}
AdaptRegistry& MgrAdaptH() {
  static AdaptRegistry registry(AdaptRegistry::Family::Portrait);
  return registry;
}

Vec2 AdaptRegistry::Design() const {
  return family_ == Family::Landscape ? Vec2{DesignResolution::width, DesignResolution::height}
                                      : Vec2{DesignResolutionH::width, DesignResolutionH::height};
}

ScreenShape AdaptRegistry::Screen() const {
  const Vec2 visible = UIRoot::Instance().GetVisibleSize().Size(), design = Design();
  const float aspect = visible.x / visible.y;
  // IsMoreHeight ignores tiny differences between the heights of the screen and of the design.
  const bool taller =
      family_ == Family::Landscape ? aspect < DesignResolution::scale : UIRoot::Instance().IsMoreHeight(design);
  return {aspect, visible, {aspect * design.y - design.x, design.x / aspect - design.y}, taller};
}

Vec2 ScreenShape::Covered(Vec2 design) const {
  return aspect < design.x / design.y ? Vec2{design.x, design.x / aspect} : Vec2{aspect * design.y, design.y};
}

void AdaptRegistry::Register(Node* obj, FitType fitType, Vec2 offScale, Vec3 offSetVec) {
  if (!obj) return LogError("register obj is null");
  AdaptObject object{obj, obj->LocalPosition(), fitType, offScale, offSetVec, obj->sizeDelta.x, obj->sizeDelta.y};
  const auto known = std::ranges::find(allAdaptObj, Ref<Node>(obj), &AdaptObject::node);
  if (known == allAdaptObj.end())
    allAdaptObj.push_back(object);
  else
    *known = object;
  FitNode(object);
}

void AdaptRegistry::FitAllNode() {
  std::erase_if(allAdaptObj, [](const AdaptObject& object) { return !object.node; });
  for (const AdaptObject& object : allAdaptObj) FitNode(object);
}

void AdaptRegistry::Remove(const Node& obj) {
  std::erase_if(allAdaptObj, [&](const AdaptObject& object) { return object.node.Get() == &obj; });
}

FitType AdaptRegistry::GetFitType(const Node& obj) const {
  const auto known = std::ranges::find_if(allAdaptObj, [&](const auto& object) { return object.node.Get() == &obj; });
  return known == allAdaptObj.end() ? FitType::Default : known->fitType;
}

void AdaptRegistry::FitNode(const AdaptObject& object) const {
  if (!object.node) return;
  const ScreenShape screen = Screen();
  Resize(object, screen);
  Move(object, screen);
}

void AdaptRegistry::Resize(const AdaptObject& object, const ScreenShape& screen) const {
  Node& node = *object.node;
  const bool upright = family_ == Family::Portrait;
  const float width = object.initWidth, height = object.initHeight;
  switch (object.fitType) {
    case FitType::Default:
    case FitType::WidthAndBottom:
      node.sizeDelta =
          screen.taller ? Vec2{Design().x, Design().x / screen.aspect} : Vec2{screen.aspect * Design().y, Design().y};
      break;
    case FitType::AutoScale: {
      const float design = upright ? DesignResolutionH::scale : DesignResolution::scale;
      const float by = std::max(screen.aspect / design, design / screen.aspect);
      node.scale = {by, by, 1};
      break;
    }
    case FitType::Width:
      if (!screen.taller)
        node.sizeDelta.x = width + object.offScale.x * screen.more.x;
      else if (upright)
        node.sizeDelta = {width, width / screen.aspect};
      else
        node.sizeDelta.x = width / screen.aspect;
      break;
    case FitType::Height:
      if (upright && screen.taller) node.sizeDelta = {width, height + screen.more.y};
      break;
    default:
      break;
  }
}

namespace {

// Returns the middle of a node, relative to the node's pivot.
Vec3 MiddleOf(const Node& parent) {
  const auto way = [](float pivot, float length) { return pivot == 0.5f ? 0 : pivot == 1 ? -length / 2 : length / 2; };
  return {way(parent.pivot.x, parent.Size().x), way(parent.pivot.y, parent.Size().y)};
}

}  // namespace

void AdaptRegistry::Move(const AdaptObject& object, const ScreenShape& screen) const {
  Node& node = *object.node;
  const bool upright = family_ == Family::Portrait;
  const Vec2 more = object.offScale * screen.more * 0.5f;
  Vec3 place = object.initPos;
  switch (object.fitType) {
    case FitType::Left:
      if (!screen.taller) place.x -= more.x;
      // True for an unfolded phone, whose screen is nearly square.
      else if (!upright && screen.aspect >= 1.0514286f && screen.aspect <= 1.0914285f)
        place.x += object.offSetVec.x;
      break;
    case FitType::Right:
      if (!screen.taller) place.x += more.x;
      break;
    case FitType::Top:
    case FitType::Bottom:
      if (!screen.taller) break;
      place.y += object.fitType == FitType::Top ? more.y : -more.y;
      if (upright) place += object.offSetVec;
      break;
    case FitType::WidthAndBottom:
      if (screen.taller) place.y -= screen.more.y / 2;
      break;
    case FitType::Center:
      if (!node.Parent()) return;
      place = MiddleOf(*node.Parent());
      break;
    case FitType::CenterScreen:
      place = screen.visible / 2;
      break;
    default:
      return;
  }
  node.SetLocalPosition(place);
}
