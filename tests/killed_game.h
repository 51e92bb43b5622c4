#pragma once
// The program is killed while he plays, and he starts it again with all that it has left on the disk. The test runs
// twice, first in a process of its own:
//
//   struct Killed : DiesFirst, WholeGame {};
//   TEST_F(Killed, HasKeptHisCoins) {
//     if (isFirst) {
//       LogIn();
//       Die();
//     }
//     ASSERT_TRUE(wasKilled);
//     game.Tap("BtnLater");

#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "engine/folders.h"

class DiesFirst {
 protected:
  DiesFirst() {
    Folders::Data();  // the same for both
    const pid_t first = fork();
    isFirst = first == 0;
    int end = 0;
    if (!isFirst) wasKilled = waitpid(first, &end, 0) == first && WIFSIGNALED(end) && WTERMSIG(end) == SIGKILL;
  }
  [[noreturn]] static void Die() {
    for (;;) raise(SIGKILL);
  }
  bool isFirst, wasKilled = false;
};
