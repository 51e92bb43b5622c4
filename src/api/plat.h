#pragma once
// The platform: the player's state on the server, and the requests that change it.
//
//   GetNet<IPlatNet>()->ReqGetPlatInfo();
//   Listen<RspGetPlatInfoEvent>([this](const auto& answer) { ... });

#include <ctime>
#include <map>
#include <string>
#include <vector>

#include "base/reflection/members.h"
#include "framework/bindable_property.h"
#include "protocol/message.h"

namespace Define::C_Common {
enum class ClientStatusType;
enum class PropUsesType;
enum class RankType;
}  // namespace Define::C_Common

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

// Passes that several features share.
enum class CPassInfo { Quest = 4, GrowthFund = 6, Pyramid = 7, NewTask = 8, Halloween = 10 };
// Where in the game a product is offered.
enum class ItemSceneID {
  None,
  Shop,
  Bank,
  ShopPass,
  Island,
  Challenge,
  FGift,
  InfiShop,
  MonthCard,
  SpeedGift,
  FirstPayGift,
  NormalGift = 12,
  LimitGift,
  NewIsland = 15,
  NewSlotsPass,
  GrowthFund,
  TreasureGift,
  BrokeGift,
  Gacha,
  HalloweenPass = 22,
  HalloweenMarble
};
// What dresses the lobby; other numbers are the lobby theme that the player has chosen.
enum class EnumSpecialActive { None, ChrisGift, Chris, ChunJie, Halloween = 43001 };

// What dresses the lobby during a season, as each player has it on this device.
struct SpecialActiveLocalData {
  static constexpr int kNone = -1, kSeason = 0, kOwnTheme = 1;  // the player prefers his own theme until `time`
  std::int64_t time = 0;                                        // the season's end, in milliseconds
  int state = kNone;
  template <class T>
  using Members = MemberTable<&T::time, &T::state>;
};

struct IPlatSystem {
  // --- Dates ---
  virtual int TimeZone() const = 0;                               // of the server's days: milliseconds east of UTC
  virtual std::tm TranLocalTime(std::int64_t millis) const = 0;   // on the device's clock
  virtual std::tm TranServerTime(std::int64_t millis) const = 0;  // on the server's clock
  virtual bool CheckIsDiffDay(std::int64_t time1, std::int64_t time2, bool isSecond) const = 0;  // of the server
  virtual std::int64_t GetTomorrowTime() = 0;  // the server time in seconds at which its next day begins
  // "2024-02-29 12:00:00" in another format made of yyyy, MM, dd, HH, mm and ss; empty when it is no such date.
  virtual std::string TransDateTime(const std::string& text, std::string_view format) const = 0;

  // --- World hunt and 3D extra bet ---
  virtual msg::Sub<PlatEvent::HuntInfo> GetCollectSys(int id) = 0;  // an empty one when the player has none
  virtual bool GetCollectSysIsLock(int id) = 0;
  virtual bool GetCollectSysisoping(int id) = 0;  // a run is under way
  virtual void HandleUserHuntInfoNext() = 0;

  // --- Passes ---
  virtual msg::Sub<PlatEvent::PassInfo> GetPassInfoCfg(CPassInfo pass) = 0;
  virtual msg::Sub<PlatEvent::UserPassInfo> GetUserPassInfo(CPassInfo pass) = 0;
  virtual int GetAwardCount(CPassInfo pass) = 0;       // of all rewards up to the player's level
  virtual int GetAwardCollectNum(CPassInfo pass) = 0;  // that can be collected now
  virtual void BuyGrowthFundPass() = 0;
  virtual bool IsGrowthFundPassCollect() = 0;  // all that was reached is collected

  // --- Shop ---
  virtual bool GetIsShowFirstGift2() = 0;
  virtual bool IsUnPay() = 0;  // has never bought anything
  virtual double GetBaseStoreAdd() = 0;
  // By how much a purchase of coins is multiplied; 0 where nothing is added.
  virtual double GetTotalStoreAdd(ItemSceneID scene, int type, double price, bool ignoreCoupon = false) = 0;

  // --- Seasons ---
  virtual bool CheckShowSpecialActive(int activeType) = 0;
  virtual int GetHallSpecialActive() = 0;  // EnumSpecialActive, or the lobby theme that the player has chosen

 protected:
  ~IPlatSystem() = default;
};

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

// None of the requests waits: what comes of them arrives as an event. An optional argument of -1 is not sent.
struct IPlatNet {
  virtual void Send(int cmdId, const msg::Message& request) = 0;  // all requests go this way
  // Some requests are sent again after the next login when the connection is lost before their answer.
  virtual void TryMapSendMsg() = 0;   // sends them
  virtual void ClearUnSendMsg() = 0;  // forgets them

  // What more than one feature asks. Each asks for its own things itself (its messages.h).
  void ReqGetPlatInfo();
  void RsqGetUserStatsInfo(std::int64_t userID);                      // 1: the player himself
  void ReqOperClientStatus(Define::C_Common::ClientStatusType type);  // sets that flag for good
  void ReqDotNoviceGuide(int step);
  void ReqPluginBoot(int type);
  void ReqSendClientVer(int ver, int verType);
  void ReqChangeUserPicUrl(const std::string& picUrl);
  void ReqChoosePropUses(Define::C_Common::PropUsesType type, const std::string& prop);
  void ReqGetBroadcastList(std::vector<int> typeList, int version);
  void ReqLiftTimeAward(int type);
  void ReqGetStoreInfo();
  void ReqFristGift();     // the state of the first purchase: GetFGiftEvent
  void ReqSetOpenStore();  // the shop was opened
  void ReqSaveInfo();
  void ReqAdvertisement();
  void ReqCLevelAward(int type, int lv, int order = -1, std::string otherMsg = {});
  void ReqActiveSend(int type, std::string data);
  void RsqCollectPass(int level, int isPlus, int type);
  void ReqOutNewThemeCard(int themeID);
  void ReqNewIslandPass();
  void ReqGetRankList(Define::C_Common::RankType type, int setRank);  // RspGetRankListEvent
  void ReqCollectRankReward(Define::C_Common::RankType type);
  void ReqGetUserHuntInfo();

 protected:
  ~IPlatNet() = default;
};
