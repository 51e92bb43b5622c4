// The free games. The colour of the scatters decides what the free games bring:
// - green: plus signs land, and add spins
// - red: more rows
// - blue: more quick hits, symbols that pay by how many land

#include "api/free_games.h"
#include "engine/resources.h"
#include "protocol/Theme1057.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/bars/bottom_bar.h"
#include "slot/board/sticky_cells.h"
#include "slot/events/bars.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10057/quick_pay.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10057 {

namespace {

class FreeSpins_10057 : public RobotSpins<FreeSpins> {
 public:
  FreeSpins_10057() {
    presentation = {.dialog = "UIFGDialog_10057",
                    .begin = {"fg_trigger"},
                    .end = {"fg_end_yu", "fg_end"},
                    .musicDelay = kPauseAfterDialog,
                    .startDelay = kPauseAfterDialog,
                    .opensOnce = true,
                    .paysAtPress = true};
    lines = {.won = 1.5F, .none = 0.6F, .large = 0};
  }

 private:
  static constexpr float kPauseAfterDialog = 0.833F;
  Elements<Image> grounds{*this, "FreePlace{}", 2, 1};
  Elements<Node> tips{*this, "FreeTip{}", kColours}, signs{*this, "FreeSign{}", kColours};
  std::map<int, StickyCells> thrown_;  // symbols that are thrown onto the turning reels, by board number
  RoutineId throwing_;
  bool isCounting_ = false;  // true while extra free spins are added one by one
  // True once the player has pressed STOP: extra free spins are then added all at once.
  bool isHurried_ = false;

  msg::Sub<Slot2::TDider777FreeGame> Message() const {
    return OwnMessage<Slot2::TDider777FreeGame>(SlotModel().FreeGame);
  }
  int BoardNumber() override { return Has(Message()->fgType, Red) ? TallBoard : FreeBoard; }

  // --- Start ---

  Task<> Enter(StepContext now) override {
    const auto own = Message();
    ShowPlace(own->fgType);
    co_await FreeSpins::Enter(now);
    if (own->isSFG == 1) Theme().prizes->Show(own->avgBet);
  }
  std::string Music() const override { return Message()->isSFG == 1 ? "bgm_super" : "bgm_fg"; }
  void ShowPlace(int type) {
    constexpr const char* kPlaces[] = {"free", "green", "blue", "red", "teal", "yellow", "violet", "white"};
    const std::string place = kPlaces[std::clamp(type, 0, 7)];
    grounds[0]->sprite = Resources::Load<Sprite>("theme10057/stage_" + place);
    grounds[1]->sprite = Resources::Load<Sprite>("theme10057/stage_" + place + "_5x6");
    for (int colour = 0; colour < kColours; ++colour) {
      tips[colour]->SetActive(Has(type, colour));
      signs[colour]->SetActive(Has(type, colour));
    }
  }

  Task<> Open(StepContext now) override {
    constexpr const char* kVoices[] = {"", "lvse", "lanse", "hongse", "lvlan", "honglv", "lanhong", "honglvlan"};
    if (!now.isReEnter) co_await DrawCurtain();
    Play(kVoices[std::clamp<int>(Message()->fgType, 0, 7)]);
    co_await RobotSpins::Open(now);
  }
  Task<> DrawCurtain() {
    Transition curtain{.effect = "UIFGTrans_10057", .sound = "", .coverTime = 0.8F, .exitTime = 0.8F};
    curtain.fill = [type = std::clamp<int>(Message()->fgType, 1, 7)](const Node& drawn) {
      constexpr Color kWalls[] = {{0.12F, 0.54F, 0.29F}, {0.12F, 0.35F, 0.75F}, {0.69F, 0.16F, 0.23F},
                                  {0.12F, 0.56F, 0.6F},  {0.69F, 0.54F, 0.12F}, {0.48F, 0.23F, 0.75F},
                                  {0.54F, 0.58F, 0.66F}};
      if (Node* const wall = drawn.FindDeep("Tint")) wall->Get<Image>()->color = kWalls[type - 1];
    };
    co_await Cover(std::move(curtain));
    ChangeBoard(true);
    Theme().MoveBars(false);
    co_await AfterTransition();
  }
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = RobotSpins::DialogOf(kind);
    dialog.fill = [this, kind](Node& panel) {
      constexpr float kShowTime = 0.5F;
      TellColours(panel);
      ::After(panel, kShowTime, [this, kind] { ChangeBoard(kind == FeatureDialog::Start); });
    };
    return dialog;
  }
  // Shows the free games' board or the base game's, while a dialog covers the screen.
  void ChangeBoard(bool begins) {
    if (!begins) return View().ShowBaseGame();
    const auto reels = FirstReels();
    View().ShowBoard(BoardNumber());
    ShowReels(View().Board(), reels);
  }
  msg::Sub<Slot2::TWheelInfo> FirstReels() override {
    const bool isThere = View().Shown() == BoardNumber();
    return isThere ? msg::Sub<Slot2::TWheelInfo>() : RobotSpins::FirstReels();
  }
  void TellColours(const Node& dialog) const {
    const auto own = Message();
    for (int colour = 0; colour < kColours; ++colour)
      dialog.FindDeep("Brings" + std::to_string(colour))->SetActive(Has(own->fgType, colour));
    int first = 0;
    while (first < kColours - 1 && !Has(own->fgType, first)) ++first;
    dialog.FindDeep("Prize")->Get<Image>()->sprite =
        Resources::Load<Sprite>("theme10057/symbol_" + std::to_string(kFirstScatter + first));
    if (own->isSFG == 1) dialog.FindDeep("StartTitle")->Get<Text>()->SetText("SUPER GAMES");
  }
  Task<> Close(StepContext now) override {
    co_await RobotSpins::Close(now);
    co_await WaitTimeAsync(kPauseAfterDialog);
  }
  Task<> More(int) override { co_return; }  // no dialog: each plus adds a spin

  // --- A spin ---

  void SpinStart() override {
    RobotSpins::SpinStart();
    isHurried_ = false;
    Play("fg_spin");
  }

  // If additional symbols fly onto the turning reels, the reels stop later.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    constexpr float kThrowTime = 3;
    const auto own = Message();
    AnticipationPlan plan{.delay = std::vector<float>(reels.size(), own->addQuickSc.empty() ? 0 : kThrowTime),
                          .light = std::vector(reels.size(), -1)};
    Grid landing = reels;
    // Leaves out the symbols that were thrown onto the reels, because they have already played their sound.
    for (const auto& thrown : own->addQuickSc)
      landing.at(std::size_t(*thrown->pos->x)).at(std::size_t(*thrown->pos->y)) = 0;
    MarkQuickHits(landing, plan);
    return plan;
  }

  void ReelLands(int reel, bool isQuickStop) override {
    RobotSpins::ReelLands(reel, isQuickStop);
    SlotGame& board = View().Board();
    for (int row = 0; row < board.RowCount; ++row) {
      const int symbol = board.gameResult.GetSymbolValue(reel, row);
      if (!BringsSpin(symbol)) continue;
      if (symbol == kPlus) PunchScale(*board.GetCell(reel, row), {0.2F, 0.2F, 0}, 0.35F, 2);
      SlotSound::Instance().PlaySoundWithInterval("th10057_s05_stop", kSoundInterval);
    }
  }

  void LandAll(StepContext now) override {
    const auto game = SlotModel().FreeGame;
    if (now.isReEnter || !game || !game->wheel) return FreeSpins::LandAll(now);
    const auto own = Message();
    const auto isThere = [&game](const auto& plus) {
      return SymbolOf(*game, {plus->pos->x, plus->pos->y}) >= kQuickPlus;
    };
    auto pluses = own->addTimeSc;
    std::erase_if(pluses, isThere);
    Land(WithSymbols(game, pluses), now);
    throwing_ = StartRoutine(Throw(own->addQuickSc));
  }

  static int SymbolOf(const Slot2::TFreeGame& game, Cell at) {
    return game.wheel->reels.at(std::size_t(at.x))->symbols.at(std::size_t(at.y));
  }
  // Returns the cells with a plus sign, which adds a free spin.
  std::vector<Cell> Pluses(const Slot2::TFreeGame& game) const {
    const auto own = Message();
    std::vector<Cell> cells;
    for (const auto& plus : own->addTimeSc) cells.push_back({plus->pos->x, plus->pos->y});
    for (int x = 0; x < int(game.wheel->reels.size()); ++x)
      for (int y = 0; y < int(game.wheel->reels[std::size_t(x)]->symbols.size()); ++y)
        if (SymbolOf(game, {x, y}) >= kQuickPlus && std::ranges::count(cells, Cell{x, y}) == 0) cells.push_back({x, y});
    return cells;
  }

  StickyCells& Thrown() {
    return thrown_.try_emplace(View().Shown(), View().Board(), UILineAnimType::SymbolAfter3).first->second;
  }
  // `falls`: true if the player sees the symbol fall into its cell
  void ThrowOne(const Slot2::TPosValInfo& hit, bool falls) {
    constexpr float kFallTime = 0.25F, kFadeTime = 0.1F, kMargin = 4;
    if (falls) SlotSound::Instance().PlaySoundWithInterval("th10057_s07_appear", kSoundInterval);
    Node* const thrown = Thrown().Put({hit.pos->x, hit.pos->y}, hit.value);
    if (!thrown) return;
    if (Node* const plate = thrown->FindDeep(kPlate))  // only quick hits have a plate
      plate->SetSize(Vec2{1, 1} * (float(View().Board().SymbolSize) - kMargin));
    if (!falls) return;
    const Vec3 size = thrown->scale;
    thrown->scale = size * 3;
    FadeIn(*thrown, kFadeTime);
    ScaleTo(*thrown, size, kFallTime)->SetEase(Ease::InQuad);
  }
  Task<> Throw(std::vector<msg::Sub<Slot2::TPosValInfo>> hits) {
    constexpr float kInterval = 0.3F, kStayTime = 1.5F;
    for (const auto& hit : hits) {
      ThrowOne(*hit, true);
      Delayed(kStayTime, [] {
        SlotSound::Instance().PlaySoundWithInterval("th10057_s07_change", kInterval);
      })->SetTarget(*this);
      co_await WaitTimeAsync(kInterval);
    }
  }

  void StopThrowing() {
    StopRoutine(throwing_);
    Tweens::Kill(this);
  }
  // STOP ends these animations:
  // - symbols that are thrown onto the turning reels
  // - plus signs that add their spins one by one
  void OnStopPressed() override {
    if (isCounting_) SkipStep();
    if (Thrown().All().empty()) return;
    isHurried_ = true;
    StopThrowing();
    const auto own = Message();
    Thrown().Set({});
    for (const auto& hit : own->addQuickSc) ThrowOne(*hit, false);
    SlotSound::Instance().PlaySoundWithInterval("th10057_s07_change", 1);
  }

  Task<> BeforeWin(StepContext now) override {
    StopThrowing();
    Thrown().Set({});  // the reels now show the same symbols themselves
    const auto game = SlotModel().FreeGame;
    if (now.isReEnter || !game) co_return;
    co_await CountPluses(*game);
    co_await PayQuickHits(Theme(), game->jpWin);
  }

  // A small win counts up for as long as its paylines are shown.
  Task<> ShowWin(StepContext now) override {
    rolls = View().Board().GetWinLineCount() > 0 ? lines.won : lines.none;
    co_await RobotSpins::ShowWin(now);
  }

  // Each plus sign flies to the counter, and adds a free spin.
  Task<> CountPluses(const Slot2::TFreeGame& game) {
    constexpr float kFlightTime = 1, kLeapTime = 0.6F;
    const auto bar = UIKit::GetPanel<UIBottomNormalNode>();
    const Ref<Node> counter = bar ? bar->node->FindDeep("TextFreeGame") : nullptr;
    const Ref<IFreeGameModel> spins = GetModel<IFreeGameModel>();  // the numbers that the bottom bar shows
    isCounting_ = true;
    if (isHurried_) SkipStep();
    for (const Cell at : Pluses(game)) {
      const int below = SymbolOf(game, at);
      if (!IsStepSkipped()) Play("S05_change");
      if (const Node* const cell = View().Board().GetCell(at.x, at.y); cell && counter) {
        // If the plus sign is printed on another symbol, only the plus sign flies.
        const Node* const plus = cell->FindDeep("Plus");
        FlyCopy(plus ? *plus : *cell, cell->Position(), *counter, {}, kFlightTime);
      }
      TurnInto(View().Board(), at, below >= kQuickPlus ? below - kQuickPlus + kQuick : below);
      co_await SkippableWait(kFlightTime);
      GetSystem<IFreeGameSystem>()->UpdateFreeTimes(spins->RemainTimes + 1, spins->TotalTimes + 1, 1);
      SendCommand<UpdateBottomFreeGameTimeCommand>();
      if (counter) PunchScale(*counter, {0.4F, 0.4F, 0}, kLeapTime, 1);
    }
    isCounting_ = false;
    ResetSkip();
  }
};

}  // namespace

MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10057>(); }

}  // namespace Theme10057
