#pragma once

#include "api/game_app.h"
#include "features/missions/mission_model.h"

enum class PopScene;

class MissionSystem : public AbstractSystem, public IMissionSystem {
 public:
  static MissionSystem& Instance();

  void OpenMission(PointMissionID page) override;
  void ParseRspNormalTask() override;
  void ParseTask(PlatEvent::MissionInfo& mission, MissionKind kind) override;

  std::string GetConfidtionStr(const PlatEvent::MissionInfo& mission, MissionText place) override;
  int GetIconIdx(int eventID, MissionText place) override;

  void ReadOlderGoods(PlatEvent::PassInfo& pass) override;
  int GetPassCount(int type) override;
  int PassNowLevelExp(const PlatEvent::UserPassInfo& pass) override;
  int PassNowLevelNeedExp(const PlatEvent::UserPassInfo& pass) override;
  int GetUnclaimedPass(int type, int startIndex) override;
  Goods GetSomePassLevelFFReward(int startLevel, int endLevel, int plusFlag, int type) override;
  Goods GetSomePassLevelReward(int startLevel, int endLevel, bool hasNormal, bool hasPlus, bool integration, int type,
                               int plusFlag) override;
  int GetCanCollectNum(int startLevel, int endLevel, bool hasNormal, bool hasPlus, bool integration, int type,
                       int plusFlag) override;

  std::string TipOf(const PlatEvent::MissionInfo& mission);  // the text for a tip beside the reels
  void OpenLegend();                                         // opens the daily page at the legendary mission

  bool ShowNotice(PopScene);
  bool ShowLegend(PopScene);
  bool ShowFund(PopScene at);

 private:
  void OnInit() override;
  void TakeAll(const PlatEvent::Rsp_GetMissionInfo& all);
  Task<> ShowPassLevel();
  Task<> ShowPassAward(msg::Sub<PlatEvent::Rsp_CollectPassAward> answer);
  void UpdateAll();  // updates all missions, also those of other features
  void UpdateDaily(bool notifiesTool);
  void UpdateWeekly(bool notifiesTool);
  void NotifyTool(const msg::Sub<PlatEvent::MissionInfo>& mission, PointMissionID page);
  std::string Describe(const PlatEvent::MissionInfo& mission, MissionText place,
                       std::string (*shorten)(const std::string& number));

  std::int64_t levelDueFor_ = 0;           // player who hasn't seen a new level of the pass yet; 0: nobody
  std::optional<PointMissionID> opening_;  // page that opens with the next reply
  double opensUntil_ = 0;                  // real time after which the reply opens no page
  bool opensLegend_ = false;               // the page opens at the legendary mission
};
