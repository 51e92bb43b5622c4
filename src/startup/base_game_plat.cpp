#include "startup/base_game_plat.h"

#include <nlohmann/json.hpp>

#include "base/debuger.h"
#include "base/json/foreign_json.h"
#include "base/secrets.h"
#include "base/util.h"
#include "startup/base_config_manager.h"
#include "startup/sdk/config_manager.h"
#include "startup/sdk/domain_manager.h"

using nlohmann::ordered_json;
using SDK::Util;

namespace {

// Connects the game with a phone's native code, for example for logins and payments.
class GamePlatAndroid : public BaseGamePlat {
 public:
  void Init(std::shared_ptr<SDKPlatCfg> cfg) override {
    _shareDataModel.SetPlatName("android");
    BaseGamePlat::Init(std::move(cfg));
  }

  void Login(const std::string& loginType) override {
    if (ConfigManager::Instance().IsDebug && PlatType == 1) return OnLoginBack(1, DebugLogin());
    const bool single = _shareDataModel.LoginTypes.Size() == 1;
    const PLAT_LOGIN_TYPE& type =
        GetLoginType(!single && (loginType.empty() || loginType == "default") ? "guest_88" : loginType);
    Debuger::Log("[SDK]:[platform] -> test" + type.methon);
    if (type.methon == "action88")
      Native().DoAction(platActionID::actionNewLoginBy, type.param);
    else
      Native().Login();
  }

  void QhAccount() override {
    BaseGamePlat::QhAccount();
    Native().QhAccount();
  }
  void Pay(const std::string& zfInfo) override { Native().Pay(zfInfo); }

  std::string DoAction(std::int32_t id, const std::string& str) override {
    Debuger::Log("[SDK]:[platform] -> DoAction" + platActionID::NameOf(id));
    return id == platActionID::actionGet_WebCommomUrlStr ? BaseInfo() : NativeAction(id, str);
  }

 private:
  static BaseVexoGamePlat& Native() { return BaseVexoGamePlat::GetInstance(); }
  std::string NativeAction(std::int32_t id, const std::string& str) override { return Native().DoAction(id, str); }

  std::string BaseInfo() {
    return FormatText(
        "userId={0}&gameId={1}&chargeGameId={2}&gameVersion={3}&appId={4}&channel={5}&apkVersion={6}&sdkVersion={7}"
        "&token={8}&time={9}&zone={10}",
        UserID(), GameId(), GameId(), GameVersion(), AppId(), Channel(),
        NativeAction(platActionID::actionGetVersionName, {}), NativeAction(platActionID::actionGetSDKVersion, {}),
        Token(), Time(), _curRegionZone);
  }

  // The same reply as the native layer would send after a login of the default user.
  std::string DebugLogin() const {
    const std::string key = ConfigManager::Instance().GetProDebug("key");
    return ordered_json{{"ret", "1"},
                        {"icon", "6"},
                        {"accountName", "Hi"},
                        {"time", 138880464},
                        {"nickName", "Hi"},
                        {"userId", DefaultUserId},
                        {"state", "Y"},
                        {"gender", "M"},
                        {"password", ""},
                        {"msg", "success"},
                        {"key", key.empty() ? std::string(32, '0') : key},
                        {"upUserName", "0"},
                        {"mobile", "0"}}
        .dump();
  }
};

// The bridge on a developer's computer, which has no native layer.
class GamePlatWin : public BaseGamePlat {};

}  // namespace

BaseGamePlat& BaseGamePlat::GetInstance(const std::string& listingName) {
  static BaseGamePlat* _gamePlat = nullptr;
  if (_gamePlat) return *_gamePlat;

  const ConfigManager& config = ConfigManager::Instance();
  const bool computer = config.IsDebug && config.GetProDebug("buildtype") == "PC";
  if (computer)
    _gamePlat = new GamePlatWin();
  else
    _gamePlat = new GamePlatAndroid();
  if (!listingName.empty()) {
    RegisterListing(listingName);
    if (!computer) BaseVexoGamePlat::GetInstance().RegisterListing(listingName);
  }
  return *_gamePlat;
}

BaseGamePlat::BaseGamePlat() {
  DomainManager::Instance().domainChangeEvent.Add([this](const std::string&, const std::string&, bool isMain) {
    if (!_dataModel) return;
    _dataModel->Active = false;
    if (isMain) _dataModel->Cfg = nullptr;
    _dataModel = nullptr;
  });
}

BaseGamePlatData& BaseGamePlat::Data() {
  if (!_dataModel) {
    _dataModel = ModuleDataManager::Instance().GetData<BaseGamePlatData>();
    _dataModel->Active = true;
  }
  return *_dataModel;
}

void BaseGamePlat::Init(std::shared_ptr<SDKPlatCfg> cfg) {
  Debuger::LogDebug("[SDK]:[Platform] -> init plat");
  ReadLoginTypes();
  BaseGamePlatData& data = Data();
  data.AppId = cfg->appId;
  data.GameId = cfg->gameId;
  data.GameVersion = cfg->gameVersion;
  data.Cfg = cfg;
  GetDomain();

  const auto ask = [this](std::int32_t id, const std::string& text) { return DoAction(id, text); };
  NativeQuestions::TellGame(ask, GameId(), GameVersion());
  ReadChannel();
  Debuger::LogDebug("[SDK]:[Platform] ->channel = " + Channel());
  cfg->sdkVersion = DoAction(platActionID::actionGetSDKVersion);
  Debuger::LogDebug("[SDK]:[Platform] ->sdkVersion = " + cfg->sdkVersion);
  _curRegionZone = NativeQuestions::Region(ask);
}

void BaseGamePlat::ReadLoginTypes() {
  auto& types = _shareDataModel.LoginTypes;
  types = BaseGamePlatShareData().LoginTypes;
  const std::string answer = DoAction(platActionID::action_Plat_Login_Type);
  if (answer.empty()) return Debuger::LogDebug("[SDK]:[Platform] ->没有配置登录方式,只支持游客");
  const ordered_json names = ForeignJson(answer);
  const ordered_json* configured = ConfigManager::Instance().GetLoginType();
  if (!configured || !names.is_object() || !names.contains("loginsdk")) return;
  for (const ordered_json& name : names["loginsdk"]) {
    const auto found = configured->find(Util::JsonText(name));
    if (found == configured->end()) continue;
    PLAT_LOGIN_TYPE type{Util::JsonData(*found, "type", ""), Util::JsonData(*found, "methon", ""),
                         Util::JsonData(*found, "param", "")};
    if (!types.Add(type.type, type)) Debuger::LogError("[SDK]:[Platform] -> two login types named " + type.type);
  }
}

const PLAT_LOGIN_TYPE& BaseGamePlat::GetLoginType(const std::string& type) const {
  const auto& types = _shareDataModel.LoginTypes;
  const PLAT_LOGIN_TYPE* found = types.Find(type);
  return found ? *found : *types.Find("default");
}

std::vector<std::string> BaseGamePlat::GetLoginTypes() const {
  std::vector<std::string> names;
  for (const auto& [name, type] : _shareDataModel.LoginTypes) names.push_back(name);
  return names;
}

// --- Default functions, for platforms without a native layer ---

void BaseGamePlat::Login(const std::string&) {}
void BaseGamePlat::QhAccount() { DoAction(platActionID::actionLogOut); }
void BaseGamePlat::Pay(const std::string&) {}
std::string BaseGamePlat::NativeAction(std::int32_t, const std::string&) { return {}; }
std::string BaseGamePlat::DoAction(std::int32_t id, const std::string& str) {
  Debuger::Log("[SDK]:[Platform] -> action = " + platActionID::NameOf(id) + ",msg = " + MaskSecrets(str));
  return {};
}
void BaseGamePlat::accountLogin(const std::string&, const std::string&) {
  Debuger::Log("[SDK]:[Platform] -> 该平台不支持");
}

// --- The app and its addresses ---

void BaseGamePlat::ReadChannel() { SetChannel(DoAction(platActionID::actionGetChannelId)); }

void BaseGamePlat::GetDomain() {
  auto& domains = _shareDataModel.domains;
  for (std::string& domain :
       NativeQuestions::Domains([this](std::int32_t id, const std::string& text) { return DoAction(id, text); }))
    domains.push_back(std::move(domain));
}

std::string BaseGamePlat::deviceId() {
  const std::string id = ReplaceAll(DoAction(platActionID::actionGetDeviceId), "deviceId=", "");
  return id.empty() ? LocalUserId() : id;
}

std::string BaseGamePlat::LocalUserId() {
  return BaseVexoGamePlat::GetInstance().UserIdInBaseUrl(UserID() == 0 ? "1" : TextOf(UserID()));
}

ordered_json BaseGamePlat::GetGameInfo() {
  return {{"gameId", TextOf(GameId())},   {"appId", AppId()},
          {"gameVersion", GameVersion()}, {"time", TextOf(SDK::Timer::GetTimeStamp(false))},
          {"channel", Channel()},         {"apkVersion", GameVersion()},
          {"mainDomain", Domain()}};
}

void BaseGamePlat::SetBaseUrl() {
  Data().BaseUrl = DoAction(platActionID::actionGet_WebCommomUrlStr);
  Data().RealBaseUrl = NativeAction(platActionID::actionGet_WebCommomUrlStr);
}
const std::string& BaseGamePlat::BaseUrl() {
  if (Data().BaseUrl.empty()) Data().BaseUrl = DoAction(platActionID::actionGet_WebCommomUrlStr);
  return Data().BaseUrl;
}
const std::string& BaseGamePlat::RealBaseUrl() {
  if (Data().RealBaseUrl.empty()) Data().RealBaseUrl = NativeAction(platActionID::actionGet_WebCommomUrlStr);
  return Data().RealBaseUrl;
}

std::string BaseGamePlat::GetUrl(const std::string& key) {
  return FormatText(ConfigManager::Instance().GetUrl(key), Domain());
}
std::string BaseGamePlat::GetBaseConfigUrl(const std::string& key) {
  return FormatText(BaseConfigManager::Instance().GetUrl(key), BaseVexoGamePlat::GetInstance().Domain);
}
std::string BaseGamePlat::GetUrlByBaseInfo(const std::string& key, const std::string& param) {
  return GetUrl(key) + "?" + BaseUrl() + param;
}
std::string BaseGamePlat::GetRealUrlByBaseInfo(const std::string& key, const std::string& param) {
  return GetUrl(key) + "?" + RealBaseUrl() + param;
}
