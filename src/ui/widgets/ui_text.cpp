#include "ui/widgets/ui_text.h"

#include "base/utf.h"

int UIText::FittingSize(Vec2 room) const {
  const int length = int(Utf16Length(GetText()));
  TextStyle tried = style;
  for (tried.size = maxSize; tried.size > minSize; --tried.size)
    if (SetInto(room, GetText(), tried).visible == length) return tried.size;
  return minSize;
}
