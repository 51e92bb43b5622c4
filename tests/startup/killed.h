#pragma once

#include <gtest/gtest.h>

#include <climits>
#include <functional>

enum class Ended { Killed, ByItself, NotTraced };

// Runs `program` in a separate process, and kills it right before it changes a file. If `change` is 3, this is the
// third change.
Ended RunAndKill(int change, const std::function<void()>& program);

// Tests that a start of the game can be interrupted at any time. Kills `start` before each change to a file in turn,
// and then runs it again to its end.
//   - `prepare`: called before each round
//   - `killed`: called right after the process was killed
//   - `look`: must return the same as after a start without interruption
// Returns how often the process was killed, or 0 if the system doesn't allow this test.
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
