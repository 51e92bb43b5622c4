#pragma once
// Seasonal events: the bingo cards ("Razovo"), the dream town, and the holiday event ("Halloween").

#include "engine/node.h"
#include "framework/architecture.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct DreamTownRankPointAdd;
struct HolidayModuleCfg;
struct LevelRushRecv;
struct PassInfo;
struct Rsp_ColBookFreeReward;
struct Rsp_ColBookRanBoxReward;
struct Rsp_CollectGoldMarbleReward;
struct Rsp_CollectHolidayFree;
struct Rsp_CollectMarbleSpinReward;
struct Rsp_GetDreamTownData;
struct Rsp_HolidayDataChange;
struct Rsp_HolidayMarbleChange;
struct Rsp_HolidayMarbleGetMul;
struct Rsp_HolidayMarbleSpin;
struct Rsp_HolidaySendMarble;
struct Rsp_OpenBookNormalBox;
struct Rsp_OpenBookWildBox;
struct Rsp_OutBookBox;
struct Rsp_SetDreamTownGuide;
struct Rsp_SpinOutHolidayPassExp;
struct Rsp_exchangeHolidayStore;
struct UserDreamTownData;
struct UserPassInfo;
}  // namespace PlatEvent

struct IRazovoSystem {
  // Requests the data of a bingo card, to open the card. `index`: the card's number.
  virtual void GetRazovoInfo(int index) = 0;
  virtual void SpinRazovo(int index) = 0;
  // Puts a wild on a cell of the bingo card.
  // - `acType`: 2 for a normal wild, which stays in its column; 3 for a gold wild, which fits anywhere
  // - `wildIndex`: the reel that has brought the wild
  virtual void SelectRazovoItem(int index, int x, int y, int acType, int wildIndex) = 0;
  virtual void SkipBingo(int bingoIndex) = 0;  // lets the server play the rest of the card
  virtual void RevertData() = 0;               // clears the card when its game is over

 protected:
  ~IRazovoSystem() = default;
};

struct IBuildDreamSystem {
  virtual void ReqGetDreamTownData() = 0;

 protected:
  ~IBuildDreamSystem() = default;
};

// Shows the player's new points in the ranking of the dream town, and then calls `callBack`.
struct UIBuildDreamOpenBox4Data : UIPanelData {
  msg::Sub<PlatEvent::DreamTownRankPointAdd> info;
  std::function<void()> callBack;
};

// The parts of the holiday event, each with its own dates.
enum class EnumHalloweenModule { Pass = 1, Rank, Pig, Shop, Excharge, Marble };

struct IHalloweenSystem {
  virtual bool CheckIsShow() = 0;                // true while the holiday event runs
  virtual void SetShowHalloween(bool init) = 0;  // updates whether the event is running; `init` is true after a login
  // Returns the dates of a part of the event, or none if no event runs. A part without its own dates gets the dates of
  // the first part.
  virtual msg::Sub<PlatEvent::HolidayModuleCfg> GetHolidayModuleCfg(EnumHalloweenModule module) = 0;

  // --- The pass. Players can reach its last level again and again, and collect the rewards later ---
  virtual msg::Sub<PlatEvent::PassInfo> GetPassInfoCfg() = 0;
  virtual msg::Sub<PlatEvent::UserPassInfo> GetUserPassInfo() = 0;
  virtual int GetLastCfgExp() = 0;  // number of points needed to reach the last level once more
  // number of unclaimed rewards of the last level, for each track; empty until the player has reached that level
  virtual std::vector<int> GetLastCfgMul() = 0;

 protected:
  ~IHalloweenSystem() = default;
};

struct IRazovoModel {
  // The last message about a bingo card. Players get such a card as the final reward of the level rush.
  msg::Sub<PlatEvent::LevelRushRecv> RushRecv;
  // The numbers on the bingo card, column by column. A marked cell is 0. Without a card, the list is empty.
  std::vector<std::vector<int>> BingoDial;
  int RazovoIndex = 0;  // number of the current card; -1: none
  // Each is true if a guide was already shown since the app's start: for spins, for normal wilds, for gold wilds.
  bool ShowSpinGuide = false, ShowNormalGuide = false, ShowSpecialGuide = false;

 protected:
  ~IRazovoModel() = default;
};

struct IBuildDreamModel {
  virtual msg::Sub<PlatEvent::UserDreamTownData>& UserDreamData() = 0;
  virtual void GuideBit(std::int64_t bits) = 0;  // saves which guides the player has seen, one bit each

 protected:
  ~IBuildDreamModel() = default;
};

struct IHalloweenModel {
  virtual bool IsShowHalloween() const = 0;
  virtual void IsShowHalloween(bool show) = 0;  // sends ShowHalloweenChangeEvent if this changes

 protected:
  ~IHalloweenModel() = default;
};

// --- Events ---

struct RspHolidayDataChangeEvent {
  msg::Sub<PlatEvent::Rsp_HolidayDataChange> msg;
};
struct RspHolidayMarbleChangeEvent {
  msg::Sub<PlatEvent::Rsp_HolidayMarbleChange> msg;
};
struct RspHolidayMarbleSpinEvent {
  msg::Sub<PlatEvent::Rsp_HolidayMarbleSpin> msg;
};
struct RspHolidayMarbleGetMulEvent {
  msg::Sub<PlatEvent::Rsp_HolidayMarbleGetMul> msg;
};
struct RspHolidaySendMarbleEvent {
  msg::Sub<PlatEvent::Rsp_HolidaySendMarble> msg;
};
struct RspCollectMarbleSpinRewardEvent {
  msg::Sub<PlatEvent::Rsp_CollectMarbleSpinReward> msg;
};
struct RspCollectGoldMarbleRewardEvent {
  msg::Sub<PlatEvent::Rsp_CollectGoldMarbleReward> msg;
};
struct RspCollectHolidayFreeEvent {
  msg::Sub<PlatEvent::Rsp_CollectHolidayFree> msg;
};
struct RspExchangeHolidayStoreEvent {
  msg::Sub<PlatEvent::Rsp_exchangeHolidayStore> msg;
};
struct RspSpinOutHolidayPassExpEvent {
  msg::Sub<PlatEvent::Rsp_SpinOutHolidayPassExp> msg;
};
struct HalloweenPassBuyCollectEvent {};
struct HalloweenBallTouchEndEvent {
  std::string name;
};
struct HalloweenDoubleMultEvent {};
struct FlushHalloweenRankChangeEvent {
  Ref<Node> Transform;
};
struct FlushHalloweenRankLstItemEvent {
  Ref<Node> Transform;
};
struct BuildDreamChangePageEvent {
  int index = 0;
};
struct BuildDreamEndEvent {};
struct Rsp_GetDreamTownDataEvent {
  msg::Sub<PlatEvent::Rsp_GetDreamTownData> msg;
};
struct Rsp_SetDreamTownGuideEvent {
  msg::Sub<PlatEvent::Rsp_SetDreamTownGuide> msg;
};
struct Rsp_OpenBookNormalBoxEvent {
  msg::Sub<PlatEvent::Rsp_OpenBookNormalBox> msg;
};
struct Rsp_OpenBookWildBoxEvent {
  msg::Sub<PlatEvent::Rsp_OpenBookWildBox> msg;
};
struct Rsp_OutBookBoxEvent {
  msg::Sub<PlatEvent::Rsp_OutBookBox> msg;
};
struct Rsp_ColBookFreeRewardEvent {
  msg::Sub<PlatEvent::Rsp_ColBookFreeReward> msg;
};
struct Rsp_ColBookRanBoxRewardEvent {
  msg::Sub<PlatEvent::Rsp_ColBookRanBoxReward> msg;
};
struct RspRazovoSpinEvent {
  msg::Sub<PlatEvent::LevelRushRecv> msg;
};
struct RazovoNormalWildEvent {
  msg::Sub<PlatEvent::LevelRushRecv> msg;
};
struct RazovoSpecialWildEvent {
  msg::Sub<PlatEvent::LevelRushRecv> msg;
};
struct RazovoSKipEvent {
  msg::Sub<PlatEvent::LevelRushRecv> msg;
};
struct NotifyRazovoBtnClickEvent {};
struct NotifyRazovoBtnLongPressEvent {};
struct NotifyRazovoBuyEvent {
  int spinNum = 0;
};
struct CloseBingoEvent {};
struct CacheBingoIndexEvent {};
