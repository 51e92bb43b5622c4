#pragma once
// The bundles' folders, and the copying of shipped files into the writable folder at the first start.

#include <cstdint>
#include <functional>
#include <string>

#include "base/singleton.h"
#include "startup/resource_list.h"

struct ABUtil {
  static constexpr const char* AppName = "LuaFramework";

  // The paths of these folders end in "/".
  static std::string GetPersistentDir();                    // downloaded bundles
  static std::string GetStreamingRealDir();                 // shipped bundles
  static std::string AppContentPath();                      // everything shipped
  static std::string GetStreamingDir(std::int32_t gameId);  // everything shipped for a game; -1: for all
  static std::string DataPath();
  static std::string GetDefDataPath();
  static void _setDataPath(const std::string& value) { _dataPath = value; }

  static std::string GetManifestName() { return GetPersistentDir() + "Android_Assetbundles"; }

 private:
  static inline std::string _dataPath;
};

// Copies shipped files into the writable folder. `action` is called once, even after an error. An incomplete copy isn't
// listed, so the next start repeats it.
class ABExtractResource : public TSingleton<ABExtractResource> {
 public:
  using Action = std::function<void()>;
  void CheckExtractResource(Action action);  // copies everything, unless all files have been copied before
  void OnExtractResource(Action action);     // deletes what was there, and copies everything
  void CheckPresentResource(Action action);  // copies files whose shipped version has changed

  // Reads a list of files. Lines whose path leaves the folder are reported and skipped.
  static FileItems ParseXZFilesToData(const std::string& filesText);

 private:
  friend TSingleton;
  ABExtractResource() = default;
};
