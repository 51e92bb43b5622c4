#pragma once
// Seasonal events: the bingo cards ("Razovo"), the dream town, and the holiday event ("Halloween").

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct DreamTownRankPointAdd;
struct HolidayModuleCfg;
struct PassInfo;
struct Rsp_GetDreamTownData;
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

// --- Events ---

struct BuildDreamEndEvent {};
struct Rsp_GetDreamTownDataEvent {
  msg::Sub<PlatEvent::Rsp_GetDreamTownData> msg;
};
