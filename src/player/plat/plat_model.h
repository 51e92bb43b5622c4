#pragma once

#include "api/client_state.h"
#include "api/level_model.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/product_model.h"
#include "api/profile_model.h"
#include "api/tables_model.h"
#include "api/vip_model.h"
#include "framework/architecture.h"

// The timed feature (world hunt or 3D extra bet) that the player has seen last. Saved on the device.
struct LocalUserHuntInfoCfg {
  int huntID = 0;
  std::int64_t endTime = 0;
  bool bNext = false;  // true: the next run has begun, but the player hasn't been told yet
};

// The player's data and the server's configuration. Each interface below is for one topic.
class PlatModel : public AbstractModel,
                  public IPlatModel,
                  public IPlatConfig,
                  public ILevelModel,
                  public IVipModel,
                  public ITablesModel,
                  public IProfileModel,
                  public IProductModel,
                  public IClientState {
  template <class T>
  using List = std::vector<msg::Sub<T>>;

 public:
  static void Register(IArchitecture& game, PlatModel* model);  // registers `model` for each of its interfaces

  void SetPlatInfo(const msg::Sub<PlatEvent::Rsp_GetPlatInfo>& msg) override;
  const msg::Sub<PlatEvent::PlatCommonCfg>& PlatCfg() const override { return mPlatCfg; }
  const msg::Sub<PlatEvent::UserCommonInfo>& UserInfo() const override { return userInfo; }
  const msg::Sub<PlatEvent::UserStatsInfo>& UserStatsInfo() const override { return userStatsInfo; }
  const msg::Sub<PlatEvent::Rsp_GetUserStatsInfo>& RspGetUserStatsInfo() const override { return rspGetUserStatsInfo; }
  const msg::Sub<PlatEvent::SignInfo>& SignInfo() const override { return signInfo; }
  void SetProductInfos(List<PlatEvent::ProductInfo> products) override { productInfos = std::move(products); }
  const List<PlatEvent::TriggerWin>& TriggerWinsList() const override { return triggerWinsList; }
  void TriggerWinsList(List<PlatEvent::TriggerWin> wins) override { triggerWinsList = std::move(wins); }

  // --- For those who handle the server's messages: the same data, to be replaced ---
  static PlatModel& Instance();
  msg::Sub<PlatEvent::PlatCommonCfg>& PlatCfg() { return mPlatCfg; }
  msg::Sub<PlatEvent::UserCommonInfo>& UserInfo() { return userInfo; }
  msg::Sub<PlatEvent::UserStatsInfo>& UserStatsInfo() { return userStatsInfo; }
  msg::Sub<PlatEvent::Rsp_GetUserStatsInfo>& RspGetUserStatsInfo() { return rspGetUserStatsInfo; }
  List<PlatEvent::TriggerWin>& TriggerWinsList() { return triggerWinsList; }

  msg::Sub<PlatEvent::UserVipInfo> VipInfo() const override;
  void VipInfo(const msg::Sub<PlatEvent::UserVipInfo>& info) override;
  msg::Sub<PlatEvent::UserStatsCfg> StatsCfg() const override;
  msg::Sub<PlatEvent::ClubCfg> ClubCfg() const override;
  msg::Sub<PlatEvent::LimitedTimePackCfg> LimitGiftCfg() const override;
  msg::Sub<PlatEvent::PassInfo> GrowthFundPassCfg() const override;
  msg::Sub<PlatEvent::UserPassInfo> UserGrowthFundPassInfo() const override;
  void UserGrowthFundPassInfo(const msg::Sub<PlatEvent::UserPassInfo>& info) override;
  std::string Country() const override;
  void Country(const std::string& country) override;
  int HeadFrame() const override;
  void HeadFrame(int id) override;
  int HeadTheme() const override;
  void HeadTheme(int id) override;
  int SectionRank() const override;
  void SectionRank(int rankDan) override;
  bool IsNewQuest() const override;
  bool IsNewVip() const override;
  bool GetClientStatus(Define::C_Common::ClientStatusType type) const override;
  bool GetVipCollectStatus(int vipLv) const override;

  void SetPointLevelUp(const msg::Sub<PlatEvent::Rsp_PointLevelUp>& msg) override;
  msg::Sub<PlatEvent::Rsp_PointLevelUp> LevelUpInfo() const override { return pointLevelUp; }
  msg::Sub<PlatEvent::MachineInfo> MacInfo() const override { return machineInfo; }
  int PerformLevel() const override { return mLevel; }
  void PerformLevel(int level) override;
  const std::string& Level_S0() const override { return mLevel_S0; }
  int PerformPopLevel() const override { return performPopLevel; }
  void PerformPopLevel(int level) override { performPopLevel = level; }
  std::int64_t NeedExp() const override { return needExp; }
  std::int64_t LastNeedExp() const override { return lastNeedExp; }
  float PerformMult() const override { return mMult; }
  void PerformMult(float mult) override { mMult = mult; }
  bool CheckMultChange(const PlatEvent::Pro_PointLevelUpInfo& info) const override;
  msg::Sub<PlatEvent::MultInfo> Mult() const override { return multInfo; }
  msg::Sub<PlatEvent::MultInfo> LastMult() const override { return lastMult; }
  int GetModuleLimitLv(Define::C_UILobby::LobbyBtnIDEnum pluginID) const override;

  msg::Sub<PlatEvent::VipCfg> GetVipInfo(int vipLv) const override;
  msg::Sub<PlatEvent::VipCfg> GetMaxVipInfo() const override;
  msg::Sub<PlatEvent::HallPlayCfg> GetPlayCfg(int playID) const override;
  msg::Sub<PlatEvent::SocialCfg> GetSocialCfg(int playID) const override;
  msg::Sub<PlatEvent::SceneInfo> GetSceneCfg(int playID, int sceneID) const override;
  int GetPlayID(int sceneID) const override;
  msg::Sub<PlatEvent::JPGroupCfg> GetJPGroupCfg(int jpGroupID) const override;
  msg::Sub<PlatEvent::SpecialActiveTime> GetSpecialActiveCfg(int activeType) const override;

  std::int64_t TransRankPoint(std::int64_t point) const override;
  msg::Sub<PlatEvent::RankMachineDanRewardCfg> GerRankRewardCfg(int rankDan) const override;
  bool GetRankDoubleExist() const override;

  double GetGoldCostRate(const PlatEvent::ProductInfo& product) override;
  double GetBaseGoldRate(std::int64_t coins, double price) override;
  std::int64_t GetGoldBaseNum(const PlatEvent::ProductInfo& product) override;

  const PropMap& PropExpireInfos() const override { return propExpireInfos; }
  void AddPropExpireInfos(const List<PlatEvent::ExpireProp>& props) override;
  void RemovePropExpireInfo(int propID, int subPropID) override;

  msg::Sub<PlatEvent::HuntInfo> GetCollectSys(int huntID) const override;
  std::map<int, LocalUserHuntInfoCfg>& LocalUserHuntInfos() { return localUserHuntInfos; }
  bool TakeNewHuntRun(int huntID) override;

  bool AutoLogin() const override { return autoLogin; }
  void AutoLogin(bool allowed) override { autoLogin = allowed; }
  int BindPlatType() const override { return bindPlatType; }
  void BindPlatType(int platform) override { bindPlatType = platform; }
  int MissionGude() const override { return missionGude; }
  void MissionGude(int step) override { missionGude = step; }
  int PiggyBankGuide() const override { return piggyBankGuide; }
  void PiggyBankGuide(int step) override { piggyBankGuide = step; }
  bool BShowLevelRush() const override { return bShowLevelRush; }
  void BShowLevelRush(bool show) override { bShowLevelRush = show; }
  bool BShowNewLevelRush() const override { return bShowNewLevelRush; }
  void BShowNewLevelRush(bool show) override { bShowNewLevelRush = show; }
  void ClearLevelRushInfo() override;
  bool testDelay() const override { return delayPayResults; }
  void testDelay(bool delay) override { delayPayResults = delay; }

 private:
  void OnInit() override;
  msg::Any PlayersSection(const msg::MessageType& kind) const override;
  msg::Any ConfiguredSection(const msg::MessageType& kind) const override;
  const PlatEvent::ProductInfo* BaseProduct();

  msg::Sub<PlatEvent::PlatCommonCfg> mPlatCfg;
  msg::Sub<PlatEvent::UserCommonInfo> userInfo;
  msg::Sub<PlatEvent::UserStatsInfo> userStatsInfo;
  msg::Sub<PlatEvent::Rsp_GetUserStatsInfo> rspGetUserStatsInfo;
  msg::Sub<PlatEvent::SignInfo> signInfo;
  msg::Sub<PlatEvent::MultInfo> multInfo, lastMult;
  msg::Sub<PlatEvent::Rsp_PointLevelUp> pointLevelUp;
  msg::Sub<PlatEvent::MachineInfo> machineInfo;
  List<PlatEvent::ProductInfo> productInfos;
  List<PlatEvent::TriggerWin> triggerWinsList;
  msg::Sub<PlatEvent::ProductInfo> baseProductInfo;
  PropMap propExpireInfos;
  std::map<int, LocalUserHuntInfoCfg> localUserHuntInfos;

  int mLevel = -1, performPopLevel = 0;
  std::string mLevel_S0 = "LV.-1";
  float mMult = -1;
  std::int64_t needExp = 0, lastNeedExp = 0;
  bool autoLogin = true;
  int bindPlatType = -1, missionGude = -1, piggyBankGuide = -1;
  bool bShowLevelRush = true, bShowNewLevelRush = true;
  bool delayPayResults = false;
};
