#pragma once
// Seasonal events.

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
  // Opens that bingo card.
  virtual void GetRazovoInfo(int index) = 0;
  virtual void SpinRazovo(int index) = 0;
  // Places a wild on a cell: acType 2 a column's own one, 3 a gold one; wildIndex is the reel that brought it.
  virtual void SelectRazovoItem(int index, int x, int y, int acType, int wildIndex) = 0;
  virtual void SkipBingo(int bingoIndex) = 0;  // the server plays the rest of the card
  virtual void RevertData() = 0;               // clears the card after its end

 protected:
  ~IRazovoSystem() = default;
};

struct IBuildDreamSystem {
  virtual void ReqGetDreamTownData() = 0;

 protected:
  ~IBuildDreamSystem() = default;
};

// Points for the ranking of builders. The callback runs when they have been shown.
struct UIBuildDreamOpenBox4Data : UIPanelData {
  msg::Sub<PlatEvent::DreamTownRankPointAdd> info;
  std::function<void()> callBack;
};

// The parts of the holiday event, each with its own dates.
enum class EnumHalloweenModule { Pass = 1, Rank, Pig, Shop, Excharge, Marble };

struct IHalloweenSystem {
  virtual bool CheckIsShow() = 0;                // the holiday event is running
  virtual void SetShowHalloween(bool init) = 0;  // updates whether the event is running; `init`: after a login
  // Returns the dates of that part of the event. If it has none of its own: the first part's. None if no event runs.
  virtual msg::Sub<PlatEvent::HolidayModuleCfg> GetHolidayModuleCfg(EnumHalloweenModule module) = 0;

  // --- The pass. Its last level can be reached again and again, and unclaimed rewards add up ---
  virtual msg::Sub<PlatEvent::PassInfo> GetPassInfoCfg() = 0;
  virtual msg::Sub<PlatEvent::UserPassInfo> GetUserPassInfo() = 0;
  virtual int GetLastCfgExp() = 0;               // points at which the last level is reached next
  virtual std::vector<int> GetLastCfgMul() = 0;  // its unclaimed rewards on each track; empty until it is reached

 protected:
  ~IHalloweenSystem() = default;
};

struct IRazovoModel {
  msg::Sub<PlatEvent::LevelRushRecv> RushRecv;  // last message about any card; none yet
  std::vector<std::vector<int>> BingoDial;      // the numbers by column; 0: marked. Empty without a card
  int RazovoIndex = 0;                          // the current card; -1: none
  bool ShowSpinGuide = false, ShowNormalGuide = false, ShowSpecialGuide = false;  // shown since the game's start

 protected:
  ~IRazovoModel() = default;
};

struct IBuildDreamModel {
  virtual msg::Sub<PlatEvent::UserDreamTownData>& UserDreamData() = 0;
  virtual void GuideBit(std::int64_t bits) = 0;  // sets the guides that the player has seen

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
