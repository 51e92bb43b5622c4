#pragma once
// Saves whether there are new pictures, frames or lobby themes that the player hasn't looked at yet.

#include "api/service_locator.h"
#include "api/storage.h"

namespace NewLooks {

inline constexpr const char *kPicture = "NewHead", *kFrame = "NewFrame", *kTheme = "NewTheme";

inline int Waiting(const char* kind) { return System<IStorageSystem>()->GetDataByIdOr<int>(kind) > 0; }
inline int Waiting() { return Waiting(kPicture) + Waiting(kFrame) + Waiting(kTheme); }

}  // namespace NewLooks
