#pragma once
// Pictures for the login screen. Saved ones are in the persistent folder, in a folder for each month or a permanent
// one.

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/assets.h"
#include "engine/task.h"

namespace LoginPictures {

std::int32_t HashOf(std::string_view address);  // always the same for an address, in every run and on every device

enum class Kept { ThisMonth, ForGood };
std::string GetLocalFilePath(std::string_view picUrl, Kept kept);  // creates the folder
void CleanupOldExImg();                                            // deletes the folders of earlier months

// Load a picture. None: there is no such picture, or the download failed, which is logged.
Task<AssetRef<Sprite>> LoadSpriteFromFileAsync(std::string filePath);
Task<AssetRef<Sprite>> DownloadSpriteAsync(std::string url);

}  // namespace LoginPictures
