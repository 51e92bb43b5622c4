#pragma once
// The challenge games: merge board and pipe game.

#include <string>
#include <string_view>
#include <vector>

#include "base/reflection/members.h"
#include "engine/node.h"
#include "framework/architecture.h"
#include "protocol/message.h"

namespace PlatEvent {
struct MergeGame;
struct Merge_Wheel;
struct OutChallengeBox;
struct PipeGame;
struct Rsp_ChallengeGear;
struct Rsp_ChallengeMulti;
struct Rsp_ChallengePass;
struct Rsp_ChooseMulti;
struct Rsp_ExchangeProp;
struct Rsp_MergeReward;
struct Rsp_MoveTool2;
struct Rsp_NotifySpinChallenge;
struct Rsp_OpenTreasureChest;
struct Rsp_PipeCollectReward;
struct Rsp_PipeSetColor;
struct Rsp_PipeStartTurn;
struct Rsp_SetPipeGameMulti;
struct Rsp_UseProp;
}  // namespace PlatEvent

namespace Define::Challenge {

inline constexpr std::string_view BLevelMission[] = {"Use Z items in\nMerge Game", "Use Z items in\nPipe Connect"};
inline constexpr std::string_view BLevelShop[] = {"Tavern Coins in\nMerge Game", "Tokens in\nPipe Connect"};
inline constexpr std::string_view BLevelName[] = {"Tavern Coins", "Tokens"};
inline constexpr std::string_view BLevelEntry[] = {"Merge Game", "Pipe Connect"};

// Texts about what each prop brings. "%d" stands for a number.
inline constexpr std::string_view BLevelProp[2][3] = {
    {"Boost your Tavern coins by\nreceiving %d Tavern coins\nfor meter completion.",
     "Additional reward-items are\nproduced when you merge\nitems above level 3.",
     "Chance to produce 2 kinds of\nwild items, which can be\nmerged with any item."},
    {"Energy doubles when\nthe meter is full.", "2 Reels turn to locked wild.",
     "Convert the pipe into\nthe color you want."},
};

struct MergeItemData {
  int serverID = 0;
  std::string name, contentType, content;
  // The kind of item:
  // - 6: coins
  // - 7: diamonds
  // - 8: an item that can't be merged
  // - other values: a family of items that can be merged
  int contentTypeID = 0;
  int level = 0;  // the item's step in its family; merging two equal items gives the next step
  int type = 0;   // 3: a joker, which merges with any item
  std::string spriteName;
  template <class T>
  using Members = MemberTable<&T::serverID, &T::name, &T::contentType, &T::content, &T::contentTypeID, &T::level,
                              &T::type, &T::spriteName>;
};
struct ChallengeConfig {
  std::vector<MergeItemData> MergeGame;
  template <class T>
  using Members = MemberTable<&T::MergeGame>;
};

// The kinds of tips. The merge game and the pipe game have different texts for them.
enum Tip { MissionTip, ShopTip, TokenTip, GameTip };
enum class ReqType { None = -1, Play, Move, Split, Change, Undo, Sell, Break, Collect };
enum class GridState { Lock, UnLock };
enum class MergeSearchState { Normal, Freeze, Forbidden };
enum class MergeMoveState { Normal, CanMerge, ChangePos };

}  // namespace Define::Challenge

struct IBLevelSystem {
  virtual void Reset() = 0;
  virtual void InitChallengeData() = 0;
  virtual std::string GetTips(int index) = 0;
  virtual int GetBLevelType() = 0;
  // reads the state of the player's challenge from the data that the server sends after the login
  virtual void CacheData() = 0;
  virtual std::string GetIconPath() = 0;
  virtual void OpenGame() = 0;

  // Called after each spin. Now and then, invites a player who has collected all tokens to the challenge.
  virtual void CountSpin() = 0;

 protected:
  ~IBLevelSystem() = default;
};

struct IWaterPipeSystem {
 protected:
  ~IWaterPipeSystem() = default;
};

struct IBLevelModel {
  virtual void TakeConfig(const std::string& json) = 0;  // reads the feature's configuration text
  virtual msg::Sub<PlatEvent::Merge_Wheel>& WheelData() = 0;
  virtual msg::Sub<PlatEvent::Rsp_MoveTool2>& MoveTool2Data() = 0;

 protected:
  ~IBLevelModel() = default;
};

struct IWaterPipeModel {
  virtual msg::Sub<PlatEvent::PipeGame>& GameInfo() = 0;

 protected:
  ~IWaterPipeModel() = default;
};

// --- Events ---

struct BLevelGameChangeEvent {};
struct GetChallengeGameInfoEvent {};
struct ChallengeGearEvent {
  msg::Sub<PlatEvent::Rsp_ChallengeGear> msg;
};
struct ChallengeGetMultEvent {
  msg::Sub<PlatEvent::Rsp_ChallengeMulti> msg;
};
struct ChallengeChooseMultEvent {
  msg::Sub<PlatEvent::Rsp_ChooseMulti> msg;
};
struct ChallengePropUseEvent {
  msg::Sub<PlatEvent::Rsp_UseProp> msg;
};
struct ChallengeExChangeEvent {
  msg::Sub<PlatEvent::Rsp_ExchangeProp> msg;
};
struct ChallengePassEvent {
  msg::Sub<PlatEvent::Rsp_ChallengePass> msg;
};
struct ChallengePassReset {};
struct ChallengeSpinChallengeEvent {
  msg::Sub<PlatEvent::Rsp_NotifySpinChallenge> msg;
};
struct ChallengeAnimEvent {
  bool open = false;
};
struct ChallengeMergeMoveEvent {
  msg::Sub<PlatEvent::MergeGame> msg;
};
struct ChallengeMergeMoveNewEvent {
  int type = 0;
};
struct ChallengeMergeAwardEvent {
  msg::Sub<PlatEvent::Rsp_MergeReward> msg;
};
struct ChallengeMergeTargetCollectStartEvent {};
struct ChallengeMergeTargetCollectEndEvent {
  int id = 0;
};
struct SwitchNextLvEvent {};
struct OutChanengeBoxOrKeyEvent {
  msg::Sub<PlatEvent::OutChallengeBox> msg;
  int multi = 0;  // the chest's multiplier; 0: the multiplier that is set in the current game
  Ref<Node> box;  // node from which the chest flies; if null, the chest starts above the place where it lands
};
struct RspOpenChestNormalEvent {
  msg::Sub<PlatEvent::Rsp_OpenTreasureChest> msg;
};
struct PipeSetColorEvent {
  msg::Sub<PlatEvent::Rsp_PipeSetColor> msg;
};
struct PipeChangeColorEvent {};
struct PipeStartClickEvent {};
struct RspPipeStartTurnEvent {
  msg::Sub<PlatEvent::Rsp_PipeStartTurn> msg;
};
struct RspPipeCollectRewardEvent {
  msg::Sub<PlatEvent::Rsp_PipeCollectReward> msg;
};
struct RspSetPipeGameMulti {
  msg::Sub<PlatEvent::Rsp_SetPipeGameMulti> msg;
};
struct ShowPipeMultEvent {};
struct NotifySlideEvent {
  int index = 0;
};
struct NotifyToNextEvent {
  int index = 0;
};
struct NotifyTGoOnPipeEvent {};
struct NotifyBtnLongPressEvent {};
struct NotifyBtnPressDownEvent {};
struct NotifyBtnPressUpEvent {};
struct NotifyBtnShortClickEvent {};
