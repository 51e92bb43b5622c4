#include <filesystem>

#include "api/game_app.h"
#include "api/machine.h"
#include "api/payments.h"
#include "api/pop_scene.h"
#include "api/remote_config.h"
#include "api/shop.h"
#include "base/time_units.h"
#include "engine/time.h"
#include "framework/ui_kit.h"
#include "gateway/features/calendar.h"
#include "gateway/player.h"
#include "monkey_player.h"
#include "ui/panels/panel_classes.h"
#include "ui/popup/pop_back_view.h"
#include "ui/popup/pop_ups.h"

namespace {

// Pop-ups that this player doesn't get within fourteen weeks, with the reasons.
constexpr struct {
  const char* why;
  std::vector<int> (*keys)();
} kNotForThisPlayer[] = {
    {"they follow a certain purchase, or a visit to the store", [] { return std::vector{2, 6, 10, 49}; }},
    {"the sales take turns, and need more weeks", [] { return std::vector{19, 48, 52, 55}; }},
    {"they are prizes of stars, tickets or saved wins, and the player spins too little",
     [] { return std::vector{4, 7, 9, 53}; }},
    {"the player has no club, no hunt, and no place in the quest's ranking", [] { return std::vector{21, 33}; }},
    {"it is for players of other levels", [] { return std::vector{26}; }},
    {"no friend has invited the player, who is in the other group of a rush", [] { return std::vector{31, 32}; }},
    {"they take turns with each day on which the game starts, and here it runs on", [] { return std::vector{12, 23}; }},
    {"the player is too new for the old VIP scheme", [] { return std::vector{35}; }}};

// A player who comes each evening, plays at some machines, collects all rewards, and buys a pack now and then.
struct Weeks : MonkeyPlayer {
  std::set<int> came;                  // pop-ups that have opened by themselves, by key
  std::set<int> tonight;               // special offers that have opened this evening
  std::map<std::string, int> pressed;  // how often each button was pressed
  int waited = 0;

  static bool Says(std::string name, std::string_view word) {
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    return name.find(word) != std::string::npos;
  }
  void LookAround() {
    for (const UIPanel* const panel : UIKit::Table()) {
      const auto* const popUp = dynamic_cast<const PopBackView*>(panel);
      if (!popUp || popUp->popScene == PopScene::None) continue;
      came.insert(popUp->SceneID);
      if (IsOffer(popUp->SceneID)) tonight.insert(popUp->SceneID);
    }
  }
  // Presses a button that closes or collects something, after a short pause. If none is left, presses any button.
  void GoOn() {
    constexpr int kLooks = 3, kPuzzled = 8, kEnough = 6;
    if (++waited < kLooks) return;
    const auto offered = Offered();
    for (const char* const word : {"collect", "btnselect", "btnsure", "close", "cancel", "accpet", "cha"})
      for (Node* const button : offered)
        if (Says(button->name, word) && ++pressed[Named(*button)] < kEnough) return waited = 0, Press(*button);
    if (!offered.empty() && waited >= kPuzzled) waited = 0, pressed.clear(), Press(*Any(offered));
  }
  void GetTo(const std::function<bool()>& there, int quietly = 1) {
    constexpr double kPatience = 3000, kPause = 0.5;
    int quiet = 0;
    pressed.clear();
    for (const double end = Time::RealNow() + kPatience; Time::RealNow() < end && quiet < quietly;) {
      game.Wait(kPause);
      LookAround();
      quiet = there() ? quiet + 1 : 0;
      if (quiet == 0) GoOn();
    }
    ASSERT_EQ(quiet, quietly) << Told();
  }
  void ComeToTheLobby() {
    constexpr int kQuietLooks = 8;
    GetTo(
        [this] {
          if (!InLobby() && IsIdle()) GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
          return InLobby();
        },
        kQuietLooks);
  }
  // Plays three spins, and sets the clock forward as if they had taken half an hour.
  void Play(const std::string& machine) {
    constexpr int kSpins = 3, kMinutes = 30;
    game.Tap("GameEntry_" + machine + "/BtnEntry");
    GetTo([this] { return IsIdle(); });
    for (int spin = 0; spin < kSpins; ++spin) {
      game.Tap("ButtonSpin");
      game.Wait(1);
      GetTo([this] { return IsIdle(); });
      Time::SetWallMillis(Time::WallMillis() + kMinutes * kMinuteMillis / kSpins);
    }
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
  void Buy() {
    constexpr int kPack = 341;
    const Ref<IShopSystem> shop = GameApp::Interface().GetSystem<IShopSystem>();
    GameApp::Interface().GetSystem<IPayments>()->BuyShopItem(shop->GetShopInfo(kPack), "Store", 1);
    ComeToTheLobby();
  }
  void ComeTheNextDay(std::int64_t began) {
    Time::SetWallMillis(began + kDayMillis);
    LogOut();
    game.Tap("BtnLater");
  }
  // Returns true for special offers. The gateway allows only some of them each day.
  static bool IsOffer(int key) {
    const auto offers = GameApp::Interface().GetModel<IQHModel>()->SceneGiftCfg();
    return std::ranges::count(offers->resolveGiftLst, key, &QHModelData::SceneGiftData::giftId) > 0;
  }
  // Returns the keys of all pop-ups that the server has switched on, except for those that only help players without
  // coins.
  static std::set<int> Promised() {
    std::set<int> promised;
    const auto sort = GameApp::Interface().GetModel<IQHModel>()->ScenePopSort();
    for (std::size_t i = 0; i < sort->scenePopUILst.size(); ++i)
      if (PopScene(i + 1) != PopScene::Bankruptcy)
        for (const int key : sort->scenePopUILst[i])
          if (FindPopUp(key)) promised.insert(key);
    return promised;
  }
};

TEST_F(Weeks, BringAllPromisedPopUpsButFewAtOnce) {
  const int days = EnvNumber("DAYS", 98), withoutPacks = 15;
  game.pace = 30;
  Calendar::hasHolidays = true;
  std::filesystem::remove(folder + "/switches.json");  // this file would allow only some offers
  Player::newcomer = Player();
  Player::newcomer.level = 45, Player::newcomer.coins = 14'000'000'000;
  TriggerEvents("");
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  const auto missing = [this] {
    std::set<int> keys = Promised();
    std::erase_if(keys, [this](int key) { return came.contains(key); });
    for (const auto& [why, others] : kNotForThisPlayer)
      for (const int key : others()) keys.erase(key);
    return keys;
  };
  // Goes on for up to twice as many days if pop-ups are missing, because some pop-ups come only in certain weeks.
  for (int day = 0; day < days || (day < 2 * days && !missing().empty()); ++day) {
    SCOPED_TRACE("day " + std::to_string(day));
    const std::int64_t began = Time::WallMillis();
    ASSERT_NO_FATAL_FAILURE(ComeToTheLobby());
    ASSERT_NO_FATAL_FAILURE(TakeBonuses());
    EXPECT_LE(tonight.size(), 1U) << "before the first spin: " << testing::PrintToString(tonight);
    for (const char* const machine : {"1000", "1001", "1002"}) ASSERT_NO_FATAL_FAILURE(Play(machine));
    EXPECT_LE(tonight.size(), 5U) << testing::PrintToString(tonight);
    if (day >= withoutPacks) ASSERT_NO_FATAL_FAILURE(Buy());
    tonight.clear();
    ComeTheNextDay(began);
  }
  for (const int key : missing())
    ADD_FAILURE() << "never came: " << FindPanelClass(FindPopUp(key)->panel)->Name() << ", the pop-up " << key;
}

}  // namespace
