#pragma once

#include "engine/ui.h"

// The scroll view around this list scrolls all of it: it becomes as high as its entries.
inline void ScrollWholeList(Node& list) {
  list.GetOrAdd<ContentFitter>();
  if (auto* view = list.GetAbove<ScrollView>()) view->content = &list;
}
