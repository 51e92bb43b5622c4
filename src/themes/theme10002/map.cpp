#include "themes/theme10002/map.h"

#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/config/kept_data.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/machine_view.h"
#include "slot/net/slot_game_net.h"
#include "themes/theme10002/skills.h"

namespace Theme10002 {

namespace {

Ref<ISlotGameModel> Slot() { return GameApp::Interface().GetModel<ISlotGameModel>(); }
bool IsHousePlayed() { return Slot()->HasFreeGame && Own<Slot2::THoodFreeGame>(Slot()->FreeGame)->mapFg; }
bool IsStepWon() { return IsHousePlayed() || (Slot()->HasBonusGame && !BonusGame()->respinBonus); }
// He stands at a house that has had its games: what he wins from now on is for the next one.
bool IsHouseOver() { return IsHouse(Map()->stage) && !IsHousePlayed(); }

}  // namespace

// --- The basket ---

bool RedcapMeter::Collects(int symbol) const { return symbol == kWild; }
float RedcapMeter::Progress() const { return Filled(*Map()); }
bool RedcapMeter::HasStep() const { return IsStepWon(); }
int RedcapMeter::NextPicture() const { return IsHouse(Map()->stage % kSteps + 1); }

// --- The way ---

class UIMap_10002 : public StageMap {
 public:
  UIMap_10002() : StageMap(kSteps, {"th10002_", "map_open", "map_close", "pass1"}) {}

 private:
  int Reached() override { return Map()->stage; }
  int Next() override { return Map()->stage; }  // the server has counted it

  void ShowStep(Node& step, int number, int reached) override {
    StageMap::ShowStep(step, number, reached);
    if (!IsHouse(number)) return;
    const auto map = Map();
    const bool begins = IsHouseOver();  // without any help
    const auto house = std::ranges::lower_bound(kHouses, std::max(int(map->stage), 1) + begins);
    const int next = house == kHouses.end() ? 0 : *house;
    // What a pie has yet to bring is not there before he has seen it.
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
    // The server only tells of the next house; the device knows what those before it have had.
    if (number == next) KeepData(key, helps);
    if (Node* const line = isPassed ? step.FindDeep("Helps") : nullptr) {
      const int had = KeptData<int>(key);
      line->Get<Text>()->SetText(had == 0 ? "NO BOOSTS" : std::to_string(had) + (had == 1 ? " BOOST" : " BOOSTS"));
    }
  }
  Task<> OpenStep(Node& step, int number) override {
    constexpr float kRight = 0.9F;
    PlaySound(IsHouse(number) ? "pass3" : "pass1");
    if (IsHouse(number)) After(kRight, [this] { PlaySound("booster_right"); });
    return StageMap::OpenStep(step, number);
  }
  Vec3 FigureAt(int step) override {
    constexpr Vec3 kBeforeHouse{-120, -110, 0};
    return IsHouse(step) ? mapItems[step - 1]->LocalPosition() + kBeforeHouse : StageMap::FigureAt(step);
  }
};

void RedcapMeter::OpenMap(StageMapData data) { UIKit::OpenPanel<UIMap_10002>(UILevel::PopUI, std::move(data)); }

Task<> ShowNewSkill() {
  co_await OnceHeIsBack();
  const auto closed = std::make_shared<Promised<bool>>(*SlotGameNet::Instance);
  StageMapData data;
  data.passes = 3;
  data.closeBack = [closed] { closed->Set(true); };
  UIKit::OpenPanel<UIMap_10002>(UILevel::PopUI, std::move(data));
  co_await *closed;
}

}  // namespace Theme10002
