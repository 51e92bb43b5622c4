#pragma once
// The interface kit and the audio kit load through the resource kit from then on.

#include "framework/res_loader.h"

namespace UIKitWithResKitInit {
void Init();
}

namespace AudioKitWithResKitInit {
void Init();
Ref<ResLoader> GetResLoader();  // the one loader of all clips, made when it is first needed
void UnloadAll();               // gives all clips back
}  // namespace AudioKitWithResKitInit
