#pragma once
// Stamp albums.

#include "framework/architecture.h"
#include "protocol/message.h"

struct IStampSystem {
  // How many stamps of that type are in the list.
  virtual int CheckTypeStampNum(const std::vector<msg::Sub<PlatEvent::StampInfo>>& stamps, int season, int type) = 0;
  virtual void SaveLocalStampDataByStampPackage(const msg::Sub<PlatEvent::StampPackage>& package) = 0;
  virtual void AddMagiStamp(const msg::Sub<PlatEvent::PropExpireInfo>& info) = 0;
  virtual void ReSetStampLocalData() = 0;       // what is remembered of the machine that was played
  virtual bool CheckIsNewStamp() const = 0;     // one waits to be shown
  virtual int GetSeasonXZType(int season) = 0;  // the kind of module that holds its stamps
  virtual void OpenStampPanel(int season) = 0;
  virtual void CheckXZSeasonInBack(int season) = 0;
  virtual void CheckeReset() = 0;  // asks anew when the season is over

 protected:
  ~IStampSystem() = default;
};

struct IStampModel {
  virtual bool& IsChangeMagic() = 0;                     // an exchange for a magic stamp is under way
  virtual void TakeConfig(const std::string& json) = 0;  // the feature's configuration text
  virtual msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect>& AlbumCollect() = 0;       // the album that was completed last
  virtual void UpdateStampInfo(std::int64_t seasonReTime, int seasonRound) = 0;  // of the player
  virtual int CurSeason() const = 0;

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

// --- What stands in while the feature is not there: answers that let the others run ---

class NullStampSystem : public AbstractSystem, public IStampSystem {
  void OnInit() override {}
  int CheckTypeStampNum(const std::vector<msg::Sub<PlatEvent::StampInfo>>&, int, int) override { return 0; }
  void SaveLocalStampDataByStampPackage(const msg::Sub<PlatEvent::StampPackage>&) override {}
  void AddMagiStamp(const msg::Sub<PlatEvent::PropExpireInfo>&) override {}
  void ReSetStampLocalData() override {}
  bool CheckIsNewStamp() const override { return false; }
  int GetSeasonXZType(int season) override { return -season - 60; }
  void OpenStampPanel(int) override {}
  void CheckXZSeasonInBack(int) override {}
  void CheckeReset() override {}
};

class NullStampModel : public AbstractModel, public IStampModel {
  void OnInit() override {}
  bool& IsChangeMagic() override { return isChangeMagic; }
  bool isChangeMagic = false;
  void TakeConfig(const std::string&) override {}
  msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect>& AlbumCollect() override { return albumCollect_; }
  void UpdateStampInfo(std::int64_t, int) override {}
  msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect> albumCollect_;
  int CurSeason() const override { return 1; }
};
