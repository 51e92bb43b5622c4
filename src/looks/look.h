#pragma once
// How a machine looks, as its look.json says. content/README.md tells what stands there.

#include <map>
#include <string>
#include <vector>

#include "engine/draw/figures.h"

struct Standing {
  std::string figure;
  float middle, size, lift;  // of the width; the last one of the room's height
};
struct Scenery {
  Color high, low, ground, light;  // the sky, the land, and what shines on the figures
  std::string land, air;
  std::vector<Standing> far, near, front;
};

struct MachineLook {
  int machine = 0;
  std::string first, second;  // the sign's lines
  Color bed, frame, accent;
  std::map<std::string, Scenery, std::less<>> scenes;  // "" is the base game's, "free" that of free games
  std::string host;                                    // may be none
  std::array<std::string, 3> sign;                     // the large figure, and those beside it
  Face face = Face::Bold;
  std::string letterOn;
  std::vector<Color> letterColors;
  std::map<int, std::string> symbols;
  std::map<std::string, std::string, std::less<>> things;  // by their names

  const Scenery& Scene(std::string_view name) const;  // the base game's when there is none of that name
  const std::string& Symbol(int number) const;        // one that is missing looks like the next lower one
};

// None when the machine has no look, or a damaged one.
const MachineLook* LookOf(int machine);
std::vector<int> AllLooks();

// The machine that the server calls 1001, or 101, is 10001.
int MachineOf(int number);
