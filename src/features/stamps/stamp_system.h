#pragma once
// The player's stamps and albums. The stamps' pages read them here.

#include <deque>
#include <set>

#include "api/stamp.h"
#include "features/stamps/stamp_name_config.h"
#include "framework/res_loader.h"
#include "protocol/PlatData/stamps.msg.h"

namespace Define::C_Common {
enum class PluginBootState;
enum class PropId;
}  // namespace Define::C_Common

class Image;

enum StampSource { STAMP_SPIN = 1, STAMP_MISSION_PASS, STAMP_DAILY_MISSION_WEEKLY, STAMP_SHINY_SPIN, STAMP_STAR_HOUSE };
// Types of packages that the game makes itself. They are negative, because the server's types never are.
enum StampPackageType { kOwnedStamps = -1, kFromMagicStamp = -2 };
enum class EnumSeasonSpriteType { BG = 1, Collect, SubNotice, CLevel, BookEffect, Finish, Round };

struct StampHistroyHelper {
  msg::Sub<PlatEvent::StampInfo> stampInfo;
  std::int64_t getTime = 0;
};
struct StampShinyCollectCfg {
  int addNum = 0, season = 0;  // addNum: new spins of the shiny slot; season: number of the album
};

// A stamp album has several books ("capsules") of nine stamps. This is the player's progress in one book.
struct StampCapsuleItem {
  int label = 0;  // number of the book in its album, from 1
  int section = 0, season = 0;
  std::int64_t awardCoin = 0;
  int hasNum = 0;
  // IDs of all stamps in this book, owned or not, in the album's order; empty for a past season
  std::vector<int> hasStampID;
};

class StampModel : public AbstractModel, public IStampModel {
 public:
  static StampModel& Instance();

  void TakeConfig(const std::string& json) override;
  const msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect>& AlbumCollect() const override {
    static const msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect> kNone;
    return fullBooks_.empty() ? kNone : fullBooks_.front();
  }
  void UpdateStampInfo(std::int64_t seasonReTime, int seasonRound) override;
  int CurSeason() const override { return userStampInfo_ ? std::max(1, *userStampInfo_->season) : 1; }
  void GuideNextBook() override { StampGuide = 1; }
  int TakeStampStars() override { return std::exchange(AddStampStarCount, 0); }

  // The server's notices about full books that the player hasn't seen yet, the oldest first.
  std::deque<msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect>>& FullBooks() { return fullBooks_; }

  void Forget();  // drops all data, because another player logs in
  // Shares the object with the platform's model instead of copying it, so that both have each change.
  void Take(const msg::Sub<PlatEvent::UserStampInfo>& info) { userStampInfo_ = info; }
  PlatEvent::UserStampInfo& UserStampInfo() { return userStampInfo_.ensure(); }

  // A magic stamp can be exchanged for another stamp. True from this exchange until the new stamp is shown.
  bool IsChangeMagic = false;
  int StampGuide = 0;         // 1: a guide begins when the player next opens a book; 2: it has begun
  int AddStampStarCount = 0;  // number of stars of new stamps that the stamp promotion hasn't shown yet
  msg::Sub<PlatEvent::StampSeasonCfg> CurStampSectionCfg;
  StampNameConfig StampNameData;
  // stamps won by spins since the player left the lobby, the oldest first
  std::deque<StampHistroyHelper> MachineStmapPool;
  std::set<std::pair<int, int>> StampNewStamp;  // season and ID of new stamps, until the player has looked at them
  std::vector<msg::Sub<PlatEvent::HistoryStamp>> HistoryStamps;
  // New free spins on the album's own slot machine ("shiny spins"). They are shown after the stamps that brought them.
  std::optional<StampShinyCollectCfg> ShinyCollectCfg;
  bool SpinNew = false;             // true: the last stamps won by a spin included a new one
  bool NeedSpinCollectTips = true;  // a setting of the player; false: stamps won by spins aren't shown after each spin
  // BShowStampGuide: the guide to the first stamps was shown in this session. BShowStampFullGuide: the guide to full
  // books.
  bool BShowStampGuide = false, BShowStampFullGuide = false;
  // The last request to spin the album's small slot machine:
  int SpinsAtOnce = 0;  // number of spins played at once with SPIN ALL; 0: a single spin
  int SpinsBefore = 0;  // number of free spins that the player had before the request

 private:
  void OnInit() override {}
  msg::Sub<PlatEvent::UserStampInfo> userStampInfo_;
  std::deque<msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect>> fullBooks_;
};

class StampSystem : public AbstractSystem, public IStampSystem {
 public:
  static constexpr auto kRewardTitle = "STAMP BOOK";
  static msg::Sub<PlatEvent::RewardInfo> PaidFor(const PlatEvent::Rsp_NotifyAlbumCollect& full);  // the books' coins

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

  // Returns the configuration of a stamp, or null if the season has no such stamp.
  msg::Sub<PlatEvent::StampCfg> GetCfgByInfoStampID(int stampID, int season) const;
  msg::Sub<PlatEvent::StampCfg> CfgAt(int index, int season) const;  // `index`: place in the album, from 0
  int PlaceOf(int stampID, int season) const;  // index in the album, or -1 if that season has no such stamp
  int CountOf(int stampID, int season) const;  // number of copies that the player has
  StampCapsuleItem GetStampCapsuleItem(int section, int season, int labelIndex,
                                       const msg::Sub<PlatEvent::StampSeasonHistory>& history = {}) const;
  int GetMissedStampCountByLabel(int season, int labelIndex, const PropList* propList = nullptr) const;
  int GetUserNotStampBookCount(int section, int season, int bookID, std::span<const int> typeList = {}) const;
  // Returns the coins that the full album pays. Each round of the season has its own prize.
  std::int64_t AlbumCoins(const PlatEvent::StampSeasonCfg& season) const;
  // the player's duplicates, sorted by type and then by stars
  std::vector<msg::Sub<PlatEvent::StampInfo>> GetUserStampRemain() const;
  int GetUserStarNum() const;  // number of stars that the player's duplicates are worth together
  void SortListByStarAndType(std::vector<msg::Sub<PlatEvent::StampInfo>>& stamps) const;
  void ClearNew(const StampCapsuleItem& book);
  bool IsNew(const StampCapsuleItem& book) const;
  static std::string GetSeasonName(int season);  // such as "1ST"

  // --- Pictures (stamp_art.cpp); null until the season's art has been downloaded ---
  AssetRef<Sprite> GetStampItemSprite(int season, int index) const;
  // Replaces the image's sprite by the sprite of the same name in the season's art.
  void ChangeSeasonSprite(int season, Image& image, EnumSeasonSpriteType type) const;
  Ref<Node> GetSeasonEffectObject(int season, std::string_view assetName, Node& parent) const;
  bool CheckXZSeason(int season) const;

  // --- Free packs, shiny spins and magic stamps ---
  bool HasFreePack() const;  // true: a free pack of stamps is ready for the player
  int Waiting() const;       // number in the red badge: free packs, shiny spins and magic stamps
  int MagicCount(PropId prop) const;
  // Returns when the player's first magic stamp expires, in Unix seconds, or 0 if the player has no magic stamp.
  std::int64_t MagicEnd(PropId prop) const;
  // False while the reply for a magic stamp is due, because a used one still counts until then.
  bool CanUseMagic(PropId prop) const;
  // opens the panel in which the player chooses the stamp that a magic stamp becomes
  void SelectMagicStamp(PropId prop);

  // Requests the album's next round. May be called often, as it sends only one request a minute.
  void AskForNextRound();
  void OpenHistoryPanel();
  // Shows all stamps that the player has got this season, in the panel for new stamps. Called after the guide to the
  // album.
  void ShowUnLockStampPack();
  bool HasBoot(Define::C_Common::PluginBootState bit) const;
  bool IsGuided() const;  // true: the player is new, and guides are switched on

 private:
  void OnInit() override;
  void InitStampData();
  void TakeSpins(const PlatEvent::StampProp& stamp, int stars, bool isNew);
  void TakeFromSpin(const msg::Sub<PlatEvent::StampPackage>& package);
  Task<> ShowFromSpins();
  Task<> ShowRoadGift(msg::Sub<PlatEvent::RewardInfo> gift);
  ResLoader& Loader() const;

  // packs of stamps won by spins, which are still to be shown
  std::vector<msg::Sub<PlatEvent::StampPackage>> fromSpins_;
  mutable Ref<ResLoader> loader_;
  std::int64_t roundAskedAt_ = 0;
};
