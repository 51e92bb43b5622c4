// The bonus: a dinosaur walks over a board, and collects coins and gems.

#include "engine/frame.h"
#include "engine/random.h"
#include "protocol/Theme1065.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/block_bonus.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10065/cash_symbols.h"
#include "themes/theme10065/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10065 {

namespace {

constexpr int kLowRows = 5, kHighRows = 8;

class DinosaurBonus : public BlockBonus {
 public:
  Ref<CellBoard> low, high;

  DinosaurBonus() {
    sounds = "th10065_";
    gemLands = "freegame_diamon", throws = "coin_get", grows = "icon_change", added = "extra_spin";
    eats = "coin_collection_diamond";
    pace = {.spin = {.first = 0.1F, .column = 0.25F},
            .appears = 1,
            .takes = 0.2F,
            .coinsJackpot = 0.5F,
            .gemsJackpot = 0.3F,
            .gemRests = 0.2F};
  }

 private:
  int type_ = 0;
  bool hasSpoken_ = false;  // true once a voice has announced this spin's gems
  int nestSize_ = 0;
  Element<Node> nest{*this, "CashCollectNode"}, lid{*this, "Lid"};
  Element<Text> textSize{*this, "TextSize"};
  // Signs for the extras of this bonus, such as a higher board.
  Elements<Node> signs{*this, "Sign{}", 3};

  Course Read() override {
    const auto own = OwnMessage<Slot2::TVoRorozBonusGame>(SlotModel().BonusGame);
    type_ = own->bgType;
    const std::vector<int> pots = PotsOf(type_);
    const bool isHigh = std::ranges::count(pots, 0) != 0;
    for (int pot = 0; pot < signs.Count(); ++pot) signs[pot]->SetActive(std::ranges::count(pots, pot) != 0);
    cells = isHigh ? high : low;
    boardNumber = isHigh ? HighBoard : LowBoard;
    Course course{.boards = GridsOf(own->themeReSpin)};
    for (const auto& place : own->mummyPos) course.places.push_back({place->x, place->y});
    return course;
  }
  BlockSymbol SymbolOf(int symbol) const override { return CashSymbol10065(symbol); }
  Node* PartOf(Node& held, int part) const override { return HalfOf(held, part); }
  bool IsPlayedAgain() const override { return true; }

  Task<> Open() override {
    constexpr float kPauseAfterBell = 3;
    SlotSound::Instance().PlayCommonBell();
    co_await WaitTimeAsync(kPauseAfterBell);
    co_await Cover({.effect = "Effect_10065_ZC" + std::to_string(std::clamp(type_, 1, 7)),
                    .sound = "th10065_diamond_transition",
                    .coverTime = 1,
                    .exitTime = 2});
  }
  Task<> Introduce(bool isReEnter) override {
    lid->SetActive(boardNumber == HighBoard);
    fed = textSize->node->Parent();
    ShowSize({2, 2});
    if (isReEnter) {
      co_await SlotGame::AfterEntryPopUps();  // after re-entry, loading and pop-ups come first
      SlotSound::Instance().PlayCommonBell();
    } else {
      co_await TellWhatOpened();
    }
    PlayMusic();
    if (boardNumber == HighBoard) co_await RaiseLid();
  }
  Task<> TellWhatOpened() {
    constexpr float kPause = 1;
    constexpr const char* kVoices[] = {"26", "27", "28", "29_1", "31", "30_1", "32_1"};
    const int type = std::clamp(type_, 1, 7);
    if (boardNumber == LowBoard) PlayMusic();
    co_await WaitTimeAsync(kPause);
    SlotSound::Instance().DealMusic_MuteLoopMusic();
    SlotSound::Instance().PlaySound("th10065_cash_collection_star");
    SlotSound::Instance().PlaySound(std::string("th10065_") + kVoices[type - 1]);
    co_await ShowDialog({.panel = "Effect_10065_zuhe" + std::to_string(type)});
  }
  // Lifts the lid that covers the board's additional rows.
  Task<> RaiseLid() {
    constexpr float kPause = 0.5F, kOpenTime = 0.8F;
    SlotSound::Instance().PlaySound("th10065_zhou_move");
    co_await WaitTimeAsync(kPause);
    AnchorMoveTo(*lid, {0, lid->Size().y}, kOpenTime);
    co_await WaitTimeAsync(kOpenTime);
    Tweens::Kill(lid.Get());
    lid->SetActive(false);
    lid->anchoredPosition = {};
  }
  void PlayMusic() const override {
    const char* const music = type_ < 4 ? "th10065_freegame" : type_ < 7 ? "th10065_freegame2" : "th10065_freegame3";
    SlotSound::Instance().DealMusic_EnterBonusGame(music);
  }
  Task<> Jackpot(msg::Sub<Slot2::TJpWin> win) override { return ShowJackpot(std::move(win)); }

  void SpinBegins(int left) override {
    hasSpoken_ = false;
    if (left == 1) SlotSound::Instance().PlaySound("th10065_40");
  }
  // A voice comments on the first gem of each spin.
  void GemFliesHome(int left) override {
    if (std::exchange(hasSpoken_, true)) return;
    if (left == 1)
      ::After(*this, 0.5,
              [] { SlotSound::Instance().PlaySound(Random::Int(0, 2) == 0 ? "th10065_41" : "th10065_41_2"); });
    else
      SlotSound::Instance().PlaySound("th10065_3" + std::to_string(Random::Int(3, 9)));
  }

  Task<> OnFed(Cell next, bool isLast) override {
    constexpr float kLevelTime = 1, kPause = 0.5F;
    Play("level_up");
    ShowSize(next);
    co_await WaitTimeAsync(kLevelTime);
    ShowGems();
    if (isLast) co_await WaitTimeAsync(kPause);
  }

  void ShowSize(Cell size) {
    textSize->SetText(std::to_string(size.x) + "x" + std::to_string(size.y));
    PunchScale(*fed, {0.4F, 0.4F, 0}, 0.5F, 2);
  }

  // The collected coins lie in a nest. Enlarges the nest when `total`, the sum of the coins, reaches the next level.
  void Collected(std::int64_t total) override {
    constexpr float kGrowth = 0.12F;
    const int level = std::max(0, int(SpinWin::Of(total).size) - int(UIBigWinType::NICE));
    if (level > std::exchange(nestSize_, level)) {
      SlotSound::Instance().PlaySound("th10065_collection_level");
      ::After(*this, 0.5, [] { SlotSound::Instance().PlaySound("th10065_coin_rise"); });
    }
    nest->scale = Vec3{1, 1, 1} * (1 + kGrowth * float(level));
  }
  Task<> Close(std::int64_t win) override {
    SlotSound::Instance().StopAllLoopMusic();
    SlotSound::Instance().PlaySound("th10065_cash_collection_end");
    return ShowDialog(
        {.panel = "UICollectDialog_10065",
         .kind = FeatureDialog::Collect,
         .win = win,
         .pays = [] { return ::Collected(FeatureBonusGame); },
         .boardTransition = Transition{.effect = "Effect_10064_ZC2", .sound = "th10065_full_transition"}});
  }
};

CellBoard* CellsOf(SlotGame& board, int rows, int strips) {
  auto* const cells = board.node->Add<CellBoard>();
  cells->Lay(board, 5, rows, {float(board.SymbolSize), float(board.SymbolSize)});
  LoadReels(board, strips, strips);
  return cells;
}

}  // namespace

MachineState* AddBonus(Node& on, SlotGame& low, SlotGame& high) {
  auto* const bonus = on.Add<DinosaurBonus>();
  bonus->low = CellsOf(low, kLowRows, 1022);
  bonus->high = CellsOf(high, kHighRows, 1021);
  bonus->cells = bonus->low;
  return bonus;
}

}  // namespace Theme10065
