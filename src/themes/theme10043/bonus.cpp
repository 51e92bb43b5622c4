// The bonus: a wheel, or respins in which gold stays on the reels. Adjacent pieces of gold melt into one block.

#include "engine/resources.h"
#include "protocol/Theme1043.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "rules/hold_spins.h"
#include "rules/theme10043/gold_blocks.h"
#include "slot/board/cell_board.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10043/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10043 {

namespace {

constexpr const char* kDialog = "UIReSpinDialog_10043";
constexpr int kFirstJackpot = 21;    // the wheel's number for MINI
constexpr float kExitTime = 1.033F;  // seconds in which the dialog closes
constexpr HoldRules kRules{.spins = 5, .landed = HoldRules::OnlyStays};

class MineBonus : public MachineState {
 public:
  Ref<CellBoard> cells;

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;

 private:
  Element<Node> dark{*this, "Dark"};

  UITheme_10043& Theme() const { return static_cast<UITheme_10043&>(View()); }
  std::int64_t Bet() const { return SlotModel().BonusGame->bet; }
  Task<> Darken(bool isDark);
  Task<> PlayWheel(int result);
  Task<> PayWheel(int result);
  Task<> Highlight(int jackpot);
  bool isJackpotShown_ = false;
  Task<> PlayRespins();
  Task<> MeltLanded(int shown);
  void Melt(const Grid& board, bool isNew);
  void Write(Node& gold, const GoldBlock& block);

  std::vector<Grid> boards_;
  std::map<Cell, GoldBlock> blocks_;
  std::int64_t wheelWin_ = 0;
  SavedProgress<> place_{"ReSpinByTheme"};
};

Task<> MineBonus::Enter(StepContext now) {
  const auto own = OwnMessage<Slot2::TDezov2BonusGame>(SlotModel().BonusGame);
  boards_ = GridsOf(own->themeReSpin);
  for (Grid& board : boards_) board = Transposed(board);
  boards_ = UntilOver(std::move(boards_), kRules);
  wheelWin_ = 0;
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  co_await SlotGame::AfterEntryPopUps();  // after re-entry, loading and pop-ups come first
  // True if the player has collected the wheel's jackpot before a re-entry.
  const bool isTold = IsCollected(own->wheelResult - kFirstJackpot);
  if (now.isReEnter && !isTold) SlotSound::Instance().PlayCommonBell();
  if (own->bgType != int(RespinsOnly) && !isTold) co_await PlayWheel(own->wheelResult);
  if (own->bgType == int(WheelAndRespins) || own->bgType == int(RespinsOnly))
    if (!boards_.empty()) co_await PlayRespins();
  SlotSound::Instance().StopAllLoopMusic();
  TurnTotal::AddRemaining();
  co_await Collected(FeatureBonusGame);
  cells->Release();
  View().ContinueTurn(now.isReEnter);
}

Task<> MineBonus::Darken(bool isDark) {
  constexpr float kDarkenTime = 0.5F, kLightenTime = 0.7F, kDarkAlpha = 0.6F;
  if (!dark->ActiveSelf()) dark->GetOrAdd<CanvasGroup>()->alpha = 0;
  dark->SetActive(true);
  co_await FadeTo(*dark, isDark ? kDarkAlpha : 0, isDark ? kDarkenTime : kLightenTime)->Finished();
  dark->SetActive(isDark);
}

// --- The wheel ---

Task<> MineBonus::PlayWheel(int result) {
  constexpr float kCartShakeTime = 1.8F;
  SlotSound::Instance().StopAllLoopMusic();
  Play("cart_full");
  Theme().cart->Show(0);
  Theme().cart->Shake(kCartShakeTime);
  co_await WaitTimeAsync(kCartShakeTime);
  co_await Darken(true);
  Theme().jackpots->FreezeForBonus();
  Theme().cart->Show(0);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10043_wheelgame");
  StartRoutine(Darken(false));
  co_await Theme().wheel->Turn(result, Bet());
  co_await PayWheel(result);
  Theme().wheel->Hide();
}

// Lets the jackpot's row swell until its dialog has closed.
Task<> MineBonus::Highlight(int jackpot) {
  constexpr float kSwellTime = 0.667F;
  while (isJackpotShown_) co_await Theme().jackpots->HighlightJackpot(jackpot, kSwellTime);
}

// Adds the wheel's prize to the total.
Task<> MineBonus::PayWheel(int result) {
  constexpr int kJackpots = 4;
  const int jackpot = result - kFirstJackpot;
  if (jackpot >= 0 && jackpot < kJackpots) {
    for (const auto& win : SlotModel().BonusGame->jpWin) {
      if (win->jpId != jackpot) continue;
      wheelWin_ = win->jpWin;
      isJackpotShown_ = true;
      StartRoutine(Highlight(jackpot));
      co_await ShowJackpot(win);
      isJackpotShown_ = false;
      TurnTotal::AddPart(wheelWin_);
      break;
    }
  } else if (const std::int64_t coins = Bet() * Wheel::TenthsOf(result) / 10; coins > 0) {
    wheelWin_ = coins;
    SlotSound::Instance().StopAllLoopMusic();
    co_await ShowDialog({.panel = kDialog,
                         .kind = FeatureDialog::Collect,
                         .win = coins,
                         .exitTime = kExitTime,
                         .fill = [](Node& dialog) {
                           dialog.FindDeep("Prize")->Get<Image>()->sprite = Resources::Load<Sprite>("coin");
                           dialog.FindDeep("Caption")->Get<Text>()->SetText("WHEEL WIN");
                         }});
    TurnTotal::AddPart(coins);
  }
}

// --- The gold ---

Task<> MineBonus::PlayRespins() {
  constexpr float kShowTime = 1, kInterval = 4 / 60.F;  // kInterval: seconds between two landing cells
  View().ShowBoard(RespinBoard);
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10043_respingame");
  const int seen = place_.Get();
  blocks_.clear();
  cells->Show(boards_.at(std::size_t(seen)));
  cells->onLanded = [this](Cell at, int, Node& held) {
    Play("gold_lands");
    Write(held, {.at = at, .size = {1, 1}, .tenths = GoldBlocks({{kGold}}).front().tenths});
  };
  // A cell doesn't spin if a block covers it.
  cells->rests = [this](Cell at) {
    const int shown = std::max(place_.Get() - 1, 0);
    return boards_[std::size_t(shown)][std::size_t(at.x)][std::size_t(at.y)] != 0;
  };
  Melt(boards_[std::size_t(seen)], false);
  if (seen + 1 < int(boards_.size())) co_await WaitTimeAsync(kShowTime);
  for (int next = seen + 1; next < int(boards_.size()); ++next) {
    place_.Set(next);
    co_await cells->Spin(boards_[std::size_t(next)], {.first = kInterval, .column = 0, .cell = kInterval});
    co_await MeltLanded(next);
  }
  SlotSound::Instance().StopAllLoopMusic();
  Play("Congrats");
  const std::int64_t won = SlotModel().BonusGame->bonusWin - wheelWin_;
  co_await ShowDialog({.panel = kDialog, .kind = FeatureDialog::Collect, .win = won, .exitTime = kExitTime});
}

Task<> MineBonus::MeltLanded(int shown) {
  constexpr float kPause = 0.667F;
  co_await WaitTimeAsync(kPause);
  Melt(boards_[std::size_t(shown)], true);
}

// Shows adjacent pieces of gold as one block.
void MineBonus::Melt(const Grid& board, bool isNew) {
  std::map<Cell, GoldBlock> blocks;
  for (const GoldBlock& block : GoldBlocks(board)) blocks.emplace(block.at, block);
  StickyCells& held = cells->Held();
  const auto isSame = [&](Cell at) {
    const auto block = blocks.find(at), before = blocks_.find(at);
    const Cell size = before == blocks_.end() ? Cell{1, 1} : before->second.size;
    return block != blocks.end() && block->second.size == size;
  };
  for (const auto& [at, symbol] : std::map(held.All())) {
    if (isSame(at)) continue;
    if (Node* const melted = held.At(at); melted && isNew) FadeOver(*melted);
    held.Take(at);
  }
  bool melts = false;
  for (const auto& [at, block] : blocks) {
    const bool stands = held.At(at) != nullptr;
    Node* const gold = held.Put(at, kGold, block.size);
    if (!gold) continue;
    Write(*gold, block);
    if (stands || !isNew) continue;
    melts = true;
    gold->scale = {0.8F, 0.8F, 1};
    ScaleTo(*gold, 1, 0.4F)->SetEase(Ease::OutBack);
  }
  if (melts) Play("gold_melts");
  blocks_ = std::move(blocks);
}

void MineBonus::Write(Node& gold, const GoldBlock& block) {
  constexpr float kTextHeight = 0.27F;
  const Vec2 size = gold.Size();
  const float high = std::min(size.x, size.y) * kTextHeight;
  Node* const there = gold.FindDeep("Amount");
  Text* const amount = there ? there->Get<Text>() : AddSymbolText(gold, "Amount", high * 0.8F - size.y / 2, int(high));
  if (!there) amount->node->SetSize({size.x, high * 1.3F});
  amount->node->SetActive(true);
  amount->SetText(Coins::TransSymbolValue(Bet() * block.tenths / 10, 3));
}

}  // namespace

MachineState* AddBonus(Node& on, SlotGame& board) {
  auto* const bonus = on.Add<MineBonus>();
  bonus->cells = &AddCellBoard(board, 5, 3, 1010);
  return bonus;
}

}  // namespace Theme10043
