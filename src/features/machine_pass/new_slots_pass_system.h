#pragma once
// Which machines are new, and how far the player is in their passes. A pass has cycles: when all missions are done,
// the next one begins, and what waits in the former ones stays his.

#include "api/switches.h"
#include "features/machine_pass/custom_pass.h"
#include "features/machine_pass/new_slots_pass_model.h"

namespace PlatEvent {
struct ProductInfo;
struct Rsp_NotifyPayResult;
}  // namespace PlatEvent

struct UpdateNewSlotsMission {};      // the mission of the machine that is played has gone on
struct NewSlotsSwitchNextMission {};  // it is done

class NewSlotsPassSystem : public AbstractSystem, public INewSlotsPassSystem {
 public:
  using Goods = std::vector<msg::Sub<PlatEvent::GoodsCfg>>;
  static NewSlotsPassSystem& Instance();
  static int ThemeHere();  // of the machine that is played

  // --- Which are new ---
  bool IsNewSlotsTheme(int playID) override;
  bool IsNewSlotsLockOver(int playID);  // all may play it by now
  bool IsNewSlotsUnLock(int playID) override;
  std::int64_t GetThemeLastTimeNo10(int playID);  // when it is no longer new, in seconds
  std::vector<int> GetNewSlotsList() override;
  int GetNewSlotsThemeID() override;
  void InitNewSlotsData() override;
  void EnterSlotsReq() override;

  // --- Its missions, one after the other ---
  void UpdateMission() override;
  msg::Sub<PlatEvent::MissionInfo> GetCurMission(int playID);  // none: it has no missions
  int GetCurMissionIndex(int playID);
  int GetCurMissionStars(int playID);  // that it brings for the pass
  std::string GetMissionDes(int playID);
  std::int64_t GetCurMissionBet(int playID);  // from which on spins count
  bool CheckBet(int playID);

  // --- Its levels; cycles are counted from 0 ---
  bool HasPass(int playID);  // the server has told of it
  int Waiting();             // rewards of the pass of the machine that is played
  int CycleCount(int playID);
  const PlatEvent::UserPassInfo& Cycle(int playID, int cycle);
  const PlatEvent::PassInfo& ConfigOf(int playID, int cycle);
  int GetPassMaxLv(int playID);
  // Behind the last level its plus reward comes again and again: the last such level that was collected.
  int EndlessLevel(int playID, int cycle);
  int EndlessDue(int playID, int cycle);  // how many of them wait
  Goods GetCurCanCollectGoods(int playID, int cycle, bool isPlus);
  Goods GetAllUnCollectGoods(int playID);  // all that its purchase opens, the last level first
  int GetUnclaimedPass(int playID);
  void CollectPass(int playID, int cycle, int passType);

  int SawPuzzleProgress(int playID);  // cards that he has
  void CollectJigsaw(int playID);

  // --- Its purchase: dearer or not while the machine is locked ---
  msg::Sub<PlatEvent::ProductInfo> Product(int playID);  // none: it is not sold
  double GetNewSlotsPassPrice(int playID) override;
  void Buy(int playID);
  void StopBuying() { buyInfo = nullptr; }  // unless the payment has begun

  void OpenNewSlotsPass(int playID) override;
  void OpenSawPuzzle(int playID);
  void OpenSawPuzzleRule(int playID, int page);

 private:
  void OnInit() override;
  void ShowPurchase(const PlatEvent::Rsp_NotifyPayResult& result);
  int Paid();     // the machine whose pass is paid for and not open yet
  void Unlock();  // asks the server to open it
  void CheckMissionReset(int playID);
  std::optional<QHModelData::NewSlotsTime> TimeOf(int playID);
  void Request(const QHModelData::NewSlotsTime& time);

  bool resetDirty = false;                   // the next cycle was asked for
  int jigsaw_ = 0;                           // the machine whose jigsaw is being collected
  int buying_ = 0;                           // the machine whose pass is being bought
  msg::Sub<PlatEvent::ProductInfo> buyInfo;  // as it was offered
};
