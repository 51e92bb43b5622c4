#pragma once
// Runs functions on the main thread from other threads, and functions whose exceptions are only logged.

#include <cstdint>
#include <functional>
#include <source_location>
#include <string>
#include <string_view>

namespace Common {

using ThreadFunc = std::function<void()>;
using SafeFunc = std::function<void()>;

// Runs `f` on the main thread in a later frame, at most five such calls per frame. Callable from any thread.
void RunOnMainThread(ThreadFunc f);
void ChildThreadCall(ThreadFunc f);

void OnUpdate();                 // once a frame
void SendMessageByMainThread();  // runs the waiting calls until one throws; passes its exception on to the caller

// Runs `f`; when it fails, logs why and runs `fError`.
void SafeCall(const SafeFunc& f, const SafeFunc& fError = {});

std::int32_t Tick();  // milliseconds since the first use of this queue; wraps

// "Class.Function------>>" + `con`, for log lines.
std::string GetFunctionName(std::string_view con, std::source_location caller = std::source_location::current());

}  // namespace Common
