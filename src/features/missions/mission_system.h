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

  std::string TipOf(const PlatEvent::MissionInfo& mission);  // what to do, beside a machine's tools
  void OpenLegend();                                         // the page of the day, at its legendary mission

  bool ShowNotice(PopScene);
  bool ShowLegend(PopScene);
  bool ShowFund(PopScene at);

 private:
  void OnInit() override;
  void TakeAll(const PlatEvent::Rsp_GetMissionInfo& all);
  Task<> ShowPassLevel();
  Task<> ShowPassAward(msg::Sub<PlatEvent::Rsp_CollectPassAward> answer);
  void GoOn();  // all missions, and those of other features
  void GoOnDaily(bool tellTool);
  void GoOnWeekly(bool tellTool);
  void TellTool(const msg::Sub<PlatEvent::MissionInfo>& mission, PointMissionID page);
  std::string Describe(const PlatEvent::MissionInfo& mission, MissionText place,
                       std::string (*shorten)(const std::string& number));

  bool isLevelDue_ = false;                // a new level of the pass is still to be shown
  std::optional<PointMissionID> opening_;  // the page that opens with the next answer
  double opensUntil_ = 0;                  // unless that comes too late
  bool opensLegend_ = false;               // and goes to its legendary mission
};
