#pragma once
// Makes UIKit and AudioKit load panels and sounds with the resource kit (res_kit.h), which also finds files in bundles.

#include "framework/res_loader.h"

namespace UIKitWithResKitInit {
void Init();
}

namespace AudioKitWithResKitInit {
void Init();
Ref<ResLoader> GetResLoader();  // returns the loader for all sounds; the first call makes it
void UnloadAll();               // releases all loaded sounds
}  // namespace AudioKitWithResKitInit
