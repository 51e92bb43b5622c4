#include "app/util/util.h"

#include "base/utf.h"
#include "engine/device.h"
#include "engine/log.h"
#include "engine/skeleton.h"
#include "engine/ui.h"
#include "ui/widgets/gray.h"

void IUtil::SetState(Node& object, bool bNormal) { object.GetOrAdd<UIImageGray>()->SetState(!bNormal); }

std::string IUtil::GetFitSubStringByLen(std::string_view text, int nLen) {
  int weight = 0, shown = 0;
  for (const char16_t unit : ToUtf16(text)) {
    weight += unit > 255 ? 2 : 1;
    if (weight >= nLen - 1) return Utf16Cut(text, shown) + "...";
    ++shown;
  }
  return std::string(text);
}

void IUtil::SetTextRealWidth(Text& text) { text.node->SetWidth(text.PreferredWidth()); }

namespace {
float WidthOf(const Node& node) { return node.Size().x * node.scale.x; }
}  // namespace

void IUtil::SetSpacingRelativePositionX(Node& left, Node& right, float len, Align align, float offset) {
  const float wLeft = WidthOf(left), wRight = WidthOf(right), total = wLeft + len + wRight;
  const auto place = [&](float pivot, float leftX, float rightX) {
    left.pivot.x = right.pivot.x = pivot;
    left.anchoredPosition.x = leftX;
    right.anchoredPosition.x = rightX;
  };
  switch (align) {
    case Align::Left:
      return place(0, offset, offset + wLeft + len);
    case Align::Center:
      return place(0.5f, offset - total / 2 + wLeft / 2, offset + total / 2 - wRight / 2);
    case Align::Right:
      return place(1, offset - wRight - len, offset);
  }
}

void IUtil::SetSpacingRelativePositionX(const std::vector<Node*>& rectangles, float len, float offset) {
  if (rectangles.size() == 1) rectangles[0]->anchoredPosition.x = offset;
  if (rectangles.size() < 2) return;
  float total = float(rectangles.size() - 1) * len;
  for (const Node* rectangle : rectangles) total += WidthOf(*rectangle);
  float x = offset - total / 2;
  for (Node* rectangle : rectangles) {
    const float width = WidthOf(*rectangle);
    rectangle->pivot = {0.5f, 0.5f};
    rectangle->anchoredPosition.x = x + width / 2;
    x += width + len;
  }
}

Image* IUtil::CreateInvisibleButtonImage(Node& parent, Vec2 position, Vec2 size, std::function<void()> onClick) {
  Node* node = Node::Create("InvisibleButtonImage", &parent);
  node->Place(position, size);
  Image* image = node->Add<Image>();
  image->SetAlpha(0);
  Button* button = node->Add<Button>();
  button->tints = false;
  button->Click(std::move(onClick));
  return image;
}

float IUtil::GetSpineAnimTime(Skeleton* view, std::string_view animName) { return view ? view->Length(animName) : 0; }

void IUtil::SetSpineStop(Skeleton* view, std::string_view animName) {
  if (!view || animName.empty()) return LogError("SetSpineStop: the skeleton view or the animation name is not set");
  view->Set(0, animName, false);
}

float IUtil::RealHeight() {
  return (float(Device().screenHeight) / float(Device().screenWidth) - 2.1666667f) * 720 + 1560;
}

Color IUtil::HexToColor(unsigned rgb) {
  const auto part = [rgb](int shift) { return float((rgb >> shift) & 0xff) / 255; };
  return {part(16), part(8), part(0), 1};
}

Vec3 IUtil::CalculateDeltaPosition(const Node& rectangle, Vec2 oldPivot, Vec2 newPivot) {
  const Vec2 moved = (newPivot - oldPivot) * rectangle.Size() * Vec2{rectangle.scale.x, rectangle.scale.y};
  return Vec3(rectangle.ToWorld(moved)) - Vec3(Vec2(rectangle.Position()));
}

void IUtil::SetAlpha(Graphic& graphic, float alpha) { graphic.SetAlpha(alpha); }

int IUtil::ListTrueNum(const std::vector<bool>& list) { return int(std::ranges::count(list, true)); }
