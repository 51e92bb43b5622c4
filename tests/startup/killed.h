#pragma once

#include <gtest/gtest.h>

#include <climits>
#include <functional>

enum class Ended { Killed, ByItself, NotTraced };

// Runs `program` in a process of its own, which is killed right before it changes a file for the n-th time (1, 2 ...).
Ended RunAndKill(int change, const std::function<void()>& program);

// Kills `start` at each of its changes to a file in turn, and starts it again: in the end `look` must see the same as
// after an undisturbed start. Each round begins with `prepare`; `killed` is called right after the kill. Returns the
// number of kills; none when the system lets no process be traced.
template <class Look>
int KillEverywhere(const std::function<void()>& prepare, const std::function<void()>& start, Look look,
                   const std::function<void()>& killed) {
  prepare();
  if (RunAndKill(INT_MAX, start) == Ended::NotTraced) return 0;
  const auto expected = look();
  for (int change = 1;; ++change) {
    SCOPED_TRACE("killed at change " + std::to_string(change));
    prepare();
    if (RunAndKill(change, start) == Ended::ByItself) return change - 1;
    killed();
    RunAndKill(INT_MAX, start);
    EXPECT_EQ(look(), expected);
  }
}
