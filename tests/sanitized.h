#pragma once

// True if the undefined-behaviour sanitizer is active. It needs a free file handle, so tests that use up all handles
// are skipped.
inline constexpr bool kNeedsHandles = __has_feature(undefined_behavior_sanitizer);

// True if AddressSanitizer is active, with which everything takes about ten times as long.
inline constexpr bool kIsSlow = __has_feature(address_sanitizer);
