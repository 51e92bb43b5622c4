#pragma once

#include <functional>

enum class Ended { Killed, ByItself, NotTraced };

// Runs `program` in a process of its own, which is killed right before it changes a file for the n-th time (1, 2 ...).
Ended RunAndKill(int change, const std::function<void()>& program);
