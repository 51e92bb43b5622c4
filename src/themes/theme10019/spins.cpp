// The base game.

#include "slot/machine/spin_steps.h"
#include "slot/social/seat_game.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10019/ui_theme.h"
#include "ui/delay_manager.h"

namespace Theme10019 {

namespace {

class BaseSpins_10019 : public SeatGameSpins {
  enum Promised { BonusComes, FreeGamesCome, TicketLands, kPromised };
  int landing_ = 0;

 public:
  BaseSpins_10019() { previewDelay = Pause("MG_win_bonus"); }

 private:
  static bool Counts(int rule, int symbol) {
    if (rule == BonusComes) return symbol == WolfHouses::kBonus || symbol == WolfHouses::kSuperBonus;
    return symbol == (rule == TicketLands ? kTicket : WolfHouses::kScatter);
  }

  // Reels turn longer after two bonus symbols or four scatters. Tickets only have a landing sound.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const float seconds = Pause("MG_ting_scatter");
    const AnticipationRule rules[] = {{.counts = std::bind_front(Counts, BonusComes), .seconds = seconds},
                                      {.counts = std::bind_front(Counts, FreeGamesCome), .from = 4, .seconds = seconds},
                                      {.counts = std::bind_front(Counts, TicketLands), .reels = 0}};
    return Anticipate(reels, rules);
  }
  void ReelLands(int reel, bool isQuickStop) override {
    landing_ = reel;
    SeatGameSpins::ReelLands(reel, isQuickStop);
    const SlotGame& board = View().Board();
    if (HasPreview() && reel + 1 == int(board.Reels.size())) SlotSound::Instance().DealMusic_OutMuteLoopMusic();
    // SeatGameSpins::ReelLands plays only one landing sound. Adds the sounds of the reel's other special symbols.
    const int heard = std::size_t(reel) < board.landed.size() ? board.landed[std::size_t(reel)] : -1;
    for (int rule = heard + 1; heard >= 0 && rule < kPromised; ++rule)
      if (std::ranges::any_of(board.gameResult.FinalValues[std::size_t(reel)], std::bind_front(Counts, rule)))
        SlotSound::Instance().PlayReelStopWithInterval(LandingSound(rule));
    if (heard == TicketLands) SlotSound::Instance().PlayReelStop();
  }
  std::string LandingSound(int rule) override {
    const bool isHurried = View().WasQuickStopped();  // After STOP, all reels sound alike.
    if (rule == TicketLands) return "th10019_wolf_scatter" + std::to_string(isHurried ? 1 : landing_);
    return (rule == BonusComes ? "th10019_land" : "th10019_scatter") + std::to_string(isHurried ? 1 : landing_ + 1);
  }
  std::string AnticipationSound(int) override { return "th10019_round_s"; }

  // Free games begin after the paylines were shown. The bonus wheel begins at once.
  float PaylineTime(StepContext now) const override {
    return SlotModel().HasFreeGame ? SeatGameSpins::PaylineTime(now) : 0;
  }
  Task<> ShowFeature(StepContext now) override {
    constexpr float kSawsShowTime = 1.2F;
    if (now.isReEnter) co_return;
    if (SlotModel().HasBonusGame)
      co_await ShowTriggerSymbols(View().Board(), {SymbolType::Bonus}, kSawsShowTime);
    else
      co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10019>(); }

}  // namespace Theme10019
