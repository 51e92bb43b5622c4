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

  // text of the tip beside the reels that shows the mission's progress
  std::string TipOf(const PlatEvent::MissionInfo& mission);
  void OpenLegend();  // opens the page of daily missions, scrolled down to the legendary one
  // The legendary mission's stamps. `KeepStamps` saves them as unseen, until `ShowStamps` has shown them.
  static void KeepStamps(const msg::Sub<PlatEvent::RewardInfo>& reward);
  Task<> ShowStamps(msg::Sub<PlatEvent::RewardInfo> reward);   // returns once the player has closed them
  Task<> QueueStamps(msg::Sub<PlatEvent::RewardInfo> reward);  // shows them once no other pop-up is open

  bool ShowNotice(PopScene);
  bool ShowLegend(PopScene);
  bool ShowFund(PopScene at);

 private:
  void OnInit() override;
  void TakeAll(const PlatEvent::Rsp_GetMissionInfo& all);
  Task<> ShowPassLevel();
  Task<> ShowPassAward(msg::Sub<PlatEvent::Rsp_CollectPassAward> answer);
  void UpdateAll();  // updates the progress of all missions, also those of the journey and the machine passes
  void UpdateDaily(bool notifiesTool);
  void UpdateWeekly(bool notifiesTool);
  void NotifyTool(const msg::Sub<PlatEvent::MissionInfo>& mission, PointMissionID page);
  std::string Describe(const PlatEvent::MissionInfo& mission, MissionText place,
                       std::string (*shorten)(const std::string& number));

  std::int64_t levelDueFor_ = 0;           // ID of the player whose new pass level is waiting to be celebrated; 0: none
  std::optional<PointMissionID> opening_;  // page that opens with the next reply; none: the reply opens no page
  double opensUntil_ = 0;                  // time after which the reply is too late to open the page, in real seconds
  bool opensLegend_ = false;               // true: the page opens scrolled down to the legendary mission
};
