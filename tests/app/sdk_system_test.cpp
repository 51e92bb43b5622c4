#include "api/sdk_system.h"

#include "../null_parts.h"
#include "../ui/panel_fixture.h"
#include "api/active.h"
#include "api/connection.h"
#include "api/scene.h"
#include "api/sound.h"
#include "api/tips.h"
#include "app/login/login_system.h"
#include "app/sdk/link_parameters.h"
#include "engine/device.h"
#include "engine/native_layer.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"

namespace {

struct SdkBridge : PanelFixture {
  Ref<ISDKSystem> sdk = GameApp::Interface().GetSystem<ISDKSystem>();

  SdkBridge() { On(Platform::Android); }
  static void On(Platform platform) {
    Device().platform = platform;
    NativeLayer::ForgetCalls();
  }
  static std::string Called() {  // returns the native calls since the last call of this function
    std::string calls;
    for (const NativeCall& call : NativeLayer::Calls()) calls += std::to_string(call.code) + call.text + "\n";
    NativeLayer::ForgetCalls();
    return calls;
  }
  // Returns the text of the open toast, and closes it.
  std::string Toast() {
    const Ref<UIPanel> toast = LayerManager::FindPanel("UIToast");
    if (!toast) return "";
    const std::string text = toast->Info()->UIData.As<UIToastData>()->msg;
    UIKit::ClosePanel(toast);
    Run(0.02);
    return text;
  }
  void Answer(int code, const std::string& text, const std::string& method = "action") {
    GameSDK::GamePlat().gamePlatEvent(method, code, text);
  }
};

TEST_F(SdkBridge, SpeaksTheNativeLayersLanguage) {
  const struct {
    std::function<void()> ask;
    std::string call;
    std::string toast = "Not Support This Platform";  // expected text on devices without a native layer
  } cases[] = {
      {[&] { sdk->ShowUserContract(); }, R"(188{"type":1,"sdkName":null,"bindstyle":null})"},
      {[&] { sdk->ShowPrivacyPolicy(); }, R"(188{"type":2,"sdkName":null,"bindstyle":null})"},
      {[&] { sdk->ShowChildPrivacyPolicy(); }, R"(188{"type":3,"sdkName":null,"bindstyle":null})"},
      {[&] { sdk->SetPrivacyState(1); }, R"(1127{"state":1})"},
      {[&] { sdk->ShowComment(); }, "123"},
      {[&] { sdk->CheckIsBind("FACEBOOK_LOGIN"); }, R"(141{"type":0,"sdkName":"FACEBOOK_LOGIN","bindstyle":null})"},
      {[&] { sdk->BindFaceBook(); }, R"(140{"type":0,"sdkName":null,"bindstyle":"FACEBOOK_LOGIN"})"},
      {[&] { sdk->BindIos(); }, R"(140{"type":0,"sdkName":null,"bindstyle":"APPLE_LOGIN"})"},
      {[&] { sdk->BindGoogle(); }, R"(140{"type":0,"sdkName":null,"bindstyle":"GMAIL_LOGIN"})"},
      {[&] { sdk->ChangeScreenOrientation(true); }, R"(124{"orientation":"landscape"})"},
      {[&] { sdk->ChangeScreenOrientation(false); }, R"(124{"orientation":"portrait "})"},
      {[&] { sdk->DelAccount(); }, "409"},
      {[&] { sdk->CheckIsInstall("a.b"); }, R"(129{"os":1,"packageName":"a.b","scheme":"a.b"})"},
      {[&] { sdk->GoToPlayStore(); }, R"(1115{"isApplicationDetails":true,"appleId":""})",
       "Not Support In This Platform"},
      {[&] { sdk->ClearPlatCache(); }, R"(112{"loginStyle":"FACEBOOK_LOGIN"})", ""},
      {[&] { sdk->AutoLockScreen("1"); }, "811", ""},
      {[&] { sdk->Shock(0.5f); }, "30.5", ""},
  };
  for (const auto& c : cases) {
    On(Platform::Android);
    c.ask();
    EXPECT_EQ(Called(), c.call + "\n");
    EXPECT_EQ(Toast(), "");
    On(Platform::Linux);
    c.ask();
    EXPECT_EQ(Called(), "") << c.call;
    EXPECT_EQ(Toast(), c.toast) << c.call;
  }
  On(Platform::Android);
  GameApp::Interface().GetSystem<ISoundSystem>()->IsShockOn(false);
  sdk->Shock(1);
  EXPECT_EQ(Called(), "");
}

TEST_F(SdkBridge, ReadsRepliesInAnyForm) {
  const struct {
    const char* answer;
    int privacy;
    bool installed;
  } cases[] = {{R"({"state":1})", 1, false}, {"", 0, false}, {"no", 0, false}, {"1", 0, true}, {"0", 0, false}};
  for (const auto& c : cases) {
    NativeLayer::SetAnswers(std::string("action 1136 = ") + c.answer + "\naction 129 = " + c.answer);
    EXPECT_EQ(sdk->GetPrivacyState(), c.privacy) << c.answer;
    EXPECT_EQ(sdk->CheckIsInstall("a.b"), c.installed) << c.answer;
  }
  On(Platform::Linux);
  EXPECT_EQ(sdk->GetPrivacyState(), 1);
}

TEST_F(SdkBridge, KnowsTablets) {
  const struct {
    Platform platform;
    const char* model;
    bool tablet;
  } cases[] = {{Platform::IPhone, "iPhone14,2", false},
               {Platform::IPhone, " iPad13,1", true},
               {Platform::IPhone, "ip", false},
               {Platform::Android, "iPad13,1", false}};
  for (const auto& c : cases) {
    Device().model = c.model;
    On(c.platform);
    EXPECT_EQ(sdk->GetIsIosIPad(), c.tablet) << c.model;
  }
}

TEST_F(SdkBridge, PassesOnThePhonesNotices) {
  struct Login : LoginSystem {
    std::string& story;
    explicit Login(std::string& story) : story(story) {}
    void LoginOut() override { story += "out "; }
  };
  struct Invitations : NullFBInviteSystem {
    std::string& story;
    explicit Invitations(std::string& story) : story(story) {}
    void SetFBInvite(int state, const std::string& url) override { story += std::to_string(state) + ":" + url + " "; }
  };
  GameApp::Interface().RegisterSystem<ILoginSystem>(new Login(story));
  GameApp::Interface().RegisterSystem<IFBInviteSystem>(new Invitations(story));
  Hear<BindResultEvent>([](const BindResultEvent& event) {
    return "bound:" + std::to_string(event.result.bindState) + event.result.msg;
  });
  const struct {
    int code;
    const char *text, *told;
    const char* method = "action";
  } cases[] = {{123, "x", "out "},
               {123, "", ""},
               {123, "x", "", "login"},
               {2024, R"({"path":"app://a?linkId=42"})", "1:42 "},
               {2024, R"({"path":"app://a"})", ""},
               {2024, "damaged", ""},
               {147, R"({"bindState":2,"msg":"taken"})", "bound:2taken "},
               {147, "damaged", "bound:0 "},
               {7, "x", ""}};
  for (const auto& c : cases) {
    Answer(c.code, c.text, c.method);
    EXPECT_EQ(TakeLog(), c.told) << c.code << c.text;
  }
  GameApp::Interface().GetSystem<ISceneSystem>()->LoadSceneAsync("LoginScene", {}, {}, {}, 0);
  Answer(123, "x");
  EXPECT_EQ(TakeLog(), "") << "nobody is logged in there";
}

// On the login screen, the support chat gets the data of the player who was logged in last, or null if nobody was.
TEST_F(SdkBridge, TellsTheServiceAboutThePlayer) {
  GameApp::Interface().GetSystem<ISceneSystem>()->LoadScene("LoginScene");
  NativeLayer::ForgetCalls();
  sdk->ShowService();
  EXPECT_EQ(Called(), R"(126{"isFaq":false,"cusExtra":null,"faqPublishId":0})"
                      "\n");
  GameApp::Interface().GetSystem<ISceneSystem>()->LoadScene("LobbyScene");
  sdk->ShowService();
  const std::string known = Called();
  EXPECT_NE(known.find(R"(\"spin\":{\"type\":\"number\",\"value\":\"0\"})"), known.npos) << known;
  GameApp::Interface().GetSystem<ISceneSystem>()->LoadScene("LoginScene");
  sdk->ShowService();
  EXPECT_EQ(Called(), known);
}

TEST_F(SdkBridge, FindsInvitationsInLinks) {
  const struct {
    const char* url;
    std::optional<std::string> found;
  } cases[] = {{"app://x?a=1&LINKID=42", "42"},
               {"app://x?linkId", ""},
               {"app://x?", {}},
               {"app://x", {}},
               {"", {}},
               {"app://x?linkId=a=b", "a"},
               {"app://x%3FlinkId%3D4%2", "4%2"},
               {"app://x?zg_invite_code=app://y?linkId%253D7", "7"},
               {"app://x?zg_invite_code=app://y?linkId=7", ""},
               {"app://x?zg_invite_code=app://y?b=7", {}}};
  for (const auto& c : cases) {
    std::string link = "old";
    EXPECT_EQ(sdk->TryGetLinkId(c.url, link), c.found.has_value()) << c.url;
    EXPECT_EQ(link, c.found.value_or("")) << c.url;
  }
}

}  // namespace
