// The base game and the free games.

#include "engine/resources.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "protocol/Theme1034.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/board/held_cells.h"
#include "slot/machine/celebration.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10034/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10034 {

namespace {

int ScattersOf(int symbol) { return symbol == kScatter ? 1 : symbol == kDouble ? 2 : 0; }
bool IsBox(int symbol) { return symbol == kBox; }

class BaseSpins_10034 : public BaseSpins {
  int landing_ = 0;
  std::vector<int> lit_;                      // reels with an anticipation; -1: none
  std::vector<Ref<Node>> doubles_, singles_;  // double scatters, and the pairs that replace them

  ReelMarks Marks(const Grid& reels) override;
  void ReelLands(int reel, bool isHurried) override {
    landing_ = reel;
    EndLateSound();
    BaseSpins::ReelLands(reel, isHurried);
  }
  std::string LandingSound(int promise) override {
    return (promise == 0 ? "th10034_coin" : "th10034_scatter") + std::to_string(landing_ + 1);
  }
  std::string LateSound(int) override { return "th10034_round_s"; }
  // No landing sound if the next reel has an anticipation: its sound begins now.
  std::string ReelSound(int reel) override {
    const auto next = std::size_t(reel) + 1;
    const bool isNextLate = !View().WasHurried() && next < lit_.size() && lit_[next] >= 0;
    return Announces() || isNextLate ? kSilent : "";
  }
  void SpinStart() override;
  Task<> BeforeWin(Moment now) override;
  void Divide();
  float BeforeNiceWin() const override { return Pause("MG_win_linetobigwin"); }
  float LinesFor(Moment) const override { return SmallWinLinesTime(View(), 2); }
  Task<> ShowFeature(Moment now) override;
};

// Anticipation on the third and fourth reel, if the first four have two scatters and one of these has landed. After
// five boxes, on all further reels.
ReelMarks BaseSpins_10034::Marks(const Grid& reels) {
  constexpr int kCounting = 4;
  const float seconds = Pause("MG_ting_scatter");
  const Promise promises[] = {{.counts = [](int symbol) { return ScattersOf(symbol) > 0; }, .reels = 0, .stirs = 0.5F},
                              {.counts = IsBox, .from = 5, .seconds = seconds, .stirs = 0.567F}};
  ReelMarks marks = Anticipate(reels, promises);
  int scatters = 0, first = kCounting;
  for (int reel = 0; reel < std::min(kCounting, int(reels.size())); ++reel)
    for (const int symbol : reels[std::size_t(reel)]) {
      if (ScattersOf(symbol) > 0) first = std::min(first, reel);
      scatters += ScattersOf(symbol);
    }
  float late = 0;
  for (std::size_t reel = 2; scatters >= 2 && reel < reels.size(); ++reel) {
    if (reel < kCounting && first < int(reel)) {
      marks.light[reel] = 0;
      late += seconds;
    }
    marks.delay[reel] += late;
  }
  lit_ = marks.light;
  return marks;
}

Task<> BaseSpins_10034::BeforeWin(Moment now) {
  constexpr float kLies = 1, kDivides = 0.667F, kSeen = 0.3F;
  if (now.isReEnter) co_return;
  SlotGame& board = View().Board();
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    Node* const cell = at.SymbolId == kDouble ? board.GetCell(at.x, at.y) : nullptr;
    if (cell) doubles_.emplace_back(cell);
  });
  if (!doubles_.empty()) {
    co_await WaitTimeAsync(kLies);
    Divide();
  }
  if (Slot().HasFreeGame)
    ::After(*this, doubles_.empty() ? 0 : kDivides,
            [this] { ShowMoving(View().Board(), [](const ResultSymbol& at) { return at.SymbolId == kScatter; }); });
  co_await WaitTimeAsync(kSeen);
}

void BaseSpins_10034::Divide() {
  constexpr float kMoves = 0.25F;
  Play("coin_division");
  SlotGame& board = View().Board();
  const float size = float(board.SymbolSize), aside = size * 0.23F;
  for (const Ref<Node>& cell : doubles_) {
    if (!cell) continue;
    for (const float way : {-aside, aside}) {
      Image* const single = AddImage(board.LineAnim()->Layer(UILineAnimType::KuangAfter).parent.Get(), "Single",
                                     {size * 0.68F, size * 0.68F}, Resources::Load<Sprite>("theme10034/symbol_2001"));
      single->rayTarget = false;
      single->node->SetPosition(cell->Position());
      MoveTo(*single->node, cell->Position() + Vec3(way, 0, 0), kMoves)->SetEase(Ease::OutBack);
      singles_.emplace_back(single->node);
    }
    cell->SetActive(false);
  }
}

void BaseSpins_10034::SpinStart() {
  BaseSpins::SpinStart();
  for (const Ref<Node>& single : std::exchange(singles_, {}))
    if (single) single->DestroyLater();
  for (const Ref<Node>& cell : std::exchange(doubles_, {}))
    if (cell) cell->SetActive(true);
}

Task<> BaseSpins_10034::ShowFeature(Moment now) {
  if (now.isReEnter) co_return;
  constexpr float kRests = 0.2F;
  const float seconds = Pause("FG_start_show");
  SlotGame& board = View().Board();
  if (Slot().HasFreeGame) {
    co_await WaitTimeAsync(kRests);
    for (const Ref<Node>& single : singles_) PunchScale(*single, {0.2F, 0.2F, 0}, seconds, 3);
  } else {
    ShowMoving(board, [](const ResultSymbol& at) { return at.SymbolType == SymbolType::Bonus; });
  }
  co_await LightBringers(board, seconds);
}

class FreeSpins_10034 : public FreeSpins {
 public:
  FreeSpins_10034() {
    usual = {.dialog = "UICollectDialog_10034", .music = "freegame", .end = {"freegame_end"}, .paysAtPress = true};
    lines = {.won = 0, .none = 0};  // the paylines are shown before the win
  }
  bool MayHurry() const override { return false; }

 private:
  Elements<Node> doors{*this, "Door{}", 4, 1};
  std::optional<HeldCells> wild_;

  std::vector<int> WildReels() const { return Own<Slot2::TVudoRoziFreeGame>(Slot().FreeGame)->wildReelIndex; }

  void SpinStart() override {
    FreeSpins::SpinStart();
    if (wild_) wild_->Set({});
  }
  // No anticipation, and a landing sound only for boxes on the first reel.
  ReelMarks Marks(const Grid& reels) override {
    ReelMarks marks{std::vector<float>(reels.size()), std::vector(reels.size(), -1), std::vector(reels.size(), -1)};
    if (!reels.empty() && std::ranges::any_of(reels.front(), IsBox)) marks.sound.front() = 0;
    return marks;
  }
  std::string LandingSound(int) override { return "th10034_scatter1"; }
  Task<> Open(Moment now) override {
    if (now.isReEnter) co_await WaitTimeAsync(Pause("FG_start_show"));
    SlotSound::Instance().StopAllLoopMusic();
    co_await CoverReels();
  }
  Task<> More(int) override { co_return; }  // no dialog: only the bottom bar counts added spins
  Task<> ShowWin(Moment now) override {
    if (!now.isReEnter) co_await WaitTimeAsync(SmallWinLinesTime(View(), 2));
    co_await FreeSpins::ShowWin(now);
  }
  // Celebrates the win of a respin as soon as the free games go on.
  Task<> Enter(Moment now) override {
    const bool isBack = now.from == E_FEATURE_GAME::FeatureBonusGame && now.turn == TURN_SPIN_STATUS::Do;
    co_await FreeSpins::Enter(isBack ? Moment{.turn = now.turn} : now);
    if (isBack) co_await CelebrateRespin();
  }
  Task<> Close(Moment now) override {
    // The last free spin has won the respin.
    if (now.from == E_FEATURE_GAME::FeatureBonusGame) co_await CelebrateRespin();
    co_await FreeSpins::Close(now);
  }
  Task<> CelebrateRespin() { return Celebrate(View(), SpinWin::Of(E_FEATURE_GAME::FeatureBonusGame)); }
  Task<> Result(Moment now) override;
  void Break(Node& door) const;
  void ShowWild();
  Task<> BeforeWin(Moment) override {
    ShowWild();
    co_return;
  }
  Task<> ShowFeature(Moment now) override {
    if (!now.isReEnter) co_await ShowBringers(View().Board(), {SymbolType::Bonus}, Pause("FG_start_show"));
  }
};

// Doors close in front of the reels. The ram breaks those of the wild reels, then the others, and all reels stop.
Task<> FreeSpins_10034::Result(Moment now) {
  constexpr float kBefore = 0.5F, kInterval = 0.1F, kStand = 0.6F, kBreaks = 1, kOpen = 0.5F;
  const std::vector<int> wildReels = WildReels();
  if (now.isReEnter || wildReels.empty()) co_return co_await FreeSpins::Result(now);
  co_await WaitTimeAsync(kBefore);
  Play("wood_door");
  for (const Element<Node>& door : doors) {
    door->SetActive(true);
    door->GetOrAdd<CanvasGroup>()->alpha = 1;
    door->rotation = {};
    door->scale = {1, 0.05F, 1};
    ScaleTo(*door, 1, 0.25F);
    co_await WaitTimeAsync(kInterval);
  }
  co_await WaitTimeAsync(kStand);
  const auto open = [&](bool wild) {
    bool isAny = false;
    for (int i = 0; i < doors.Count(); ++i) {
      if ((std::ranges::count(wildReels, i + 1) != 0) != wild) continue;
      Break(*doors[i]);
      isAny = true;
    }
    if (isAny) SlotSound::Instance().PlaySoundWithInterval("th10034_wood_broken", 0.1F);
  };
  open(true);
  ShowWild();
  co_await WaitTimeAsync(kBreaks);
  open(false);
  co_await WaitTimeAsync(kOpen);
  co_await FreeSpins::Result(now);
  View().Board().QuickStop();
}

// The door flies off its hinges.
void FreeSpins_10034::Break(Node& door) const {
  constexpr float kFlies = 0.5F, kSmash = 320;
  Smash(View().Board(), door.Position(), kSmash);
  ScaleTo(door, 1.25F, kFlies);
  RotateTo(door, {0, 0, 14}, kFlies);
  FadeTo(door, 0, kFlies)->OnComplete([&door] { door.SetActive(false); });
}

void FreeSpins_10034::ShowWild() {
  if (!wild_) wild_.emplace(View().Board(), UILineAnimType::SymbolAfter3);
  for (const int reel : WildReels())
    if (reel > 0 && reel < kReels) wild_->Put({reel, 0}, kWild, {1, kRows});
}

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10034>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10034>(); }

}  // namespace Theme10034
