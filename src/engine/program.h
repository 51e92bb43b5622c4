#pragma once
// The program around the game: options, the loop, the drive commands.

#include <cstdint>
#include <functional>
#include <string>

struct ProgramOptions {
  std::string title, icon;  // of the window
  bool headless = false;
  std::string drive;       // file of commands; "-": the standard input
  double speed = 0;        // game seconds a second; 0: 1 in a window, as fast as it can without one
  std::string data;        // the persistent folder
  std::uint64_t seed = 0;  // 0: another one each time
  int width = 720, height = 1560;
};

// Runs until the game quits, the window is closed or the commands are done. `start` builds the first scene.
// The program's exit status: 1 when a drive command failed.
int RunProgram(const ProgramOptions& options, const std::function<void()>& start);
