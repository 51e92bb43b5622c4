#pragma once
// The folders of the bundles, and the first copy of what is shipped into the folder that can be written.

#include <cstdint>
#include <functional>
#include <string>

#include "base/singleton.h"
#include "startup/resource_list.h"

struct ABUtil {
  static constexpr const char* AppName = "LuaFramework";

  // Each ends in "/".
  static std::string GetPersistentDir();                    // downloaded bundles
  static std::string GetStreamingRealDir();                 // shipped bundles
  static std::string AppContentPath();                      // all that is shipped
  static std::string GetStreamingDir(std::int32_t gameId);  // ... for that game; -1: for all
  static std::string DataPath();
  static std::string GetDefDataPath();
  static void _setDataPath(const std::string& value) { _dataPath = value; }

  static std::string GetManifestName() { return GetPersistentDir() + "Android_Assetbundles"; }

 private:
  static inline std::string _dataPath;
};

// `action` is called once, whatever came of it. What is not whole is not listed, and so copied again next time.
class ABExtractResource : public TSingleton<ABExtractResource> {
 public:
  using Action = std::function<void()>;
  void CheckExtractResource(Action action);  // copies everything unless that was done before
  void OnExtractResource(Action action);     // copies everything, in place of all that was there
  void CheckPresentResource(Action action);  // copies what is shipped in another version than lies there

  // Lines that would leave the folder are reported and left out.
  static FileItems ParseXZFilesToData(const std::string& filesText);

 private:
  friend TSingleton;
  ABExtractResource() = default;
};
