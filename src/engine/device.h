#pragma once
// What the game can learn about the device that it runs on, and what it asks of the screen.

#include <cstdint>
#include <string>

enum class Platform { Android, IPhone, AppleTv, Web, Windows, Mac, Linux };
enum class Reachability { None, CarrierData, LocalNetwork };
enum class ScreenOrientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, Auto };

// Read from this machine at first use; the phone's own facts are a stand-in. Anybody may change them: the window when
// its size changes, a start option, a test.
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

std::int64_t AllocatedBytes();  // what the program uses now

// What the game last asked for. The window follows as far as it can.
struct ScreenWishes {
  ScreenOrientation orientation = ScreenOrientation::Auto;
  bool toPortrait = true, toPortraitUpsideDown = true, toLandscapeLeft = true, toLandscapeRight = true;  // with Auto
  int framesPerSecond = 60;
  int verticalSync = 1;
  int qualityLevel = 2;
  int antiAliasing = 0;
  bool runInBackground = true;
  bool mayDim = true;
};
ScreenWishes& ScreenSettings();
