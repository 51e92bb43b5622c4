#pragma once

#include "features/challenge/challenge_data.h"
#include "rules/merge_board.h"

namespace PlatEvent {
struct ChallengeBoxInfo;
struct ChallengeBuffInfo;
struct ChallengeGems;
struct ItemPrice;
struct LevelReward;
struct Merge_Wheel;
struct Rsp_MoveTool2;
struct UserPassInfo;
}  // namespace PlatEvent

// The challenge's data, as received from the server.
class BLevelModel : public AbstractModel {
 public:
  template <class T>
  using List = std::vector<msg::Sub<T>>;
  static BLevelModel& Instance();

  // --- Choice of the multiplier, before a game ---
  std::vector<std::int32_t> CanChooseMults;
  std::int64_t FinalReward = 0;
  int ReCommonedMult = 0;

  // --- Tokens, and invitations to use them ---
  float ChallengeSpeed = 0;          // progress toward the next tokens, from 0 to 1
  int CurNum = 0, UpLimitNum = 0;    // tokens owned; number of tokens at which the player is invited to the game
  int SpinTimes = 0, OpenTimes = 0;  // number of spins between two invitations; number of invitations per day
  int CurSpinTimes = 0, CurOpenTimes = 0;

  msg::Sub<PlatEvent::UserPassInfo> UserPassInfo;
  List<PlatEvent::ChallengeBoxInfo> ChallengeBoxCfg;
  List<PlatEvent::ChallengeBuffInfo> BuffInfos;
  List<PlatEvent::ChallengeGems> ChallengeGems;
  // Prizes of the merge game: one for each level, and the final prize at the end.
  List<PlatEvent::LevelReward> LevelRewards;
  List<PlatEvent::ItemPrice> ItemPrice;
  bool ShowBoxAnim = false;  // true while the game shows a chest or a key

  int GameID() const { return gameID_; }
  void GameID(int id);
  // True while the merge board plays an animation or waits for the server, and ignores the player.
  bool PlayAnim() const { return playAnim_; }
  void PlayAnim(bool plays);

  // --- Items of the merge board. Functions return null or 0 for an unknown ID ---
  const Define::Challenge::MergeItemData* GetMergeItemData(int id) const;
  const Define::Challenge::MergeItemData* ItemOf(int family, int level) const;
  const MergeBoard::Items& Items() const { return items_; }
  std::int64_t GetItemSellPrice(int id) const;

  void TakeConfig(const std::string& json);  // reads the feature's configuration text
  msg::Sub<PlatEvent::Merge_Wheel>& WheelData() { return wheelData_; }
  msg::Sub<PlatEvent::Rsp_MoveTool2>& MoveTool2Data() { return moveTool2Data_; }

 private:
  void OnInit() override {}
  int gameID_ = -1;
  bool playAnim_ = false;
  Define::Challenge::ChallengeConfig config_;
  MergeBoard::Items items_;
  msg::Sub<PlatEvent::Merge_Wheel> wheelData_;
  msg::Sub<PlatEvent::Rsp_MoveTool2> moveTool2Data_;
};
