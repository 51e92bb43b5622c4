#pragma once
// Runs functions on the main thread for other threads. Also runs functions whose exceptions must only be logged.

#include <cstdint>
#include <functional>
#include <source_location>
#include <string>
#include <string_view>

namespace Common {

using ThreadFunc = std::function<void()>;
using SafeFunc = std::function<void()>;

// Runs `f` on the main thread in a later frame. At most five such functions run per frame. Callable from any thread.
void RunOnMainThread(ThreadFunc f);
void ChildThreadCall(ThreadFunc f);

void OnUpdate();  // runs the queued functions (SendMessageByMainThread); called once a frame
// Runs up to five queued functions; if one throws, stops there and throws its exception.
void SendMessageByMainThread();

// Runs `f`. If it throws, logs the error and runs `fError`.
void SafeCall(const SafeFunc& f, const SafeFunc& fError = {});

std::int32_t Tick();  // milliseconds since this queue was first used; becomes negative after 24 days

// Returns a text for the log: the caller's class and function, then `con`. For example, "Reel.Stop------>>" + `con`.
std::string GetFunctionName(std::string_view con, std::source_location caller = std::source_location::current());

}  // namespace Common
