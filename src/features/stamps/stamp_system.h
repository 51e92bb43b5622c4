#pragma once
// The player's stamps, and all that screens ask about them.

#include <deque>
#include <set>

#include "api/config_texts/stamps.h"
#include "api/stamp.h"
#include "framework/res_loader.h"
#include "protocol/PlatData/stamps.msg.h"

namespace Define::C_Common {
enum class PluginBootState;
enum class PropId;
}  // namespace Define::C_Common

class Image;

enum StampSource { STAMP_SPIN = 1, STAMP_MISSION_PASS, STAMP_DAILY_MISSION_WEEKLY, STAMP_SHINY_SPIN, STAMP_STAR_HOUSE };
enum StampPackageType { kOwnedStamps = -1, kFromMagicStamp = -2 };  // those that the game makes itself
enum class EnumSeasonSpriteType { BG = 1, Collect, SubNotice, CLevel, BookEffect, Finish, Round };

struct StampHistroyHelper {
  msg::Sub<PlatEvent::StampInfo> stampInfo;
  std::int64_t getTime = 0;
};
struct StampShinyCollectCfg {
  int addNum = 0, season = 0;  // spins of the shiny slot
};

// A book as screens see it.
struct StampCapsuleItem {
  int label = 0;  // from 1 on
  int section = 0, season = 0;
  std::int64_t awardCoin = 0;
  int hasNum = 0;
  std::vector<int> hasStampID;  // its stamps, in the album's order; empty for a season that is over
};

class StampModel : public AbstractModel, public IStampModel {
 public:
  static StampModel& Instance();

  bool& IsChangeMagic() override { return isChangeMagic_; }
  void TakeConfig(const std::string& json) override;
  msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect>& AlbumCollect() override { return albumCollect_; }
  void UpdateStampInfo(std::int64_t seasonReTime, int seasonRound) override;
  int CurSeason() const override { return userStampInfo_ ? std::max(1, *userStampInfo_->season) : 1; }
  int& StampGuide() override { return stampGuide_; }
  int& AddStampStarCount() override { return addStampStarCount_; }

  void Forget();  // another player has come
  // The platform's own: both see what changes.
  void Take(const msg::Sub<PlatEvent::UserStampInfo>& info) { userStampInfo_ = info; }
  PlatEvent::UserStampInfo& UserStampInfo() { return userStampInfo_.ensure(); }

  msg::Sub<PlatEvent::StampSeasonCfg> CurStampSectionCfg;
  StampNameConfig StampNameData;
  std::deque<StampHistroyHelper> MachineStmapPool;  // won in machines since he left the lobby, the oldest first
  std::set<std::pair<int, int>> StampNewStamp;      // season and id of those that he hasn't looked at
  std::vector<msg::Sub<PlatEvent::HistoryStamp>> HistoryStamps;
  std::optional<StampShinyCollectCfg> ShinyCollectCfg;        // is shown once the new stamps have been seen
  bool SpinNew = false;                                       // the last ones that a spin won were new
  bool NeedSpinCollectTips = true;                            // he wants to see all that spins win
  bool BShowStampGuide = false, BShowStampFullGuide = false;  // shown since the game's start
  int SpinsAtOnce = 0;                                        // of the shiny slot; 0: a single one, whose prize waits
  int SpinsBefore = 0;                                        // those that he had when he asked

 private:
  void OnInit() override {}
  msg::Sub<PlatEvent::UserStampInfo> userStampInfo_;
  msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect> albumCollect_;
  bool isChangeMagic_ = false;
  int stampGuide_ = 0, addStampStarCount_ = 0;
};

class StampSystem : public AbstractSystem, public IStampSystem {
 public:
  static constexpr auto kUntold = "STAMP BOOK";

  using PropId = Define::C_Common::PropId;
  using PropList = std::vector<msg::Sub<PlatEvent::StampProp>>;
  static StampSystem& Instance();

  // --- Of other features ---
  int CheckTypeStampNum(const std::vector<msg::Sub<PlatEvent::StampInfo>>& stamps, int season, int type) override;
  void TakeCopies(const PlatEvent::StampProp& stamp, int before) override;
  void AddMagiStamp(const msg::Sub<PlatEvent::PropExpireInfo>& info) override;
  void ReSetStampLocalData() override;
  bool CheckIsNewStamp() const override;
  int GetSeasonXZType(int season) override { return -season - 60; }
  void OpenStampPanel(int season) override;
  void CheckXZSeasonInBack(int season) override;
  void CheckeReset() override;
  msg::Sub<PlatEvent::StampSeasonCfg> GetStampSeasonCfg(int section, int season) const override;
  std::string GetStampNameByID(int index, int season) const override;
  AssetRef<Sprite> GetStampEntry(int season, int book) const override;

  // --- Albums (stamp_books.cpp) ---
  msg::Sub<PlatEvent::StampCfg> GetCfgByInfoStampID(int stampID, int season) const;  // or none
  msg::Sub<PlatEvent::StampCfg> CfgAt(int index, int season) const;                  // by its place in the album
  int PlaceOf(int stampID, int season) const;                                        // -1: the season has none such
  int CountOf(int stampID, int season) const;                                        // copies that he has
  StampCapsuleItem GetStampCapsuleItem(int section, int season, int labelIndex,
                                       const msg::Sub<PlatEvent::StampSeasonHistory>& history = {}) const;
  int GetMissedStampCountByLabel(int season, int labelIndex, const PropList* propList = nullptr) const;
  int GetUserNotStampBookCount(int section, int season, int bookID, std::span<const int> typeList = {}) const;
  std::int64_t AlbumCoins(const PlatEvent::StampSeasonCfg& season) const;  // what the full album pays now
  std::vector<msg::Sub<PlatEvent::StampInfo>> GetUserStampRemain() const;  // what he has too many, fewest stars first
  int GetUserStarNum() const;                                              // what that is worth
  void SortListByStarAndType(std::vector<msg::Sub<PlatEvent::StampInfo>>& stamps) const;
  void ClearNew(const StampCapsuleItem& book);
  bool IsNew(const StampCapsuleItem& book) const;
  static std::string GetSeasonName(int season);  // "1ST"

  // --- Pictures (stamp_art.cpp). A season that still has to be downloaded has none ---
  AssetRef<Sprite> GetStampItemSprite(int season, int index) const;
  void ChangeSeasonSprite(int season, Image& image, EnumSeasonSpriteType type) const;  // to the season's of that name
  Ref<Node> GetSeasonEffectObject(int season, std::string_view assetName, Node& parent) const;
  bool CheckXZSeason(int season) const;

  // --- Magic stamps ---
  bool HasFreePack() const;  // in the star house
  int Waiting() const;       // packs, spins and magic stamps
  int MagicCount(PropId prop) const;
  std::int64_t MagicEnd(PropId prop) const;  // when the first of them runs out, in seconds
  void SelectMagicStamp(PropId prop);        // which stamp shall it become?

  void AskForNextRound();  // the time of this one is over
  void OpenHistoryPanel();
  void ShowUnLockStampPack();  // all that he has, as an award
  bool HasBoot(Define::C_Common::PluginBootState bit) const;
  bool IsGuided() const;  // he is new, and such players are shown how

 private:
  void OnInit() override;
  void InitStampData();
  void TakeSpins(const PlatEvent::StampProp& stamp, int stars, bool isNew);
  void TakeFromSpin(const msg::Sub<PlatEvent::StampPackage>& package);
  Task<> ShowFromSpins();
  Task<> ShowRoadGift(msg::Sub<PlatEvent::RewardInfo> gift);
  ResLoader& Loader() const;

  std::vector<msg::Sub<PlatEvent::StampPackage>> fromSpins_;  // shown when the turn is over
  mutable Ref<ResLoader> loader_;
  std::int64_t roundAskedAt_ = 0;
};
