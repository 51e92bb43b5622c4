#include "themes/theme10019/wheels.h"
#include "ui/panels/panel_transitions.h"

#include <optional>

#include "api/slot_kinds.h"
#include "engine/random.h"
#include "protocol/Theme1019.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/config/machine_data.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "slot/wheels/wheel_spin.h"
#include "themes/theme10019/games_plate.h"
#include "themes/theme10019/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10019 {

namespace {

constexpr const char* kKept = "wheels";  // key under which the wheels' last fields are saved

// Returns the number of a field that shows this result. If there are several such fields, chooses one at random.
int FieldOf(WheelNumber which, int result) {
  std::vector<int> fits;
  for (int i = 0; i < int(std::size(kFields[which])); ++i)
    if (kFields[which][i] == result) fits.push_back(i);
  return fits.empty() ? 0 : fits[std::size_t(Random::Int(0, int(fits.size())))];
}

// Returns how many times the field's jackpot is paid. Only MINOR and MINI fields have a multiplier.
int TimesOf(int result, const std::vector<std::int32_t>& marks) {
  const auto place = std::size_t(result - MinorField);
  return result >= MinorField && result <= OtherMiniField && place < marks.size() ? std::max(marks[place], 1) : 1;
}

int KindOf(int wheel, int super) {
  if (super > 0) return super >= SuperSawField && super <= SuperMansionField ? super - SuperSawField + SuperSaws : 0;
  return wheel >= SawField && wheel <= MansionField ? wheel - SawField + Saws : 0;
}

}  // namespace

// --- Behind the reels ---

void Wheels::OnFrame() {
  constexpr float kSpeed = 2.142857F;  // degrees per second; the super wheel turns the other way
  if (!idles_) return;
  for (const WheelNumber which : {NormalWheel, SuperWheel}) {
    float& angle = discs[which]->rotation.z;
    angle = std::fmod(angle + (which == SuperWheel ? -kSpeed : kSpeed) * Time::Delta(), 360.F);
  }
}

void Wheels::Rest(const std::vector<std::int32_t>& times) {
  idles_ = true;
  for (int i = 0; i < marks.Count(); ++i) {
    const int mark = std::size_t(i) < times.size() ? times[std::size_t(i)] : 1;
    marks[i]->SetText(mark > 1 ? "x" + std::to_string(mark) : "");
  }
}

void Wheels::StandAgain() {
  const auto fields = LoadMachineData<std::vector<int>>(kKept);
  for (std::size_t i = 0; i < std::min<std::size_t>(fields.size(), 2); ++i)
    if (fields[i] >= 0) discs[int(i)]->rotation.z = (float(fields[i]) + 0.5F) * kField;
  idles_ = false;
}

// --- In front of the reels ---

void Wheels::Put(WheelNumber which, bool isInFront) {
  constexpr float kMoveTime = 0.6F, kSmallScale = 0.53F, kLargeScale = 0.84F;
  constexpr Vec2 kPlaces[] = {{-178, 172}, {178, 172}}, kMiddle{0, -4};
  Node& wheel = *wheels[which];
  FadeOver(wheel);  // the dark stage is between the two places
  wheel.SetParent(isInFront ? stage->Find("Front") : room.Get());
  FadeIn(wheel);
  AnchorMoveTo(wheel, isInFront ? kMiddle : kPlaces[which], kMoveTime);
  ScaleTo(wheel, isInFront ? kLargeScale : kSmallScale, kMoveTime);
  pointers[which]->SetActive(isInFront);
  if (!isInFront) lights[which]->SetActive(false);
}

Task<> Wheels::BringToFront(WheelNumber which, const std::string& title) {
  constexpr float kEntryTime = 1.333F;
  idles_ = false;
  if (!stage->ActiveSelf()) FadeIn(*stage);
  plate->SetActive(false);
  button->node->SetActive(false);
  stageTitle->SetText(title);
  PunchScale(*stageTitle->node->Parent(), {0.2F, 0.2F, 0}, 0.6F, 3);
  const WheelNumber other = which == NormalWheel ? SuperWheel : NormalWheel;
  if (wheels[other]->Parent() != room.Get()) Put(other, false);
  Put(which, true);
  SlotSound::Instance().StopAllLoopMusic();
  Play("wheel_star");
  co_await WaitTimeAsync(kEntryTime);
}

void Wheels::GoBack(float seconds) {
  FadeOut(*stage, seconds);
  for (const WheelNumber which : {NormalWheel, SuperWheel})
    if (wheels[which]->Parent() != room.Get()) Put(which, false);
}

Task<> Wheels::WaitForPress() {
  constexpr float kTapTimeout = 5;
  button->node->SetActive(true);
  co_await AwaitTap({button.Get()}, {}, kTapTimeout);
  button->node->SetActive(false);
}

// Kicks the pointer when a border between two fields passes it.
void Wheels::Kick(WheelNumber which, float from, float to) {
  if (std::floor(from / kField) != std::floor(to / kField)) ::Kick(*pointers[which], from, to);
}

// Turns the wheel until it stops at the result's field.
Task<> Wheels::Turn(WheelNumber which, int result) {
  // The speed is in degrees per second, the angle in degrees.
  constexpr float kSpeed = 180, kBrakingAngle = 660, kHoldTime = 2;
  const int field = FieldOf(which, result);
  auto kept = LoadMachineData<std::vector<int>>(kKept);
  if (which == NormalWheel || kept.size() != 2) kept = {-1, -1};
  kept[which] = field;
  SaveMachineData(kKept, kept);

  SlotSound& sound = SlotSound::Instance();
  sound.DealMusic_EnterBonusGame("th10019_wheel_bgm");
  Play("wheel_spin");
  const Ref<Node> disc = discs[which].Get();
  const float end = (float(field) + 0.5F) * kField;
  float way = std::fmod(end - kBrakingAngle - disc->rotation.z, 360.F);
  if (way <= 0) way += 360;
  const auto turn = [&](float to, float seconds, Ease ease) {
    TweenTo([disc] { return disc->rotation.z; },
            [this, which, disc](float angle) {
              Kick(which, disc->rotation.z, angle);
              disc->rotation.z = angle;
            },
            to, seconds)
        ->SetTarget(*disc)
        ->SetOwner(*this)
        ->SetEase(ease);
    // Doesn't wait for the tween itself, because MachineWatchdog would take the machine for stuck.
    return WaitTimeAsync(seconds);
  };
  const float brakesAt = disc->rotation.z + way;
  co_await turn(brakesAt, way / kSpeed, Ease::Linear);
  co_await turn(brakesAt + kBrakingAngle, kBrakingAngle * 2 / kSpeed, Ease::OutQuad);
  disc->rotation.z = end;
  lights[which]->SetActive(true);
  sound.StopSound("th10019_wheel_spin");
  sound.PlayCommonBell();
  co_await WaitTimeAsync(kHoldTime);
  lights[which]->SetActive(false);
}

Task<> Wheels::ShowGames(int kind, int spins) {
  constexpr float kShowTime = 4;
  constexpr const char* kNames[] = {"SAW GAMES", "HAT GAMES", "MANSION GAMES"};
  constexpr const char* kPictures[] = {"saw", "hat", "houses_3"};
  const bool isSuper = kind >= SuperSaws;
  const int which = kind - (isSuper ? SuperSaws : Saws);
  plate->GetOrAdd<GamesPlate>()->Say(std::string("theme10019/") + kPictures[which],
                                     (isSuper ? "SUPER " : "") + std::string(kNames[which]),
                                     std::to_string(spins) + " FREE GAMES");
  Play("wheel_end");
  co_await WaitTimeAsync(kShowTime);
}

// --- The bonus ---

namespace {

class WheelBonus : public MachineState {
  UITheme_10019& Theme() const { return static_cast<UITheme_10019&>(View()); }

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, E_FEATURE_GAME::FeatureBonusGame);
    if (View().Shown() != BaseBoard) View().ShowBoard(BaseBoard);
    const auto bonus = SlotModel().BonusGame;
    const auto own = OwnMessage<Slot2::T3ZiriviZadeBonusGame>(bonus);
    Theme().wolf->Hide();
    Theme().wheels->Rest(own->jpMulti);
    // True if the player collected the jackpot before re-entry.
    const bool isTold = !bonus->jpWin.empty() && IsCollected(bonus->jpWin.front()->jpId);
    if (!isTold) co_await TurnThem(*own, now.isReEnter);
    // waits for the machine to load, in case TurnThem was left out
    co_await SlotGame::AfterEntryPopUps();
    TurnTotal::AddRemaining();
    co_await Collected(E_FEATURE_GAME::FeatureBonusGame);
    View().ContinueTurn(now.isReEnter);
  }
  Task<> TurnThem(const Slot2::T3ZiriviZadeBonusGame& own, bool isReEnter) {
    constexpr float kGamesFadeTime = 1.167F, kFadeTime = 0.933F;
    Wheels& wheels = *Theme().wheels;
    co_await SlotGame::AfterEntryPopUps();  // waits for the machine to load, and for its first pop-ups
    if (isReEnter) SlotSound::Instance().PlayCommonBell();
    if (own.wheelResult > 0) {
      co_await wheels.BringToFront(NormalWheel, "BONUS WHEEL");
      co_await wheels.WaitForPress();
      co_await wheels.Turn(NormalWheel, own.wheelResult);
    }
    if (own.wheelResult == 0 || own.wheelResult == UpgradeField) {
      co_await wheels.BringToFront(SuperWheel, "SUPER WHEEL");
      if (own.wheelResult == 0) co_await wheels.WaitForPress();
      co_await wheels.Turn(SuperWheel, own.superWheelResult);
    }
    const int kind = KindOf(own.wheelResult, own.superWheelResult);
    const bool bringsGames = kind > 0 && SlotModel().FreeGame;
    if (bringsGames) co_await wheels.ShowGames(kind, SlotModel().FreeGame->totalFreeSpins);
    wheels.GoBack(bringsGames ? kGamesFadeTime : kFadeTime);
    if (const auto& jackpots = SlotModel().BonusGame->jpWin; !bringsGames && !jackpots.empty())
      co_await TellJackpot(*jackpots.front(), TimesOf(own.wheelResult, own.jpMulti));
  }
  Task<> TellJackpot(const Slot2::TJpWin& won, int times) {
    const auto told = msg::Clone(won);
    told->jpMulti = times;
    co_await ShowJackpot(told, {.countsWhole = true});
  }
};

}  // namespace

MachineState* AddWheelBonus(Node& on) { return on.Add<WheelBonus>(); }

}  // namespace Theme10019
