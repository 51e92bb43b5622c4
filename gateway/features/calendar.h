#pragma once

namespace Calendar {

// Holidays begin by themselves; else only when somebody wishes for one.
inline bool hasHolidays = true;

}  // namespace Calendar
