#pragma once
// The face of a wheel of fortune as one picture, which turns as cheaply as any. Its sectors may differ in width.

#include <string>
#include <vector>

#include "engine/assets.h"

struct WheelSector {
  float degrees = 36;
  std::string tone = "blue";         // of the house's colours
  std::vector<std::string> figures;  // by their names, from the rim inwards
  std::string words;                 // behind them; on a narrow sector they run along it
};
// Drawn at any size; the first sector is at the top, and the next ones follow counter-clockwise.
AssetRef<Sprite> WheelFace(const std::string& name, std::vector<WheelSector> sectors);
// How far the wheel turns, clockwise, until the pointer above it shows a sector's middle.
std::vector<float> AnglesOf(const std::vector<WheelSector>& sectors);
std::vector<float> PegsOf(const std::vector<WheelSector>& sectors);  // until it meets each peg, between two of them
