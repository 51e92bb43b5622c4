#pragma once
// Parts of the game whose functions do nothing. Tests override only those that they need.

#include "api/active.h"
#include "api/activities.h"
#include "api/downloads.h"
#include "api/quest.h"
#include "api/rank.h"
#include "api/remote_config.h"
#include "api/social.h"
#include "api/stamp.h"
#include "api/theme_tools.h"

class NullFBInviteSystem : public AbstractSystem, public IFBInviteSystem {
  void OnInit() override {}
  bool GetFBInvite() override { return false; }
  std::string InviteUrl() override { return {}; }
  void SetFBInvite(int, const std::string&) override {}
  void SetWindowShowCount(int) override {}
  bool GetIsShowVVipInvite(bool) override { return false; }
  bool GetInviteStatus(int) override { return false; }
};

class NullXZSystem : public AbstractSystem, public IXZSystem {
  void OnInit() override {}
  std::vector<std::string> MapReports() const override { return {}; }
  bool GetIsUpd(const std::string&) const override { return false; }
  void ReportCustomData(const std::string&, int, const std::string&) override {}
  bool CheckXZByType(const std::string&) override { return false; }
  void StartXZByType(const std::string&, CallbackXz callback) override { Finish(callback); }
  std::int32_t ReplaceCheckXZByType(const std::string&) override { return 0; }
  bool CheckXZByName(const std::string&) override { return false; }
  void StartXZByName(const std::string&, CallbackXz callback) override { Finish(callback); }
  static void Finish(const CallbackXz& callback) {
    if (callback) callback(xzStaue::finish, 0, "0", "0", "0");
  }
  void RecordXZByType(const std::string&) override {}
  bool GetIsLastXZByType(const std::string&) const override { return true; }
  void StartXZModuleInBack(const std::string&, std::function<void(bool)> callback, bool) override {
    if (callback) callback(true);
  }
  bool CanClearRecord() const override { return canClearRecord; }
  void CanClearRecord(bool can) override { canClearRecord = can; }
  void ClearRecord() override {}
  bool canClearRecord = false;
  void StartXZModule(const std::string&, const UILobbyXZThemeData&, Finished callback) override {
    if (callback) callback(true, true);
  }
  void StartXZTheme(const std::string&, const UILobbyXZThemeData&, Finished callback) override {
    if (callback) callback(true, true);
  }
  void StartXZFeatureTheme(const std::string&, Node&, Finished callback) override {
    if (callback) callback(true, true);
  }
  int GetXZModuleNum() const override { return 0; }
  void RemoveHotByType(const std::string&) override {}
  void ReportClickUnFinish(const std::string&) override {}
  void ReportLevelUpUnFinish(const std::string&) override {}
};

class NullQuestModel : public AbstractModel, public IQuestModel {
  void OnInit() override {}
  bool IsInQuest() const override { return false; }
  bool IsInQuestRookie() const override { return false; }
  void QuestData(const msg::Sub<PlatEvent::Rsp_NewIslandQuest>&) override {}
  msg::Sub<PlatEvent::UserPassInfo> UserPassInfo() const override { return {}; }
  std::vector<msg::Sub<PlatEvent::MissionInfo>> CurMissions() const override { return {}; }
  bool OpenChapter() const override { return false; }
  bool OpenGuidedQuest() override { return false; }
  bool FinishedRookieIsland() const override { return false; }
};

class NullRankSystem : public AbstractSystem, public IRankSystem {
  double SectionStoreAdd() override { return 0; }
  double SectionBonusAdd() override { return 0; }
  void OnInit() override {}
  void UpdateLastRank(int) override {}
};

class NullCLevelSystem : public AbstractSystem, public ICLevelSystem {
  void OnInit() override {}
  const std::string* CfgBytes(CLevel) override { return nullptr; }
  const std::string* InfoBytes(CLevel) override { return nullptr; }
  void SetCLevelInfo(CLevel, const msg::Sub<PlatEvent::ActiveData>&) override {}
  void SetCLevelStanding(CLevel, const msg::Message&) override {}
  std::int64_t CLevelStartTime(CLevel) override { return 1; }
  std::int64_t CLevelEndTime(CLevel) override { return 1; }
  msg::Sub<PlatEvent::UserNewLevelRushInfo> GetNewLevelRushInfo() override { return {}; }
  double GetDoubleSellMult(int, double) override { return 0; }
  double GetDoubleSellMultOf(CLevel, int, double) override { return 0; }
  bool IsActiveOpen(CLevel) override { return false; }
  bool IsActiveInTime(CLevel, std::int64_t) override { return false; }
  double GetDoublePiggyMult() override { return 0; }
  double GetDoublePiggyMultOf(CLevel) override { return 0; }
  bool IsCLevelStarCollect(CLevel) override { return true; }
  int GetNextLevelRush(msg::Sub<PlatEvent::UserNewLevelRushInfo>) override { return 0; }
  void RefreshCLevel() override {}
};

class NullSocialSystem : public AbstractSystem, public ISocialSystem {
  bool HasSocialPlaying() const override { return false; }
  msg::Sub<PlatEvent::SocialCfg> GetSocialCfg() override { return {}; }
  void OnInit() override {}
  void EnterSocial() override {}
  void ExitSocial() override {}
};

class NullStampSystem : public AbstractSystem, public IStampSystem {
  void OnInit() override {}
  int CheckTypeStampNum(const std::vector<msg::Sub<PlatEvent::StampInfo>>&, int, int) override { return 0; }
  void TakeCopies(const PlatEvent::StampProp&, int) override {}
  void AddMagiStamp(const msg::Sub<PlatEvent::PropExpireInfo>&) override {}
  void ReSetStampLocalData() override {}
  bool CheckIsNewStamp() const override { return false; }
  int GetSeasonXZType(int season) override { return -season - 60; }
  void OpenStampPanel(int) override {}
  void CheckXZSeasonInBack(int) override {}
  void CheckeReset() override {}
  msg::Sub<PlatEvent::StampSeasonCfg> GetStampSeasonCfg(int, int) const override { return {}; }
  std::string GetStampNameByID(int, int) const override { return {}; }
  AssetRef<Sprite> GetStampEntry(int, int) const override { return {}; }
};

class NullThemeToolSystem : public AbstractSystem, public IThemeToolSystem {
  void OnInit() override {}
};
