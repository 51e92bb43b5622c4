// The base game.

#include "slot/machine/spin_steps.h"
#include "slot/social/common_game.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10019/ui_theme.h"
#include "ui/delay_manager.h"

namespace Theme10019 {

namespace {

class BaseSpins_10019 : public CommonGameSpins {
  enum Promised { BonusComes, FreeGamesCome, TicketLands, kPromised };
  int landing_ = 0;

  static bool Counts(int promise, int symbol) {
    if (promise == BonusComes) return symbol == WolfHouses::kBonus || symbol == WolfHouses::kSuperBonus;
    return symbol == (promise == TicketLands ? kTicket : WolfHouses::kScatter);
  }

  // Anticipation after two saws or four scatters. Tickets only have a landing sound.
  ReelMarks Marks(const Grid& reels) override {
    const float seconds = Pause("MG_ting_scatter");
    const Promise promises[] = {{.counts = std::bind_front(Counts, BonusComes), .seconds = seconds},
                                {.counts = std::bind_front(Counts, FreeGamesCome), .from = 4, .seconds = seconds},
                                {.counts = std::bind_front(Counts, TicketLands), .reels = 0}};
    return Anticipate(reels, promises);
  }
  void ReelLands(int reel, bool isHurried) override {
    landing_ = isHurried ? 0 : reel;
    CommonGameSpins::ReelLands(reel, isHurried);
    const SlotGame& board = View().Board();
    if (Announces() && reel + 1 == int(board.Reels.size())) SlotSound::Instance().DealMusic_OutMuteLoopMusic();
    // Plays the sound of each kind that has landed on the reel, not only of the first.
    const int heard = std::size_t(reel) < board.landed.size() ? board.landed[std::size_t(reel)] : -1;
    for (int promise = heard + 1; heard >= 0 && promise < kPromised; ++promise)
      if (std::ranges::any_of(board.gameResult.FinalValues[std::size_t(reel)], std::bind_front(Counts, promise)))
        SlotSound::Instance().PlayReelStopWithInterval(LandingSound(promise));
  }
  std::string LandingSound(int promise) override {
    if (promise == TicketLands) return "th10019_wolf_scatter" + std::to_string(landing_);
    return (promise == BonusComes ? "th10019_land" : "th10019_scatter") + std::to_string(landing_ + 1);
  }
  std::string LateSound(int) override { return "th10019_round_s"; }

  // The wheel comes without a pause for the paylines, unless free games follow.
  float LinesFor(Moment now) const override { return Slot().HasFreeGame ? CommonGameSpins::LinesFor(now) : 0; }
  Task<> ShowFeature(Moment now) override {
    constexpr float kSaws = 1.2F;
    if (now.isReEnter) co_return;
    if (Slot().HasBonusGame)
      co_await ShowBringers(View().Board(), {SymbolType::Bonus}, kSaws);
    else
      co_await ShowBringers(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10019>(); }

}  // namespace Theme10019
