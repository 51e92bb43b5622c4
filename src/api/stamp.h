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

// A stamp on any screen, made from the template "StampItem".
struct IStampItem {
  // Shows the stamp as owned.
  virtual void SetData(const msg::Sub<PlatEvent::StampInfo>& stamp, bool needMask, bool needSetNew,
                       const msg::Sub<PlatEvent::StampProp>& prop = {}) = 0;
  // Shows the stamp at `index` of a season's album, owned or missing. Without `prop`: by the player's current stamps.
  virtual void SetData(int index, int relativeIndex, int season, float scale, bool needMask, bool needSetNew,
                       const msg::Sub<PlatEvent::StampProp>& prop = {}) = 0;
  virtual void SetState(bool isLit) = 0;
  virtual void AddListener(std::function<void()> callback) = 0;  // replaces the last callback
  virtual const msg::Sub<PlatEvent::StampInfo>& GetStampInfo() const = 0;

 protected:
  ~IStampItem() = default;
};

struct UIStampBookData : UIPanelData {
  int labelIndex = 1;                               // number of the book, from 1
  int section = -1, season = -1;                    // -1: the player's current one
  std::function<void()> callback;                   // called when the book has closed
  msg::Sub<PlatEvent::StampSeasonHistory> history;  // set for a past season
};

struct IStampSystem {
  // Joins packages, so that one panel can show them. None if there are none.
  static msg::Sub<PlatEvent::StampPackage> Joined(const std::vector<msg::Sub<PlatEvent::StampPackage>>& packages);

  // How many stamps of that type are in the list.
  virtual int CheckTypeStampNum(const std::vector<msg::Sub<PlatEvent::StampInfo>>& stamps, int season, int type) = 0;
  // Called when the player has new copies of a stamp. `before`: the previous number.
  virtual void TakeCopies(const PlatEvent::StampProp& stamp, int before) = 0;
  virtual void AddMagiStamp(const msg::Sub<PlatEvent::PropExpireInfo>& info) = 0;
  virtual void ReSetStampLocalData() = 0;       // clears the list of stamps won in machines
  virtual bool CheckIsNewStamp() const = 0;     // there is a new album, and the player knows an older one
  virtual int GetSeasonXZType(int season) = 0;  // number of the download with the season's pictures
  virtual void OpenStampPanel(int season) = 0;
  virtual void CheckXZSeasonInBack(int season) = 0;
  virtual void CheckeReset() = 0;  // requests new data when the season is over

  virtual msg::Sub<PlatEvent::StampSeasonCfg> GetStampSeasonCfg(int section, int season) const = 0;  // none: unknown
  virtual std::string GetStampNameByID(int index, int season) const = 0;   // by index in the album
  virtual AssetRef<Sprite> GetStampEntry(int season, int book) const = 0;  // none until it is downloaded

 protected:
  ~IStampSystem() = default;
};

struct IStampModel {
  virtual bool& IsChangeMagic() = 0;                     // a magic stamp is being exchanged
  virtual void TakeConfig(const std::string& json) = 0;  // the feature's configuration text
  // Books that the player has just completed. None once they have been shown.
  virtual msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect>& AlbumCollect() = 0;
  virtual void UpdateStampInfo(std::int64_t seasonReTime, int seasonRound) = 0;  // of the player
  virtual int CurSeason() const = 0;
  virtual int& StampGuide() = 0;         // 1: the next book that opens is explained
  virtual int& AddStampStarCount() = 0;  // stars of new stamps since the stamp promotion last showed them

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
