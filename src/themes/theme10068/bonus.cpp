#include "themes/theme10068/bonus.h"

#include "protocol/Theme1068.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/board/cell_board.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10068 {

namespace {

constexpr const char* kEffects[Genies::kGenies] = {"COINS CATCH FIRE", "JACKPOTS CAN LAND", "COINS ARE DOUBLED"};
const Transition kBonusTransition = {
    .effect = "Effect_10068_Bonus", .sound = "th10068_human_start", .coverTime = 2, .exitTime = 2};
const Transition kBackTransition = {
    .effect = kBonusTransition.effect, .sound = "th10068_gold_tigger", .coverTime = 1, .exitTime = 2};

std::string EffectsOf(int type) {
  std::string effects;
  for (const Genies::Genie genie : {Genies::Left, Genies::Middle, Genies::Right})
    if (Genies::TakesPart(type, genie)) effects += (effects.empty() ? "" : "\n") + std::string(kEffects[genie]);
  return effects;
}

}  // namespace

Task<> GenieBonus::Enter(StepContext now) {
  constexpr float kStartDelay = 1, kPause = 1;
  Read();
  if (!now.isReEnter) co_await Open();
  const std::vector<msg::Sub<Slot2::TJpWin>> won = Begin(now.isReEnter);
  co_await SlotGame::AfterEntryPopUps();
  if (!now.isReEnter) co_await SetUpBoard();
  const auto missed = NotCollected(won);  // jackpots that the player hasn't collected yet
  for (const auto& jackpot : missed) co_await ShowJackpot(jackpot, {.autoCloseDelay = kAutoCloseDelay});
  if (now.isReEnter && place_.Get() + 1 >= int(steps_.size())) {
    ShowTips(false);
    TurnTotal::AddRemaining();
    co_await WaitTimeAsync(kPause);
  } else {
    co_await WaitTimeAsync(kStartDelay);
    for (int next = place_.Get() + 1; next < int(steps_.size()); ++next) {
      place_.Set(next);
      co_await Spin(next);
      co_await ActAfterSpin(steps_[std::size_t(next)]);
    }
    co_await Collect();
  }
  SlotSound::Instance().StopAllLoopMusic();
  Play("fg_end");
  co_await ShowDialog({.panel = "UIBonusEndDialog_10068",
                       .kind = FeatureDialog::Collect,
                       .win = SlotModel().BonusGame->bonusWin,
                       .autoCloseDelay = kAutoCloseDelay,
                       .pays = [] { return Collected(FeatureBonusGame); },
                       .boardTransition = kBackTransition});
  for (const Ref<CellBoard>& cells : {low, high}) cells->Release();
  MakeRoomForTracks(false);
  View().ContinueTurn(now.isReEnter);
}

void GenieBonus::Read() {
  const msg::Sub<Slot2::TBonusGame> game = SlotModel().BonusGame;
  const auto own = OwnMessage<Slot2::TRirozozaDaverBonusGame>(game);
  const auto cellOf = [](const msg::Sub<Slot2::TPosition>& at) { return at ? Cell{at->x, at->y} : Cell{-1, -1}; };
  std::vector<std::vector<Genies::Doubling>> doublings;
  for (const auto& board : own->multiPosList) {
    doublings.emplace_back();
    for (const auto& cell : board->multiPos) doublings.back().push_back({cellOf(cell->pos), *cell->value});
  }
  std::vector<Cell> lit;
  for (const auto& at : own->updatePosList) lit.push_back(cellOf(at));
  steps_ = Genies::StepsOf(GridsOf(own->themeReSpin), own->reSpinTypeList, doublings, lit);
  if (steps_.size() < 2) throw std::runtime_error("a hold-and-spin without a board");
  wins_ = JackpotWins(game->jpWin);
}

Task<> GenieBonus::Open() {
  constexpr float kShowTime = 7, kMusicTime = 4;
  Transition way = kBonusTransition;
  way.fill = [this](Node&) {
    Play("freegame_music");
    Play("20");
    After(*this, kMusicTime, [] { SlotSound::Instance().StopSound("th10068_freegame_music"); });
  };
  const bool isSuper = OwnMessage<Slot2::TRirozozaDaverBonusGame>(SlotModel().BonusGame)->isSuperReSpin == 1;
  SlotSound::Instance().StopAllLoopMusic();
  Play("freegame_start");
  co_await ShowDialog({.panel = "UIBonusDialog_10068",
                       .autoCloseDelay = kShowTime,
                       .boardTransition = way,
                       .fill = [effects = EffectsOf(steps_.front().type), isSuper](Node& dialog) {
                         if (Node* const game = dialog.FindDeep("Game")) game->Get<Text>()->SetText(effects);
                         if (Node* const title = dialog.FindDeep("StartTitle"); title && isSuper)
                           title->Get<Text>()->SetText("SUPER BONUS");
                       }});
}

Task<> GenieBonus::SetUpBoard() {
  constexpr float kPause = 2, kSignTime = 3.5F;
  const int type = steps_.front().next;
  co_await WaitTimeAsync(kPause);
  PlayMusic(type);
  Play("card");
  if (isHigh_)
    RaiseLid();
  else
    ForEachAwake([](Node& guest) { PunchScale(guest, {0.4F, 0.4F, 0}, 1, 2); });
  co_await WaitTimeAsync(kPause);
  ShowTracks();
  co_await WaitTimeAsync(kPause);
  co_await ShowSign("HOLD AND SPIN", kSignTime);
}

Task<> GenieBonus::ShowSign(std::string words, float seconds) {
  Play("text_open");
  textSign->SetText(words);
  FadeIn(*sign);
  co_await WaitTimeAsync(seconds);
  FadeOut(*sign);
}

// Restores the board that the player has seen last. Returns the jackpots that were won before a re-entry.
std::vector<msg::Sub<Slot2::TJpWin>> GenieBonus::Begin(bool isReEnter) {
  std::vector<msg::Sub<Slot2::TJpWin>> won;
  const int seen = std::min(place_.Get(), int(steps_.size()) - 1);
  lit_.clear();
  music_.clear();
  jackpots_ = {};
  isGrandPaid_ = false;
  for (int i = 1; i <= seen; ++i) {
    const Genies::Step& step = steps_[std::size_t(i)];
    for (const int jackpot : Genies::JackpotsOf(step, jackpots_))
      if (const auto win = wins_.Next(jackpot); win && isReEnter) {
        TurnTotal::AddPart(win->jpWin, true, 0);
        won.push_back(win);
      }
    lit_.insert(lit_.end(), step.lit.begin(), step.lit.end());
  }
  held_ = steps_[std::size_t(seen)].board;
  for (std::vector<int>& column : held_)
    for (int& symbol : column)
      if (!Genies::IsCoin(symbol)) symbol = 0;
  for (const Ref<CellBoard>& cells : {low, high}) {
    cells->onLanded = [this](Cell at, int symbol, Node&) {
      constexpr float kSoundInterval = 0.1F;
      if (IsForLamp(symbol, steps_[std::size_t(place_.Get())].type))
        StartRoutine(SendToLamp(at, Genies::CallOf(symbol)));
      if (!Genies::IsCoin(symbol)) SlotSound::Instance().PlaySoundWithInterval("reel_stop", kSoundInterval);
      const char* const sound = Genies::IsCoin(symbol) ? "th10068_gold_stop" : "th10068_red_stop";
      SlotSound::Instance().PlaySoundWithInterval(sound, kSoundInterval);
      ShowSpins(Genies::kSpins);
    };
    cells->onEmpty = [](Cell) { SlotSound::Instance().PlaySoundWithInterval("reel_stop", 0.1F); };
  }
  const int type = steps_[std::size_t(seen)].next;
  ShowBoardFor(type);
  ShowOpenCells(isReEnter);  // a new bonus hides them until the first spin
  if (isReEnter) PlayMusic(type), ShowTracks();
  lid->anchoredPosition = {};  // an earlier bonus has raised it
  lid->SetActive(!isReEnter && isHigh_);
  ShowTips(true);
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  ShowSpins(Genies::SpinsLeft(steps_, seen));
  return won;
}

void GenieBonus::ShowBoardFor(int type) {
  isHigh_ = Genies::TakesPart(type, Genies::Middle);
  View().ShowBoard(isHigh_ ? HighBoard : LowBoard);
  Cells().Show(OpenRows(held_));
  ShowFires();
  ShowGuests(type);
}

void GenieBonus::ShowOpenCells(bool isShown) {
  for (const Cell at : Find([](int symbol) { return symbol == 0; }))
    if (const Cell open = OnBoard(at); open.y >= 0) isShown ? Cells().ShowBelow(open) : Cells().HideBelow(open);
}

void GenieBonus::PlayMusic(int type) {
  const std::string music = type <= Genies::kGenies ? "th10068_freegame_bgm" : "th10068_featuregame_bgm";
  if (std::exchange(music_, music) != music) SlotSound::Instance().DealMusic_EnterBonusGame(music);
}

Grid GenieBonus::OpenRows(Grid grid) const {
  for (std::vector<int>& column : grid)
    if (!isHigh_) column.erase(column.begin(), column.end() - Genies::kLowRows);
  return grid;
}

void GenieBonus::ShowSpins(int left) {
  Text& text = *textSpins[isHigh_ ? 1 : 0];
  const std::string now = std::to_string(left) + (left == 1 ? " SPIN LEFT" : " SPINS LEFT");
  if (now != text.GetText() && left == Genies::kSpins) PunchScale(*text.node, {0.2F, 0.2F, 0}, 0.4F, 1);
  text.SetText(now);
}

void GenieBonus::ShowTips(bool isShown) {
  for (Node* const tip : {lowTip.Get(), bonusTips.Get()}) tip->SetActive(isShown);
  for (const Element<Text>& spins : textSpins) spins->node->Parent()->SetActive(isShown);
}

// --- A spin ---

Task<> GenieBonus::Spin(int next) {
  constexpr float kFadeTime = 0.2F, kMusicVolume = 0.6F;
  const Genies::Step& step = steps_[std::size_t(next)];
  const Grid landing = step.Landing();
  ShowSpins(std::max(Genies::SpinsLeft(steps_, next - 1) - 1, 0));
  SlotSound::Instance().DealMusic_OutMuteLoopMusic();
  GrowBurningCoins(landing);
  ShowOpenCells(true);
  co_await Cells().Spin(OpenRows(landing), {.column = 0, .open = 0.1F});
  SlotSound::Instance().DealMusic_FadeLoopMusic(kFadeTime, kMusicVolume);
  held_ = landing;
  for (std::vector<int>& column : held_)
    for (int& symbol : column)
      if (IsForLamp(symbol, step.type)) symbol = 0;  // removes symbols that fly to the lamp of their genie
  ShowSpins(Genies::SpinsLeft(steps_, next));
}

bool GenieBonus::IsForLamp(int symbol, int type) {
  const int call = Genies::CallOf(symbol);
  return call >= 0 && !Genies::TakesPart(type, Genies::Genie(call));
}

// Shows what a spin has brought:
// - a full board pays the GRAND jackpot
// - genies whose symbol has landed for the first time join the bonus
// - genies who had joined before improve the coins
Task<> GenieBonus::ActAfterSpin(const Genies::Step& step) {
  constexpr float kLandTime = 1.667F, kPause = 1;
  co_await WaitTimeAsync(kLandTime);
  if (step.IsFull()) co_await PayJackpot(Genies::kGrand);
  co_await WakeGenies(step);
  for (const Genies::Genie genie : {Genies::Left, Genies::Right, Genies::Middle}) co_await LetAct(genie, step);
  co_await WaitTimeAsync(kPause);
}

void GenieBonus::ReplaceSymbol(Cell at, int symbol) {
  SymbolAt(at) = symbol;
  if (symbol == 0)
    Cells().Release(OnBoard(at));
  else
    Cells().Held().Put(OnBoard(at), symbol);
}

void GenieBonus::ShowFires() {
  for (const Cell at : lit_)
    if (Node* const coin = HeldAt(at))
      if (Node* const fire = coin->Find("Fire")) fire->SetActive(true);
}

// --- All coins fly into the total ---

void GenieBonus::ForEachAwake(const std::function<void(Node& guest)>& call) {
  for (const Genies::Genie genie : {Genies::Left, Genies::Middle, Genies::Right})
    if (Genies::TakesPart(steps_[std::size_t(place_.Get())].next, genie)) call(GuestOf(genie));
}

static constexpr float kCoinInterval = 0.4F;  // seconds from one paid coin to the next
static constexpr float kMoveTime = 0.2F;      // seconds in which a coin rises, or sinks back

// Returns for how many seconds the genies still dance after a payment that takes `seconds`.
static float CheersFor(float seconds) {
  constexpr float kDanceTime = 1.633F, kStepTime = 1.2F;
  constexpr int kMaxSteps = 10;
  float dance = kDanceTime;
  for (int i = 0; i < kMaxSteps && dance < seconds; ++i) dance += kStepTime;
  return std::max(dance - seconds, 0.F);
}

// The farther a coin is from the total, the longer it flies.
float GenieBonus::FlightTime(Cell coin, const Node& total) const {
  constexpr float kSpeed = 700 / 0.6F;
  const Vec3 from = Cells().PlaceOf(OnBoard(coin)), to = total.Position();
  return (flights->FromWorld({to.x, to.y}) - flights->FromWorld({from.x, from.y})).Length() / kSpeed;
}

// Pays the coins one by one. `places`: where coins that have risen sink back to.
Task<> GenieBonus::PayCoins(std::vector<Prize> prizes, const std::map<Cell, Vec2>& places) {
  constexpr float kFlyInterval = 0.3F;
  const CoinPayment payment{.machine = kMachine,
                            .to = TotalOfBar(),
                            .flyInterval = kFlyInterval,
                            .coin = [this](Cell at) { return HeldAt(at); },
                            .flightSound = "fly4",
                            .arrivalSound = ""};
  float flightTime = 0;  // of the coin that is paid now; 0: the coin was paid before re-entry
  co_await PayPrizes(std::move(prizes), paid_,
                     {.show =
                          [this, payment, &places, &flightTime](Prize prize) {
                            if (Node* const coin = HeldAt(prize.at); coin && places.contains(prize.at))
                              AnchorMoveTo(*coin, places.at(prize.at), kMoveTime);
                            ForEachAwake([](Node& guest) { PunchScale(guest, {0.2F, 0.2F, 0}, 0.35F, 1); });
                            CoinPayment far = payment;
                            far.flightTime = flightTime = FlightTime(prize.at, *payment.to);
                            return ShowPrize(std::move(far), std::move(prize));
                          },
                      .pay =
                          [this, &flightTime](std::int64_t coins) {
                            // The coin joins the total as it arrives there.
                            ::After(*this, std::max(std::exchange(flightTime, 0.F) - kFlyInterval, 0.F),
                                    [coins] { TurnTotal::AddPart(coins); });
                          },
                      .pauseTime = kCoinInterval - kFlyInterval});
}

Task<> GenieBonus::Collect() {
  constexpr float kSignTime = 3.5F, kStartDelay = 1.5F, kPause = 4, kLargeScale = 1.25F, kGrowTime = 0.4F,
                  kLeaveTime = 2.834F;
  // Coins rise and spread before they are paid, and then sink back. In units and seconds.
  constexpr float kRise = 20, kSpread = 10, kRiseInterval = 0.05F;
  constexpr std::int64_t kLargeWin = 10;  // lowest win that counts as large, in bets
  const std::int64_t bet = SlotModel().BonusGame->bet;
  ShowTips(false);
  for (const Cell at : std::exchange(lit_, {}))
    if (Node* const coin = HeldAt(at))
      if (Node* const fire = coin->Find("Fire")) fire->SetActive(false);
  co_await ShowSign("ALL COINS PAY", kSignTime);
  PlayOneOf(SlotModel().BonusGame->bonusWin / std::max<std::int64_t>(bet, 1) > kLargeWin ? std::vector{13, 16}
                                                                                         : std::vector{12, 14, 15});
  for (const char* const sound : {"human_appear", "gold_rise1", "rise"}) Play(sound);
  ForEachAwake([](Node& guest) { ScaleTo(guest, kLargeScale, kGrowTime); });
  std::vector<Prize> prizes;
  std::map<Cell, Vec2> places;  // of the coins that rise
  for (const Cell at : Find(Genies::IsCoin)) {
    if (Node* const coin = int(prizes.size()) >= paid_.Get() ? HeldAt(at) : nullptr) {
      const Vec2 place = places[at] = coin->anchoredPosition;
      AnchorMoveTo(*coin, place + Vec2{float(at.x - Genies::kReels / 2) * kSpread, kRise}, kMoveTime)
          ->SetDelay(kRiseInterval * float(places.size() - 1));
    }
    prizes.push_back({.at = at, .coins = Genies::Worth(SymbolAt(at), bet)});
  }
  co_await WaitTimeAsync(kStartDelay);
  const float cheers = CheersFor(kCoinInterval * float(prizes.size()));
  co_await PayCoins(std::move(prizes), places);
  co_await WaitTimeAsync(cheers);
  Play("gold_rise2");
  ::After(*this, kLeaveTime, [] { Play("human_disappear"); });
  ForEachAwake([](Node& guest) { ScaleTo(guest, 1, kGrowTime); });
  co_await WaitTimeAsync(kPause);
  TurnTotal::AddRemaining();
}

MachineState* AddBonus(MachineView& view) {
  auto* const bonus = view.node->Add<GenieBonus>();
  bonus->low = &AddCellBoard(view.BoardAt(LowBoard), Genies::kReels, Genies::kLowRows, 1022);
  bonus->high = &AddCellBoard(view.BoardAt(HighBoard), Genies::kReels, Genies::kRows, 1021);
  return bonus;
}

}  // namespace Theme10068
