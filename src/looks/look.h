#pragma once
// How a machine looks, read from its look.json, which content/README.md describes.

#include <map>
#include <string>
#include <vector>

#include "engine/draw/figures.h"

struct Standing {
  std::string figure;
  float middle, size, lift;  // fractions of the scenery's width; `lift`: fraction of its height
};
struct Scenery {
  // The upper and lower colour of the sky, the land's colour, and the light on the figures.
  Color high, low, ground, light;
  std::string land, air;
  std::vector<Standing> far, near, front;
};

struct MachineLook {
  int machine = 0;
  std::string first, second;  // the first and the second line of the machine's name
  Color bed, frame, accent;
  std::map<std::string, Scenery, std::less<>> scenes;  // "": base game, "free": free games
  std::string host;                                    // the figure beside the reels; may be empty
  std::array<std::string, 3> sign;                     // the large figure of the machine's sign, and the two beside it
  Face face = Face::Bold;
  std::string letterOn;
  std::vector<Color> letterColors;
  std::map<int, std::string> symbols;
  std::map<std::string, std::string, std::less<>> things;  // further figures, by name

  const Scenery& Scene(std::string_view name) const;  // the base game's scene if there is none of that name
  const std::string& Symbol(int number) const;        // a missing number looks like the next lower one
};

// Null if the machine has no look, or a damaged one.
const MachineLook* LookOf(int machine);
std::vector<int> AllLooks();

// The number of a machine's folder: the server's 1001 or 101 is 10001.
int MachineOf(int number);
