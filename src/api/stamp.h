#pragma once
// Stamp albums.

#include "engine/assets.h"
#include "framework/architecture.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct PropExpireInfo;
struct Rsp_CollectNoviceReward;
struct Rsp_CollectShinySpin;
struct Rsp_ExchangeMagicStamp;
struct Rsp_ExchangeStarHouse;
struct Rsp_GetSectHistory;
struct Rsp_GetStampHistory;
struct Rsp_GetStampReCoin;
struct Rsp_GetUserHisSeasonStamp;
struct Rsp_NotifyAlbumCollect;
struct Rsp_ResetCurSeasonStamp;
struct Rsp_SpinShiny;
struct StampInfo;
struct StampPackage;
struct StampProp;
struct StampSeasonCfg;
struct StampSeasonHistory;
}  // namespace PlatEvent

// A stamp as every screen shows it: the template "StampItem" has one.
struct IStampItem {
  // As if the player had it.
  virtual void SetData(const msg::Sub<PlatEvent::StampInfo>& stamp, bool needMask, bool needSetNew,
                       const msg::Sub<PlatEvent::StampProp>& prop = {}) = 0;
  // The one at that place of its season's album, as he has it or lacks it. Without `prop`: as he has it now.
  virtual void SetData(int index, int relativeIndex, int season, float scale, bool needMask, bool needSetNew,
                       const msg::Sub<PlatEvent::StampProp>& prop = {}) = 0;
  virtual void SetState(bool isLit) = 0;
  virtual void AddListener(std::function<void()> callback) = 0;  // the only one that a press has
  virtual const msg::Sub<PlatEvent::StampInfo>& GetStampInfo() const = 0;

 protected:
  ~IStampItem() = default;
};

struct UIStampBookData : UIPanelData {
  int labelIndex = 1;                               // of the book, from 1 on
  int section = -1, season = -1;                    // -1: the player's
  std::function<void()> callback;                   // it has been left
  msg::Sub<PlatEvent::StampSeasonHistory> history;  // of a season that is over
};

struct IStampSystem {
  // Several packages as one, so that one window shows them. None when there are none.
  static msg::Sub<PlatEvent::StampPackage> Joined(const std::vector<msg::Sub<PlatEvent::StampPackage>>& packages);

  // How many stamps of that type are in the list.
  virtual int CheckTypeStampNum(const std::vector<msg::Sub<PlatEvent::StampInfo>>& stamps, int season, int type) = 0;
  virtual void TakeCopies(const PlatEvent::StampProp& stamp, int before) = 0;  // he has more of it than before
  virtual void AddMagiStamp(const msg::Sub<PlatEvent::PropExpireInfo>& info) = 0;
  virtual void ReSetStampLocalData() = 0;       // what is remembered of the machine that was played
  virtual bool CheckIsNewStamp() const = 0;     // one waits to be shown
  virtual int GetSeasonXZType(int season) = 0;  // the kind of module that holds its stamps
  virtual void OpenStampPanel(int season) = 0;
  virtual void CheckXZSeasonInBack(int season) = 0;
  virtual void CheckeReset() = 0;  // asks anew when the season is over

  virtual msg::Sub<PlatEvent::StampSeasonCfg> GetStampSeasonCfg(int section, int season) const = 0;  // or none
  virtual std::string GetStampNameByID(int index, int season) const = 0;   // by its place in the album
  virtual AssetRef<Sprite> GetStampEntry(int season, int book) const = 0;  // a book's picture; or none

 protected:
  ~IStampSystem() = default;
};

struct IStampModel {
  virtual bool& IsChangeMagic() = 0;                     // an exchange for a magic stamp is under way
  virtual void TakeConfig(const std::string& json) = 0;  // the feature's configuration text
  virtual msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect>& AlbumCollect() = 0;       // the album that was completed last
  virtual void UpdateStampInfo(std::int64_t seasonReTime, int seasonRound) = 0;  // of the player
  virtual int CurSeason() const = 0;
  virtual int& StampGuide() = 0;         // 1: the next book that he sees is explained to him
  virtual int& AddStampStarCount() = 0;  // stars of the stamps that came since their promotion last showed them

 protected:
  ~IStampModel() = default;
};

// --- Events ---

struct RspGetStampSpinEvent {
  msg::Sub<PlatEvent::StampPackage> stampPackage;
};
struct RspShinySpinEvent {
  msg::Sub<PlatEvent::Rsp_SpinShiny> msg;
};
struct RspCollectShinySpinEvent {
  msg::Sub<PlatEvent::Rsp_CollectShinySpin> msg;
};
struct RspStampAlbumCollectEvent {
  msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect> msg;
};
struct RspStampExchangeEvent {
  msg::Sub<PlatEvent::Rsp_ExchangeStarHouse> msg;
};
struct RspStampHistoryEvent {
  msg::Sub<PlatEvent::Rsp_GetStampHistory> msg;
};
struct RspStampMagicExchangeEvent {
  msg::Sub<PlatEvent::Rsp_ExchangeMagicStamp> msg;
};
struct Rsp_GetSectHistoryEvent {
  msg::Sub<PlatEvent::Rsp_GetSectHistory> msg;
};
struct Rsp_GetStampReCoinEvent {
  msg::Sub<PlatEvent::Rsp_GetStampReCoin> msg;
};
struct Rsp_GetUserHisSeasonStampEvent {
  msg::Sub<PlatEvent::Rsp_GetUserHisSeasonStamp> msg;
};
struct Rsp_ResetCurSeasonStampEvent {
  msg::Sub<PlatEvent::Rsp_ResetCurSeasonStamp> msg;
};
struct RspCollectNoviceReward {
  msg::Sub<PlatEvent::Rsp_CollectNoviceReward> msg;
};
struct CheckHistoryStampEvent {
  bool bResume = false;
  msg::Sub<PlatEvent::StampSeasonHistory> seasonInfo;
  std::function<void()> callback;
};
struct StampSpinAnimEnd {};
struct UpdateStampEvent {};
