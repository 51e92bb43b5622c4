#pragma once
// Pictures, frames and lobby themes that he has got and not looked at yet. The device keeps a mark of his for each
// kind.

#include "api/parts.h"
#include "api/storage.h"

namespace NewLooks {

inline constexpr const char *kPicture = "NewHead", *kFrame = "NewFrame", *kTheme = "NewTheme";

inline int Waiting(const char* kind) { return System<IStorageSystem>()->GetDataByIdOr<int>(kind) > 0; }
inline int Waiting() { return Waiting(kPicture) + Waiting(kFrame) + Waiting(kTheme); }

}  // namespace NewLooks
