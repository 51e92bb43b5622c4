#include "themes/theme10050/ui_theme.h"

#include "slot/machine/jackpot_bar.h"
#include "slot/sound/slot_sound.h"
#include "slot/widgets/screen_shaker.h"
#include "ui/delay_manager.h"
#include "ui/widgets/anim_api.h"

using namespace LockLink;
using DelayManager::WaitTimeAsync;

namespace Theme10050 {

void UITheme_10050::OnInit() {
  LinkView::OnInit();
  ShowTier(kTurningJackpots - 1);
  Jackpots().bringForward = [this](int row) {
    if (row < kTurningJackpots) ShowTier(row);
  };
}

// Moves the flame, `top`: above the rows in the bonus, otherwise beside the reels.
void UITheme_10050::OnBoardShown(int board) {
  LinkView::OnBoardShown(board);
  const bool isBonus = board == Theme10032::LinkBoard;
  top->anchoredPosition = isBonus ? Vec2{0, 230} : Vec2{-206, 190};
  if (!isBonus) top->SetActive(false);
}

// Shows the jackpots in turn, for six seconds each.
void UITheme_10050::ShowTier(int tier) {
  constexpr double kShowTime = 6;
  for (int i = 0; i < kTurningJackpots; ++i) tiers[i]->SetActive(i == tier);
  Cancel(turn_);
  turn_ = After(kShowTime, [this, tier] { ShowTier((tier + kTurningJackpots - 1) % kTurningJackpots); });
}

// Shared code uses the sound names of theme10032. Returns this machine's name for such a sound, or an empty text for no
// sound.
std::string UITheme_10050::OwnName(const std::string& sound) const {
  static const std::map<std::string, std::string> kNames = {{"land", "land_fireball"},
                                                            {"freegame_land", "land_fireball"},
                                                            {"scattr1", "scatter1"},
                                                            {"scattr2", "scatter2"},
                                                            {"scattr3", "scatter3"},
                                                            {"scattr4", "scatter4"},
                                                            {"scattr5", "scatter5"},
                                                            {"freegame_transition", "fireball_transition"},
                                                            {"frielin_land", ""},
                                                            {"wheel_shining", "wheel_hit"},
                                                            {"wheel_light", ""},
                                                            {"wheel_end", ""},
                                                            {"land_line", "land_circle"},
                                                            {"bonus_land", "land_fireball"},
                                                            {"coin_collection", ""},
                                                            {"coin_hit", "wheel_ice"},
                                                            {"press_pop", ""},
                                                            {"diamond_pop", "respin_transition"},
                                                            {"bonus_unlock", "respin_unlock"},
                                                            {"result_change", "fire_result"},
                                                            {"bonusgame_end", "respin_end"},
                                                            {"total_result", "fireball_move"}};
  const auto own = kNames.find(sound);
  return own == kNames.end() ? sound : own->second;
}

bool UITheme_10050::SkipsFrameDelay() const {
  return WasQuickStopped() || (State() == E_FEATURE_GAME::FeatureMainGame && GetModel<ISlotGameModel>()->IsAutoSpin());
}

bool UITheme_10050::OnColumnFull(int) {
  Play("land_fireball_last");
  ScreenShaker::On(*Board().node, 0.5F).run();
  return true;
}

const char* UITheme_10050::PaidCoinSound(int number) const {
  constexpr const char* kNames[] = {"respin_collect", "collect1", "collect2", "collect3", "collect4",
                                    "collect5",       "collect6", "collect7", "collect8"};
  return kNames[std::clamp(number, 0, int(std::size(kNames)) - 1)];
}

void UITheme_10050::Throw(int column, Cell at, Vec3 to, float time) {
  Node* const coin = ColumnsOf(Shown()).At({column, at.y});
  if (!coin) return;
  Node* const flying = coin->Copy(UIKit::Root().GetTransform(UILevel::PopUI));
  flying->SetPosition(coin->Position());
  AnimAPI::FlyAnimStraight(*flying, {.start = coin->Position(), .end = to, .time = time}, [flying = Ref(flying)] {
    if (flying) flying->DestroyLater();
  });
}

// The coins are fireballs. Lets those of a column fly into the wheel together.
Task<> UITheme_10050::FlyColumnToWheel(int column) {
  constexpr float kFlareTime = 0.5F, kFlightTime = 0.5F;
  for (int y = 0; y < kRows; ++y)
    if (Node* const coin = ColumnsOf(Shown()).At({column, y})) PunchScale(*coin, {0.25F, 0.25F, 0}, kFlareTime, 1);
  co_await WaitTimeAsync(kFlareTime);
  Play("wheel_fly");
  for (int y = 0; y < kRows; ++y) Throw(column, {column, y}, Wheel().Window().Position(), kFlightTime);
  co_await WaitTimeAsync(kFlightTime);
}

// The coins are fireballs. Lets those of a column fly into the flame, one after the other.
Task<> UITheme_10050::FlyColumnToBonus(int column) {
  constexpr float kFlightTime = 0.5F, kNextDelay = 0.7F;
  MachineState::ResetSkip();
  Play("firelin_appears");
  top->SetActive(true);
  co_await MachineState::SkippableWait(1);
  for (int y = 0; y < kRows; ++y) {
    if (!Stays(ColumnsOf(Shown()).Coins()[std::size_t(column)][std::size_t(y)])) continue;
    Play("firelink_fly");
    Throw(column, {column, y}, top->Position(), kFlightTime);
    co_await MachineState::SkippableWait(kFlightTime);
    Play("firelink_hit");
    PunchScale(*top, {0.2F, 0.2F, 0}, kNextDelay - kFlightTime, 1);
    co_await MachineState::SkippableWait(kNextDelay - kFlightTime);
  }
  co_await WaitTimeAsync(0.5F);
}

// The coins are fireballs. Lets one fly out of the flame to its cell on the bonus's board.
Task<> UITheme_10050::ShowFirstCoin(Node& held) {
  constexpr float kFlightTime = 0.5F;
  const Ref<Node> coin = &held;
  const Vec3 place = held.Position();
  held.SetActive(true);
  held.SetPosition(top->Position());
  MoveTo(held, place, kFlightTime);
  Play("firelink_fly");
  co_await MachineState::SkippableWait(kFlightTime);
  Play("fireball_frame");
  if (coin) PunchScale(*coin, {0.25F, 0.25F, 0}, 0.3F, 1);
}

Task<> UITheme_10050::OnCoinsShown() {
  constexpr float kShowTime = 1;
  Play("fire_line");
  co_await WaitTimeAsync(kShowTime);
  top->SetActive(false);
}

Task<> UITheme_10050::HighlightColumn(int column) {
  constexpr float kShowTime = 1;
  constexpr int kNoPromise = -1;
  Play("land_circle");
  LightReel(column, kNoPromise, true);
  co_await WaitTimeAsync(kShowTime);
  LightReel(column, kNoPromise, false);
}

}  // namespace Theme10050
