#pragma once
// The player's state on the server.

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "framework/bindable_property.h"
#include "protocol/message.h"

namespace Define::C_Common {
enum class ClientStatusType;
}

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

namespace PlatEvent {
struct ClubCfg;
struct ExpireProp;
struct HallPlayCfg;
struct HuntInfo;
struct JPGroupCfg;
struct LimitedTimePackCfg;
struct MachineInfo;
struct MultInfo;
struct PassInfo;
struct PlatCommonCfg;
struct Pro_PointLevelUpInfo;
struct ProductInfo;
struct RankMachineDanRewardCfg;
struct Rsp_GetPlatInfo;
struct Rsp_GetUserStatsInfo;
struct Rsp_PointLevelUp;
struct SceneInfo;
struct SignInfo;
struct SocialCfg;
struct SpecialActiveTime;
struct TriggerWin;
struct UserCommonInfo;
struct UserPassInfo;
struct UserStatsCfg;
struct UserStatsInfo;
struct UserVipInfo;
struct VipCfg;
}  // namespace PlatEvent

// A run of the world hunt or of the 3D extra bet, as the player last knew it.
struct LocalUserHuntInfoCfg {
  int huntID = 0;
  std::int64_t endTime = 0;
  bool bNext = false;  // the next run has been announced, and its tip is still to be shown
};

// The player's state as the server last sent it. Who changes a message in place changes it for all.
struct IPlatModel {
  template <class T>
  using List = std::vector<msg::Sub<T>>;

  // --- Whole messages; none before the login ---
  virtual void SetPlatInfo(const msg::Sub<PlatEvent::Rsp_GetPlatInfo>& msg) = 0;
  virtual msg::Sub<PlatEvent::PlatCommonCfg>& PlatCfg() = 0;
  virtual msg::Sub<PlatEvent::UserCommonInfo>& UserInfo() = 0;
  virtual msg::Sub<PlatEvent::UserStatsInfo>& UserStatsInfo() = 0;
  virtual msg::Sub<PlatEvent::Rsp_GetUserStatsInfo>& RspGetUserStatsInfo() = 0;
  virtual msg::Sub<PlatEvent::SignInfo>& SignInfo() = 0;
  virtual List<PlatEvent::ProductInfo>& ProductInfos() = 0;    // of the shop
  virtual List<PlatEvent::TriggerWin>& TriggerWinsList() = 0;  // wins of table-wide games

  // --- Parts of them; none, 0 or false while they are not there ---
  virtual msg::Sub<PlatEvent::UserVipInfo> VipInfo() const = 0;
  virtual void VipInfo(const msg::Sub<PlatEvent::UserVipInfo>& info) = 0;
  virtual msg::Sub<PlatEvent::UserStatsCfg> StatsCfg() const = 0;
  virtual msg::Sub<PlatEvent::ClubCfg> ClubCfg() const = 0;
  virtual msg::Sub<PlatEvent::LimitedTimePackCfg> LimitGiftCfg() const = 0;
  virtual msg::Sub<PlatEvent::PassInfo> GrowthFundPassCfg() const = 0;
  virtual msg::Sub<PlatEvent::UserPassInfo> UserGrowthFundPassInfo() const = 0;
  virtual void UserGrowthFundPassInfo(const msg::Sub<PlatEvent::UserPassInfo>& info) = 0;
  virtual std::string Country() const = 0;
  virtual void Country(const std::string& country) = 0;
  virtual int HeadFrame() const = 0;
  virtual void HeadFrame(int id) = 0;
  virtual int HeadTheme() const = 0;
  virtual void HeadTheme(int id) = 0;
  virtual int SectionRank() const = 0;  // his division in the league
  virtual void SectionRank(int rankDan) = 0;
  virtual bool IsNewQuest() const = 0;
  virtual bool IsNewVip() const = 0;
  virtual bool GetClientStatus(Define::C_Common::ClientStatusType type) const = 0;
  virtual bool GetVipCollectStatus(int vipLv) const = 0;  // the reward for reaching that VIP level is collected

  // --- Level ---
  virtual void SetPointLevelUp(const msg::Sub<PlatEvent::Rsp_PointLevelUp>& msg) = 0;
  virtual msg::Sub<PlatEvent::Rsp_PointLevelUp> LevelUpInfo() const = 0;
  virtual msg::Sub<PlatEvent::MachineInfo> MacInfo() const = 0;
  virtual int PerformLevel() const = 0;  // the level that is shown; -1 before the login
  virtual void PerformLevel(int level) = 0;
  virtual const std::string& Level_S0() const = 0;  // "LV.12"
  virtual int& PerformPopLevel() = 0;               // the level that pop-ups after a level-up go by
  virtual std::int64_t NeedExp() const = 0;         // for the next level
  virtual std::int64_t LastNeedExp() const = 0;     // for the level that is shown
  virtual float& PerformMult() = 0;                 // the multiplier that the level bar shows
  virtual bool CheckMultChange(const PlatEvent::Pro_PointLevelUpInfo& info) const = 0;
  virtual msg::Sub<PlatEvent::MultInfo> Mult() const = 0;
  virtual msg::Sub<PlatEvent::MultInfo> LastMult() const = 0;
  // The level from which a feature of the lobby is open; -1: not known.
  virtual int GetModuleLimitLv(Define::C_UILobby::LobbyBtnIDEnum pluginID) const = 0;

  // --- Configured rows; none, with a log line, for an unknown id ---
  virtual msg::Sub<PlatEvent::VipCfg> GetVipInfo(int vipLv) const = 0;  // the nearest one for an unknown level
  virtual msg::Sub<PlatEvent::VipCfg> GetMaxVipInfo() const = 0;
  virtual msg::Sub<PlatEvent::HallPlayCfg> GetPlayCfg(int playID) const = 0;
  virtual msg::Sub<PlatEvent::SocialCfg> GetSocialCfg(int playID) const = 0;
  virtual msg::Sub<PlatEvent::SceneInfo> GetSceneCfg(int playID, int sceneID) const = 0;  // -1: its last one
  virtual int GetPlayID(int sceneID) const = 0;  // the machine that this kind of table is; 1001 when unknown
  virtual msg::Sub<PlatEvent::JPGroupCfg> GetJPGroupCfg(int jpGroupID) const = 0;
  virtual msg::Sub<PlatEvent::SpecialActiveTime> GetSpecialActiveCfg(int activeType) const = 0;

  // --- Ranks ---
  virtual std::int64_t TransRankPoint(std::int64_t point) const = 0;
  // The first one for an unknown division.
  virtual msg::Sub<PlatEvent::RankMachineDanRewardCfg> GerRankRewardCfg(int rankDan) const = 0;
  virtual bool GetRankDoubleExist() const = 0;

  // --- Worth of products, compared with the shop's base product ---
  virtual double GetGoldCostRate(const PlatEvent::ProductInfo& product) = 0;
  virtual double GetBaseGoldRate(std::int64_t coins, double price) = 0;
  virtual std::int64_t GetGoldBaseNum(const PlatEvent::ProductInfo& product) = 0;

  // --- Timed props, by their id and sub-id ---
  using PropMap = std::map<int, std::map<int, msg::Sub<PlatEvent::ExpireProp>>>;
  virtual const PropMap& PropExpireInfos() const = 0;
  virtual void AddPropExpireInfos(const List<PlatEvent::ExpireProp>& props) = 0;  // those that are not there yet
  virtual void RemovePropExpireInfo(int propID, int subPropID) = 0;

  // --- World hunt and 3D extra bet ---
  virtual msg::Sub<PlatEvent::HuntInfo> GetCollectSys(int huntID) const = 0;  // an empty one when the player has none
  virtual std::map<int, LocalUserHuntInfoCfg>& LocalUserHuntInfos() = 0;

  // --- Sign-in ---

  // --- What the client remembers ---
  virtual bool& AutoLogin() = 0;    // the login screen may log in by itself
  virtual int& BindPlatType() = 0;  // the account that is being bound: Define::C_UILogin::LoginBindType
  virtual int& MissionGude() = 0;
  virtual int& PiggyBankGuide() = 0;
  virtual BindableProperty<bool>& BShowLevelRush() = 0;  // the badges in the top bar
  virtual BindableProperty<bool>& BShowNewLevelRush() = 0;
  virtual void ClearLevelRushInfo() = 0;
  virtual bool& testDelay() = 0;  // developers' switch: results of payments are told a second later

 protected:
  ~IPlatModel() = default;
};
