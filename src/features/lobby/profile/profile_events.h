#pragma once
// Choices in the player's profile: name, picture, frame and theme.

#include <string>

#include "framework/command.h"

struct ChooseHeadEvent {
  int ChooseIndex = 0;
  bool IsEffective = false;
  bool IsLock = false;
  std::string PicUrl2;
};
struct ChooseFrameEvent {
  int ChooseIndex = 0;
  bool IsEffective = false;
  bool IsLock = false;
};
struct ChooseThemeEvent {
  int ChooseIndex = 0;
  bool IsEffective = false;
  bool IsLock = false;
};
struct ChooseThemeRealEvent {
  int ChooseIndex = 0;
};
struct ChangeNameEvent {
  std::string Name;
};

// Commands that only send their event.
using ChooseHeadCommand = Publish<ChooseHeadEvent>;
using ChooseFrameCommand = Publish<ChooseFrameEvent>;
using ChooseThemeRealCommand = Publish<ChooseThemeRealEvent>;
using ChangeNameCommand = Publish<ChangeNameEvent>;
