// The bonus: each bonus symbol on the reels opens a small slot machine with three reels.

#include "engine/frame.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10030/small_slots.h"
#include "slot/config/config_rows.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10030/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10030 {

namespace {

constexpr int kColumns = 5, kFirstReels = 1021;

class SmallSlots : public MachineState {
 public:
  Ref<SlotGame> board;

 private:
  struct Small {
    Cell at;
    std::vector<int> symbols;
    std::int64_t coins = 0;
    msg::Sub<Slot2::TJpWin> jackpot;
  };
  Element<CanvasGroup> smallSlot{*this, "SmallSlot"};
  Elements<Node> counts{*this, "SmallCount{}", kColumns};
  Elements<Text> textCounts{*this, "TextSmallCount{}", kColumns};
  SavedProgress<> played_{"BonusByTheme"};  // number of small slot machines that have stopped

  UITheme_10030& Theme() const { return static_cast<UITheme_10030&>(View()); }
  Task<> Result(StepContext) override { co_return; }

  Task<> Enter(StepContext now) override {
    const std::vector<Small> all = Read();
    const int before = std::min(played_.Get(), int(all.size()));
    constexpr float kStartDelay = 1, kCountsDelay = 0.5F;  // seconds from the press on START
    SlotSound::Instance().StopAllLoopMusic();
    co_await SlotGame::AfterEntryPopUps();  // after re-entry, waits until the loading screen has closed
    if (before == 0) {
      Play("bonusgame_star");
      co_await ShowDialog({.panel = "UIBonusStartDialog_10030",
                           .buttonSound = "th10030_feature_transition",
                           .inputDelay = 0.833F,
                           .exitTime = kStartDelay,
                           .continueDelay = 0});
    }
    // Amid free games, the bottom bar goes on showing their number.
    if (View().Shown() == BaseBoard) View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    // Stops the animation of the bonus symbols.
    View().Board().LineAnim()->ClearType(UILineAnimType::SymbolAfter2, true);
    SlotSound::Instance().DealMusic_EnterBonusGame("th10030_bonusgame_bg");
    for (int i = 0; i < before; ++i) TurnTotal::AddPart(WinOf(all[std::size_t(i)]), true, 0);
    if (before == 0) co_await WaitTimeAsync(kCountsDelay);
    ShowCounts(all, before, before);
    if (before == 0) co_await WaitTimeAsync(kStartDelay - kCountsDelay);
    Theme().ShowSmallPays(SlotModel().BonusGame ? *SlotModel().BonusGame->bet : 0);
    for (int i = before; i < int(all.size()); ++i) co_await PlayOne(all, i);
    TurnTotal::AddRemaining();
    smallSlot->node->SetActive(false);
    ShowCounts({}, 0, 0);
    SlotSound::Instance().StopAllLoopMusic();
    Play("bonusgame_end");
    co_await ShowDialog({.panel = "UIBonusEndDialog_10030",
                         .kind = FeatureDialog::Collect,
                         .win = SlotModel().FeatureBaseWin(FeatureBonusGame),
                         .inputDelay = 1.25F,
                         .exitTime = 0.667F,
                         .continueDelay = 0});
    co_await Collected(FeatureBonusGame);
    Theme().ShowSmallPays(0);
    Theme().ShowMoving(IsTrigger);
    View().ContinueTurn(now.isReEnter);
  }

  static std::int64_t WinOf(const Small& small) { return small.jackpot ? *small.jackpot->jpWin : small.coins; }

  std::vector<Small> Read() const {
    const msg::Sub<Slot2::TBonusGame> game = SlotModel().BonusGame;
    const auto own = OwnMessage<Slot2::DodedBonusGame>(game);
    JackpotWins jackpots(game->jpWin);
    std::vector<Small> all;
    for (const auto& outer : own->singleSlots) {
      if (outer->innerLists.empty() || outer->innerLists.front()->someList.size() < 3) continue;
      const Slot2::InnerList& inner = *outer->innerLists.front();
      Small small{.at = {inner.someInt % kColumns, inner.someInt / kColumns},
                  .symbols = inner.someList,
                  .coins = inner.someLong};
      if (const SmallWin win = SmallWinOf(small.symbols); IsJackpot(win)) small.jackpot = jackpots.Next(JackpotOf(win));
      all.push_back(std::move(small));
    }
    return all;
  }

  // Shows how many small slot machines of each column have turned.
  void ShowCounts(const std::vector<Small>& all, int begun, int stopped) {
    for (int column = 0; column < kColumns; ++column) {
      const auto countOf = [&](int slots) {
        return std::ranges::count_if(all | std::views::take(slots),
                                     [column](const Small& small) { return small.at.x == column; });
      };
      const auto count = countOf(int(all.size())), turned = countOf(begun);
      const bool isDone = countOf(stopped) == count;
      counts[column]->SetActive(count > 0);
      counts[column]->Get<Image>()->sprite = Resources::Load<Sprite>(isDone       ? "meter_green"
                                                                     : turned > 0 ? "meter_gold"
                                                                                  : "meter_purple");
      textCounts[column]->SetText(isDone       ? "DONE"
                                  : turned > 0 ? std::to_string(turned) + " OF " + std::to_string(count)
                                  : count == 1 ? "1 SLOT"
                                               : std::to_string(count) + " SLOTS");
    }
  }

  Task<> PlayOne(const std::vector<Small>& all, int number) {
    constexpr float kPause = 1;
    const Small& small = all[std::size_t(number)];
    ShowCounts(all, number + 1, number);
    co_await Open(small.at);
    co_await SpinSideBoard(*board, ResultOf(small));
    ShowCounts(all, number + 1, number + 1);
    if (!small.jackpot) played_.Set(number + 1);
    if (SmallWinOf(small.symbols) != SmallWin::None)
      ShowMoving(*board, [](const ResultSymbol& at) { return at.y == 1; });
    if (!small.jackpot) TurnTotal::AddPart(WinOf(small));
    co_await Theme().MarkSmallWin(SmallWinOf(small.symbols));
    if (small.jackpot) {
      co_await ShowJackpot(small.jackpot, {.panel = "UIJpDialog_10030"});
      TurnTotal::AddPart(WinOf(small));
      played_.Set(number + 1);  // saved only now: a player who leaves earlier sees this small slot turn again
    }
    co_await SkippableWait(kPause);
    board->LineAnim()->ClearType(UILineAnimType::SymbolAfter2, true);
    co_await Close(small.at);
  }

  // Returns the place of a bonus symbol. The small slot machine opens there.
  Vec3 PlaceOf(Cell at) const { return View().Board().Reels.at(std::size_t(at.x))->GetCellPos(at.y); }
  Task<> Open(Cell at) {
    constexpr float kFlightTime = 0.5F, kSmallScale = 0.2F, kOpenScale = 0.88F, kAboveMiddle = 16;
    Node& root = *smallSlot->node;
    LoadReels(*board, kFirstReels + at.x, kFirstReels);
    root.SetActive(true);
    board->ControlShow(true);
    root.SetPosition(PlaceOf(at));
    root.scale = {kSmallScale, kSmallScale, 1};
    smallSlot->alpha = 0;
    Play("award_open");
    MoveTo(root, View().Board().node->Position() + Vec3(0, View().Board().node->Size().y / 2 + kAboveMiddle, 0),
           kFlightTime);
    ScaleTo(root, kOpenScale, kFlightTime);
    FadeTo(*smallSlot, 1, 0.2F);
    co_await WaitTimeAsync(kFlightTime);
    co_await SkippableWait(1 - kFlightTime);
  }
  Task<> Close(Cell at) {
    constexpr float kFlightTime = 0.5F;
    Node& root = *smallSlot->node;
    Play("award_close");
    MoveTo(root, PlaceOf(at), kFlightTime);
    ScaleTo(root, 0.2F, kFlightTime);
    FadeTo(*smallSlot, 0, kFlightTime);
    co_await WaitTimeAsync(kFlightTime);
    co_await NextFrame();  // the movement ends a frame later
    co_await SkippableWait(1 - kFlightTime);
  }

  // Returns the small slot machine's symbols. The server only sends the middle row; other rows are random.
  CommonSpinResult ResultOf(const Small& small) const {
    const auto strips = AbstractSlotLocalCfg::instance->GetFixReelList(kFirstReels + small.at.x);
    const auto anyRows = [&strips](int rows) {
      Slot2::TWheelInfo wheel;
      for (std::size_t reel = 0; reel < 3; ++reel) {
        const std::vector<int>& strip = strips.at(reel).symbolList;
        std::vector<int> symbols;
        for (int row = 0; row < rows; ++row) symbols.push_back(strip[std::size_t(Random::Int(0, int(strip.size())))]);
        wheel.reels.push_back(Slot2::TReelInfo{.symbols = std::move(symbols)});
      }
      return wheel;
    };
    Slot2::TWheelInfo wheel = anyRows(3);
    for (std::size_t reel = 0; reel < 3; ++reel) wheel.reels[reel]->symbols[1] = small.symbols[reel];
    return {
        .Wheel = std::move(wheel), .UpWheel = anyRows(board->AddTopCount), .DownWheel = anyRows(board->AddBelowCount)};
  }
};

}  // namespace

MachineState* AddSmallSlots(Node& on, SlotGame& board) {
  auto* const slots = on.Add<SmallSlots>();
  slots->board = &board;
  board.onReelStop = [](int) { SlotSound::Instance().PlayReelStop(""); };
  return slots;
}

}  // namespace Theme10030
