#pragma once

#include "ui/widgets/time_left_update.h"

// Shows a countdown: "Ends In 2 Days". `end` is in milliseconds; `over` is called at the end.
inline void ShowHolidayClock(Text& text, std::int64_t end, std::function<void()> over = {},
                             const char* before = "Ends In ") {
  text.node->GetOrAdd<TimeLeftUpdate>()->InitData(
      end, [&text, before](const std::string& left, std::chrono::seconds) { text.SetText(before + left); },
      std::move(over));
}
