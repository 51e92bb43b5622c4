#pragma once
// Loads the templates that a machine needs before it starts.

#include <string>
#include <string_view>
#include <vector>

#include "framework/res_loader.h"

namespace PrefabLoader {

// Starts to load a list of templates. Pass the result to GetLoadObj and UnLoadRes.
Ref<ResLoader> PreLoadListAdd(const std::vector<std::string>& preLoadList);
bool LoadOver();  // true once a list has been loaded, until UnLoadRes is called
AssetRef<Template> GetLoadObj(const Ref<ResLoader>& resLoader,
                              std::string_view name);  // none until its list has been loaded
void UnLoadRes(const Ref<ResLoader>& resLoader);

}  // namespace PrefabLoader
