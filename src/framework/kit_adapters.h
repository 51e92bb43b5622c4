#pragma once
// Makes the interface kit and the audio kit load through the resource kit.

#include "framework/res_loader.h"

namespace UIKitWithResKitInit {
void Init();
}

namespace AudioKitWithResKitInit {
void Init();
Ref<ResLoader> GetResLoader();  // the loader of all clips, made at first use
void UnloadAll();               // releases all clips
}  // namespace AudioKitWithResKitInit
