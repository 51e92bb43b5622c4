// Catches the fish on the reels, and pays their prizes.

#include "engine/tween.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10007/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using namespace Fishing;

namespace Theme10007 {

namespace {

constexpr UILineAnimType kLayer = UILineAnimType::SymbolAfter2;  // fish stay in this layer until the next spin

class Catch : public MachineState {
 public:
  std::vector<Ref<Node>> shades;  // darkens the reels behind the fish; one for each board

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;

 private:
  Element<Node> hook{*this, "ThrownHook"}, coin{*this, "CaughtCoin"}, freeHook{*this, "FreeHookEnd"},
      scene{*this, "FishingScene"};
  Element<Text> coinWords{*this, "CaughtCoinWords"};

  UITheme_10007& Theme() const { return static_cast<UITheme_10007&>(View()); }
  // True if the fish were caught in a free spin, not in the base game.
  bool IsFree() const {
    const auto& free = SlotModel().FreeGame;
    return SlotModel().HasFreeGame && free && *free->freeSpins != *free->totalFreeSpins;
  }
  Node* FishAt(Cell at) const { return View().Board().LineAnim()->GetAnim(at.x, at.y, kLayer); }
  std::vector<Fish> Lift();
  Task<> LightHook(bool isFree);
  Task<> Throw(Cell at);  // throws the hook; ends when the fish is caught
  Task<> Show(Prize prize);

  Ref<Node> from_;  // where the hook is thrown from
  SavedProgress<> paid_{"Caught"};
};

Task<> Catch::Enter(StepContext now) {
  constexpr float kPause = 0.5F;
  const bool isFree = IsFree();
  const auto game = SlotModel().BonusGame;
  if (now.isReEnter) {
    View().ShowBoard(isFree ? FreeBoard : BaseBoard);
    ShowReels(View().Board(), isFree ? SlotModel().FreeGame->wheel : SlotModel().MainGame->wheel);
    SlotSound& sound = SlotSound::Instance();  // continues the music of the spins, as the bonus has none
    isFree ? sound.DealMusic_PlayFreeSpinLoopMusic("th10007_freegame_bgm")
           : sound.DealMusic_PlayBaseGameLoopMusic("th10007_basegame_bgm");
  }
  FadeIn(*shades[std::size_t(View().Shown())]);
  const std::vector<Fish> caught = Lift();
  co_await SlotGame::AfterEntryPopUps();  // waits for the machine to load, and for its first pop-ups
  co_await LightHook(isFree);

  JackpotWins wins(game->jpWin);
  std::vector<Prize> prizes;
  for (const Fish& fish : caught) {
    if (IsCoinFish(fish.symbol)) prizes.push_back({.at = fish.at, .coins = WorthOf(fish.symbol, game->bet)});
    if (!IsJackpot(fish.symbol)) continue;
    if (const auto won = wins.Next(fish.symbol - kFirstJackpot)) prizes.push_back({.at = fish.at, .jackpot = won});
  }
  co_await PayPrizes(std::move(prizes), paid_,
                     {.show = [this](Prize prize) { return Show(std::move(prize)); },
                      .pay = [](std::int64_t coins) { TurnTotal::AddPart(coins); },
                      .passed = [this](const Prize& prize) { FadeCoin(FishAt(prize.at)); }});
  for (const Fish& fish : caught) {
    if (FreeGamesOf(fish.symbol) < 1) continue;
    co_await Throw(fish.at);
    FadeCoin(FishAt(fish.at));
    co_await SkippableWait(kPause);
  }

  FadeOut(*shades[std::size_t(View().Shown())]);
  View().ShowLines();
  TurnTotal::AddRemaining();
  co_await Collected(FeatureBonusGame);
  if (!GetSystem<ISlotGameSystem>()->CheckIsSpinFinish()) View().Board().HideShowServerLine();
  View().ContinueTurn(now.isReEnter);
}

std::vector<Fish> Catch::Lift() {
  SlotGame& board = View().Board();
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (!IsFish(at.SymbolId)) return;
    board.LineAnim()->MoveAnim(at.x, at.y, UILineAnimType::Symbol, kLayer);
    board.LineAnim()->CreateAnim(kLayer, at, true);
  });
  return FishOn(board.gameResult.FinalValues);
}

Task<> Catch::LightHook(bool isFree) {
  constexpr float kEntryTime = 1, kShowTime = 2, kSlideTime = 1, kShineTime = 0.4F, kStartDelay = 1.6F;
  from_ = freeHook.Get();
  std::optional<Vec3> end;  // the end of the reel, to which the hook slides; none if the hook is already there
  SlotGame& board = View().Board();
  if (!isFree) {
    board.IterResultSymbol(kLineReel, [&](const ResultSymbol& at, bool) {
      if (at.SymbolId != kHookBelow && at.SymbolId != kHookAbove) return;
      Node* const lit = board.LineAnim()->CreateAnim(UILineAnimType::Symbol, at, true);
      if (!lit) return;
      from_ = lit;
      const int last = at.SymbolId == kHookBelow ? kRows - 1 : 0;
      if (at.y == last) return;
      end = board.Reels[kLineReel]->GetCellPos(last);
      scene->SetPosition(board.Reels[kLineReel]->GetCellPos(at.y < last ? at.y + 1 : at.y - 1));
    });
    co_await SkippableWait(kEntryTime);
  }
  if (end) {
    FadeIn(*scene);
    Play("fisn_tips");
    co_await SkippableWait(kShowTime);
    Play("fish_glide");
    MoveTo(*from_, *end, kSlideTime);
    co_await SkippableWait(kSlideTime);
  }
  if (end) FadeOut(*scene);
  Play("fish_light");
  PunchScale(*from_, {0.25F, 0.25F, 0}, kStartDelay, 3);
  co_await SkippableWait((isFree ? 0 : kShineTime) + kStartDelay);
}

Task<> Catch::Throw(Cell at) {
  constexpr float kThrowTime = 0.5F, kStruggleTime = 1.63F;
  if (!FishAt(at)) co_return;
  Theme().ThrowHook();
  co_await SkippableWait(kThrowTime);
  Node* const fish = FishAt(at);
  if (!fish) co_return;
  FlyCopy(*hook, from_ ? from_->Position() : fish->Position(), *fish);
  co_await SkippableWait(kCopyFlies);
  PunchScale(*fish, {0.4F, 0.4F, 0}, kStruggleTime, 5);
  co_await SkippableWait(kStruggleTime);
}

// Catches a fish, and shows its prize. The total grows when the coin arrives.
Task<> Catch::Show(Prize prize) {
  constexpr float kInterval = 0.65F, kStartDelay = 0.1F, kCountTime = 1.5F;
  co_await Throw(prize.at);
  Node* const fish = FishAt(prize.at);
  if (prize.jackpot) {
    co_await SkippableWait(kStartDelay);
    co_await ShowJackpot(prize.jackpot, {.countTime = kCountTime});
  } else if (Node* const total = fish ? TotalOfBar() : nullptr) {
    coinWords->SetText(Coins::TransSymbolValue(prize.coins, 3));
    Play("coin_fly");
    FlyCopy(*coin, fish->Position(), *total, [] { Play("coin_hit"); });
  }
  FadeCoin(fish);
  if (!prize.jackpot) co_await SkippableWait(kInterval);
}

}  // namespace

MachineState* AddCatch(MachineView& view) {
  auto* const fishing = view.node->Add<Catch>();
  for (const int number : {BaseBoard, FreeBoard}) {
    SlotGame& board = view.BoardAt(number);
    const float cell = float(board.SymbolSize);
    Image* const shade = AddImage(board.node, "Shade", {cell * kReels, cell * kRows});
    shade->color = {0.02F, 0.06F, 0.2F, 0.6F};
    shade->rayTarget = false;
    shade->node->SetActive(false);
    board.LineAnim()->node->SetAsLastSibling();
    fishing->shades.push_back(shade->node);
  }
  return fishing;
}

}  // namespace Theme10007
