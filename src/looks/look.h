#pragma once
// Describes how a machine looks. This is read from the machine's look.json; content/README.md explains that file.

#include <map>
#include <string>
#include <vector>

#include "engine/draw/figures.h"

struct Standing {
  std::string figure;
  // `middle` and `size` are fractions of the scenery's width, and `lift` is a fraction of its height.
  float middle, size, lift;
};
struct Scenery {
  // The upper and lower colour of the sky, the land's colour, and the light on the figures.
  Color high, low, ground, light;
  std::string land, air;
  std::vector<Standing> far, near, front;
};

struct MachineLook {
  int machine = 0;
  std::string first, second;  // the machine's name, in two lines
  Color bed, frame, accent;
  std::map<std::string, Scenery, std::less<>> scenes;  // scenes by name: "" for the base game, "free" for free games
  std::string host;                                    // the figure beside the reels; empty: none
  std::array<std::string, 3> sign;  // figures on the machine's sign: a large one, and one on each side of it
  Face face = Face::Bold;
  std::string letterOn;
  std::vector<Color> letterColors;
  std::map<int, std::string> symbols;
  std::map<std::string, std::string, std::less<>> things;  // pictures of everything except symbols, by name

  // Returns the scene of this name, or the base game's scene if there is none.
  const Scenery& Scene(std::string_view name) const;
  const std::string& Symbol(int number) const;  // a number without a picture gets the picture of the next lower number
};

// Returns null if the machine's look.json is missing or damaged.
const MachineLook* LookOf(int machine);
std::vector<int> AllLooks();

// The number of the machine's folder. The server uses shorter numbers for some machines: 1001 and 101 both stand for
// 10001.
int MachineOf(int number);
