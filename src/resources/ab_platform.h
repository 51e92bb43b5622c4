#pragma once
// Where bundles lie: on the server, and on this device. Folders and addresses of folders end in "/".

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "base/singleton.h"

enum class UpdateMode : std::int32_t {
  allUpdate = 1,
  chafenUpdate,
  chafenZipUpdate,
  pureChafenZipUpdate,
  orvikChafenZIpUpdate,
  orvikChafenTypeZipUpdate,
  orvikChafenSameVersion,
};

struct ABServerURL {
  std::string BaseURL;
  std::int32_t UpdateVersion = 0;
  UpdateMode mode{};
  std::string UpdateURL() const;  // {0} in the base address stands for the version, but not in the fifth mode
};

class ABPlatform : public TSingleton<ABPlatform> {
 public:
  enum class Platform : std::int32_t {
    OSXEditor,
    OSXPlayer,
    WindowsPlayer,
    WindowsEditor,
    IphonePlayer,
    Android,
    Unkown,
    WebGL,
  };
  struct ABModuleInfo {
    std::int32_t _gameId = 0;
    std::string _version, Path;
  };

  // From now on, all places are those of this game and version. An empty address keeps the server's last one.
  void Initialize(std::int32_t gameId, const std::string& version, const std::string& url);

  static std::string GetRelativePath(Platform rPlatform);  // "Android_Assetbundles/"
  std::string GetLocalAssetDir(std::string_view absolutePath, Platform rPlatform) const;
  std::string GetServerAssetDir(std::string_view absolutePath, Platform rPlatform) const;
  std::string GetStreamingDir(Platform rPlatform) const;   // shipped
  std::string GetPersistentDir(Platform rPlatform) const;  // downloaded
  std::string GetStreamingUrl(Platform rPlatform) const;
  std::string GetPersistentUrl(Platform rPlatform) const;
  std::string GetServerUrl(Platform rPlatform) const;
  std::string GetPersistentTmpDir(Platform rPlatform) const;  // while they are downloaded
  std::string GetPersistentTmpDirToVersion(Platform rPlatform) const;
  std::string GetAssetbundleManifestUrl() const;

  // --- Of one file, or the whole folder, on the platform whose bundles the game uses ---
  std::string GetStreamingFile_CurPlatform(std::string_view rFileName = {}) const;
  std::string GetPersistentFile_CurPlatform(std::string_view rFileName = {}) const;
  std::string GetStreamingUrl_CurPlatform(std::string_view rFileName = {}) const;
  std::string GetPersistentUrl_CurPlatform(std::string_view rFileName = {}) const;
  std::string GetServerUrl_CurPlatform(std::string_view rFileName = {}) const;
  std::string GetPersistentTmpFile_CurPlatform(std::string_view rFileName = {}) const;
  std::string GetPersistentTmpFile_CurPlatformToVersion(std::string_view rFileName = {}) const;

  static constexpr Platform CurRuntimePlatform = Platform::Android;
  static constexpr Platform GetHotfixPlatform() { return Platform::Android; }
  static constexpr std::int32_t GetCurPlatform() { return 1; }
  // This game has no editor, so nothing is simulated.
  static constexpr bool IsDevelopeMode() { return false; }
  static constexpr bool IsSumilateMode_Avatar() { return false; }
  static constexpr bool IsSumilateMode_Config() { return false; }
  static constexpr bool IsSumilateMode_GUI() { return false; }
  static constexpr bool IsSumilateMode_Script() { return false; }

  ABServerURL ServerURL;
  std::string LastSeverVersion;
  ABModuleInfo ModuleInfo;
  std::map<std::int32_t, ABModuleInfo> ModulesInfo;  // of all games that were chosen

 private:
  friend TSingleton;
  ABPlatform();
};
