#include "startup/base_vexo_game_plat.h"

#include "base/debuger.h"
#include "base/json/json_text.h"
#include "base/secrets.h"
#include "engine/log.h"
#include "engine/native_layer.h"
#include "startup/native_questions.h"
#include "startup/plat_action_id.h"

namespace {

constexpr const char* kMethod = "OnCallBack";

void Try(const char* error, const std::function<void()>& call) {
  try {
    call();
  } catch (const std::exception& failure) {
    LogError(std::string(error) + failure.what());
  }
}

}  // namespace

std::optional<BaseVexoGamePlat::JsonData> BaseVexoGamePlat::JsonData::Read(const std::string& msg) {
  try {
    JsonData read = FromJson<JsonData>(msg);
    if (read.errorCode) return read;
    Debuger::LogError("[SDK]:[Platform] -> an answer without a code");
  } catch (const JsonError& error) {
    Debuger::LogError(std::string("[SDK]:[Platform] -> a damaged answer: ") + error.what());
  }
  return {};
}

BaseVexoGamePlat& BaseVexoGamePlat::GetInstance(const std::string& listingName) {
  static BaseVexoGamePlat* _gamePlat = nullptr;
  if (!_gamePlat) {
    _gamePlat = new BaseVexoGamePlat();
    if (!listingName.empty()) _gamePlat->RegisterListing(listingName);
  }
  return *_gamePlat;
}

void BaseVexoGamePlat::Init(const SDKPlatCfg& cfg) {
  Debuger::LogDebug("[SDK]:[Platform] -> init BaseVexoGamePlat");
  PlatName = "android";
  GameVersion = cfg.gameVersion;
  AppId = cfg.appId;
  GameId = cfg.gameId;
  Domain = cfg.domain;
  Channel = DoAction(platActionID::actionGetChannelId);
  BaseUrl = DoAction(platActionID::actionGet_WebCommomUrlStr);
  const auto ask = [this](std::int32_t id, const std::string& text) { return DoAction(id, text); };
  NativeQuestions::TellGame(ask, GameId, GameVersion);
  LogInfo("初始化BaseUrl" + MaskSecrets(BaseUrl));
  if (const auto domains = NativeQuestions::Domains(ask); !domains.empty()) Domain = domains.front();
  _curRegionZone = NativeQuestions::Region(ask);
}

std::string BaseVexoGamePlat::UserIdInBaseUrl(const std::string& otherwise) const {
  constexpr std::string_view kName = "userId=";
  const std::size_t name = BaseUrl.find(kName);
  if (name == BaseUrl.npos) return otherwise;
  const std::size_t start = name + kName.size();
  return BaseUrl.substr(start, BaseUrl.find_first_not_of("0123456789", start) - start);
}

void BaseVexoGamePlat::Login() {
  Try("Login Error", [] { NativeLayer::login(_listingName, kMethod, 0); });
}
void BaseVexoGamePlat::QhAccount() {
  Try("QhAccount Error", [] { NativeLayer::switchAccount(_listingName, kMethod, 1); });
}
void BaseVexoGamePlat::Pay(const std::string& zfInfo) {
  Try("zf Error", [&] { NativeLayer::pay(_listingName, kMethod, zfInfo, 2); });
}

std::string BaseVexoGamePlat::DoAction(std::int32_t id, const std::string& str) {
  Debuger::LogDebug("[SDK]:[platform] -> action = " + TextOf(id) + ",msg = " + MaskSecrets(str) +
                    "  ListingName:" + _listingName);
  std::string answer;
  Try("DoAction Error", [&] { answer = NativeLayer::action(_listingName, kMethod, id, str, 3); });
  return answer;
}

void BaseVexoGamePlat::OnCallBack(const std::string& msg) {
  if (const auto answer = JsonData::Read(msg); answer && answer->methodName == "action")
    OnEventBack(*answer->errorCode, answer->data);
}

void BaseVexoGamePlat::OnEventBack(std::int32_t code, const std::string& data) {
  baseVexoCamePlatEvent("action", code, data);
}
