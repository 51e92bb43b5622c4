#pragma once
// Stamp albums.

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
