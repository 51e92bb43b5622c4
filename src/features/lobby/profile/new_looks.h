#pragma once
// Pictures, frames and lobby themes that he has got and not looked at yet. The device keeps a mark for each kind.

#include "engine/preferences.h"

namespace NewLooks {

inline constexpr const char *kPicture = "NewHead", *kFrame = "NewFrame", *kTheme = "NewTheme";

inline int Waiting(const char* kind) { return Preferences::GetInt(kind) > 0; }
inline int Waiting() { return Waiting(kPicture) + Waiting(kFrame) + Waiting(kTheme); }

}  // namespace NewLooks
