#pragma once
// Facts about the device, and the game's settings for the screen.

#include <cstdint>
#include <string>

enum class Platform { Android, IPhone, AppleTv, Web, Windows, Mac, Linux };
enum class Reachability { None, CarrierData, LocalNetwork };
enum class ScreenOrientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, Auto };

// Facts about the device, read from this computer. Facts that only a phone has are made up.
struct DeviceFacts {
  Platform platform = Platform::Android;
  std::string operatingSystem, model;
  std::string processor;
  int processorCores = 0;
  int processorMegahertz = 0;  // 0: not known
  int memoryMegabytes = 0;
  std::string graphics;
  int graphicsMegabytes = 0;
  bool computeShaders = false, instancedDrawing = false, asyncReadBack = false, asyncCompute = false;
  int screenWidth = 720, screenHeight = 1560;  // in pixels
  float dotsPerInch = 320;
  Reachability reachability = Reachability::LocalNetwork;
  float battery = 1;  // 0 to 1
};
DeviceFacts& Device();

std::int64_t AllocatedBytes();  // memory that the program uses now

// The game's settings for the screen. The window follows them as far as it can.
struct ScreenWishes {
  ScreenOrientation orientation = ScreenOrientation::Auto;
  // Orientations that are allowed with Auto.
  bool toPortrait = true, toPortraitUpsideDown = true, toLandscapeLeft = true, toLandscapeRight = true;
  int framesPerSecond = 60;
  int verticalSync = 1;
  int qualityLevel = 2;
  int antiAliasing = 0;
  bool runInBackground = true;
  bool mayDim = true;
};
ScreenWishes& ScreenSettings();
