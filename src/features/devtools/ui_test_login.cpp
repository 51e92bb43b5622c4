#include <nlohmann/json.hpp>

#include "api/login.h"
#include "api/sdk_system.h"
#include "engine/preferences.h"
#include "startup/base_game_plat.h"
#include "startup/build_settings.h"
#include "startup/sdk/config_manager.h"
#include "startup/sdk/game_sdk.h"
#include "ui/panels/abstract_view.h"

namespace {

constexpr int kWithoutPhone = 1;  // the platform that logs in as the default user, without a phone

std::vector<std::string> Split(const std::string& text, char between) {
  std::vector<std::string> parts(1);
  for (const char c : text)
    if (c == between)
      parts.emplace_back();
    else if (c != '\r')
      parts.back() += c;
  return parts;
}
// "google.velmora_内网" -> "google.velmora": removes the note on the channel's purpose.
std::string ChannelOf(const std::string& choice) { return Split(choice, '_').front(); }

// Fills a list of choices, and puts the first one into the field, where it can be edited.
void FillChoices(Dropdown& choices, InputField& field, std::vector<std::string> entries) {
  choices.caption = choices.node->GetBelow<Text>();
  field.SetText(entries.empty() ? "" : entries.front());
  choices.SetOptions(std::move(entries));
  choices.SetValueQuietly(0);
}

void LogInWithoutPhone(const std::string& userID, const std::string& channel) {
  ConfigManager::Instance().IsDebug = true;
  BaseGamePlat& plat = GameSDK::GamePlat();
  plat.PlatType = kWithoutPhone;
  plat.DefaultUserId = userID;
  plat.SetChannel(ChannelOf(channel));
}

}  // namespace

// Logs in to an account on another server. The server's operators provide the text for `Block`: four lines such as
// "userId:5".
class UITestLogin : public AbstractView {
  Element<InputField> InputVersion{*this, "InputVersion"}, Block{*this, "InputField"},
      InputFieldChannel{*this, "InputFieldChannel"};
  Element<Button> BtnLogin{*this, "BtnLogin"}, BtnClose{*this, "BtnClose"};
  Element<Dropdown> DropdownChannel{*this, "DropdownChannel"};

  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
    BtnLogin->Click([this] { OnClickLogin(); });
    DropdownChannel->onChange.Add(
        *this, [this](int index) { InputFieldChannel->SetText(DropdownChannel->options.at(std::size_t(index))); });
  }
  void OnInit() override {
    InputVersion->SetText(GameSDK::GamePlat().GameVersion());
    FillChoices(
        *DropdownChannel, *InputFieldChannel,
        {"ios.velmora", "google.velmora_外网", "leidian.velmora_雷电外网", "google.velmora.202420242024_测试渠道"});
  }

  void OnClickLogin() {
    constexpr const char* kKeys[] = {"userId", "expireTime", "certStr", "gamewebToken"};
    if (Block->GetText().empty()) return;
    std::vector<std::string> values;
    for (const std::string& line : Split(Block->GetText(), '\n')) {
      const auto words = Split(line, ':');
      values.push_back(words.size() > 1 ? words[1] : "");
    }
    if (values.size() < std::size(kKeys) || values.back().empty())
      return GetSystem<ISDKSystem>()->ShowToast("Input Error");
    ConfigManager& config = ConfigManager::Instance();
    if (!config.ProDebug) config.ProDebug = std::make_shared<ConfigManager::Json>(ConfigManager::Json::object());
    for (std::size_t i = 0; i < std::size(kKeys); ++i) (*config.ProDebug)[kKeys[i]] = values[i];
    (*config.ProDebug)["plattype"] = kWithoutPhone;
    constexpr int kPort = 4300;
    if (const std::string server = BuildSetting("debugGateway"); !server.empty()) config.SetDebugIP(server, kPort);
    LogInWithoutPhone(values[0], InputFieldChannel->GetText());
    GameSDK::GamePlat().SetGameVersion(InputVersion->GetText());
    CloseSelf();
    GetSystem<ILoginSystem>()->Login(true, "guest_88");
  }
};
template const PanelClass& PanelOf<UITestLogin>();

// Logs in as any player on the same server. A list keeps the IDs of earlier logins.
class UITestServerLogin : public AbstractView {
  static constexpr const char* kUsers = "TestIDs";
  static constexpr const char* kChannels = "TestServers";

  Element<InputField> testIdInputField{*this, "testIdInputField"}, serverInputField{*this, "serverInputField"};
  Element<Dropdown> testIdDropdown{*this, "testIdDropdown"}, serverDropdown{*this, "serverDropdown"};
  Element<Button> BtnDelUser{*this, "BtnDelUser"}, BtnClose{*this, "BtnClose"}, BtnLogin{*this, "BtnLogin"};

  static std::vector<std::string> LoadList(const char* key) {
    auto kept = Split(Preferences::GetText(key), ';');
    std::erase_if(kept, [](const std::string& entry) { return entry.find_first_not_of(" \t") == entry.npos; });
    return kept;
  }
  static void SaveList(const char* key, const std::vector<std::string>& entries) {
    std::string text;
    for (const std::string& entry : entries) text += (text.empty() ? "" : ";") + entry;
    Preferences::SetText(key, text);
  }
  static void AddToList(const char* key, const std::string& typed) {
    const auto begin = typed.find_first_not_of(" \t");
    if (begin == typed.npos) return;
    const std::string entry = typed.substr(begin, typed.find_last_not_of(" \t") - begin + 1);
    auto entries = LoadList(key);
    if (std::ranges::find(entries, entry) != entries.end()) return;
    entries.push_back(entry);
    SaveList(key, entries);
  }

  void OnListenButton() override {
    const auto choose = [this](Element<Dropdown>& choices, Element<InputField>& field) {
      choices->onChange.Add(*this,
                            [&choices, &field](int index) { field->SetText(choices->options.at(std::size_t(index))); });
    };
    choose(testIdDropdown, testIdInputField);
    choose(serverDropdown, serverInputField);
    BtnClose->Click([this] { CloseSelf(); });
    BtnLogin->Click([this] { OnClickLogin(); });
    BtnDelUser->Click([this] {
      auto users = LoadList(kUsers);
      if (const auto index = std::size_t(testIdDropdown->Value()); index < users.size())
        users.erase(users.begin() + std::ptrdiff_t(index));
      SaveList(kUsers, users);
      FillChoices(*testIdDropdown, *testIdInputField, users);
    });
  }
  void OnInit() override {
    auto channels = LoadList(kChannels);
    for (const char* const other : {"google.velmora_内网", "google.velmora.202420242024_测试渠道", "ios.velmora"})
      if (std::ranges::find(channels, other) == channels.end()) channels.emplace_back(other);
    FillChoices(*testIdDropdown, *testIdInputField, LoadList(kUsers));
    FillChoices(*serverDropdown, *serverInputField, channels);
  }

  void OnClickLogin() {
    const std::string user = testIdInputField->GetText(), channel = serverInputField->GetText();
    if (user.empty()) return GetSystem<ISDKSystem>()->ShowToast("UserID Empty");
    LogInWithoutPhone(user, channel);
    AddToList(kUsers, user);
    AddToList(kChannels, channel);
    CloseSelf();
    GetSystem<ILoginSystem>()->LoginOut();
  }
};
template const PanelClass& PanelOf<UITestServerLogin>();
