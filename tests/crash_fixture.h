#pragma once
// For tests in which the program is killed while it plays, and then starts again. The test's code runs twice. The first
// time, it runs in a child process, which dies:
//
//   struct Killed : CrashFixture, GameFixture {};
//   TEST_F(Killed, KeepsTheBalance) {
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

class CrashFixture {
 protected:
  CrashFixture() {
    Folders::Data();  // chooses the data folder before fork(), so that both processes use the same one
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
