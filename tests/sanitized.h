#pragma once

// True with the undefined-behaviour sanitizer. It reads memory through a pipe, and reports false errors if no file
// handle is left for that.
inline constexpr bool kNeedsHandles = __has_feature(undefined_behavior_sanitizer);
