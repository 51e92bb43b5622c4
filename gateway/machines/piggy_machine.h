#pragma once
// Coins fill a meter, and each time it is full a piggy steps on along a map. In the boxes on its way a wheel turns and
// hands out boosters, in its buildings free games are played on boards that the boosters made larger. Where a player
// stands is in the map information of his last answer.

#include "gateway/slot_machine.h"
#include "protocol/Theme1001.msg.h"

class PiggyMachine : public SlotMachine {
 public:
  void Begin(Slot2::Rsp_Spin& first) const override;
  void PlanFreeSpin(const Slot2::Rsp_Spin& last, Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  void Complete(Slot2::Rsp_Spin& answer, const Plan& plan, const Result& result, Chance& chance) const override;

 protected:
  void ReadOwn(const nlohmann::json& config) override;
  std::vector<std::string> OwnWishes() const override { return {"coins", "map", "wheel", "stage"}; }
  std::int32_t FreeSpins(const Result& result, std::int32_t wheelId) const override;

 private:
  struct Step {
    bool isBuilding = false;
    std::int32_t coin = 0;     // what a building's piggies are worth, in average bets
    std::int32_t booster = 0;  // in a box
  };
  void FillMeter(Slot2::Rsp_Spin& answer, Slot2::TPiggyMapInfo& map, const Plan& plan, Chance& chance) const;
  void StepOn(Slot2::Rsp_Spin& answer, Slot2::TPiggyMapInfo& map, const Plan& plan, Chance& chance) const;
  void OpenBox(Slot2::Rsp_Spin& answer, Slot2::TPiggyMapInfo& map, const Plan& plan, Chance& chance) const;
  void OpenBuilding(Slot2::Rsp_Spin& answer, Slot2::TPiggyMapInfo& map) const;
  std::int32_t NextStage(std::int32_t stage, const Plan& plan) const;

  std::vector<Step> steps_;  // the first is step 1
};
