#pragma once
// Pictures that dress the login screen. Those that are kept lie in the persistent folder, by month or for good.

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/assets.h"
#include "engine/task.h"

namespace LoginPictures {

std::int32_t HashOf(std::string_view address);  // the same in every run and on every device

enum class Kept { ThisMonth, ForGood };
std::string GetLocalFilePath(std::string_view picUrl, Kept kept);  // makes the folder
void CleanupOldExImg();                                            // the folders of earlier months

// None when there is no picture, with a log line for a failed download.
Task<AssetRef<Sprite>> LoadSpriteFromFileAsync(std::string filePath);
Task<AssetRef<Sprite>> DownloadSpriteAsync(std::string url);

}  // namespace LoginPictures
