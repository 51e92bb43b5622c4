#include "themes/theme10002/map.h"

#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/config/machine_data.h"
#include "slot/machine/machine_view.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10002/skills.h"
#include "ui/delay_manager.h"

namespace Theme10002 {

namespace {

Ref<ISlotGameModel> Slot() { return GameApp::Interface().GetModel<ISlotGameModel>(); }
bool IsHousePlayed() { return Slot()->HasFreeGame && OwnMessage<Slot2::THoodFreeGame>(Slot()->FreeGame)->mapFg; }
bool IsStepWon() { return IsHousePlayed() || (Slot()->HasBonusGame && !BonusGame()->respinBonus); }
// True if the player is at a house whose free games are over.
bool IsHousePassed() { return IsHouse(Map()->stage) && !IsHousePlayed(); }

}  // namespace

// --- The basket ---

bool RedcapMeter::Collects(int symbol) const { return symbol == kWild; }
float RedcapMeter::Progress() const { return Filled(*Map()); }
bool RedcapMeter::HasStep() const { return IsStepWon(); }
float RedcapMeter::Waits(bool flies) const {
  constexpr float kFlightTime = 1.2F, kPauseWhenFull = 2;
  return (flies ? kFlightTime : 0) + (HasStep() ? kPauseWhenFull : 0);
}
void RedcapMeter::FillUpTo(float part) {
  if (part >= 1) SlotSound::Instance().PlaySound("th10002_collect_full");
  MapMeter::FillUpTo(part);
}
void RedcapMeter::OnFull() {
  constexpr float kRingTime = 2;
  SlotSound::Instance().PlayCommonBell();
  Dance(kRingTime);
}
int RedcapMeter::NextPicture() const { return IsHouse(Map()->stage % kSteps + 1); }

// --- The map ---

class UIMap_10002 : public StageMap {
 public:
  UIMap_10002() : StageMap(kSteps, {.machine = "th10002_", .opens = "map_open", .moves = "pass1"}) {
    pace.slides = 0, pace.pauseTime = 1.3F;
  }

 private:
  // After the last house, the path begins again.
  int Reached() override { return Map()->stage == kSteps && IsHousePassed() ? 0 : *Map()->stage; }
  int Next() override { return Map()->stage; }  // the server has already counted this step

  void ShowStep(Node& step, int number, int reached) override {
    StageMap::ShowStep(step, number, reached);
    if (!IsHouse(number)) return;
    const auto map = Map();
    // Skips the current house (a step with free games) if its free games are over.
    const bool begins = IsHousePassed();
    const auto house = std::ranges::lower_bound(kHouses, std::max(int(map->stage), 1) + begins);
    const int next = house == kHouses.end() ? 0 : *house;
    // The map doesn't show a new skill until the player has seen the dialog about it.
    const bool isNew = Data<StageMapData>()->advances && BonusGame()->pickRes == kSkillWon;
    const int hidden = isNew ? Cfg_10002::SkillAt(map->stage) : 0;
    const bool isPassed = number <= reached && number != next;
    ShowPart(step, "skills", !isPassed);
    ShowPart(step, "Helps", isPassed);
    const std::string key = "MapSkillCount_" + std::to_string(number);
    int helps = 0;
    for (const int skill : Cfg_10002::SkillsOf(number)) {
      const bool isWon = number == next && !begins && IsWon(*map, skill);
      helps += isWon;
      Node* const line = step.FindDeep("Skill" + std::to_string(skill));
      if (!line) continue;
      line->Find("Name")->Get<Text>()->SetText(SkillName(skill));
      line->Find("Right")->SetActive(isWon && skill != hidden);
    }
    // The server only sends the boosts (skills) for the next house. So the device saves how many boosts each house had.
    if (number == next) SaveMachineData(key, helps);
    if (Node* const line = isPassed ? step.FindDeep("Helps") : nullptr) {
      const int had = LoadMachineData<int>(key);
      line->Get<Text>()->SetText(had == 0 ? "NO BOOSTS" : std::to_string(had) + (had == 1 ? " BOOST" : " BOOSTS"));
    }
  }
  Task<> OpenStep(Node& step, int number) override {
    constexpr float kHouseDelay = 0.9F, kPiesDelay = 0.5F;
    if (IsHouse(number)) PlaySound("pass3");
    DelayManager::WaitTime(IsHouse(number) ? kHouseDelay : kPiesDelay, [isHouse = IsHouse(number)] {
      SlotSound::Instance().PlaySound(isHouse ? "th10002_booster_right" : "th10002_transition_map");
    });
    return StageMap::OpenStep(step, number);
  }
  Vec3 FigureAt(int step) override {
    constexpr Vec3 kBeforeHouse{-120, -110, 0};
    return IsHouse(step) ? mapItems[step - 1]->LocalPosition() + kBeforeHouse : StageMap::FigureAt(step);
  }
};

Ref<StageMap> RedcapMeter::OpenMap(StageMapData data) {
  return UIKit::OpenPanel<UIMap_10002>(UILevel::PopUI, std::move(data));
}

}  // namespace Theme10002
