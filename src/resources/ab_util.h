#pragma once
// Finds the bundles' folders. At the first start, it also copies shipped files into the folder for saved files.

#include <cstdint>
#include <functional>
#include <string>

#include "base/singleton.h"
#include "startup/resource_list.h"

struct ABUtil {
  static constexpr const char* AppName = "LuaFramework";

  // These functions return the path of a folder, with "/" at its end.
  static std::string GetPersistentDir();                    // folder of downloaded bundles
  static std::string GetStreamingRealDir();                 // folder of shipped bundles
  static std::string AppContentPath();                      // folder of all shipped files
  static std::string GetStreamingDir(std::int32_t gameId);  // folder of all files shipped for a game; -1: for all games
  static std::string DataPath();
  static std::string GetDefDataPath();
  static void _setDataPath(const std::string& value) { _dataPath = value; }

  static std::string GetManifestName() { return GetPersistentDir() + "Android_Assetbundles"; }

 private:
  static inline std::string _dataPath;
};

// Copies shipped files into the folder for saved files. If this is interrupted, the next start copies all files again.
class ABExtractResource : public TSingleton<ABExtractResource> {
 public:
  using Action = std::function<void()>;
  void CheckExtractResource(Action action);  // copies all files, unless this has been done before
  void OnExtractResource(Action action);     // deletes the old copies, and copies all files again
  void CheckPresentResource(Action action);  // copies only files that differ from their old copy

  // Reads a list of files. If a line's path leads out of the folder, logs an error and skips the line.
  static FileItems ParseXZFilesToData(const std::string& filesText);

 private:
  friend TSingleton;
  ABExtractResource() = default;
};
