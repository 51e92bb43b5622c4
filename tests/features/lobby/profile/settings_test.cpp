#include "changes.h"
#include "engine/preferences.h"
#include "engine/ui.h"
#include "heard.h"
#include "lobby_fixture.h"
#include "shown.h"

namespace {

struct Settings : InLobby {
  void Open() {
    game.Tap("BtnSet");
    game.Until("UISet/BtnClose");
    game.Wait(1);
  }
  void Close() {
    game.Tap("UISet/BtnClose");
    game.Gone("UISet");
  }
  Slider& Volume(std::string_view name) { return *game.Find(name).Get<Slider>(); }
};

TEST_F(Settings, KeepWhatThePlayerSwitchesOff) {
  Open();
  Close();
  EXPECT_EQ(Preferences::GetInt("KEY_AUDIO_MANAGER_SHOCK_ON", -1), -1);  // opening and closing the page saves nothing
  Open();
  Changes settings(game, "UISet");
  EXPECT_FALSE(HeardNow().empty());
  game.Tap("BtnMusicOff");
  game.Wait(1);
  EXPECT_THAT(HeardNow(), testing::IsEmpty());
  EXPECT_EQ(settings.ReadNew(),
            "BtnMusicOff: gone\n"
            "SliderMusic: 100% -> 0%\n"
            "BtnMusicOn: there, OFF\n");
  game.Tap("BtnShockOff");
  EXPECT_EQ(settings.ReadNew(),
            "BtnShockOff: gone\n"
            "BtnShockOn: there, OFF\n");
  Volume("SliderSound").SetValue(0);
  Close();
  Open();
  for (const char* name : {"BtnMusicOn", "BtnSoundOn", "BtnShockOn"}) EXPECT_TRUE(game.Sees(name)) << name;
  for (const char* name : {"BtnMusicOff", "BtnSoundOff", "BtnShockOff"}) EXPECT_FALSE(game.Sees(name)) << name;
  EXPECT_EQ(Volume("SliderMusic").Value(), 0);

  // There are two ways to switch on: a volume above 0 (here for the sound), and a button (here for the music).
  Volume("SliderSound").SetValue(0.5f);
  game.Tap("BtnMusicOn");
  Close();
  game.Wait(2);
  EXPECT_FALSE(HeardNow().empty());
  Open();
  EXPECT_TRUE(game.Sees("BtnSoundOff"));
  EXPECT_EQ(Volume("SliderSound").Value(), 0.5f);
  EXPECT_EQ(Volume("SliderMusic").Value(), 1);
  for (const std::string kind : {"Music", "Sound"})
    for (const float volume : {0.F, 0.7F}) {
      Volume("Slider" + kind).SetValue(volume);
      EXPECT_EQ(game.Sees("Btn" + kind + "Off"), volume > 0) << kind;
      EXPECT_EQ(game.Sees("Btn" + kind + "On"), volume == 0) << kind;
    }
}

TEST_F(Settings, OfferTheAccountsOfThePhone) {
  const struct {
    const char* type;
    bool logOutOfFacebook, logOutOfGoogle;
  } cases[] = {{"", false, false}, {"fb_88", true, false}, {"gmail_88", false, true}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.type);
    Preferences::SetText("LoginType", c.type);
    Open();
    EXPECT_EQ(game.Sees("BtnFaceLogOut"), c.logOutOfFacebook);
    EXPECT_EQ(game.Sees("BtnFaceLogin"), !c.logOutOfFacebook);
    EXPECT_EQ(game.Sees("BtnGoogleLogOut"), c.logOutOfGoogle);
    EXPECT_FALSE(game.Sees("BtnAppleLogin") || game.Sees("BtnGoogleLogin"));
    const Node& face = game.Find(c.logOutOfFacebook ? "BtnFaceLogOut" : "BtnFaceLogin");
    EXPECT_EQ(face.LocalPosition().x == 0, !c.logOutOfGoogle);
    Close();
  }
}

TEST_F(Settings, LinkingAnAccountPaysItsRewardOnce) {
  const std::int64_t before = Coins();
  for (int time = 0; time < 2; ++time) {
    Preferences::SetText("LoginType", "");
    Open();
    game.Tap("BtnFaceLogin");
    game.Until("UILoginBind");
    ASSERT_EQ(game.Sees("UILoginBind/lAward"), time == 0);
    if (time == 0) EXPECT_EQ(game.Text("UILoginBind/lAward"), "300,000,000");
    game.Tap("UILoginBind/BtnFaceLogin");
    game.Gone("UILoginBind");
    game.Wait(2);
    EXPECT_EQ(game.Sees("UIAward"), time == 0);
    if (game.Sees("UIAward")) {
      EXPECT_EQ(game.Text("UIAward/value"), "300,000,000");
      game.Tap("UIAward/BtnCollect");
    }
    game.Gone("UIAward");
    EXPECT_EQ(Coins(), before + 300'000);
  }
}

TEST_F(Settings, OpenThePagesThatTheirButtonsName) {
  constexpr std::pair<const char*, const char*> kPages[] = {
      {"BtnHelp", "SUPPORT"}, {"BtnTerm", "TERMS"}, {"BtnPrivacy", "PRIVACY"}, {"BtnDelAccount", "DELETE ACCOUNT"}};
  Open();
  for (const auto& [button, page] : kPages) {
    game.Tap(std::string("UISet/") + button);
    game.Expect("PhonePage/Title", page);
    game.Tap("PhonePage/BtnClose");
    game.Gone("PhonePage");
  }
}

TEST_F(Settings, OfferALoginAndALogout) {
  Open();
  game.Tap("BtnFaceLogin");
  game.Gone("UISet");
  game.Tap("UILoginBind/BtnClose");
  Preferences::SetText("LoginType", "fb_88");
  Open();
  game.Tap("BtnFaceLogOut");
  game.Until("UILogin");
  EXPECT_EQ(Preferences::GetText("LoginType"), "");
  for (const char* const way : {"BtnLater", "BtnFB", "BtnGoogle"}) game.Until(way);
  EXPECT_FALSE(game.Sees("BtnApple"));

  const auto first = [this] { return Shown::Rows(game.Find("login/ButtonGroup")).front()->name; };
  EXPECT_EQ(first(), "BtnLater") << "the way of the last login comes first";
  EXPECT_EQ(game.Text("BtnLater"), "Play");
  game.Tap("BtnFB");
  game.Gone("UILogin", 60);
  LogOut();
  EXPECT_EQ(first(), "BtnFB");
  EXPECT_EQ(game.Text("BtnLater"), "Play as guest");
}

}  // namespace
