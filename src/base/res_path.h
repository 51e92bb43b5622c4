#pragma once
// Finds the files in a folder of resources: returns their paths or addresses.

#include <string>
#include <string_view>

struct IResPath {
  virtual ~IResPath() = default;
  virtual std::string GetResourcesAssetPath(std::string_view resName) const = 0;
  virtual std::string GetPersistentAssetPath(std::string_view resName) const = 0;
  virtual std::string GetPersistentAssetPath_WWW(std::string_view resName) const = 0;
  virtual std::string GetStreamingAssetsPath(std::string_view resName) const = 0;
  virtual std::string GetStreamingAssetsPath_WWW(std::string_view resName) const = 0;
};

class BaseResPath : public IResPath {
 public:
  explicit BaseResPath(std::string_view resPath) : ResPath(resPath) {}
  std::string GetResourcesAssetPath(std::string_view resName) const override;
  std::string GetPersistentAssetPath(std::string_view resName) const override;
  std::string GetPersistentAssetPath_WWW(std::string_view resName) const override;
  std::string GetStreamingAssetsPath(std::string_view resName) const override;
  std::string GetStreamingAssetsPath_WWW(std::string_view resName) const override;

 protected:
  std::string ResPath;
};

namespace AssetDataDefine {
const std::string& PersistentDataPath();
const std::string& WwwStreamAssetsPath();
}  // namespace AssetDataDefine

namespace ResDefine {
constexpr std::string_view texture_dir = "Textures";
constexpr std::string_view sound_dir = "Sounds";
}  // namespace ResDefine
