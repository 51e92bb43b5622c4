#pragma once

#include "engine/ui/graphic.h"

// A label that, with `bestFit`, uses the largest font size at which all characters are visible.
class UIText : public Text {
 public:
  int VisibleLines() const { return LineCount(); }

 protected:
  int FittingSize(Vec2 room) const override;
};
