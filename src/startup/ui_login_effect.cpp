#include "startup/ui_login_effect.h"

#include "base/json/json.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/tween.h"
#include "startup/base_config_manager.h"
#include "startup/base_game_plat.h"
#include "startup/game_env.h"
#include "startup/login_pictures.h"
#include "startup/sdk/vexo_sdk.h"

namespace {

constexpr int kShowServices = 126;
constexpr const char* kLocalPath = "LoginExImgLocalPath";

template <class T>
T* RecordedOrFound(Ref<T>& recorded) {
  if (!recorded)
    for (Scene* scene : Scene::All())
      for (Node* root : scene->Roots())
        if (T* found = root->GetBelow<T>(Inactive::Include); found && !recorded) recorded = found;
  return recorded.Get();
}

}  // namespace

UILoginEffect* UILoginEffect::Instance() { return RecordedOrFound(mInstance); }

void UILoginEffect::OnWake() {
  node->KeepAcrossScenes();
  mInstance = this;
  StartRoutine(ShowRemoteImg());
}

void UILoginEffect::Show(bool show) {
  StopRoutine(fading_);
  camera->depth = 0;
  auto* const group = node->GetOrAdd<CanvasGroup>();
  Tweens::Kill(static_cast<const Object*>(group));
  group->Set(true);
  node->SetActive(show);
}

void UILoginEffect::MakeWay() {
  Show(true);
  fading_ = StartRoutine(Fade());
}
Task<> UILoginEffect::Fade() {
  constexpr float kTopDepth = 100, kFadeTime = 0.2F;
  constexpr double kDrawingTime = 0.2;
  camera->depth = kTopDepth;
  auto* const group = node->Get<CanvasGroup>();
  co_await Seconds(kDrawingTime);
  group->blocksRays = false;
  co_await FadeTo(*group, 0, kFadeTime)->Finished();
  Show(false);
}

void UILoginEffect::OnStart() {
  // Opens the support page with the contact details that this player entered last. They are saved under the player's
  // ID.
  BtnServices->Click([] {
    const std::string key = "ServerCfgHelpShift_" + Preferences::GetText("localUserId");
    BaseVexoGamePlat::GetInstance().DoAction(kShowServices, Preferences::GetText(key));
  });
}

Task<> UILoginEffect::ShowRemoteImg() {
  const auto picture = co_await LoginPictures::LoadSpriteFromFileAsync(Preferences::GetText(kLocalPath));
  if (picture) {
    bg->SetSprite(picture);
    effectNode->SetActive(false);
  } else {
    // The saved picture is missing or damaged. Clears its address, so that the lobby downloads the picture again.
    Preferences::SetText("LoginExImg", "");
  }
}

Task<> UILoginEffect::LoadOrDownloadNetworkAvatarAsync(std::string picUrl, Ref<Image> image,
                                                       std::function<void(const AssetRef<Sprite>&)> callback) {
  const std::string localPath = Preferences::GetText(kLocalPath);
  AssetRef<Sprite> picture = co_await LoginPictures::LoadSpriteFromFileAsync(localPath);
  if (!picture) picture = co_await LoginPictures::DownloadSpriteAsync(picUrl);
  if (!picture || !image)
    co_return LogWarning("Failed to load network ex image.  localPath  ==  " + localPath + "   url === " + picUrl);
  image->SetSprite(picture);
  if (callback) callback(picture);
}

UILoginExImg* UILoginExImg::Instance() { return RecordedOrFound(mInstance); }

void UILoginExImg::OnWake() {
  node->KeepAcrossScenes();
  mInstance = this;
}

void UILoginExImg::OnStart() {
  const std::string pattern = BaseConfigManager::Instance().GetUrl("loginExtension");
  if (pattern.empty()) return;
  const auto env = Tavo::Core::Json::Deserialize<GameEnvData>(proCfg ? proCfg->text : "");
  const std::string channel = BaseVexoGamePlat::GetInstance().DoAction(platActionID::actionGetChannelId);
  const std::string address =
      FormatText(pattern, env.isRelease ? "vmora" : "vmoradev", channel, VexoSDK::Instance().GamePlat().GameVersion());
  LogInfo("登录推荐eximg  " + address);
  StartRoutine(ShowRemoteImg(address));
}

Task<> UILoginExImg::ShowRemoteImg(std::string picUrl) {
  const auto picture = co_await LoginPictures::DownloadSpriteAsync(picUrl);
  if (!picture || !exImg) co_return LogWarning("Failed to load network ex image.");
  exImg->SetSprite(picture);
  exImg->Show(true);
}
