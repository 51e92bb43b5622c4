#pragma once
// Videos that the native layer plays, and that the player may skip.

#include "sdk/modules/base_module.h"

class GFW_PlayControlVideo : public BaseModule {
 public:
  using Callback = std::function<void(const std::string& answer)>;  // `answer`: a JSON object of the native layer

  // Plays a video, and calls `cb` when it ends. `path` is its file, `url` its address. `extraJson` may have the whole
  // numbers "layer", "opCode" and "startTime"; throws std::invalid_argument if it isn't a JSON object.
  void playCanControlVideo(std::int32_t type, const std::string& path, std::int32_t skipType, std::int32_t skipTime,
                           std::int32_t playType, const std::string& url, Callback cb,
                           const std::string& extraJson = {});

 private:
  void OnPlatEventActionBack(std::int32_t code, const std::string& data) override;

  std::unordered_map<std::string, Callback> _canControlCbArray;  // by session ID
};
