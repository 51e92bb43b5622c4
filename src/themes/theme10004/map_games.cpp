// The castles' free games: three boards spin together, each with its own wilds.

#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/events/board.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10004/paced_spins.h"
#include "themes/theme10004/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10004 {

namespace {

constexpr Cell kMiddle{2, 1};
constexpr int kLines = 25;  // paylines of each board

// The server sends the reels of all three boards in one list. Keeps only those of this board.
void Take(msg::Sub<Slot2::TWheelInfo>& wheel, int board) {
  if (!wheel) return;
  auto& reels = wheel->reels;
  const auto from = std::min(reels.size(), std::size_t(board * kReels));
  const auto to = std::min(reels.size(), from + std::size_t(kReels));
  reels.erase(reels.begin() + std::ptrdiff_t(to), reels.end());
  reels.erase(reels.begin(), reels.begin() + std::ptrdiff_t(from));
}

class MapGames : public PacedSpins {
 public:
  MapGames() {
    presentation = {
        .dialog = "UISuperFreeDialog_10004",
        .endDialog = "UISuperFreeEndDialog_10004",
        .boardTransition = Transition{.effect = "UIChangeAnim1_10004",
                                      .sound = "th10004_slot_transition",
                                      .coverTime = Pause("SFG_start_effect")},
        .music = "free_bgm",
        .begin = {"freegame_star", "What a great feature"},
        .end = {"freegame_result", "Amazing"},
        .fill = [](const Node& dialog) { dialog.FindDeep("StartTitle")->Get<Text>()->SetText(WildsAt(NextStep())); },
        .bell = Bell::Never,  // the map's free games are won without lamps
        .ownReels = true};
  }

 private:
  UITheme_10004& Theme() const { return static_cast<UITheme_10004&>(View()); }
  SlotGame& BoardOf(int board) const { return View().BoardAt(MapBoard + board); }
  StickyCells& Wilds(int board) const { return Theme().Wilds(board); }
  int BoardNumber() override { return MapBoard; }

  std::vector<Cell> WildsOf(int board) const {
    const auto game = OwnMessage<Slot2::TRirezidoFreeGame>(SlotModel().FreeGame);
    std::vector<Cell> cells;
    for (const auto& at : game->wildPos)
      if (at->x / kReels == board) cells.push_back({at->x % kReels, at->y});
    std::ranges::sort(cells);
    return cells;
  }
  msg::Sub<Slot2::TFreeGame> PartOf(int board) const {
    msg::Sub<Slot2::TFreeGame> part = msg::Clone(*SlotModel().FreeGame);
    Take(part->wheel, board);
    Take(part->upWheel, board);
    Take(part->downWheel, board);
    std::erase_if(part->winLines, [&](const auto& line) { return (line->lineId - 1) / kLines != board; });
    for (auto& line : part->winLines) line->lineId = line->lineId - board * kLines;
    return part;
  }

  // --- A spin ---

  void SpinStart() override {
    PacedSpins::SpinStart();
    for (int board = 0; board < kBoards; ++board) {
      if (kind_ == RandomWilds) Wilds(board).Set({});
      if (kind_ == MultiplyingWilds) Wilds(board).Put(kMiddle, kWild);
      if (board > 0) BoardOf(board).StartSpin();
    }
  }
  void LandAll(StepContext now) override {
    constexpr float kFrames = 12;
    std::size_t most = 0;
    for (int board = 0; kind_ == RandomWilds && board < kBoards; ++board) {
      most = std::max(most, WildsOf(board).size());
      if (!now.isReEnter) StartRoutine(LayWilds(board));
    }
    extraSeconds_ = kind_ == RandomWilds    ? Pause("SFG_AddWild") + Pause("SFG_OneWild") * float(most)
                    : kind_ == StayingWilds ? Pause("SFG_PlayFixWild")
                                            : 0;
    if (kind_ == RandomWilds && !now.isReEnter) StartRoutine(Dim());
    const Ref<ISlotGameSystem> rules = GetSystem<ISlotGameSystem>();
    for (int i = 1; i < kBoards; ++i) {
      SlotGame& board = BoardOf(i);
      const auto part = PartOf(i);
      board.gameResult.FinalValues = rules->HandleCommonSpinResultMsg(part->wheel, 0, 0);
      board.StopSpin(*part, now.isReEnter, board.GetStopSpinConfig([&](int reel) {
        return rules->GetCommonReelStopCfg(i * int(board.Reels.size()) + reel, board.SymbolSize, extraSeconds_,
                                           kFrames);
      }));
    }
    Land(PartOf(0), now);
  }
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const std::vector none(reels.size(), -1);
    // All reels turn until all wilds are placed.
    return {std::vector(reels.size(), extraSeconds_), none, none};
  }
  // Darkens all symbols but the new wilds. STOP is off until then.
  Task<> Dim() {
    GetSystem<ISlotGameSystem>()->SetCanFastStop(false);
    DimmedSymbol::areDark = true;
    co_await WaitTimeAsync(extraSeconds_ + Pause("SFG_DelayStop"));
    DimmedSymbol::areDark = false;
    GetSystem<ISlotGameSystem>()->SetCanFastStop(true);
    for (int board = 0; board < kBoards; ++board)
      for (const Ref<UISGReel>& reel : BoardOf(board).Reels) reel->SymbolColorReset({1, 1, 1, 1});
  }
  Task<> LayWilds(int board) {
    constexpr float kSoundInterval = 0.1F;  // wilds that appear on several boards at once share a sound
    const std::vector<Cell> cells = WildsOf(board);
    co_await WaitTimeAsync(Pause("SFG_AddWild"));
    for (const Cell at : cells) {
      SlotSound::Instance().PlaySoundWithInterval("th10004_effects_reward", kSoundInterval);
      if (Node* const wild = Wilds(board).Put(at, kWild)) PunchScale(*wild, {0.5F, 0.5F, 0}, 0.4F, 1);
      co_await WaitTimeAsync(Pause("SFG_OneWild"));
    }
  }

  // The upper boards wait with their paylines until all boards have landed, and their wilds are in place.
  void OnListenEvent() override {
    PacedSpins::OnListenEvent();
    Listen<SpinEndEvent>([this](const SpinEndEvent& event) {
      if (event.Slot == &BoardOf(1) || event.Slot == &BoardOf(2))
        event.Slot->SplashChangeState(SplashType::LineBefore, true);
    });
  }
  Task<> BeforeWin(StepContext now) override {
    for (int board = 1; board < kBoards; ++board)
      while (BoardOf(board).InSpin) co_await NextFrame();
    for (int board = 0; board < kBoards; ++board) {
      if (kind_ != MultiplyingWilds)
        for (const Cell at : WildsOf(board)) Wilds(board).Put(at, kWild);
      else if (Node* const wild =
                   Wilds(board).Put(kMiddle, BoardOf(board).gameResult.GetSymbolValue(kMiddle.x, kMiddle.y)))
        PunchScale(*wild, {0.5F, 0.5F, 0}, 0.4F, 1);
    }
    if (kind_ == MultiplyingWilds && !now.isReEnter) co_await WaitTimeAsync(Pause("SFG_RegularWild"));
    for (int board = 1; board < kBoards; ++board) BoardOf(board).SplashChangeState(SplashType::LineBefore, false);
  }

  // --- Start and end of the free games ---

  Task<> Enter(StepContext now) override {
    kind_ = WildsNext();
    for (int board = 0; board < kBoards; ++board) Wilds(board).Set({});
    co_await PacedSpins::Enter(now);
    if (kind_ != MultiplyingWilds || now.turn != TURN_SPIN_STATUS::Start) co_return;
    for (int board = 0; board < kBoards; ++board) Wilds(board).Put(kMiddle, kWild);
  }
  Task<> Open(StepContext now) override {
    co_await Theme().meter->LeadOn();
    co_await PacedSpins::Open(now);
    Theme().meter->CloseMap();
    for (int board = 1; board < kBoards; ++board) ShowReels(BoardOf(board), FirstReels());
  }
  Task<> Close(StepContext now) override {
    co_await PacedSpins::Close(now);
    for (int board = 0; board < kBoards; ++board) {
      Wilds(board).Set({});
      BoardOf(board).ForgetWins();
    }
  }

  WildKind kind_ = RandomWilds;
  float extraSeconds_ = 0;
};

}  // namespace

MachineState* AddMapGames(Node& on) { return on.Add<MapGames>(); }

}  // namespace Theme10004
