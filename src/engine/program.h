#pragma once
// Runs the game as a program: start options, frames, drive commands.

#include <cstdint>
#include <functional>
#include <string>

struct ProgramOptions {
  std::string title, icon;  // title and icon of the window
  bool headless = false;
  // file with commands that play the game (see driver.h); "-": the commands come from the standard input
  std::string drive;
  double speed = 0;        // game seconds per real second; 0: normal speed with a window, as fast as possible without
  std::string data;        // folder for all that the game saves
  std::uint64_t seed = 0;  // seed of all random numbers; 0: a random seed
  int width = 720, height = 1560;
};

// Runs the game until it quits, the window is closed or the commands are done. `start` builds the first scene. Returns
// the program's exit status: 1 if a drive command failed.
int RunProgram(const ProgramOptions& options, const std::function<void()>& start);
