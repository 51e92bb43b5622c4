#include "base/res_path.h"

#include "base/util_tool.h"
#include "engine/folders.h"

using UtilTool::PathCombine;

std::string BaseResPath::GetResourcesAssetPath(std::string_view resName) const {
  return PathCombine({ResPath, resName});
}
std::string BaseResPath::GetPersistentAssetPath(std::string_view resName) const {
  return PathCombine({AssetDataDefine::PersistentDataPath(), ResPath, resName});
}
std::string BaseResPath::GetPersistentAssetPath_WWW(std::string_view resName) const {
  return "File://" + GetPersistentAssetPath(resName);
}
std::string BaseResPath::GetStreamingAssetsPath(std::string_view resName) const {
  return PathCombine({AssetDataDefine::WwwStreamAssetsPath(), ResPath, resName});
}
std::string BaseResPath::GetStreamingAssetsPath_WWW(std::string_view resName) const {
  return GetStreamingAssetsPath(resName);
}

const std::string& AssetDataDefine::PersistentDataPath() { return Folders::Persistent(); }
const std::string& AssetDataDefine::WwwStreamAssetsPath() { return Folders::Shipped(); }
