#include "sdk/modules/gfw_play_control_video.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "base/json/foreign_json.h"
#include "base/util.h"
#include "engine/folders.h"
#include "engine/log.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"

using nlohmann::ordered_json;
using SDK::Util;

namespace {

// The path of the video's downloaded copy. If there is no copy, returns `path` itself.
std::string Downloaded(const std::string& path) {
  if (path.empty()) return path;
  const std::string copy = Folders::Persistent() + "/" + ReplaceAll(path, "android_asset/", "");
  const bool exists = std::filesystem::exists(copy);
  LogInfo("rg下载路径资源路径" + copy + " isFileExist bool = " + TextOf(exists));
  return exists ? copy : path;
}

}  // namespace

void GFW_PlayControlVideo::playCanControlVideo(std::int32_t type, const std::string& path, std::int32_t skipType,
                                               std::int32_t skipTime, std::int32_t playType, const std::string& url,
                                               Callback cb, const std::string& extraJson) {
  ordered_json extra = ordered_json::object();
  if (!extraJson.empty()) extra = ForeignJson(extraJson);
  if (!extra.is_object()) throw std::invalid_argument("JSON extraJson Fail " + extraJson);

  // The session ID is the current time. If another video was started in the same millisecond, counts up to a free ID.
  double time = double(SDK::Timer::GetTimeStamp(true));
  std::string session;
  do session = "playCanControl" + TextOf(time++);
  while (_canControlCbArray.contains(session));
  _canControlCbArray[session] = std::move(cb);

  const std::string text = ordered_json{{"type", type},
                                        {"skipType", skipType},
                                        {"skipTime", skipTime},
                                        {"playType", playType},
                                        {"url", url},
                                        {"path", Downloaded(path)},
                                        {"sessionId", session},
                                        {"layer", Util::JsonData(extra, "layer", 0)},
                                        {"opCode", Util::JsonData(extra, "opCode", 1)},
                                        {"startTime", Util::JsonData(extra, "startTime", 0)}}
                               .dump();
  Log->LogDebug("播放视频参数：" + text);
  GameSDK::GamePlat().DoAction(platActionID::actionPlayVideo, text);
}

void GFW_PlayControlVideo::OnPlatEventActionBack(std::int32_t code, const std::string& data) {
  if (code != platActionID::eventVideoFinish) return;
  const ordered_json answer = ForeignJson(data);
  if (!answer.is_object() || !answer.contains("sessionId")) return Log->Log("播放视频失败");
  const auto waiting = _canControlCbArray.extract(Util::JsonData(answer, "sessionId", ""));
  if (waiting && waiting.mapped()) waiting.mapped()(answer.dump());
}
