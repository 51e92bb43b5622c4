#include "themes/theme10001/symbols.h"

#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10001/cfg.h"
#include "themes/theme10001/dialogs.h"
#include "themes/theme10001/piggy.h"
#include "ui/coins/coins.h"
#include "ui/words.h"

namespace Theme10001 {

namespace {

constexpr const char* kMachine = "10001";

// Makes symbols visible again, as an animated jackpot may have hidden them.
class UISymbol_10001 : public CoinSymbol {
  void OnShow(int value, SymbolType type) override {
    node->Get<Image>()->SetAlpha(1);
    CoinSymbol::OnShow(value, type);
  }
};

class UISymbolAnim_10001 : public CoinSymbolAnim {
  static constexpr int kLastJumpingReel = 3;

  // Also puts a static coin in front of the reels, so that its worth can be read while paylines are shown.
  void OnShowFirstStop() override {
    if (!IsCoin(symbolID)) return;
    if (x <= kLastJumpingReel) ShowSymbolAnim("start", false);
    Slot->LineAnim()->CreateAnim(UILineAnimType::SymbolBefore, Slot->GetResultSymbol(x, y), false, false);
  }
  void OnShowWin() override { ShowSymbolAnim("play", false); }
  void ShowScatterFreeAnim() override { OnShowWin(); }
};

// Animations of symbols: "start" jumps on landing, "play" swings on a win, "loop" is idle.
AssetRef<ClipSet> Motions() {
  using enum AnimationClip::What;
  const auto size = [](std::initializer_list<std::pair<float, float>> keys) {
    AnimationClip::Track track{.what = Scale};
    for (const auto& [at, scale] : keys) track.keys.push_back({at, {scale, scale, 1}});
    return track;
  };
  ClipSet all;
  all.clips = {{.name = "start",
                .length = 0.5F,
                .tracks = {size({{0, 1}, {0.12F, 1.2F}, {0.26F, 1}, {0.36F, 1.07F}, {0.5F, 1}})}},
               {.name = "play",
                .tracks = {size({{0, 1}, {0.25F, 1.14F}, {0.75F, 1.14F}, {1, 1}}),
                           {Rotation, {{0, {}}, {0.25F, {0, 0, 7}}, {0.5F, {0, 0, -7}}, {0.75F, {0, 0, 7}}, {1, {}}}}}},
               {.name = "loop", .length = 1.6F, .tracks = {size({{0, 1}, {0.8F, 1.05F}, {1.6F, 1}})}}};
  return std::make_shared<ClipSet>(std::move(all));
}

const SymbolLook kLooks[] = {{1, "moneybag"},       {2, "goldbars"},
                             {3, "clover"},         {4, "tile_red_A"},
                             {5, "tile_purple_K"},  {6, "tile_blue_Q"},
                             {7, "tile_green_J"},   {1001, "coin_wild", "WILD"},
                             {10, "jackpot_key"},   {11, "jackpot_mini"},
                             {12, "jackpot_minor"}, {13, "jackpot_major"},
                             {14, "jackpot_grand"}, {PiggyCoins::kFirst, "piggy_coin"},
                             {2021, "piggy_pink"},  {2022, "piggy_gold"}};

// The prize that a piggy shows. Pink piggies (1) show coins, golden ones (2) show coins and a free spin.
AssetRef<AnimatorController> AwardStates() {
  using What = AnimationClip::What;
  auto states = std::make_shared<AnimatorController>();
  for (const int kind : {1, 2}) {
    const std::string name = "IntState " + std::to_string(kind);
    states->rules.push_back({"IntState", float(kind), name});
    states->clips.push_back(
        {.name = name,
         .length = 0.3F,
         .tracks = {{What::Active, {{0, {kind == 2 ? 1.0F : 0.0F, 0, 0}}}, "TextFreeTimes"},
                    {What::Scale, {{0, {0.6F, 0.6F, 1}}, {0.2F, {1.15F, 1.15F, 1}}, {0.3F, {1, 1, 1}}}, {}}}});
  }
  return states;
}

void AddAward(Node& piggy) {
  Node* const root = Node::Create("root", &piggy);
  root->SetSize(piggy.Size());
  root->Add<Animator>()->SetController(AwardStates());
  AddSymbolText(*root, "TextGold", -22, 30);
  AddSymbolText(*root, "TextFreeTimes", -50, 18);
}

}  // namespace

void AddSymbols() {
  const AssetRef<ClipSet> motions = Motions();
  for (SymbolLook look : kLooks) {
    const int id = look.symbol;
    look.size = 132;
    look.clips = motions;
    look.standing = [](Node& root) { root.GetOrAdd<UISymbol_10001>(); };
    if (IsPiggy(id)) {
      look.picture = "pig_jiesuan/spPiggy";
      look.moving = [](Node& root) {
        AddAward(root);
        root.GetOrAdd<UISymbolAnim_2021_10001>();
      };
    } else if (IsJackpotSymbol(id)) {
      look.moving = [](Node& root) { root.GetOrAdd<UIJPSymbolAnim_10001>(); };
    } else {
      look.moving = [](Node& root) { root.GetOrAdd<UISymbolAnim_10001>(); };
    }
    if (IsCoin(id))
      look = CoinLook(kMachine, look,
                      [](int coin, std::int64_t bet) { return CoinWorth{.coins = PiggyCoins::WorthOf(coin, bet)}; });
    AddSymbolLook(kMachine, look);
  }
  AddSymbolFrame(kMachine, {140, 140});
}

std::vector<Symbol> SymbolTable() {
  std::vector<Symbol> symbols;
  for (const int id : {1, 2, 3, 4, 5, 6, 7, 1001}) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  for (int id = kJackpotKey; IsJackpotSymbol(id); ++id)
    symbols.push_back(SymbolOf(kMachine, id, SymbolType::JPPot, id));
  for (int coin = PiggyCoins::kFirst; PiggyCoins::IsDrawn(coin); ++coin)
    symbols.push_back(SymbolOf(kMachine, coin, SymbolType::Scatter, PiggyCoins::kFirst));
  for (const int id : {2021, 2022}) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Scatter, id));
  return symbols;
}

// --- Piggies ---

void UISymbolAnim_2021_10001::OnShowFirstStop() {
  root->Show(false);
  ShowSymbolAnim("start", false);
}

void UISymbolAnim_2021_10001::ShowScatterFreeAnim() {
  root->Show(false);
  ShowSymbolAnim("play", false);
}

void UISymbolAnim_2021_10001::OnClear() {
  AbstractSlotSymbolAnim::OnClear();
  root->Show(false);
}

Task<> UISymbolAnim_2021_10001::ShowOnePiggyValues(int id, std::int64_t gold, int freeTimes) {
  const ThemeLocalCfg& cfg = ThemeLocalCfg::Instance();
  const float untilAward = cfg["FG_pig_text"], award = cfg["FG_pig_wait"];
  root->Show(false);
  TextGold->SetText(Coins::TransSymbolValue(gold, 3));
  TextFreeTimes->SetText("+" + Words::Count(freeTimes, "FREE GAME"));
  RemoveAnimationEvent();
  node->SetActive(true);
  SlotSound::Instance().PlaySound("th10001_free_piggy_value");
  ShowSymbolAnim("play", false);
  co_await MachineState::SkippableWait(untilAward);
  if (Destroyed()) co_return;
  root->Show(true);
  root->SetInteger("IntState", id == 2021 ? 1 : 2);
  co_await MachineState::SkippableWait(award);
}

// --- Jackpots ---

void UIJPSymbolAnim_10001::ShowAlive(bool value, SlotGame& board) {
  slotGame_ = &board;
  ShowSymbolAnim(value ? "play" : "loop", true);
  if (value) ShowStanding(false);
}

void UIJPSymbolAnim_10001::ShowStanding(bool isShown) {
  if (!slotGame_) return;
  slotGame_->IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (IsJackpotSymbol(at.SymbolId))
      slotGame_->Reels[std::size_t(at.x)]->RowAt(at.y)->Get<Image>()->SetAlpha(isShown ? 1 : 0);
  });
}

// --- Steps after the reels have stopped ---

void ShowScatters(SlotGame& board) {
  std::vector<ResultSymbol> coins, piggies;
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (IsCoin(at.SymbolId)) coins.push_back(at);
    if (IsPiggy(at.SymbolId)) piggies.push_back(at);
  });
  for (const ResultSymbol& at : std::ssize(coins) < PiggyCoins::kCoinsForFreeGames ? piggies : coins) {
    Node* const moving = board.LineAnim()->CreateAnim(UILineAnimType::SymbolAfter2, at, true, false);
    if (moving) moving->Get<AbstractSlotSymbolAnim>()->ShowScatterFreeAnim();
  }
}

static void Play(SlotGame& board, bool isPlaying) {
  board.LineAnim()->IterAnimSymbol(UILineAnimType::Symbol, [&board, isPlaying](Node& moving) {
    if (auto* const jackpot = moving.Get<UIJPSymbolAnim_10001>()) jackpot->ShowAlive(isPlaying, board);
  });
}

Task<> PayJackpot(SlotGame& board, msg::Sub<Slot2::TJpWin> won, bool isFree) {
  const Ref<SlotGame> reels = &board;
  Play(*reels, true);
  co_await MachineState::SkippableWait(ThemeLocalCfg::Instance()["MG_jp_award"]);
  constexpr const char* kSound = "th10001_jp_dialog";
  isFree ? SlotSound::Instance().PlaySound(kSound) : SlotSound::Instance().PlaySoundNoMusic(kSound);
  co_await ShowJackpot(won);
  SlotSound::Instance().StopSound(kSound);
  TurnTotal::AddPart(won->jpWin);
  Play(*reels, false);
}

Task<> ShowPiggies(SlotGame& board, std::int64_t eachPays, bool isReEnter) {
  const Ref<SlotGame> reels = &board;
  for (int cell = 0; cell < SPIN_COL * reels->RowCount; ++cell) {
    const ResultSymbol at = reels->GetResultSymbol(cell / reels->RowCount, cell % reels->RowCount);
    if (!IsPiggy(at.SymbolId)) continue;
    Node* moving = reels->LineAnim()->GetSymbolAnim(at.x, at.y);
    if (!moving && isReEnter) moving = reels->LineAnim()->CreateAnim(UILineAnimType::SymbolAfter1, at, false, false);
    auto* const piggy = moving ? moving->Get<UISymbolAnim_2021_10001>() : nullptr;
    if (!piggy) continue;
    reels->ContorlStaticSymbolDisplay(at.x, at.y, false);
    co_await piggy->ShowOnePiggyValues(at.SymbolId, eachPays, 1);
  }
}

}  // namespace Theme10001
