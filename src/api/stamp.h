#pragma once
// The albums in which players collect stamps. An album lasts for a season, and has several books.

#include "engine/assets.h"
#include "framework/architecture.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct PropExpireInfo;
struct Rsp_CollectNoviceReward;
struct Rsp_NotifyAlbumCollect;
struct StampInfo;
struct StampPackage;
struct StampProp;
struct StampSeasonCfg;
}  // namespace PlatEvent

// The component that shows a stamp. It is made from the template "StampItem".
struct IStampItem {
  // Shows a stamp that the player owns.
  virtual void SetData(const msg::Sub<PlatEvent::StampInfo>& stamp, bool needMask, bool needSetNew,
                       const msg::Sub<PlatEvent::StampProp>& prop = {}) = 0;
  // Shows a stamp of a season's album, even if the player doesn't own it.
  // - `index`: the stamp's position in the album
  // - `relativeIndex`: the stamp's position in its book; an album has several books
  // - `prop`: the number of copies to show; if null, the player's current number
  virtual void SetData(int index, int relativeIndex, int season, float scale, bool needMask, bool needSetNew,
                       const msg::Sub<PlatEvent::StampProp>& prop = {}) = 0;
  virtual void SetState(bool isLit) = 0;
  virtual void AddListener(std::function<void()> callback) = 0;  // replaces the last callback
  virtual const msg::Sub<PlatEvent::StampInfo>& GetStampInfo() const = 0;

 protected:
  ~IStampItem() = default;
};

struct IStampSystem {
  // Joins packages of stamps into one, so that one panel can show them all. None if the list is empty.
  static msg::Sub<PlatEvent::StampPackage> Joined(const std::vector<msg::Sub<PlatEvent::StampPackage>>& packages);

  // Returns how many stamps of that type are in the list.
  virtual int CheckTypeStampNum(const std::vector<msg::Sub<PlatEvent::StampInfo>>& stamps, int season, int type) = 0;
  // Called when the player has got more copies of a stamp. `before`: the number of copies before that.
  virtual void TakeCopies(const PlatEvent::StampProp& stamp, int before) = 0;
  virtual void AddMagiStamp(const msg::Sub<PlatEvent::PropExpireInfo>& info) = 0;
  virtual void ReSetStampLocalData() = 0;  // clears the list of stamps won in machines
  // Returns true if the player knows only an older album, so that the game must explain the new one.
  virtual bool CheckIsNewStamp() const = 0;
  virtual int GetSeasonXZType(int season) = 0;  // ID of the downloadable module with the season's pictures
  virtual void OpenStampPanel(int season) = 0;
  virtual void CheckXZSeasonInBack(int season) = 0;
  virtual void CheckeReset() = 0;  // requests new data if the season has ended

  // returns none if there is no such season
  virtual msg::Sub<PlatEvent::StampSeasonCfg> GetStampSeasonCfg(int section, int season) const = 0;
  virtual std::string GetStampNameByID(int index, int season) const = 0;  // `index`: the stamp's position in the album
  // Returns the picture of a book; an album has several books. Returns none if the picture isn't downloaded yet.
  virtual AssetRef<Sprite> GetStampEntry(int season, int book) const = 0;

 protected:
  ~IStampSystem() = default;
};

struct IStampModel {
  virtual void TakeConfig(const std::string& json) = 0;  // reads the configuration text with the stamps' names
  // Books of stamps that the player has just completed. None once the game has shown them.
  virtual const msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect>& AlbumCollect() const = 0;
  // sets the end and the round of the player's current season
  virtual void UpdateStampInfo(std::int64_t seasonReTime, int seasonRound) = 0;
  virtual int CurSeason() const = 0;
  virtual void GuideNextBook() = 0;  // begins a guide when the player next opens a book of the stamp album
  // Returns the number of stars of new stamps that the stamp promotion hasn't shown yet. Each star is returned once.
  virtual int TakeStampStars() = 0;

 protected:
  ~IStampModel() = default;
};

// --- Events ---

struct RspGetStampSpinEvent {
  msg::Sub<PlatEvent::StampPackage> stampPackage;
};
struct RspCollectNoviceReward {
  msg::Sub<PlatEvent::Rsp_CollectNoviceReward> msg;
};
struct UpdateStampEvent {};
