#pragma once
// Templates that a machine loads before it starts.

#include <string>
#include <string_view>
#include <vector>

#include "framework/res_loader.h"

namespace PrefabLoader {

Ref<ResLoader> PreLoadListAdd(const std::vector<std::string>& preLoadList);  // begins to load; the caller's handle
bool LoadOver();                                                             // the last one begun has ended
AssetRef<Template> GetLoadObj(const Ref<ResLoader>& resLoader,
                              std::string_view name);  // none before its load has ended
void UnLoadRes(const Ref<ResLoader>& resLoader);

}  // namespace PrefabLoader
