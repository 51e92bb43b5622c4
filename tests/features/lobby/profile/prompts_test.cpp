#include "api/lobby_panels.h"
#include "api/panels/game.h"
#include "engine/native_layer.h"
#include "features/lobby/panel_ids.h"
#include "lobby_fixture.h"

namespace {

struct Prompts : InLobby {
  static constexpr int kReview = 123, kStore = 1115;
  std::string told;  // what the panel told its caller ("yes" or "no"), and which of the phone's pages it opened

  Prompts() {
    // The phone's store must not open in these tests, because it would cover the game.
    NativeLayer::SetAction(kStore, [](const NativeCall&) { return ""; });
  }
  void Open(int panel, int type = 1) {
    told.clear();
    NativeLayer::ForgetCalls();
    LayerManager::OpenPanel(
        panel, UIRateData{.type = type, .closeBack = [this](bool accepted) { told += accepted ? "yes " : "no "; }});
    game.Wait(1);
  }
  // Presses a button, and closes the phone's page if one covers the game.
  void Press(const std::string& button) {
    game.Tap(button);
    game.Wait(0.5);
    if (game.Sees("PhonePage")) game.Tap("PhonePage/BtnClose");
  }
  std::string Told() {
    game.Wait(2);
    for (const NativeCall& call : NativeLayer::Calls())
      told += call.code == kReview ? "review " : call.code == kStore ? "store " : "";
    return told;
  }
};

TEST_F(Prompts, OnlyHighRatingsLeadToTheStore) {
  const struct {
    std::vector<const char*> presses;
    const char* told;
  } cases[] = {{{"BtnStar3", "BtnStar5", "BtnSure"}, "no "},  // the first choice is final
               {{"BtnStar5", "BtnClose"}, "yes "},
               {{"BtnStar4", "BtnSure"}, "yes review "},
               {{"BtnClose"}, "no "}};
  for (const auto& c : cases) {
    Open(LayerID::UIRateStar);
    EXPECT_FALSE(game.Sees("nCommit")) << "the button appears after a choice";
    for (const char* press : c.presses) {
      Press(std::string("UIRateStar/") + press);
      if (press != c.presses.front() || !game.Sees("BtnStar1")) continue;
      int lit = 0;
      for (int star = 1; star <= 5; ++star) lit += game.Find("BtnStar" + std::to_string(star)).Child(0)->Active();
      EXPECT_EQ(std::to_string(lit), std::string(press).substr(7));
    }
    EXPECT_EQ(Told(), c.told) << c.presses.front();
  }
}

TEST_F(Prompts, ARatingIsGivenInTheStoreAfterAWin) {
  const struct {
    int type;
    const char *press, *told;
  } cases[] = {{0, "BtnSure", "yes review "}, {1, "BtnSure", "yes store "}, {1, "BtnClose", "no "}};
  for (const auto& c : cases) {
    Open(LayerID::UIRateUS, c.type);
    Press(std::string("UIRateUS/") + c.press);
    EXPECT_EQ(Told(), c.told) << c.type << c.press;
  }
}

TEST_F(Prompts, ANewVersionIsFetchedFromTheStore) {
  Open(LayerID::UIVersionTip);
  Press("UIVersionTip/BtnSure");
  Press("UIVersionTip/BtnSure");  // can be pressed again, as the panel stays open
  EXPECT_EQ(Told(), "store store ");
  game.Tap("UIVersionTip/BtnClose");
  game.Gone("UIVersionTip");
}

}  // namespace
