#include <nlohmann/json.hpp>

#include "api/json.h"
#include "api/util.h"
#include "engine/log.h"
#include "features/lobby/profile/forbidden_names.h"
#include "features/lobby/profile/profile_events.h"
#include "features/lobby/user_head.h"
#include "sdk/modules/gfw_user.h"
#include "ui/panels/system_view.h"
#include "ui/release_manager.h"

class UIUserInfoRename : public SystemView {
  Element<Button> closeBtn{*this, "closeBtn"}, Save{*this, "Save"};
  Element<Node> nUserHead{*this, "nUserHead"}, InputTip{*this, "InputTip"};
  Element<InputField> NameField{*this, "InputField"};
  Element<Text> tipText{*this, "tipText"};

  std::vector<std::string> _forbiddenList;
  bool _inputFieldLastFocused = false;

 public:
  UIUserInfoRename() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    if (auto* head = dynamic_cast<UserHead*>(GetSystem<IUtilSystem>()->CreateUserHead(*nUserHead)))
      head->ShowCameraImg(true);
    ReleaseManager::Instance().LoadJson("ForbiddenConfig", {}, [this](const AssetRef<TextAsset>& text) {
      const auto config = GetUtility<IJson>()->Decode<ForbiddenConfig>(text->text);
      for (const ForbiddenInfo& word : config.value_or(ForbiddenConfig()).ForbiddenInfo)
        _forbiddenList.push_back(word.value);
    });
    tipText->Show(false);
  }
  void CloseButton() override { CloseSelf(); }

  void OnListenButton() override {
    closeBtn->Click([this] { ClickCloseButton(); });
    NameField->onChange.Add(*this, [this](const std::string& name) { InputTip->SetActive(name.empty()); });
    Save->Click([this] { SaveName(NameField->GetText()); });
  }

  void OnFrame() override {
    constexpr Color kTransparent{0, 0, 0, 0}, kHintColor{1, 1, 1, 0.5F};
    const bool focused = NameField->Focused();
    if (std::exchange(_inputFieldLastFocused, focused) == focused) return;
    if (NameField->placeholder) NameField->placeholder->SetColor(focused ? kTransparent : kHintColor);
    if (focused) ShowTip("");
  }

  // Shows a message in place of the name. If `tip` is empty, shows the name again.
  void ShowTip(const std::string& tip) {
    tipText->SetText(tip);
    tipText->Show(!tip.empty());
    if (NameField->text) NameField->text->Show(tip.empty());
  }

  void SaveName(const std::string& name) {
    if (name.empty()) return CloseSelf();
    if (IsForbiddenName(name, _forbiddenList)) return ShowTip("inappropriate name");
    Save->SetInteractable(false);  // until the reply, as each change counts
    BaseModule::Module<GFW_User>().ReqModifyNickName(
        name, [name, panel = Ref(this)](bool success, const GFW_User::Json& answer) {
          LogInfo(std::string("ReqModifyNickName return ") + (success ? "True " : "False ") + answer.dump());
          if (success) TellNewName(name);
          if (panel) panel->OnAnswer(success, answer.dump());
        });
  }

  // Updates the name in the game and on the server.
  static void TellNewName(const std::string& name) {
    GameApp::Interface().SendCommand<ChangeNameCommand>(name);
    BaseModule::Module<GFW_User>().UpdateGameUserInfo({{"NickName", name}});
  }

  void OnAnswer(bool success, const std::string& answer) {
    Save->SetInteractable(true);
    if (!success && answer == R"({"ret":"-1","msg":"您输入的昵称含有敏感词"})") return ShowTip("inappropriate name");
    if (!success && answer == R"({"ret":-1,"msg":"超过修改限制"})") return ShowTip("No more tries left today");
    CloseSelf();
  }
};
template const PanelClass& PanelOf<UIUserInfoRename>();
