#include "api/game_app.h"
#include "api/machine.h"
#include "api/pop_scene.h"
#include "api/shop.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "framework/ui_kit.h"
#include "gateway/features/calendar.h"
#include "gateway/player.h"
#include "restless_player.h"
#include "ui/panels/panel_classes.h"
#include "ui/popup/pop_back_view.h"
#include "ui/popup/pop_ups.h"

namespace {

constexpr std::int64_t kMinute = 60'000, kDay = 24 * 60 * kMinute;

// He comes each evening, plays some machines, takes what is his, and now and then buys a pack. Nothing is wished for.
struct Weeks : RestlessPlayer {
  std::map<int, std::vector<int>> came;  // what has come by itself, by its key: the evenings
  std::vector<int> tonight;              // offers and news, and 0 for each machine between them
  int day = 0;
  int waited = 0;
  std::map<std::string, int> pressed;  // on his way there

  static bool Says(std::string name, std::string_view word) {
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    return name.find(word) != std::string::npos;
  }
  void LookAround() {
    for (const UIPanel* const panel : UIKit::Table()) {
      const auto* const popUp = dynamic_cast<const PopBackView*>(panel);
      if (!popUp || popUp->popScene == PopScene::None) continue;
      std::vector<int>& days = came[popUp->SceneID];
      if (days.empty() || days.back() != day) {
        days.push_back(day);
        if (FindPopUp(popUp->SceneID)->offer.IsOne()) tonight.push_back(popUp->SceneID);
      }
    }
  }
  // What leads on, when he has looked at it for a moment. Features may want something else.
  void GoOn() {
    constexpr int kLooks = 3, kPuzzled = 8, kEnough = 6;
    const auto offered = Offered();
    if (++waited < kLooks) return;
    for (const char* const word : {"collect", "btnsure", "close", "cancel", "accpet", "cha"})
      for (Node* const button : offered)
        if (Says(button->name, word) && waited < kPuzzled && ++pressed[Named(*button)] < kEnough)
          return waited = 0, Press(*button);
    if (!offered.empty() && waited >= kPuzzled) waited = 0, Press(*Any(offered));
  }
  void GetTo(const std::function<bool()>& there, int quietly = 1) {
    constexpr double kPatience = 3000, kLook = 0.5;
    int quiet = 0;
    pressed.clear();
    for (const double end = Time::RealNow() + kPatience; Time::RealNow() < end && quiet < quietly;) {
      game.Wait(kLook);
      LookAround();
      quiet = there() ? quiet + 1 : 0;
      if (quiet == 0) GoOn();
    }
    ASSERT_EQ(quiet, quietly) << Told();
  }
  void ComeToTheLobby() {
    constexpr int kQuiet = 8;
    GetTo(
        [this] {
          if (!InLobby() && IsIdle()) GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
          return InLobby();
        },
        kQuiet);
  }
  void Play(const std::string& machine) {
    constexpr int kSpins = 5, kMinutes = 30;
    game.Tap("GameEntry_" + machine + "/BtnEntry");
    GetTo([this] { return IsIdle(); });
    for (int spin = 0; spin < kSpins; ++spin) {
      game.Tap("ButtonSpin");
      game.Wait(1);
      GetTo([this] { return IsIdle(); });
      Time::SetWallMillis(Time::WallMillis() + kMinutes * kMinute / kSpins);
    }
    tonight.push_back(0);
    ComeToTheLobby();
  }
  void TakeBonuses() {
    for (const char* const egg : {"btn_gold", "btn_silver"}) {
      game.Tap("btn_bonus");
      game.Wait(2);
      if (game.Sees(egg) && CanBePressed(egg)) game.Tap(egg);
      ComeToTheLobby();
    }
  }
  void LookIntoTheStore() {
    game.Tap("BtnBuy");
    game.Wait(1);
    ComeToTheLobby();
  }
  void Buy() {
    constexpr int kPack = 341;
    const Ref<IShopSystem> shop = GameApp::Interface().GetSystem<IShopSystem>();
    shop->BuyShopItem(shop->GetShopInfo(kPack), "Store", 1, {}, true);
    ComeToTheLobby();
  }
  void ComeTheNextDay(std::int64_t began) {
    Time::SetWallMillis(began + kDay);
    LogOut();
    game.Tap("BtnLater");
  }
};

TEST_F(Weeks, BringAllThatTheGameHas) {
  const int kDays = Wanted("DAYS", 56);
  constexpr const char* kMachines[] = {"1000", "1001", "1002"};
  game.pace = 30;
  Calendar::hasHolidays = true;
  Player::newcomer = Player();
  Player::newcomer.level = 14, Player::newcomer.coins = 14'000'000'000;
  ReplaceFile(folder + "/next_events.txt", "");
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  for (; day < kDays; ++day) {
    const std::int64_t began = Time::WallMillis();
    ASSERT_NO_FATAL_FAILURE(ComeToTheLobby());
    ASSERT_NO_FATAL_FAILURE(TakeBonuses());
    EXPECT_EQ(tonight, std::vector<int>{}) << "before his first spin on day " << day;
    for (const char* const machine : kMachines) ASSERT_NO_FATAL_FAILURE(Play(machine));
    if (day % 3 == 1) ASSERT_NO_FATAL_FAILURE(LookIntoTheStore());
    if (day > 14) ASSERT_NO_FATAL_FAILURE(Buy());
    if (Wanted("SHOW", 0)) {
      std::fprintf(stderr, "%d:", day);
      for (int k : tonight)
        if (k)
          std::fprintf(stderr, " %s", std::string(FindPanelClass(FindPopUp(k)->panel)->Name()).c_str());
        else
          std::fprintf(stderr, " |");
      std::fprintf(stderr, "\n");
    }
    tonight.clear();
    ComeTheNextDay(began);
  }
  for (int key = 0; key < 100; ++key)
    if (const PopUp* const popUp = FindPopUp(key); popUp && !came.contains(key))
      std::fprintf(stderr, "never: %d %s\n", key, std::string(FindPanelClass(popUp->panel)->Name()).c_str());
}

}  // namespace
