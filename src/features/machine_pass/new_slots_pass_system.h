#pragma once
// The passes of new machines: their missions, levels and rewards.

#include "api/mission.h"
#include "api/remote_config.h"
#include "features/machine_pass/custom_pass.h"
#include "features/machine_pass/new_slots_pass_model.h"

namespace PlatEvent {
struct MissionInfo;
struct ProductInfo;
struct Rsp_NotifyPayResult;
}  // namespace PlatEvent

struct UpdateNewSlotsMission {};      // sent when the current machine's mission makes progress
struct NewSlotsSwitchNextMission {};  // sent when the current machine's mission is complete

class NewSlotsPassSystem : public AbstractSystem, public INewSlotsPassSystem {
 public:
  using Goods = std::vector<msg::Sub<PlatEvent::GoodsCfg>>;
  static constexpr auto kJigsawTitle = "JIGSAW";  // of unseen coins for a duplicate piece
  static NewSlotsPassSystem& Instance();
  static int ThemeHere();  // the current machine's ID in the lobby, which differs from its SceneID

  // --- New machines ---
  bool IsNewSlotsTheme(int playID) override;
  std::int64_t OpensForAllAt(int playID);  // in Unix seconds
  bool IsNewSlotsLockOver(int playID);     // true: the machine is open to all players, not only to owners of its pass
  bool IsNewSlotsUnLock(int playID) override;
  // Unix time in seconds at which the machine stops being new, and its pass ends
  std::int64_t GetThemeLastTimeNo10(int playID);
  std::vector<int> GetNewSlotsList() override;
  int GetNewSlotsThemeID() override;
  void InitNewSlotsData() override;
  void EnterSlotsReq() override;

  // --- Missions, of which only one is active at a time ---
  void UpdateMission() override;
  msg::Sub<PlatEvent::MissionInfo> GetCurMission(int playID);  // null if the machine has no missions
  int GetCurMissionIndex(int playID);
  int GetCurMissionStars(int playID);  // stars that the current mission adds to the pass
  std::string GetMissionDes(int playID);
  std::int64_t GetCurMissionBet(int playID);  // lowest bet that counts for the mission
  bool CheckBet(int playID);

  // --- Levels; cycles count from 0 ---
  bool HasPass(int playID);  // true: the server has sent data for this machine's pass
  // Number of unclaimed rewards in the current machine's pass. Stays the same during a turn, unless CountWaiting is
  // called.
  int Waiting();
  void CountWaiting();
  int CycleCount(int playID);
  const PlatEvent::UserPassInfo& Cycle(int playID, int cycle);
  const PlatEvent::PassInfo& ConfigOf(int playID, int cycle);
  int GetPassMaxLv(int playID);
  // Returns the highest level for which the player has collected the last paid reward. The pass repeats this reward
  // after its last level.
  int EndlessLevel(int playID, int cycle);
  int EndlessDue(int playID, int cycle);  // how often the player can collect the last level's paid reward now
  Goods GetCurCanCollectGoods(int playID, bool isPlus);  // rewards that the player can collect now
  // rewards that the player gets only with the paid track; the page that sells this track shows them
  Goods GetAllUnCollectGoods(int playID);
  int GetUnclaimedPass(int playID);
  void CollectPass(int playID, int cycle, int passType);

  int SawPuzzleProgress(int playID);  // number of different pieces of the jigsaw that the player has
  void CollectJigsaw(int playID);

  // --- Purchase; the price may change once the machine is open to all players ---
  msg::Sub<PlatEvent::ProductInfo> Product(int playID);  // returns null if the pass isn't for sale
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
  int Paid();     // machine whose pass is paid, but not unlocked yet; 0: none
  void Unlock();  // asks the server to unlock the pass of the machine that Paid returns
  Task<> ShowUnlocked();
  void CheckMissionReset(int playID);
  std::optional<QHModelData::NewSlotsTime> TimeOf(int playID);
  void Request(const QHModelData::NewSlotsTime& time);

  bool resetDirty = false;  // true while new missions are being requested, after all old ones were finished
  int waiting_ = 0;         // result of the last CountWaiting
  int jigsaw_ = 0;          // the machine whose jigsaw prize was requested last
  int buying_ = 0;          // the machine whose pass is being bought
  msg::Sub<PlatEvent::ProductInfo> buyInfo;  // product being bought; null: none
};
