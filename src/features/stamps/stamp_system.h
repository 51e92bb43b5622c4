#pragma once
// The player's stamps and albums, and what their screens ask about them.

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
enum StampPackageType { kOwnedStamps = -1, kFromMagicStamp = -2 };  // packages made by the game, not by the server
enum class EnumSeasonSpriteType { BG = 1, Collect, SubNotice, CLevel, BookEffect, Finish, Round };

struct StampHistroyHelper {
  msg::Sub<PlatEvent::StampInfo> stampInfo;
  std::int64_t getTime = 0;
};
struct StampShinyCollectCfg {
  int addNum = 0, season = 0;  // addNum: spins of the shiny slot
};

// A book of nine stamps, with the player's progress in it.
struct StampCapsuleItem {
  int label = 0;  // from 1
  int section = 0, season = 0;
  std::int64_t awardCoin = 0;
  int hasNum = 0;
  std::vector<int> hasStampID;  // IDs of all its stamps, owned or not, in the album's order; empty for a past season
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

  void Forget();  // clears all data, as another player logs in
  // Keeps the platform's own object, not a copy: both see each change.
  void Take(const msg::Sub<PlatEvent::UserStampInfo>& info) { userStampInfo_ = info; }
  PlatEvent::UserStampInfo& UserStampInfo() { return userStampInfo_.ensure(); }

  msg::Sub<PlatEvent::StampSeasonCfg> CurStampSectionCfg;
  StampNameConfig StampNameData;
  std::deque<StampHistroyHelper> MachineStmapPool;  // won by spins since the player left the lobby; oldest first
  std::set<std::pair<int, int>> StampNewStamp;      // season and ID of stamps that the player hasn't looked at
  std::vector<msg::Sub<PlatEvent::HistoryStamp>> HistoryStamps;
  std::optional<StampShinyCollectCfg> ShinyCollectCfg;        // shown after the new stamps
  bool SpinNew = false;                                       // the last spin that won stamps won a new one
  bool NeedSpinCollectTips = true;                            // the player's setting: show the stamps of each spin
  bool BShowStampGuide = false, BShowStampFullGuide = false;  // these guides were shown since the game's start
  int SpinsAtOnce = 0;  // shiny spins that SPIN ALL uses up; 0: a single spin, whose prize is collected later
  int SpinsBefore = 0;  // shiny spins left when the last request was sent

 private:
  void OnInit() override {}
  msg::Sub<PlatEvent::UserStampInfo> userStampInfo_;
  msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect> albumCollect_;
  bool isChangeMagic_ = false;
  int stampGuide_ = 0, addStampStarCount_ = 0;
};

class StampSystem : public AbstractSystem, public IStampSystem {
 public:
  static constexpr auto kRewardTitle = "STAMP BOOK";

  using PropId = Define::C_Common::PropId;
  using PropList = std::vector<msg::Sub<PlatEvent::StampProp>>;
  static StampSystem& Instance();

  // --- For other features ---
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
  msg::Sub<PlatEvent::StampCfg> GetCfgByInfoStampID(int stampID, int season) const;  // none: not in that season
  msg::Sub<PlatEvent::StampCfg> CfgAt(int index, int season) const;                  // by index in the album
  int PlaceOf(int stampID, int season) const;  // index in the album; -1: not in that season
  int CountOf(int stampID, int season) const;  // the player's copies
  StampCapsuleItem GetStampCapsuleItem(int section, int season, int labelIndex,
                                       const msg::Sub<PlatEvent::StampSeasonHistory>& history = {}) const;
  int GetMissedStampCountByLabel(int season, int labelIndex, const PropList* propList = nullptr) const;
  int GetUserNotStampBookCount(int section, int season, int bookID, std::span<const int> typeList = {}) const;
  std::int64_t AlbumCoins(const PlatEvent::StampSeasonCfg& season) const;  // for completing it in the current round
  std::vector<msg::Sub<PlatEvent::StampInfo>> GetUserStampRemain() const;  // duplicates, sorted by type, then stars
  int GetUserStarNum() const;                                              // worth of all duplicates
  void SortListByStarAndType(std::vector<msg::Sub<PlatEvent::StampInfo>>& stamps) const;
  void ClearNew(const StampCapsuleItem& book);
  bool IsNew(const StampCapsuleItem& book) const;
  static std::string GetSeasonName(int season);  // "1ST"

  // --- Pictures (stamp_art.cpp); none until the season has been downloaded ---
  AssetRef<Sprite> GetStampItemSprite(int season, int index) const;
  // Replaces the image's sprite by the season's sprite of the same name.
  void ChangeSeasonSprite(int season, Image& image, EnumSeasonSpriteType type) const;
  Ref<Node> GetSeasonEffectObject(int season, std::string_view assetName, Node& parent) const;
  bool CheckXZSeason(int season) const;

  // --- Magic stamps ---
  bool HasFreePack() const;  // in the star house
  int Waiting() const;       // the red point's number: free packs, shiny spins and magic stamps
  int MagicCount(PropId prop) const;
  std::int64_t MagicEnd(PropId prop) const;  // when the first of them expires, Unix time in seconds; 0: there is none
  void SelectMagicStamp(PropId prop);        // the player chooses what the magic stamp becomes

  void AskForNextRound();  // at most once a minute
  void OpenHistoryPanel();
  void ShowUnLockStampPack();  // shows all stamps of the current season like an award
  bool HasBoot(Define::C_Common::PluginBootState bit) const;
  bool IsGuided() const;  // a new player, with guides switched on

 private:
  void OnInit() override;
  void InitStampData();
  void TakeSpins(const PlatEvent::StampProp& stamp, int stars, bool isNew);
  void TakeFromSpin(const msg::Sub<PlatEvent::StampPackage>& package);
  Task<> ShowFromSpins();
  Task<> ShowRoadGift(msg::Sub<PlatEvent::RewardInfo> gift);
  ResLoader& Loader() const;

  std::vector<msg::Sub<PlatEvent::StampPackage>> fromSpins_;  // stamps won by spins, shown after the turn
  mutable Ref<ResLoader> loader_;
  std::int64_t roundAskedAt_ = 0;
};
