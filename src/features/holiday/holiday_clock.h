#pragma once

#include "ui/widgets/time_left_update.h"

// "Ends in 2 Days". `end` in milliseconds; `over` runs when it has come.
inline void ShowHolidayClock(Text& text, std::int64_t end, std::function<void()> over = {}) {
  text.node->GetOrAdd<TimeLeftUpdate>()->InitData(
      end, [&text](const std::string& left, std::chrono::seconds) { text.SetText("Ends in " + left); },
      std::move(over));
}
