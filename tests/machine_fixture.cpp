#include "machine_fixture.h"

#include "api/machine.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "api/user.h"
#include "engine/draw/art.h"
#include "engine/frame.h"
#include "engine/input.h"
#include "engine/tween.h"
#include "engine/ui/screen.h"
#include "overlay_checks.h"
#include "sdk/net/link_host.h"
#include "sdk/net/sockets.h"
#include "slot/board/slot_game.h"
#include "slot/machine/saved_progress.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"
#include "ui/panels/pop_up_queue.h"

// Makes the test fail if the game needs a picture that doesn't exist. Pictures from a server, such as flags, may be
// missing.
static void ReportUnknownPictures() {
  SetStandInRule(AssetKind::Sprite, [](const AssetWanted& wanted) {
    constexpr std::string_view kLetters[] = {"common_sprites_async_", "tile_"};
    const auto begins = [&](std::string_view with) { return wanted.name.starts_with(with); };
    EXPECT_TRUE(TellsPicture(wanted.name) || std::ranges::any_of(kLetters, begins)) << "no picture: " << wanted.name;
    return std::make_shared<Sprite>(*StandInSprite(wanted.name));
  });
}

MachineFixture::MachineFixture(std::string number) : machine(std::move(number)) {
  ReportUnknownPictures();
  engine.At(FrameStep::Picture, [shows = std::make_shared<OverlayChecks>()] { shows->Watch(); });
  linkHost.makeSocket = [this, make = linkHost.makeSocket] { return link = make(); };
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  Enter();
}

void MachineFixture::Enter() {
  GoIn();
  FinishTurn(false);
}

void MachineFixture::GoIn() {
  game.Until("GameEntry_" + machine);
  game.Gone("UILoadingTable");
  game.Wait(1);  // waits until the banners have opened and the machines' tiles no longer move
  for (const char* const news : {"UITreasureFirstGet/BtnClose", "UIThreeDExtraBetPop/cha"})
    if (game.Sees(news)) game.Tap(news), game.Wait(1);
  game.Tap("GameEntry_" + machine + "/BtnEntry");
  game.Until([] { return !Model<ISlotGameModel>()->BetList().empty(); });
  game.Gone("UILoadingTable");
}

void MachineFixture::Leave(TestLine line) {
  const CalledFrom caller(line);
  System<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("GameEntry_" + machine);
}

bool MachineFixture::IsIdle() const {
  const auto slot = Model<ISlotGameModel>();
  const std::string welcome = "UIEnterDialog_10" + machine.substr(1);
  return System<ISlotGameSystem>()->CanStartSpin() && !QueuedPopUp::IsAwaited(PopUpPriority::AfterSpin) &&
         !slot->HasFreeGame && !slot->HasBonusGame &&
         System<ISlotGameSystem>()->BettingDisplayStatus == BettingDisplayStatus::Empty && !game.Sees("UIBigWin") &&
         !game.Sees(welcome) && game.Sees("ButtonSpin");
}

void MachineFixture::PressOn() {
  for (const char* const button :
       {"ButtonCollect", "ButtonStartRing", "UIWheel_10001/ButtonSpin", "UIFgWheel_10013/ButtonSpin",
        "UIWishGemGet/btn_pass", "UISocialTip/btnClose", "UILobbyShop/btn_close", "UIGrowthFundPassCollect/CloseBtn",
        "UIGrowthFundMain/CloseBtn", "UIWishGem/btn_close", "UIMissionFramework/CloseBtn", "UIEmail/closeBtn"})
    if (Any(20) == 0 && game.Sees(button)) game.TapAt(Input::WorldToScreen(game.Find(button).WorldRect().Center()));
  // After many turns, other features may also give rewards, which have to be collected.
  PressThere("UIAward/BtnCollect");
}

void MachineFixture::PressThere(const char* button) {
  constexpr int kFramesBetweenPresses = 20;
  if (game.frames % kFramesBetweenPresses == 0 && game.Sees(button))
    game.TapAt(Input::WorldToScreen(game.Find(button).WorldRect().Center()));
}

void MachineFixture::AdvanceUntil(std::string_view name, double seconds, TestLine line) {
  AdvanceUntil([&] { return game.Sees(name); }, seconds, line);
}

void MachineFixture::AdvanceUntil(const std::function<bool()>& holds, double seconds, TestLine line) {
  // Checks `holds` before each press. Otherwise, a press could close what the test waits for.
  UntilSinceAnswer([&] { return holds() || (PressOn(), false); }, seconds, line);
}

// Waits until `holds` returns true. Fails after `seconds` without a new server reply.
void MachineFixture::UntilSinceAnswer(const std::function<bool()>& holds, double seconds, const TestLine& line) {
  for (bool isOver = false; !isOver;) {
    const std::int64_t answer = LastAnswer();
    game.Until([&] { return (isOver = holds()) || LastAnswer() != answer; }, seconds, line);
  }
}

std::string MachineFixture::CoinsOnScreen(std::int64_t coins) { return Coins::TransGoldValue(coins, 12); }

void MachineFixture::PlayTurn(const std::string& results, TestLine line) {
  const CalledFrom caller(line);
  constexpr double kMaxWait = 60;
  AdvanceUntil([&] { return CanBePressed(game.Find("ButtonSpin")); }, kMaxWait);  // a panel may still cover the button
  Wish(results);
  game.Tap("ButtonSpin");
  FinishTurn(false);
}

void MachineFixture::FinishTurn(bool isRestless, TestLine line) {
  const CalledFrom caller(line);
  constexpr double kMaxWait = 600;
  const auto tap = [&] {
    if (isRestless && Any(20) == 0) game.TapAt(Any(2) == 0 ? Vec2{360, 780} : Vec2{580, 160});
    PressOn();
    Watch();
    return IsIdle();
  };
  try {
    UntilSinceAnswer(tap, kMaxWait, line);
  } catch (const DriveFailure&) {
    const auto slot = Model<ISlotGameModel>();
    FAIL() << "the turn does not end; the board " << (SlotGame::instance->Spinable() ? "can" : "cannot")
           << " spin, waits for "
           << (slot->ReqSpining.Value()                           ? "an answer"
               : QueuedPopUp::IsAwaited(PopUpPriority::AfterSpin) ? "pop-ups"
                                                                  : "-")
           << ", shows " << int(System<ISlotGameSystem>()->BettingDisplayStatus) << "\n"
           << Covering();
  }
}

std::string MachineFixture::Covering() const {
  std::string path;
  const Vec2 at = game.Sees("ButtonCollect") ? Input::WorldToScreen(game.Find("ButtonCollect").WorldRect().Center())
                                             : ScreenSize() / 2;
  for (const Node* node = Input::At(at); node; node = node->Parent()) path = "/" + node->name + path;
  return path + " would be pressed\n";
}

void MachineFixture::Play(int spins, const std::vector<std::string>& results, TestLine line) {
  const CalledFrom caller(line);
  spins = EnvNumber("SPINS", spins);
  std::size_t nodes = 0, timers = 0, tweens = 0;
  for (int i = 0; i < spins; ++i) {
    const std::string& result = results[std::size_t(Any(int(results.size())))];
    SCOPED_TRACE("spin " + std::to_string(i) + ": " + result);
    Wish(result + "\n");
    game.Tap("ButtonSpin");
    ASSERT_NO_FATAL_FAILURE(FinishTurn(Any(2) == 0));
    ASSERT_EQ(Coins(), ServerValue());
    ASSERT_NO_THROW(game.Expect("GoldValue", CoinsOnScreen(ServerValue()))) << game.Text("GoldValue");
    if (i == spins / 3) nodes = engine.NodeCount(), timers = TimerCount(), tweens = Tweens::Count();
  }
  game.Wait(3);
  // 200 more nodes are allowed, because object pools may still grow; a panel that wasn't destroyed would have more.
  EXPECT_LE(engine.NodeCount(), nodes + 200);
  EXPECT_LE(TimerCount(), timers + 5);
  EXPECT_LE(Tweens::Count(), tweens + 5);
}
