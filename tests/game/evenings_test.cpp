#include <filesystem>

#include "api/game_app.h"
#include "api/machine.h"
#include "base/time_units.h"
#include "engine/time.h"
#include "framework/ui_kit.h"
#include "framework/ui_panel.h"
#include "monkey_player.h"

namespace {

// A player who comes each evening, and plays at a few machines. Counts the pages that open after a press on SPIN,
// except those of the machine itself. `DAYS=8 MINUTES=20 TALK=1` plays a week, and prints each page with its minute.
struct Evenings : MonkeyPlayer {
  std::set<const UIPanel*> open;
  std::string lastPress;
  int evening = 0, pages = 0;
  double began = 0;  // when the evening began, in game time

  // Panels that belong to a machine or to the spin's result, or cover nothing.
  static bool IsExpected(const std::string& name) {
    constexpr std::string_view kParts[] = {"_10",       "theme10",     "UIBigWin",     "UINiceWin",
                                           "UILoading", "UITop",       "UIToast",      "UIThemeWishTool",
                                           "UIBottom",  "UIThemeTool", "UIGuideAddBet"};
    return std::ranges::any_of(kParts, [&](std::string_view part) { return name.find(part) != name.npos; });
  }
  void LookAround() {
    std::set<const UIPanel*> now;
    for (const UIPanel* const panel : UIKit::Table()) {
      now.insert(panel);
      const std::string& name = panel->node->name;
      if (open.contains(panel) || lastPress != "ButtonSpin" || IsExpected(name)) continue;
      ++pages;
      if (isTalkative)
        std::printf("%d %6.2f %s\n", evening, (Time::RealNow() - began) / double(kMinuteSeconds), name.c_str());
    }
    open = std::move(now);
  }
  void Pass(double seconds) {
    constexpr double kLook = 0.25;
    for (const double end = Time::RealNow() + seconds; Time::RealNow() < end; LookAround()) game.Wait(kLook);
  }
  void Click(const Node& button) {
    lastPress = button.name;
    Press(button);
  }
  // Presses a button that collects or closes something.
  bool CloseAnything() {
    const auto offered = Offered();
    for (const char* const word : {"collect", "btnselect", "btnsure", "close", "cancel", "btn_pass", "accpet", "later"})
      for (const Node* const button : offered) {
        std::string name = button->name;
        std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
        if (name.find(word) != std::string::npos || name == "cha") return Click(*button), true;
      }
    return false;
  }
  // Takes part in features that wait for a choice, but presses no buttons around the reels.
  void ChooseAnything() {
    auto offered = Offered();
    std::erase_if(offered, [](const Node* button) {
      const std::string name = Named(*button);
      return std::ranges::any_of(std::vector{"UITop", "UIBottom", "Tool", "UILobbyBuy"},
                                 [&](const char* part) { return name.find(part) != std::string::npos; });
    });
    if (!offered.empty()) Click(*Any(offered));
  }
  void GetTo(const std::function<bool()>& there) {
    constexpr double kPatience = 600;
    constexpr int kPuzzled = 12;
    int waited = 0;
    for (const double end = Time::RealNow() + kPatience; Time::RealNow() < end; Pass(1)) {
      if (there()) return;
      if (CloseAnything()) {
        waited = 0;
      } else if (++waited > kPuzzled) {
        ChooseAnything();
      }
    }
    FAIL() << Told();
  }
  void ComeToTheLobby() {
    constexpr int kQuietLooks = 4;
    for (int quiet = 0; quiet < kQuietLooks; quiet = InLobby() ? quiet + 1 : 0) {
      ASSERT_NO_FATAL_FAILURE(GetTo([&] {
        if (!InLobby() && IsIdle()) GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
        return InLobby();
      }));
      Pass(1);
    }
  }
  void PlayAt(const std::string& machine, double minutes) {
    ASSERT_TRUE(IsIdleAt("GameEntry_" + machine));
    for (const double end = Time::RealNow() + minutes * double(kMinuteSeconds); Time::RealNow() < end;) {
      ASSERT_NO_FATAL_FAILURE(GetTo([this] { return IsIdle(); }));
      Pass(0.5);
      if (!IsIdle()) continue;
      lastPress = "ButtonSpin";
      game.Tap("ButtonSpin");
      Pass(1);
    }
  }
};

TEST_F(Evenings, HaveFewPagesAmidSpins) {
  const int minutes = EnvNumber("MINUTES", 10);
  constexpr int kMachines = 3, kMinutesBetweenPages = 8;
  game.pace = 20;
  std::filesystem::remove(folder + "/switches.json");  // this file would allow only some offers
  TriggerEvents("");
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  for (evening = 1; evening <= EnvNumber("DAYS", 2); ++evening) {
    const std::int64_t now = Time::WallMillis();
    began = Time::RealNow();
    ASSERT_NO_FATAL_FAILURE(ComeToTheLobby());
    pages = 0;
    for (int i = 0; i < kMachines; ++i) {
      ASSERT_NO_FATAL_FAILURE(PlayAt(Any(std::vector<std::string>{"1000", "1001", "1002", "1003", "1005"}), minutes));
      lastPress.clear();
      ASSERT_NO_FATAL_FAILURE(ComeToTheLobby());
    }
    EXPECT_LE(pages, kMachines * minutes / kMinutesBetweenPages + 1) << "in evening " << evening;
    Time::SetWallMillis(now + kDayMillis);
    LogOut();
    game.Tap("BtnLater");
  }
}

}  // namespace
