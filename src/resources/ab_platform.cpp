#include "resources/ab_platform.h"

#include <filesystem>

#include "base/res_path.h"
#include "base/texts.h"
#include "engine/folders.h"
#include "engine/log.h"

namespace {

using Platform = ABPlatform::Platform;

struct PlatformFacts {
  const char* name;
  bool isEditor;
  const char* prefix;  // text before a file's path that makes the path an address, such as "file:///"
};
constexpr PlatformFacts kPlatforms[] = {
    {"OSX", true, "file:///"}, {"OSX", false, "file:///"}, {"Windows", false, ""},
    {"Windows", true, ""},     {"IOS", false, ""},         {"Android", false, ""},
};
const PlatformFacts& Facts(Platform platform) {
  if (std::size_t(platform) >= std::size(kPlatforms)) throw std::out_of_range("There are no bundles for this platform");
  return kPlatforms[std::size_t(platform)];
}

// Joins two paths with a "/" between them.
std::string Joined(std::string_view first, std::string_view second) {
  return std::string(first) + (first.ends_with('/') ? "" : "/") + std::string(second);
}

std::string PersistentRoot(Platform platform) {
  return Facts(platform).isEditor ? "C:/Assetbundle" : AssetDataDefine::PersistentDataPath();
}

}  // namespace

std::string ABServerURL::UpdateURL() const {
  return mode == UpdateMode::orvikChafenZIpUpdate ? BaseURL : FormatText(BaseURL, UpdateVersion);
}

ABPlatform::ABPlatform() {
  for (const char* line : {"IsDevelopeMode: False", "IsDevelopeMode: 当前的平台 Android", "是安卓平台",
                           "platform before: Android", "platform: Android"})
    LogInfo(line);
}

void ABPlatform::Initialize(std::int32_t gameId, const std::string& version, const std::string& url) {
  LogInfo("初始化版本 = " + version);
  ModuleInfo = ModulesInfo[gameId] = {gameId, version, std::to_string(gameId) + "/"};
  if (!url.empty()) ServerURL.BaseURL = url;
  LastSeverVersion = version.empty() ? "1" : version;
}

std::string ABPlatform::GetRelativePath(Platform rPlatform) {
  return std::string(Facts(rPlatform).name) + "_Assetbundles/";
}
std::string ABPlatform::GetLocalAssetDir(std::string_view absolutePath, Platform rPlatform) const {
  return Joined(absolutePath, ModuleInfo.Path + GetRelativePath(rPlatform));
}
std::string ABPlatform::GetServerAssetDir(std::string_view absolutePath, Platform rPlatform) const {
  return Joined(absolutePath, GetRelativePath(rPlatform));
}

std::string ABPlatform::GetStreamingDir(Platform rPlatform) const {
  const std::string root = Facts(rPlatform).isEditor ? std::filesystem::path(Folders::Content()).parent_path().string()
                                                     : AssetDataDefine::WwwStreamAssetsPath();
  return GetLocalAssetDir(root + "/Assetbundles/", rPlatform);
}
std::string ABPlatform::GetPersistentDir(Platform rPlatform) const {
  return GetLocalAssetDir(PersistentRoot(rPlatform) + "/", rPlatform);
}
std::string ABPlatform::GetStreamingUrl(Platform rPlatform) const {
  return Facts(rPlatform).prefix + GetStreamingDir(rPlatform);
}
std::string ABPlatform::GetPersistentUrl(Platform rPlatform) const {
  return std::string("file:///") + Facts(rPlatform).prefix + GetPersistentDir(rPlatform);
}
std::string ABPlatform::GetServerUrl(Platform rPlatform) const {
  return GetServerAssetDir(ServerURL.UpdateURL(), rPlatform);
}
std::string ABPlatform::GetPersistentTmpDir(Platform rPlatform) const {
  return PersistentRoot(rPlatform) + "/__tmp_cache/" + GetRelativePath(rPlatform);
}
std::string ABPlatform::GetPersistentTmpDirToVersion(Platform rPlatform) const {
  return GetPersistentTmpDir(rPlatform) + LastSeverVersion + "/";
}
std::string ABPlatform::GetAssetbundleManifestUrl() const {
  // The manifest file has the same name as its folder.
  const std::string folder = GetStreamingUrl(CurRuntimePlatform);
  return folder + std::filesystem::path(folder).parent_path().filename().string();
}

std::string ABPlatform::GetStreamingFile_CurPlatform(std::string_view rFileName) const {
  return GetStreamingDir(CurRuntimePlatform).append(rFileName);
}
std::string ABPlatform::GetPersistentFile_CurPlatform(std::string_view rFileName) const {
  return GetPersistentDir(CurRuntimePlatform).append(rFileName);
}
std::string ABPlatform::GetStreamingUrl_CurPlatform(std::string_view rFileName) const {
  return GetStreamingUrl(CurRuntimePlatform).append(rFileName);
}
std::string ABPlatform::GetPersistentUrl_CurPlatform(std::string_view rFileName) const {
  return GetPersistentUrl(CurRuntimePlatform).append(rFileName);
}
std::string ABPlatform::GetServerUrl_CurPlatform(std::string_view rFileName) const {
  return GetServerUrl(CurRuntimePlatform).append(rFileName);
}
std::string ABPlatform::GetPersistentTmpFile_CurPlatform(std::string_view rFileName) const {
  return GetPersistentTmpDir(CurRuntimePlatform).append(rFileName);
}
std::string ABPlatform::GetPersistentTmpFile_CurPlatformToVersion(std::string_view rFileName) const {
  return GetPersistentTmpDirToVersion(CurRuntimePlatform).append(rFileName);
}
