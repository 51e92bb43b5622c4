#include "monkey_player.h"

#include "api/bets.h"
#include "api/machine.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "api/user.h"
#include "base/time_units.h"
#include "engine/application.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/native_layer.h"
#include "engine/scenes.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "engine/ui/screen.h"
#include "gateway/player.h"
#include "network_faults.h"
#include "player/models/user_model.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "sdk/net/link_host.h"
#include "sdk/net/sockets.h"
#include "slot/board/slot_game.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"
#include "ui/panels/pop_up_queue.h"

MonkeyPlayer::MonkeyPlayer() {
  if (EnvNumber("SEED", 0) != 0) {  // each seed also has its own date
    // Both are in hours. `kFirstDate` is late in 2025, counted from 1970.
    constexpr std::int64_t kFirstDate = 490'000, kTwoYears = 17'520;
    Time::SetWallMillis((kFirstDate + std::abs(std::int64_t(seed)) * 29 % kTwoYears) * kHourMillis);
  }
  // Players of higher levels have more features to test.
  Player::newcomer.level = EnvNumber("LEVEL", int(Player::newcomer.level));
  linkHost.makeSocket = [this, make = linkHost.makeSocket] { return link = make(); };
  InjectNetworkFaults();
}

void MonkeyPlayer::Note(const std::string& what) {
  if (Time::RealNow() >= loudFrom) SetLogLevel(LogLevel::Info);
  if (HasFailure() && !std::exchange(isExplained_, true)) std::fprintf(stderr, "what led to it: %s\n", Story().c_str());
  done.push_back(std::to_string(Time::RealNow()) + " " + what);
  if (isTalkative) std::fprintf(stderr, "%s\n", done.back().c_str());
  if (done.size() > 40) done.pop_front();
}

std::string MonkeyPlayer::Story() const {
  std::string story = "seed " + std::to_string(seed);
  for (const std::string& what : done) story += "\n" + what;
  return story;
}

Vec2 MonkeyPlayer::Middle(const Node& node) { return Input::WorldToScreen(node.ToWorld(node.LocalRect().Center())); }
bool MonkeyPlayer::IsOnScreen(Vec2 at) {
  return at.x > 0 && at.x < ScreenSize().x && at.y > 0 && at.y < ScreenSize().y;
}

std::vector<std::pair<Node*, Node*>> MonkeyPlayer::Usable() {
  std::vector<std::pair<Node*, Node*>> usable;
  std::vector<Vec2> places;
  for (Scene* const scene : Scene::All())
    for (Node* const root : scene->Roots())
      for (const Control* const control : root->GetAllBelow<Control>())
        if (const Vec2 at = Middle(*control->node); control->Usable() && IsOnScreen(at))
          usable.emplace_back(control->node, nullptr), places.push_back(at);
  const std::vector<Node*> hits = Input::At(places);
  for (std::size_t i = 0; i < usable.size(); ++i) usable[i].second = hits[i];
  return usable;
}

std::vector<Node*> MonkeyPlayer::Offered() {
  std::vector<Node*> offered;
  for (const auto& [node, hit] : Usable())
    if (!IsCovered(*node, hit)) offered.push_back(node);
  return offered;
}

std::string MonkeyPlayer::Named(const Node& node) {
  std::string name = node.name;
  for (const Node* above = node.Parent(); above; above = above->Parent())
    if (above->name.starts_with("UI")) return above->name + "/" + name;
  return name;
}

std::string MonkeyPlayer::PathOf(const Node& node) {
  return (node.Parent() ? PathOf(*node.Parent()) + "/" : "") + node.name;
}

void MonkeyPlayer::Press(const Node& node) {
  Note("press " + Named(node));
  game.TapAt(Middle(node));
}

void MonkeyPlayer::PressTogether(const Node& one, const Node& other) {
  Note("press " + Named(one) + " and " + Named(other));
  const Vec2 at[] = {Middle(one), Middle(other)};
  for (const int finger : {0, 1}) Input::FeedDown(at[finger], finger);
  for (const int finger : {0, 1}) Input::FeedUp(at[finger], finger);
  game.Wait(0.05);
}

void MonkeyPlayer::Hold(const Node& node) {
  Note("hold " + Named(node));
  const Vec2 at = Middle(node);
  Input::FeedDown(at);
  game.Wait(1.5);
  Input::FeedUp(at);
  game.Wait(0.05);
}

void MonkeyPlayer::PutThePhoneAside() {
  constexpr std::int64_t kSeconds[] = {2, 60, 1000, 20'000, 200'000};
  const std::int64_t away = kSeconds[Any(std::size(kSeconds))];
  Note("away for " + std::to_string(away));
  Application::SetPaused(true);
  Time::SetWallMillis(Time::WallMillis() + away * 1000);
  if (link && away > 30) link->Close();
  Application::SetPaused(false);
}

void MonkeyPlayer::DoAnything() {
  game.numbers.isTold = false;
  const Vec2 size = ScreenSize();
  const Vec2 somewhere{float(Any(int(size.x))), float(Any(int(size.y)))};
  const int what = Any(104);
  if (what < 70) {
    if (const auto offered = Offered(); !offered.empty()) Press(*Any(offered));
  } else if (what < 82) {
    Note("tap at " + std::to_string(somewhere.x) + " " + std::to_string(somewhere.y));
    game.TapAt(somewhere);
  } else if (what < 90) {
    Note("drag from " + std::to_string(somewhere.x) + " " + std::to_string(somewhere.y));
    game.DragAt(somewhere, {float(Any(800) - 400), float(Any(800) - 400)});
  } else if (what < 92) {
    Note("escape");
    game.PressKey("escape");
  } else if (what < 94) {
    if (const auto offered = Offered(); !offered.empty()) PressTogether(*Any(offered), *Any(offered));
  } else if (what == 94) {
    if (const auto offered = Offered(); !offered.empty()) Hold(*Any(offered));
  } else if (what < 98) {
    const char* const kWishes[] = {"free game\n", "jackpot 4\n", "win 20\n", "nothing\n"};
    const std::string wish = kWishes[Any(4)];
    Note("wish " + wish);
    ASSERT_TRUE(ReplaceFile(folder + "/next_spins.txt", wish));
  } else if (what == 101) {
    Note("the phone logs out");
    NativeLayer::Answer("VexoSDK", "action", 123, "out");
  } else if (what == 102) {
    PutThePhoneAside();
  } else if (what == 103) {
    Note("the line is slow");
    plan = Plan{NetworkFault::Late, 1 + Any(10)};
  } else if (what >= 98 && link) {
    Note("cut");
    link->Close();
  }
  game.Wait(Any(3) == 0 ? Any(30) / 10.0 : Any(10) / 60.0);
}

bool MonkeyPlayer::GetsTo(const std::function<bool()>& there, const std::vector<std::string_view>& way) {
  for (const double end = Time::RealNow() + 3000; Time::RealNow() < end; game.Wait(0.5)) {
    if (there()) return true;
    const auto offered = Offered();
    const auto leads = [&](std::string_view name) {
      // Opens the menu only sometimes, because the menu covers other buttons.
      if (name == "BtnMenu" && Any(8) != 0) return false;
      // The gems beside the reels don't lead anywhere: their dialog would open again and again, and pause the machine.
      const auto found = std::ranges::find_if(offered, [name](const Node* node) {
        const std::string named = Named(*node);
        return (node->name == name && named != "UIThemeWishTool/BtnCollect") || named == name;
      });
      if (found != offered.end()) Press(**found);
      return found != offered.end();
    };
    if (!std::ranges::any_of(way, leads) && !offered.empty() && Any(8) == 0) Press(*Any(offered));
  }
  return false;
}

bool MonkeyPlayer::InLobby() const {
  return game.Sees("UILobbyTop/AvtBtn") && !game.Sees("UILoadingTable") && CanBePressed("UILobbyTop/AvtBtn");
}

bool MonkeyPlayer::CanBePressed(std::string_view name) const {
  const Node& node = game.Find(name);
  return IsOnScreen(Middle(node)) && GameFixture::CanBePressed(node);
}

bool MonkeyPlayer::GetsToTheLobby() {
  const auto stays = [&] {
    if (InLobby()) game.Wait(3);
    return InLobby();
  };
  return GetsTo(stays, {std::begin(kExitButtons), std::end(kExitButtons)});
}

bool MonkeyPlayer::IsIdle() const {
  const auto system = GameApp::Interface().GetSystem<ISlotGameSystem>();
  const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
  return system->CanStartSpin() && !QueuedPopUp::IsAwaited(PopUpPriority::AfterSpin) && !slot->HasFreeGame &&
         system->BettingDisplayStatus == BettingDisplayStatus::Empty && game.Sees("ButtonSpin") &&
         CanBePressed("ButtonSpin");
}

std::string MonkeyPlayer::AtMachine() {
  const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
  const Ref<SlotGame> board = SlotGame::instance;
  if (!board) return "in no machine\n";
  const auto features = slot->SpinResult ? slot->SpinResult->featureList : std::vector<int>();
  std::string left;
  for (const int feature : features) left += " " + std::to_string(feature);
  return "at " + std::to_string(GameApp::Interface().GetSystem<IMachineSystem>()->GetCurLocalThemeId()) +
         ": the board " + (board->Spinable() ? "can spin" : "cannot spin") + (board->InSpin ? ", spins" : "") +
         (board->CheckInSplashShow() ? ", is held" : "") + (slot->ReqSpining.Value() ? ", an answer is due" : "") +
         (QueuedPopUp::IsAwaited(PopUpPriority::AfterSpin) ? ", pop-ups are due" : "") +
         (slot->SpinResult ? ", there is a result" + left : "") + (slot->HasFreeGame ? ", a free game" : "") +
         (slot->IsAutoSpin() ? ", automatic" : "") + ", shows " +
         std::to_string(int(GameApp::Interface().GetSystem<ISlotGameSystem>()->BettingDisplayStatus)) + "\n";
}

bool MonkeyPlayer::IsIdleAt(const std::string& entry) {
  constexpr std::string_view kOn[] = {"UILoungeSelect/BtnSelect",
                                      "BtnClose",
                                      "btn_close",
                                      "btnClose",
                                      "closeBtn",
                                      "CloseBtn",
                                      "btnSure",
                                      "CloseMenu",
                                      "BtnCollect",
                                      "ButtonCollect",
                                      "BtnLogin"};
  const auto there = [&] {
    if (IsIdle()) return true;
    if (!InLobby()) return false;
    const std::string button = entry + "/BtnEntry";  // the machine's button may be scrolled out of view
    for (int i = 0; i < 40 && !(game.Sees(button) && CanBePressed(button)); ++i)
      game.DragAt(ScreenSize() / 2, {0, i < 20 ? 500.F : -500.F});
    // The machine is still locked for this player, so there is nothing to test.
    if (game.Sees(entry + "/PassLockBtn")) return true;
    if (!game.Sees(button) || !CanBePressed(button)) return false;  // a pop-up covers the button
    Note("enter " + entry);
    game.Tap(entry + "/BtnEntry");
    return false;
  };
  return GetsTo(there, {std::begin(kOn), std::end(kOn)});
}

bool MonkeyPlayer::SpinsOnceAt(const std::string& entry, int presses) {
  if (!IsIdleAt(entry)) return false;
  // Without enough coins, SPIN opens the store, so there is nothing to test.
  if (InLobby() || ServerValue() < GameApp::Interface().GetSystem<IBetSystem>()->GetTotalBet(false)) return true;
  const std::int64_t before = ServerValue("totalSpin");
  ReplaceFile(folder + "/next_spins.txt", "win 2\n");
  Note("spin");
  try {
    game.Tap("ButtonSpin");
  } catch (const std::exception&) {  // a pop-up has opened and covers SPIN
    if (IsIdle()) throw;
    return SpinsOnceAt(entry);
  }
  game.Wait(1);
  const bool isBusy = !IsIdle();
  if (!IsIdleAt(entry)) return false;
  // If no spin was counted, a game that all players play together has begun instead, or a missed one was paid.
  if (ServerValue("totalSpin") == before && (isBusy || presses > 1)) return SpinsOnceAt(entry, presses - 1);
  EXPECT_NE(ServerValue("totalSpin"), before) << "the button did not spin\n" << Story();
  if (!game.isJudged) return true;
  // Collects rewards until the balance on the screen is right. A daily reward that has come on the way into the machine
  // is added in the lobby.
  const auto balance = [] {
    const Ref<IUserModel> user = GameApp::Interface().GetModel<IUserModel>();
    return CoinsOnScreen(ServerValue() - dynamic_cast<const UserModel&>(*user).Reserved());
  };
  constexpr int kMaxSeconds = 120;  // many new levels are celebrated one after the other
  for (int i = 0; i < kMaxSeconds; ++i) {
    if (game.Text("GoldValue") == balance()) return true;
    game.Wait(1);
    if (!IsIdleAt(entry)) return false;
  }
  game.Expect("GoldValue", balance());
  return true;
}

void MonkeyPlayer::AlwaysFindsBackFrom(const Feature& feature) {
  constexpr double kRoundTime = 60;  // seconds of random presses, before the player has to get back to the lobby
  ReplaceFile(folder + "/next_events.txt", "signed 2 1 0\n" + feature.events);
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until(feature.lobby, 60);
  game.Wait(2);
  for (int round = 0; round < EnvNumber("ROUNDS", 3); ++round) {
    try {
      for (const double end = Time::RealNow() + kRoundTime; Time::RealNow() < end; DoAnything())
        if (InLobby()) feature.open();
      ASSERT_TRUE(GetsToTheLobby()) << Told();
      game.Wait(5);
      ASSERT_TRUE(GetsToTheLobby()) << Told();
      ASSERT_EQ(Coins(), ServerValue()) << Story();
      game.Expect("GlodValue", CoinsOnScreen(ServerValue()));
      if (feature.after) feature.after();
    } catch (const std::exception& error) {
      FAIL() << error.what() << "\n" << Told();
    }
    Reported("gateway: ");
    // These refusals aren't errors: after a disconnect, the player has repeated a request that had already arrived.
    for (const char* const again :
         {R"("cmd": 20017, "code": 2 )", R"("cmd": 20018, "code": 2 )", R"("cmd": 20072, "code": 47 )"})
      Reported(again);
    for (const std::string_view refusal : feature.harmless) Reported(refusal);
    ASSERT_EQ(failures, std::vector<std::string>{}) << Story();
  }
}

std::string MonkeyPlayer::CoinsOnScreen(std::int64_t coins) { return Coins::TransGoldValue(coins, 12); }

std::string MonkeyPlayer::Told() const {
  std::string covering = "nothing";
  if (const Node* const hit = Input::At(ScreenSize() / 2)) covering = PathOf(*hit);
  std::string covered;
  for (const auto& [node, hit] : Usable())
    if (hit && IsCovered(*node, hit)) {
      covered += Named(*node) + " lies below";
      for (const Node* const above : Input::AllAt(Middle(*node))) {
        if (!IsCovered(*node, above)) break;
        covered += " " + PathOf(*above);
      }
      covered += "\n";
    }
  std::string trees;
  for (const auto& [layer, most] : {std::pair("Common", 20000), {"PopUI", 20000}, {"SystemUI", 2000}})
    // During a game that all players play together, some of these layers are hidden.
    if (game.Sees(layer)) trees += game.Tree(layer).substr(0, most);
  return Story() + "\n" + covered + covering + " lies in the middle, " + AtMachine() + trees;
}
