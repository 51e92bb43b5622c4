#include <filesystem>

#include "api/auto_spin.h"
#include "api/level_model.h"
#include "api/machine.h"
#include "api/player_flags.h"
#include "api/slot.h"
#include "api/treasure.h"
#include "engine/input.h"
#include "engine/ui/screen.h"
#include "gateway/features/calendar.h"
#include "gateway/player.h"
#include "restless_player.h"
#include "ui/panels/layer_manager.h"

namespace {

// He comes each day, takes what is his, closes what he is offered, and plays.
struct RegularPlayer : WholeGame, testing::WithParamInterface<int> {
  std::vector<std::string> pressed;  // today, on his way to the first spin

  static bool Says(std::string name, std::string_view word) {
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    return name.find(word) != std::string::npos;
  }
  static bool IsWithin(const Node& node, std::string_view name) {
    return node.name == name || (node.Parent() && IsWithin(*node.Parent(), name));
  }
  static Node* Offered(std::string_view within, std::string_view name) {
    for (Node* const button : RestlessPlayer::Offered())
      if (button->name == name && IsWithin(*button, within)) return button;
    return nullptr;
  }
  static std::string Caption(const Node& button) {
    const auto* const caption = button.GetBelow<Text>();
    return caption ? caption->GetText() : "";
  }
  static Node* InHisWay() {
    for (const char* const word : {"collect", "close", "cancel", "accpet"})
      for (Node* const button : RestlessPlayer::Offered())
        if (Says(button->name, word) && Caption(*button) != "SHOW ME") return button;
    return nullptr;
  }
  void LogIn(std::int64_t coins, const std::string& events) {
    Calendar::hasHolidays = true;
    std::filesystem::remove(Folders::Persistent() + "/switches.json");  // all that the gateway offers
    Player::newcomer.level = GetParam();
    Player::newcomer.coins = coins;
    LetHappen(events);
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
  }
  void ComeBackTheNextDay() {
    constexpr std::int64_t kDay = 86'400'000;
    Time::SetWallMillis(Time::WallMillis() + kDay);
    LogOut();
    game.Tap("BtnLater");
  }
  void Press(Node& button) {
    pressed.push_back(RestlessPlayer::Named(button));
    game.TapAt(RestlessPlayer::Middle(button));
  }
  // What goes by itself is given the time.
  static constexpr int kQuiet = 4;  // seconds
  void MakeHisWayTo(std::string_view within, std::string_view name) {
    constexpr int kMost = 200;
    int quiet = 0, waited = 0;
    const Node* before = nullptr;
    for (int second = 0; second < kMost && quiet < kQuiet; ++second) {
      game.Wait(1);
      quiet = Offered(within, name) ? quiet + 1 : 0;
      Node* const button = quiet == 0 ? InHisWay() : nullptr;
      waited = button == std::exchange(before, button) ? waited + 1 : 0;
      if (!button || waited < kQuiet) continue;
      Press(*button);
      before = nullptr;
    }
    ASSERT_EQ(quiet, kQuiet) << "he doesn't get to " << name << " by " << Story();
  }
  void Enter(std::string_view machine) {
    MakeHisWayTo(machine, "BtnEntry");
    Press(*Offered(machine, "BtnEntry"));
    MakeHisWayTo("ButtonSpin", "ButtonSpin");
  }
  std::string Story() const {
    std::string story;
    for (const std::string& press : pressed) story += press + " ";
    return story;
  }
};

// He collects the day's reward, and chooses a machine.
TEST_P(RegularPlayer, SpinsAfterTwoPressesEachDayAndIsLeftAlone) {
  constexpr int kDays = 7, kSpins = 8;
  LogIn(14'000'000'000, "age 60\n");
  for (int day = 0; day < kDays; ++day) {
    SCOPED_TRACE("day " + std::to_string(day));
    std::string nothing;
    for (int spin = 0; spin < kSpins; ++spin) nothing += "nothing\n";
    ReplaceFile(Folders::Persistent() + "/next_spins.txt", nothing);
    pressed.clear();
    Enter("GameEntry_1000");
    EXPECT_GE(GameApp::Interface().GetModel<ILevelModel>()->PerformLevel(), GetParam());
    EXPECT_LE(pressed.size(), 2) << Story();

    pressed.clear();
    for (int spin = 0; spin < kSpins; ++spin) {
      Press(*Offered("ButtonSpin", "ButtonSpin"));
      MakeHisWayTo("ButtonSpin", "ButtonSpin");
    }
    EXPECT_EQ(pressed.size(), kSpins) << "while he plays: " << Story();

    // Once a week his chests wait in the lobby, and he would try his keys.
    if (!GameApp::Interface().GetModel<ITreasureModel>()->CheckIsExistOpenBox()) {
      pressed.clear();
      GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
      Enter("GameEntry_1001");
      EXPECT_LE(pressed.size(), 2) << "on his way to another machine, with what is new: " << Story();
    }

    ComeBackTheNextDay();
  }
}

INSTANTIATE_TEST_SUITE_P(OfLevel, RegularPlayer, testing::Values(12, 30, 80));

}  // namespace
