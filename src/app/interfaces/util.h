#pragma once
// Helpers that views share.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math.h"

class Component;
class Graphic;
class Image;
class Node;
class Skeleton;
class Text;

struct IUtilSystem {
  // From that object down, motions go by real time while a table-wide game has stopped the game's time.
  virtual void ChangeToUnscaled(Node& object) = 0;

 protected:
  ~IUtilSystem() = default;
};

struct IUtil {
  // Cut, with "..." behind, when its weight reaches nLen - 1: characters above U+00FF weigh 2.
  static std::string GetFitSubStringByLen(std::string_view text, int nLen);
  static void SetTextRealWidth(Text& text);  // the rectangle becomes as wide as the text

  enum class Align { Left = -1, Center, Right };
  // Two rectangles beside each other, `len` apart; or a row of them around `offset`.
  static void SetSpacingRelativePositionX(Node& left, Node& right, float len, Align align, float offset = 0);
  static void SetSpacingRelativePositionX(const std::vector<Node*>& rectangles, float len, float offset = 0);

  static Image* CreateInvisibleButtonImage(Node& parent, Vec2 position, Vec2 size, std::function<void()> onClick);

  static float GetSpineAnimTime(Skeleton* view, std::string_view animName);  // 0 when there is none
  static void SetSpineStop(Skeleton* view, std::string_view animName);

  static float RealHeight();  // of the canvas, when it is 720 wide
  static Color HexToColor(unsigned rgb);
  // How far the rectangle would move in the world if its pivot changed like that.
  static Vec3 CalculateDeltaPosition(const Node& rectangle, Vec2 oldPivot, Vec2 newPivot);
  static void SetAlpha(Graphic& graphic, float alpha);
  static int ListTrueNum(const std::vector<bool>& list);

 protected:
  ~IUtil() = default;
};
