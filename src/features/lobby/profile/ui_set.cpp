#include "api/constants.h"
#include "api/login.h"
#include "api/panels/game.h"
#include "api/sdk_system.h"
#include "api/sound.h"
#include "base/texts.h"
#include "engine/preferences.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"

namespace LayerID = Define::C_Layer::LayerID;
namespace LoginType = Define::C_UILogin::LoginType;

// The page with the settings: sound, account, help and terms.
class UISet : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"};
  Element<Button> BtnMusicOn{*this, "BtnMusicOn"}, BtnMusicOff{*this, "BtnMusicOff"}, BtnSoundOn{*this, "BtnSoundOn"},
      BtnSoundOff{*this, "BtnSoundOff"}, BtnShockOn{*this, "BtnShockOn"}, BtnShockOff{*this, "BtnShockOff"},
      BtnShockOn1{*this, "BtnShockOn1"}, BtnShockOff1{*this, "BtnShockOff1"};
  Element<Slider> SliderMusic{*this, "SliderMusic"}, SliderSound{*this, "SliderSound"},
      SliderMinValue{*this, "SliderMinValue"}, SliderMaxValue{*this, "SliderMaxValue"};
  Element<Text> lMinValue{*this, "lMinValue"}, lMaxValue{*this, "lMaxValue"}, lVersion{*this, "lVersion"};
  Element<Button> BtnFaceLogin{*this, "BtnFaceLogin"}, BtnFaceLogOut{*this, "BtnFaceLogOut"},
      BtnAppleLogin{*this, "BtnAppleLogin"}, BtnAppleLogOut{*this, "BtnAppleLogOut"},
      BtnGoogleLogin{*this, "BtnGoogleLogin"}, BtnGoogleLogOut{*this, "BtnGoogleLogOut"};
  Element<Button> BtnHelp{*this, "BtnHelp"}, BtnRateUS{*this, "BtnRateUS"}, BtnTerm{*this, "BtnTerm"},
      BtnRespon{*this, "BtnRespon"}, BtnPrivacy{*this, "BtnPrivacy"}, BtnDelAccount{*this, "BtnDelAccount"};

  Ref<ISoundSystem> mSoundSystem = GetSystem<ISoundSystem>();

 public:
  UISet() { needShowSound = true; }

 private:
  enum class Save { No, Yes };

  void OnInit() override {
    UpdateMusicState(mSoundSystem->IsMusicOn(), Save::No);
    UpdateSoundState(mSoundSystem->IsSoundOn(), Save::No);
    UpdateShockState(mSoundSystem->IsShockOn(), Save::No);
    ShowAccount();
    lVersion->SetText("v." + GetSystem<ISDKSystem>()->GetVersion());
  }
  void CloseButton() override { CloseSelf(); }

  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    ListenSound();
    BtnFaceLogin->Click([this] { ShowLoginBind(UILoginBindType::FaceLogin); });
    BtnAppleLogin->Click([this] { ShowLoginBind(UILoginBindType::AppleLogin); });
    BtnGoogleLogin->Click([this] { ShowLoginBind(UILoginBindType::GoogleLogin); });
    for (const auto& button : {&BtnFaceLogOut, &BtnAppleLogOut, &BtnGoogleLogOut})
      (*button)->Click([this] { GetSystem<ILoginSystem>()->LoginOut(); });

    const std::pair<Element<Button>&, void (ISDKSystem::*)()> pages[] = {
        {BtnHelp, &ISDKSystem::ShowService},
        {BtnTerm, &ISDKSystem::ShowUserContract},
        {BtnPrivacy, &ISDKSystem::ShowPrivacyPolicy},
        {BtnRespon, &ISDKSystem::ShowChildPrivacyPolicy},
        {BtnDelAccount, &ISDKSystem::DelAccount}};
    for (const auto& [button, show] : pages) button->Click([this, show] { (*GetSystem<ISDKSystem>().*show)(); });
    BtnRateUS->Click([] { LayerManager::OpenPanel(LayerID::UIRateUS); });
  }

  // --- Sound ---

  void ListenSound() {
    constexpr float kMinVolume = 0.001F;
    for (const bool on : {true, false}) {
      (on ? BtnMusicOn : BtnMusicOff)->Click([this, on] { UpdateMusicState(on, Save::Yes); });
      (on ? BtnSoundOn : BtnSoundOff)->Click([this, on] { UpdateSoundState(on, Save::Yes); });
      (on ? BtnShockOn : BtnShockOff)->Click([this, on] { UpdateShockState(on, Save::Yes); });
      (on ? BtnShockOn1 : BtnShockOff1)->Click([this, on] { UpdateShockState(on, Save::Yes); });
    }
    SliderMusic->Change([this](float volume) {
      mSoundSystem->MusicVolume(volume);
      UpdateMusicState(volume > kMinVolume, Save::Yes);
    });
    SliderSound->Change([this](float volume) {
      mSoundSystem->SoundVolume(volume);
      UpdateSoundState(volume > kMinVolume, Save::Yes);
    });
    SliderMinValue->Change([this](float decibels) {
      lMinValue->SetText(TextOf(decibels));
      mSoundSystem->SetVolumeRange(decibels, mSoundSystem->VolumeRange().second);
    });
    SliderMaxValue->Change([this](float decibels) {
      lMaxValue->SetText(TextOf(decibels));
      mSoundSystem->SetVolumeRange(mSoundSystem->VolumeRange().first, decibels);
    });
  }

  void UpdateMusicState(bool bOpen, Save bSave) {
    BtnMusicOn->Show(!bOpen);
    BtnMusicOff->Show(bOpen);
    SliderMusic->SetValueQuietly(bOpen ? mSoundSystem->MusicVolume() : 0);
    if (bSave == Save::Yes) mSoundSystem->IsMusicOn(bOpen);
  }
  void UpdateSoundState(bool bOpen, Save bSave) {
    BtnSoundOn->Show(!bOpen);
    BtnSoundOff->Show(bOpen);
    SliderSound->SetValueQuietly(bOpen ? mSoundSystem->SoundVolume() : 0);
    if (bSave == Save::Yes) mSoundSystem->IsSoundOn(bOpen);
  }
  void UpdateShockState(bool bOpen, Save bSave) {
    for (const auto& button : {&BtnShockOn, &BtnShockOn1}) (*button)->Show(!bOpen);
    for (const auto& button : {&BtnShockOff, &BtnShockOff1}) (*button)->Show(bOpen);
    if (bSave == Save::Yes) mSoundSystem->IsShockOn(bOpen);
  }

  // --- The account ---

  // Shows the login buttons for the accounts that this kind of device offers.
  void ShowAccount() {
    const std::string type = Preferences::GetText("LoginType");
    const bool isFacebook = type == LoginType::fb_88, isGoogle = type == LoginType::gmail_88,
               isApple = type == LoginType::apple;
    const Ref<ISDKSystem> sdk = GetSystem<ISDKSystem>();
    const bool android = sdk->GetIsAndroid(), ios = sdk->GetIsIos();
    BtnFaceLogOut->Show(isFacebook);
    BtnFaceLogin->Show(!isFacebook);
    BtnGoogleLogin->Show(false);
    BtnGoogleLogOut->Show(android && isGoogle);
    BtnAppleLogOut->Show(ios && isApple);
    BtnAppleLogin->Show(!android && !(ios && isApple));
    if (!android || isGoogle) return;
    for (const auto& button : {&BtnFaceLogin, &BtnFaceLogOut}) (*button)->node->SetLocalPosition({});
  }

  void ShowLoginBind(UILoginBindType type) {
    CloseSelf();
    LayerManager::OpenPanel(LayerID::UILoginBind, UILoginBindData{.type = type});
  }
};
template const PanelClass& PanelOf<UISet>();
