#pragma once

// The sanitizers look at memory through a pipe, and call it damaged when there are no handles left.
inline constexpr bool kNeedsHandles = __has_feature(undefined_behavior_sanitizer);
