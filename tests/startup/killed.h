#pragma once

#include <gtest/gtest.h>

#include <climits>
#include <functional>

enum class Ended { Killed, ByItself, NotTraced };

// Runs `program` in a separate process. Kills the process right before it changes a file for the n-th time. `change` is
// n, and begins at 1.
Ended RunAndKill(int change, const std::function<void()>& program);

// Tests that a start of the game can be interrupted at any time. Runs `start` and kills it before its first change to a
// file, then runs it again to its end. `look` must return the same as after a start without interruption. Then does the
// same for the second change, and so on. `prepare` is called before each round, and `killed` right after the process
// was killed. Returns how often it was killed; 0 if the system doesn't allow this.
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
