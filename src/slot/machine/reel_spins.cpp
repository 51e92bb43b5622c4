#include "slot/machine/reel_spins.h"

#include "api/free_games.h"
#include "api/machine.h"
#include "framework/audio_kit.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/celebration.h"
#include "slot/machine/reel_dimmer.h"
#include "slot/machine/turn_total.h"
#include "slot/machine/unseen_jackpots.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"

using enum E_FEATURE_GAME;

// --- The reels land ---

// Throws if a result doesn't fit the reels, because machines read its cells without checks.
static void NeedFit(const SlotGame& board, const Grid& columns) {
  const std::size_t reels = board.Reels.size() / std::size_t(std::max(board.cellRows, 1));
  const int rows = board.cellRows > 0 ? board.cellRows : board.RowCount - board.ClosedRows;
  if (columns.size() != reels ||
      std::ranges::any_of(columns, [&](const auto& column) { return std::ssize(column) < rows; }))
    throw std::runtime_error("the result doesn't fit the reels");
}

template <class Game>
void ReelSpins::Land(const Game& game, StepContext now) {
  if (!game || !game->wheel) return;
  SlotGame& board = View().Board();
  if (!now.isReEnter && !board.AwaitsResult()) return;  // a second reply to the same spin
  Grid columns = GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(game->wheel, 0, 0);
  NeedFit(board, columns);
  board.gameResult.FinalValues = std::move(columns);
  won_ = TurnTotal::Outstanding();
  // Ends an earlier spin's anticipation. SpinStart hasn't done this if a faulty reply changes the feature amid a spin.
  EndReactions();
  Cancel(firstLight_);
  Light(lit_, false);
  plan_ = now.isReEnter ? AnticipationPlan{} : PlanAnticipation(board.gameResult.FinalValues);
  // If an effect has announced the win, all reels turn longer. So no single reel gets a light.
  if (HasPreview()) plan_ = {.delay = {}, .light = {}, .sound = plan_.sound};
  board.landed = plan_.sound;
  coming_ = plan_.sound;
  board.StopSpin(*game, now.isReEnter, Stops(board));
  const std::vector<int> order = StopOrder();
  const int first = order.empty() ? 0 : order.front();
  if (!plan_.Lit(first)) return;
  if (const float delay = FirstLightDelay(); delay > 0)
    firstLight_ = ::After(*this, delay, [this, first] { Light(first, true); });
  else
    Light(first, true);
}
template void ReelSpins::Land(const msg::Sub<Slot2::TThemeInfo>&, StepContext);
template void ReelSpins::Land(const msg::Sub<Slot2::TFreeGame>&, StepContext);

ReelStopCfg ReelSpins::StopOf(int reel, float late) const {
  constexpr float kStopInterval = 12;  // sixtieths of a second from one reel's stop to the next one's
  return GetSystem<ISlotGameSystem>()->GetCommonReelStopCfg(PlaceOf(reel), View().Board().SymbolSize, late,
                                                            kStopInterval);
}
std::vector<SlotStopSpinCfg> ReelSpins::Stops(SlotGame& board) {
  const bool isPreview = HasPreview();
  return board.GetStopSpinConfig([&](int reel) {
    const float late = isPreview                                ? previewDelay
                       : std::size_t(reel) < plan_.delay.size() ? plan_.delay[std::size_t(reel)]
                                                                : 0;
    return StopOf(reel, late);
  });
}
int ReelSpins::PlaceOf(int reel) const {
  const std::vector<int> order = StopOrder();
  return order.empty() ? reel : int(std::ranges::find(order, reel) - order.begin());
}
bool ReelSpins::IsLast(int reel) const {
  const SlotGame& board = View().Board();
  return PlaceOf(reel) + 1 == int(board.Reels.size()) / std::max(board.cellRows, 1);
}
int ReelSpins::After(int reel) const {
  const std::vector<int> order = StopOrder();
  const auto next = std::size_t(PlaceOf(reel) + 1);
  return order.empty() ? reel + 1 : next < order.size() ? order[next] : -1;
}

void ReelSpins::SpinStart() {
  EndReactions();
  Cancel(firstLight_);
  Light(lit_, false);
  plan_ = {};
  isMuted_ = hasDisplay_ = false;
  heardTogether_.clear();
  // Starts the free games' music again if a jackpot's bell has ended it.
  SlotSound& sound = SlotSound::Instance();
  const bool isFree = GetSystem<IMachineSystem>()->LocalCurStatus() == FeatureFreeGame;
  if (isFree && AudioKit::MusicName().empty() && !sound.curFreeBgm.empty())
    sound.DealMusic_PlayFreeSpinLoopMusic(std::string(sound.curFreeBgm));
  UILineAnim* const layers = View().Board().LineAnim();
  if (!layers) return;
  for (const UILineAnimType type : {UILineAnimType::SymbolAfter1, UILineAnimType::SymbolAfter2})
    if (!layers->Layer(type).isKept) layers->ClearType(type, false);
}

// --- Symbols that react to anticipation ---

void ReelSpins::PlanReactions(int landed) {
  constexpr float kJumpTime = 1;
  if (const AnticipationRule* const next = plan_.RuleOf(After(landed))) awaited_ = next;
  for (int reel = 0; !awaited_ && reel < std::ssize(plan_.light); ++reel)
    if (const AnticipationRule* const later = plan_.RuleOf(reel); later && later->animatesEarly) awaited_ = later;
  if (!awaited_ || !awaited_->animateDelay) return;
  const bool isAtOnce = *awaited_->animateDelay == kWithLight;
  if (isAtOnce) React(landed);
  const float rests = StopOf(landed, 0).downBounceTime;
  reactionTimers_.push_back(
      ::After(*this, rests + (isAtOnce ? kJumpTime : *awaited_->animateDelay), [this, landed] { React(landed); }));
}

// Calls `call` for all landed symbols that are animated. The layer SymbolBefore has the dark symbols, Symbol the bright
// ones.
static void ForEachLanded(const SlotGame& board, const std::function<void(AbstractSlotSymbolAnim&)>& call) {
  UILineAnim* const layers = board.LineAnim();
  if (!layers) return;
  for (const UILineAnimType layer : {UILineAnimType::SymbolBefore, UILineAnimType::Symbol})
    layers->IterAnimSymbol(layer, [&](Node& landed) {
      if (auto* const moving = landed.Get<AbstractSlotSymbolAnim>()) call(*moving);
    });
}
// Animates the landed symbols that can still win a feature, while the next reel turns longer.
void ReelSpins::React(int lastReel) {
  const SlotGame& board = View().Board();
  ForEachLanded(board, [&](AbstractSlotSymbolAnim& landed) {
    const int reel = board.OnReel({landed.x, landed.y}).x;
    if (PlaceOf(reel) <= PlaceOf(lastReel) && CanReact(reel) && awaited_->counts(landed.symbolID)) landed.Await(true);
  });
}
void ReelSpins::EndReactions() {
  for (TimerId& timer : reactionTimers_) Cancel(timer);
  reactionTimers_.clear();
  if (std::exchange(awaited_, nullptr))
    ForEachLanded(View().Board(), [](AbstractSlotSymbolAnim& landed) { landed.Await(false); });
}

bool ReelSpins::IsLaterLit(int reel) const {
  for (int later = 0; later < std::ssize(plan_.light); ++later)
    if (plan_.Lit(later) && PlaceOf(later) > PlaceOf(reel)) return true;
  return false;
}

void ReelSpins::Darken(bool on) {
  auto* const shade = View().node->GetOrAdd<ReelDimmer>();
  if (!on) return shade->Leave();
  if (const AnticipationRule* const rule = plan_.RuleOf(lit_)) shade->Come(View().Board(), rule->counts);
}

static std::string OrUsual(std::string lateSound) { return lateSound.empty() ? "Regular_slot_speed" : lateSound; }
static bool IsHeard(const std::string& sound) { return sound != kSilent; }

void ReelSpins::Light(int reel, bool on) {
  if (!on) {
    if (lit_ >= 0) View().LightReel(reel, plan_.light[std::size_t(std::exchange(lit_, -1))], false);
    return;
  }
  lit_ = reel;
  Darken(true);
  const int rule = plan_.light[std::size_t(reel)];
  View().LightReel(reel, rule, true);
  isMuted_ = true;
  SlotSound& sound = SlotSound::Instance();
  sound.DealMusic_SetLoopMusic(anticipationVolume);
  EndAnticipationSound();
  anticipationSound_ = OrUsual(AnticipationSound(rule));
  if (IsHeard(anticipationSound_)) sound.PlaySound(anticipationSound_);
}
void ReelSpins::EndAnticipationSound() {
  if (const std::string late = std::exchange(anticipationSound_, {}); !late.empty() && IsHeard(late))
    SlotSound::Instance().StopSound(late);
}

// Removes the number at the end of a sound's name, so that similar sounds count as one.
static std::string WithoutNumber(std::string sound) {
  sound.erase(sound.find_last_not_of("0123456789") + 1);
  return sound;
}

// Plays the sound of a landed reel. Reels that land together after STOP share one sound.
void ReelSpins::ReelLands(int reel, bool isQuickStop) {
  const bool isOver = isQuickStop || IsLast(reel);
  Cancel(firstLight_);
  Light(reel, false);
  if (isOver) EndAnticipationSound();
  if (const int next = After(reel); !isQuickStop && plan_.Lit(next)) Light(next, true);
  if (std::size_t(reel) < coming_.size()) coming_[std::size_t(reel)] = -1;
  SlotSound& sound = SlotSound::Instance();
  if (isOver || (lit_ < 0 && !IsLaterLit(reel))) Darken(false);
  isOver ? EndReactions() : PlanReactions(reel);
  if (IsLast(reel) && std::exchange(isMuted_, false)) sound.DealMusic_OutMuteLoopMusic();
  int rule = std::size_t(reel) < plan_.sound.size() ? plan_.sound[std::size_t(reel)] : -1;
  // The last reel plays the only sound after STOP, also for special symbols that have landed before.
  if (isQuickStop && stopPlaysOneSound) {
    if (!IsLast(reel)) return;
    for (const int other : plan_.sound)
      if (other >= 0 && (rule < 0 || other < rule)) rule = other;
  }
  // True if the reels stop nearly at once, so that they share a sound.
  const bool isClose = isQuickStop || View().Board().cellRows > 0;
  const auto play = [&](const std::string& name) {
    isClose ? sound.PlayReelStopWithInterval(name) : sound.PlayReelStop(name);
  };
  if (rule >= 0 && alwaysPlaysReelSound && IsHeard(ReelSound(reel))) play(ReelSound(reel));
  const std::string name = rule < 0 ? ReelSound(reel) : LandingSound(rule);
  if (!IsHeard(name)) return;
  // After STOP, the sounds of special symbols replace the plain ones.
  const bool isMasked = !alwaysPlaysReelSound &&
                        (!heardTogether_.empty() || std::ranges::any_of(coming_, [](int rule) { return rule >= 0; }));
  if (isQuickStop && ((rule < 0 && isMasked) || !heardTogether_.insert(WithoutNumber(name)).second)) return;
  play(name);
}

// --- Wins ---

Task<> ReelSpins::ShowWin(StepContext now) {
  if (now.isReEnter) co_return;
  const std::int64_t later = PaidLater(now);
  const std::int64_t rest = TurnTotal::Outstanding() - later;
  const SpinWin win = SpinWin::Of(WinToCelebrate(won_ - later, rest));
  hasDisplay_ = win.HasDisplay();
  hasDisplay_ ? TurnTotal::AddPart(rest, largeRolls > 0, largeRolls) : TurnTotal::JoinSmallWin(rest, rolls);
  // If nothing follows the base game, the win is celebrated at the end of the turn.
  if (View().State() == FeatureMainGame && GetSystem<ISlotGameSystem>()->CheckIsSpinFinish()) co_return;
  co_await Celebrate(View(), win, Display::AtOnce, NiceWinDelay());
}

float ReelSpins::SecondsOf(const LineTimes& seen) const {
  if (hasDisplay_ && seen.large) return *seen.large;
  return View().Board().GetWinLineCount() < 1 ? seen.none : seen.won;
}
Task<> ReelSpins::Lines(StepContext now) {
  View().ShowLines();
  if (now.isReEnter) co_return;
  if (const float seconds = PaylineTime(now); seconds > 0) co_await SkippableWait(seconds);
}
bool ReelSpins::HasPreview() const { return previewDelay > 0 && SlotModel().AwardPreview(); }
// STOP doesn't work while a win is being announced, or if `ignoresStop` is true.
bool ReelSpins::AllowsQuickStop() const { return !View().Board().InSpin || (!HasPreview() && !plan_.ignoresStop); }

// --- The base game ---

void BaseSpins::SpinStart() {
  ReelSpins::SpinStart();
  SlotSound& sound = SlotSound::Instance();
  if (!sound.curMainBgm.empty()) sound.DealMusic_PlayBaseGameLoopMusic(std::string(sound.curMainBgm));
}

void BaseSpins::KeepUnseenWins() const {
  if (!SlotModel().MainGame) return;
  const SpinWin win = SpinWin::Of(SlotModel().FeatureTotalWin(FeatureMainGame));
  if (win.IsBig() && GetSystem<ISlotGameSystem>()->CheckIsSpinFinish()) UnseenJackpots::KeepLargeWin(win.coins);
  UnseenJackpots::Keep(JackpotCoins());
}
std::int64_t BaseSpins::JackpotCoins() const {
  std::int64_t coins = 0;
  for (const auto& won : SlotModel().MainGame->jpWin) coins += won->jpWin;
  return coins;
}

Task<> BaseSpins::Result(StepContext now) {
  View().UpdateBottomBar(BettingDisplayStatus::Normal, FeatureMainGame);
  if (View().Shown() != 0) View().ShowBoard(0);
  if (!now.isReEnter) KeepUnseenWins();
  Land(SlotModel().MainGame, now);
  co_return;
}

Task<> BaseSpins::FlyWhileCounting(Task<> flight) {
  const bool isCovered =
      SlotModel().HasFreeGame || SlotModel().HasBonusGame || SpinWin::Of(FeatureMainGame).HasDisplay();
  if (!isCovered) co_return flight.Detach();
  co_await flight;
}

Task<> BaseSpins::SpinEnd(StepContext now) {
  co_await BeforeWin(now);
  View().ShowLines();
  co_await ShowWin(now);
  GetArchitecture().SendEvent(
      BottomSpinEndEvent{.State = int(BettingDisplayStatus::Normal), .CanUpdateFreeGameTime = true});
  co_await AfterWin(now);
  if (!GetSystem<ISlotGameSystem>()->CheckIsSpinFinish()) {
    co_await Lines(now);
    View().Board().HideShowServerLine();
    co_await AfterLines(now);
    ResetSkip();  // an earlier press of STOP doesn't count for what follows
    co_await ShowFeature(now);
  }
  View().ContinueTurn(now.isReEnter);
}
