#include "game_fixture.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <nlohmann/json.hpp>

#include "api/user.h"
#include "base/time_units.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "engine/native_layer.h"
#include "engine/random.h"
#include "engine/stand_ins.h"
#include "engine/time.h"
#include "engine/web.h"
#include "game/start_game.h"
#include "gateway/database.h"
#include "gateway/features/calendar.h"
#include "gateway/features/groups.h"
#include "gateway/player.h"
#include "spin_once.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"

int EnvNumber(const char* name, int otherwise) {
  const char* const wanted = std::getenv(name);
  return wanted ? std::atoi(wanted) : otherwise;
}

void GameFixture::Tester::Frame() {
  Web::Settle();  // waits for web replies, so that each run of a test gets them in the same frame
  Engine::Current().RunFrame(1 / pace);
  if (!isJudged) return;
  balance.Follow();
  numbers.Follow();
  constexpr int kFramesBetweenLooks = 30;
  if (++frames % kFramesBetweenLooks == 0) balance.Look(), numbers.Look(), bare.Look();
  rules.Watch();
  turns.Watch();
}

void GameFixture::Tester::Settle(TestLine line) {
  constexpr double kStillTime = 0.25;
  // A button, its position in whole units, and its opacity. Small movements, such as trembling, don't count.
  using Look = std::tuple<const Node*, long, long, float>;
  std::vector<Look> before;
  double movedAt = Time::RealNow();
  Until(
      [&] {
        std::vector<Look> now;
        for (Scene* const scene : Scene::All())
          for (Node* const root : scene->Roots())
            for (const Button* const button : root->GetAllBelow<Button>()) {
              const Vec2 at = button->node->WorldRect().Center();
              now.emplace_back(button->node, std::lround(at.x), std::lround(at.y), GroupsOver(*button->node).alpha);
            }
        if (std::exchange(before, now) != now) movedAt = Time::RealNow();
        return Time::RealNow() - movedAt >= kStillTime;
      },
      kPatience, line);
}

FailureReport::FailureReport(const Driver& game) : game_(game) {
  testing::UnitTest::GetInstance()->listeners().Append(this);
}
FailureReport::~FailureReport() { testing::UnitTest::GetInstance()->listeners().Release(this); }
void FailureReport::OnTestPartResult(const testing::TestPartResult& result) {
  if (!result.failed()) return;
  if (const std::string line = CalledFrom::Test(); !line.empty()) std::cout << "called from " << line << "\n";
  if (!std::exchange(hasPrinted_, true)) std::cout << "On the screen:\n" << game_.Tree();
}

GameFixture::GameFixture(Who player) {
  static bool wasThere = false;
  if (std::exchange(wasThere, true)) {
    std::cerr << "A whole game needs a process of its own. ./check starts one for each test; by hand: --gtest_filter\n";
    std::_Exit(2);
  }
  if (player == Who::KnowsTheGame) {
    Player::newcomer.SkipGuides();
    Player::newcomer.paid = 199, Player::newcomer.coins = 1'000'000;
  }
  Calendar::hasHolidays = false;  // pop-ups for holidays would cover what a test looks for
  Groups::areDrawn = false;
  if (const int seed = EnvNumber("SEED", 0); seed != 0) Random::Seed(std::uint64_t(seed));
  // Each test starts on the same Thursday, in the afternoon. At midnight, the next day's reward would cover the lobby.
  constexpr std::int64_t kThursday = 20'811, kAfternoon = 17;
  Time::SetWallMillis((kThursday * 24 + kAfternoon) * kHourMillis);
  // A player who isn't new has already collected today's reward.
  const std::string signedToday = player == Who::KnowsTheGame ? "signed 2 1 0\n" : "";
  ReplaceFile(Folders::Persistent() + "/next_events.txt", signedToday);
  AllowOffers({});
  UseStandIns();
  // The game reports its errors to the native layer, by action 408. They are collected here. Refused spins aren't
  // errors.
  constexpr int kReport = 408;
  NativeLayer::SetAction(kReport, [this](const NativeCall& call) {
    if (call.text.find("HandleSpinError") != std::string::npos) return "";
    if (failures.empty()) atFailure = Situation();
    failures.push_back(nlohmann::json::parse(call.text)["errorMessage"]);
    return "";
  });
  StartGame();
}

std::size_t GameFixture::Reported(std::string_view words) {
  return std::erase_if(failures, [&](const std::string& failure) { return failure.find(words) != failure.npos; });
}

std::size_t GameFixture::Refused(int command) { return Reported("{ \"cmd\": " + std::to_string(command) + ","); }

void GameFixture::TearDown() {
  if (game.isJudged) EXPECT_EQ(failures, std::vector<std::string>{}) << atFailure;
}

std::int64_t GameFixture::Coins() { return GameApp::Interface().GetModel<IUserModel>()->Gold(); }
void GameFixture::TriggerEvents(const std::string& events) {
  ASSERT_TRUE(ReplaceFile(Folders::Persistent() + "/next_events.txt", events));
}
std::int64_t GameFixture::ServerValue(const std::string& what) {
  Database base(Folders::Persistent() + "/players.db");
  return std::get<std::int64_t>(base.Run("SELECT " + what + " FROM players").front().front());
}

void GameFixture::TapLobbyButton(const std::string& button, TestLine line) {
  const CalledFrom caller(line);
  if (!game.Sees(button)) {
    game.Tap("SliderBar/BtnItem");
    game.Until("UILobbySliderBar");
    game.Settle();
  }
  game.Tap(button + "/BtnItem");
}

void GameFixture::PlayByItself(TestLine line) {
  const CalledFrom caller(line);
  game.Hold("ButtonSpin", 1.6);
  game.Wait(0.7);
  game.Tap("BottomTimes/Button5");
}

void GameFixture::CollectAward(TestLine line) {
  const CalledFrom caller(line);
  game.Until("UIAward");
  game.Settle();
  game.Tap("UIAward/BtnCollect");
  game.Gone("UIAward");
}

void GameFixture::CloseVipNews(TestLine line) {
  const CalledFrom caller(line);
  game.Until("UIVipLvUp");
  LayerManager::FindPanel("UIVipLvUp")->CloseSelf();
  game.Gone("UIVipLvUp");
}

void GameFixture::SeesFirst(const std::string& place, const std::string& cross, const char* popUp, TestLine line) {
  const CalledFrom caller(line);
  game.Until(place);
  game.Wait(5);
  EXPECT_FALSE(IsCovered(LayerManager::FindPanel(place)->node));
  game.Tap(place + "/" + cross);
  game.Gone(place);
  game.Wait(1);
  EXPECT_FALSE(LayerManager::FindPanel(popUp));
}

void GameFixture::ExpectOpened(const std::string& page, TestLine line) {
  const CalledFrom caller(line);
  try {
    game.Until(page, 10);
  } catch (const DriveFailure& failure) {
    ADD_FAILURE() << failure.what();
  }
  game.Settle();
  if (const Ref<UIPanel> open = LayerManager::FindPanel(page)) open->CloseSelf();
  game.Settle();
}

bool GameFixture::CanBePressed(const Node& node) {
  const Node* const hit = Input::At(Input::WorldToScreen(node.ToWorld(node.LocalRect().Center())));
  return hit && (hit == &node || hit->IsBelow(&node));
}

void GameFixture::LogOut(TestLine line) {
  const CalledFrom caller(line);
  NativeLayer::Answer("VexoSDK", "action", 123, "out");
  game.Until("BtnLater");
}

void GameFixture::SetGuest(const std::string& userID) {
  const std::string guest = "123456";
  std::string answers = *ReadFile(Folders::Content() + "/native_layer.txt");
  NativeLayer::SetAnswers(answers.replace(answers.find(guest), guest.size(), userID));
}

void GameFixture::AllowOffers(const std::vector<int>& gifts) {
  const std::string file = Folders::Persistent() + "/switches.json";
  auto all = nlohmann::json::parse(ReadFile(file).value_or("{}"), nullptr, /*allow_exceptions=*/false);
  if (all.is_discarded()) return;  // some tests damage this file on purpose
  all["offers"] = gifts;
  ReplaceFile(file, all.dump());
}
void GameFixture::LogIn(const std::string& events, TestLine line) {
  const CalledFrom caller(line);
  ReplaceFile(Folders::Persistent() + "/next_events.txt", "signed 2 1 0\n" + events);
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
}
void GameFixture::EnterAMachine(const std::string& events, TestLine line) {
  const CalledFrom caller(line);
  ForceLosingSpins();
  LogIn(events);
  game.Until("GameEntry_1000");
  game.Tap("GameEntry_1000/BtnEntry");
  game.Gone("UILoadingTable");
  game.Until("ButtonSpin");
  game.Wait(1);
}
