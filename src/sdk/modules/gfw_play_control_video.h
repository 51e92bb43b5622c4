#pragma once
// Plays videos through the phone's native layer. The player may skip them.

#include "sdk/modules/base_module.h"

class GFW_PlayControlVideo : public BaseModule {
 public:
  using Callback = std::function<void(const std::string& answer)>;  // `answer` is a JSON object from the native layer

  // Plays a video, and calls `cb` when it ends. `extraJson`: empty, or an object with any of the whole numbers "layer",
  // "opCode" and "startTime".
  void playCanControlVideo(std::int32_t type, const std::string& path, std::int32_t skipType, std::int32_t skipTime,
                           std::int32_t playType, const std::string& url, Callback cb,
                           const std::string& extraJson = {});

 private:
  void OnPlatEventActionBack(std::int32_t code, const std::string& data) override;

  std::unordered_map<std::string, Callback> _canControlCbArray;  // callbacks of videos that are playing, by session ID
};
