#pragma once
// New machines, and the player's progress in their passes. A pass has cycles: after the last mission, the next cycle
// begins. Unclaimed rewards of earlier cycles can still be collected.

#include "api/remote_config.h"
#include "features/machine_pass/custom_pass.h"
#include "features/machine_pass/new_slots_pass_model.h"

namespace PlatEvent {
struct ProductInfo;
struct Rsp_NotifyPayResult;
}  // namespace PlatEvent

struct UpdateNewSlotsMission {};      // progress in the current machine's mission
struct NewSlotsSwitchNextMission {};  // the current machine's mission is complete

class NewSlotsPassSystem : public AbstractSystem, public INewSlotsPassSystem {
 public:
  using Goods = std::vector<msg::Sub<PlatEvent::GoodsCfg>>;
  static NewSlotsPassSystem& Instance();
  static int ThemeHere();  // the current machine's number in the lobby

  // --- New machines ---
  bool IsNewSlotsTheme(int playID) override;
  bool IsNewSlotsLockOver(int playID);  // the machine is open to all players
  bool IsNewSlotsUnLock(int playID) override;
  std::int64_t GetThemeLastTimeNo10(int playID);  // end of its time as a new machine, in seconds
  std::vector<int> GetNewSlotsList() override;
  int GetNewSlotsThemeID() override;
  void InitNewSlotsData() override;
  void EnterSlotsReq() override;

  // --- Missions, one after another ---
  void UpdateMission() override;
  msg::Sub<PlatEvent::MissionInfo> GetCurMission(int playID);  // null: no missions
  int GetCurMissionIndex(int playID);
  int GetCurMissionStars(int playID);  // stars that the mission brings for the pass
  std::string GetMissionDes(int playID);
  std::int64_t GetCurMissionBet(int playID);  // lowest bet that counts for the mission
  bool CheckBet(int playID);

  // --- Levels; cycles count from 0 ---
  bool HasPass(int playID);  // the server has sent the pass
  int Waiting();             // unclaimed rewards in the current machine's pass
  int CycleCount(int playID);
  const PlatEvent::UserPassInfo& Cycle(int playID, int cycle);
  const PlatEvent::PassInfo& ConfigOf(int playID, int cycle);
  int GetPassMaxLv(int playID);
  // After the last level, its plus reward is won again with each further level. Returns the level up to which these
  // rewards have been collected.
  int EndlessLevel(int playID, int cycle);
  int EndlessDue(int playID, int cycle);                 // number of repeated rewards that are unclaimed
  Goods GetCurCanCollectGoods(int playID, bool isPlus);  // in all cycles
  Goods GetAllUnCollectGoods(int playID);                // all rewards that the purchase unlocks
  int GetUnclaimedPass(int playID);
  void CollectPass(int playID, int cycle, int passType);

  int SawPuzzleProgress(int playID);  // pieces that the player has
  void CollectJigsaw(int playID);

  // --- Purchase; the price may change when the machine opens to all players ---
  msg::Sub<PlatEvent::ProductInfo> Product(int playID);  // null: not for sale
  double GetNewSlotsPassPrice(int playID) override;
  void Buy(int playID);
  void StopBuying() { buyInfo = nullptr; }  // cancels the purchase, unless the payment has begun

  void OpenNewSlotsPass(int playID) override;
  void OpenSawPuzzle(int playID);
  void OpenSawPuzzleRule(int playID, int page);

 private:
  void OnInit() override;
  Goods CanCollectInCycle(int playID, int cycle, bool isPlus);
  void ShowPurchase(const PlatEvent::Rsp_NotifyPayResult& result);
  int Paid();     // machine whose pass is paid for, but not unlocked; 0: none
  void Unlock();  // asks the server to unlock it
  void CheckMissionReset(int playID);
  std::optional<QHModelData::NewSlotsTime> TimeOf(int playID);
  void Request(const QHModelData::NewSlotsTime& time);

  bool resetDirty = false;                   // the next cycle has been requested
  int jigsaw_ = 0;                           // the machine whose jigsaw is being collected
  int buying_ = 0;                           // the machine whose pass is being bought
  msg::Sub<PlatEvent::ProductInfo> buyInfo;  // the product being bought
};
