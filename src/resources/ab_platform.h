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
  // Returns BaseURL with the version in place of {0}. In the mode orvikChafenZIpUpdate, the URL is the same for all
  // versions.
  std::string UpdateURL() const;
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

  // Sets the game and the version that all paths use. If `url` is empty, the server's address doesn't change.
  void Initialize(std::int32_t gameId, const std::string& version, const std::string& url);

  // Name of the platform's folder, such as "Android_Assetbundles/".
  static std::string GetRelativePath(Platform rPlatform);
  std::string GetLocalAssetDir(std::string_view absolutePath, Platform rPlatform) const;
  std::string GetServerAssetDir(std::string_view absolutePath, Platform rPlatform) const;
  std::string GetStreamingDir(Platform rPlatform) const;   // folder of shipped bundles
  std::string GetPersistentDir(Platform rPlatform) const;  // folder of downloaded bundles
  std::string GetStreamingUrl(Platform rPlatform) const;
  std::string GetPersistentUrl(Platform rPlatform) const;
  std::string GetServerUrl(Platform rPlatform) const;
  std::string GetPersistentTmpDir(Platform rPlatform) const;  // folder of unfinished downloads
  std::string GetPersistentTmpDirToVersion(Platform rPlatform) const;
  std::string GetAssetbundleManifestUrl() const;

  // --- Paths and addresses of a file, for the platform whose bundles the game uses. Without a name: of the folder. ---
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
  // These functions always return false. They are for an editor, which this game doesn't have.
  static constexpr bool IsDevelopeMode() { return false; }
  static constexpr bool IsSumilateMode_Avatar() { return false; }
  static constexpr bool IsSumilateMode_Config() { return false; }
  static constexpr bool IsSumilateMode_GUI() { return false; }
  static constexpr bool IsSumilateMode_Script() { return false; }

  ABServerURL ServerURL;
  std::string LastSeverVersion;
  ABModuleInfo ModuleInfo;
  // One entry for each game for which Initialize was called, by the game's ID.
  std::map<std::int32_t, ABModuleInfo> ModulesInfo;

 private:
  friend TSingleton;
  ABPlatform();
};
