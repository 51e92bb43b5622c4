#pragma once
// Paths and addresses of bundles, on the device and on the server. The path of a folder ends with "/".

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
  std::string UpdateURL() const;  // BaseURL with the version for {0}; unchanged in the mode orvikChafenZIpUpdate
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

  // Sets the game and version for all paths below. An empty `url` leaves the server's address unchanged.
  void Initialize(std::int32_t gameId, const std::string& version, const std::string& url);

  static std::string GetRelativePath(Platform rPlatform);  // "Android_Assetbundles/"
  std::string GetLocalAssetDir(std::string_view absolutePath, Platform rPlatform) const;
  std::string GetServerAssetDir(std::string_view absolutePath, Platform rPlatform) const;
  std::string GetStreamingDir(Platform rPlatform) const;   // shipped
  std::string GetPersistentDir(Platform rPlatform) const;  // downloaded
  std::string GetStreamingUrl(Platform rPlatform) const;
  std::string GetPersistentUrl(Platform rPlatform) const;
  std::string GetServerUrl(Platform rPlatform) const;
  std::string GetPersistentTmpDir(Platform rPlatform) const;  // for unfinished downloads
  std::string GetPersistentTmpDirToVersion(Platform rPlatform) const;
  std::string GetAssetbundleManifestUrl() const;

  // --- The path or address of a file, or of the folder, for the platform whose bundles the game uses ---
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
  // Always false: this game has no editor, so nothing is simulated.
  static constexpr bool IsDevelopeMode() { return false; }
  static constexpr bool IsSumilateMode_Avatar() { return false; }
  static constexpr bool IsSumilateMode_Config() { return false; }
  static constexpr bool IsSumilateMode_GUI() { return false; }
  static constexpr bool IsSumilateMode_Script() { return false; }

  ABServerURL ServerURL;
  std::string LastSeverVersion;
  ABModuleInfo ModuleInfo;
  std::map<std::int32_t, ABModuleInfo> ModulesInfo;  // all games that Initialize was called for

 private:
  friend TSingleton;
  ABPlatform();
};
