#pragma once
// The road from other threads to the main thread, and calls whose failure must not escape.

#include <cstdint>
#include <functional>
#include <source_location>
#include <string>
#include <string_view>

namespace Common {

using ThreadFunc = std::function<void()>;
using SafeFunc = std::function<void()>;

// From any thread: `f` runs on the main thread in a later frame, at most five of them a frame.
void RunOnMainThread(ThreadFunc f);
void ChildThreadCall(ThreadFunc f);

void OnUpdate();                 // once a frame
void SendMessageByMainThread();  // what OnUpdate does; a failing call ends it and passes through

// Runs `f`; when it fails, logs why and runs `fError`.
void SafeCall(const SafeFunc& f, const SafeFunc& fError = {});

std::int32_t Tick();  // milliseconds since the first use of this queue; wraps

// "Class.Function------>>" + `con`, for log lines.
std::string GetFunctionName(std::string_view con, std::source_location caller = std::source_location::current());

}  // namespace Common
