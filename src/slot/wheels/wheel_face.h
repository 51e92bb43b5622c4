#pragma once
// Draws the face of a wheel of fortune as a single picture. Its sectors may differ in width.

#include <string>
#include <vector>

#include "engine/assets.h"

struct WheelSector {
  float degrees = 36;
  std::string tone = "blue";         // a colour of the common palette
  std::vector<std::string> figures;  // names of pictures, from the rim inwards
  std::string words;                 // text that follows the pictures
};
// Draws the wheel's face. The first sector is at the top, and the next ones follow counter-clockwise.
AssetRef<Sprite> WheelFace(const std::string& name, std::vector<WheelSector> sectors);
// Returns for each sector how many degrees the wheel turns, clockwise, until the sector's middle is at the pointer.
std::vector<float> AnglesOf(const std::vector<WheelSector>& sectors);
// Returns for each peg how many degrees the wheel turns, clockwise, until the peg is at the pointer.
std::vector<float> PegsOf(const std::vector<WheelSector>& sectors);
