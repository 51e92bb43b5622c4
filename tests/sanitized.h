#pragma once

// True with the sanitizer that needs file handles: it reads memory through a pipe, and reports damage if it can't open
// one.
inline constexpr bool kNeedsHandles = __has_feature(undefined_behavior_sanitizer);
