#pragma once
// Loads and saves pictures for the login screen.

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/assets.h"
#include "engine/task.h"

namespace LoginPictures {

std::int32_t HashOf(std::string_view address);  // a number for a web address; the same in every run and on every device

enum class Kept { ThisMonth, ForGood };
// Returns the path at which this picture is saved. Also makes the folder.
std::string GetLocalFilePath(std::string_view picUrl, Kept kept);
void CleanupOldExImg();  // deletes the folders of earlier months

// Both functions load a picture. They return null if there is no picture, or the download has failed.
Task<AssetRef<Sprite>> LoadSpriteFromFileAsync(std::string filePath);
Task<AssetRef<Sprite>> DownloadSpriteAsync(std::string url);

}  // namespace LoginPictures
