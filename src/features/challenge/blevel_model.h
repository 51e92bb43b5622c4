#pragma once

#include "api/challenge.h"
#include "rules/merge_board.h"

namespace PlatEvent {
struct ChallengeBoxInfo;
struct ChallengeBuffInfo;
struct ChallengeGems;
struct ItemPrice;
struct LevelReward;
struct UserPassInfo;
}  // namespace PlatEvent

// How the player stands in the challenge, as the server told it.
class BLevelModel : public AbstractModel, public IBLevelModel {
 public:
  template <class T>
  using List = std::vector<msg::Sub<T>>;
  static BLevelModel& Instance();

  // --- The choice before a game ---
  std::vector<std::int32_t> CanChooseMults;
  std::int64_t FinalReward = 0;
  int ReCommonedMult = 0;

  // --- Tokens, and how often he is invited to use them ---
  float ChallengeSpeed = 0;          // of the next ones, from 0 to 1
  int CurNum = 0, UpLimitNum = 0;    // what he has, and from where on he is invited
  int SpinTimes = 0, OpenTimes = 0;  // spins from one invitation to the next; invitations on a day
  int CurSpinTimes = 0, CurOpenTimes = 0;

  msg::Sub<PlatEvent::UserPassInfo> UserPassInfo;
  List<PlatEvent::ChallengeBoxInfo> ChallengeBoxCfg;
  List<PlatEvent::ChallengeBuffInfo> BuffInfos;
  List<PlatEvent::ChallengeGems> ChallengeGems;
  List<PlatEvent::LevelReward> LevelRewards;  // of the merge game; the last one is the final prize
  List<PlatEvent::ItemPrice> ItemPrice;
  bool ShowBoxAnim = false;  // a chest or a key is being shown

  int GameID() const { return gameID_; }
  void GameID(int id);
  bool PlayAnim() const { return playAnim_; }  // the merge board is busy, and takes no input
  void PlayAnim(bool plays);

  // --- Items of the merge board; none for an unknown one ---
  const Define::Challenge::MergeItemData* GetMergeItemData(int id) const;
  const Define::Challenge::MergeItemData* ItemOf(int family, int level) const;
  const MergeBoard::Items& Items() const { return items_; }
  std::int64_t GetItemSellPrice(int id) const;

  void TakeConfig(const std::string& json) override;
  msg::Sub<PlatEvent::Merge_Wheel>& WheelData() override { return wheelData_; }
  msg::Sub<PlatEvent::Rsp_MoveTool2>& MoveTool2Data() override { return moveTool2Data_; }

 private:
  void OnInit() override {}
  int gameID_ = -1;
  bool playAnim_ = false;
  Define::Challenge::ChallengeConfig config_;
  MergeBoard::Items items_;
  msg::Sub<PlatEvent::Merge_Wheel> wheelData_;
  msg::Sub<PlatEvent::Rsp_MoveTool2> moveTool2Data_;
};
