#pragma once
// What panels are opened with that every feature may open by their id:
//
//   LayerManager::OpenPanel(LayerID::UIToast, UIToastData{.msg = "Saved"});

#include <string>

#include "app/events/kinds.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

// One line of the award pop-up.
struct UIAwardItemData {
  int goodsID = 0;
  std::int64_t num = 0;
  int type = 0;  // Define::C_Common::GoodsInfoType
  int subPropID = 0, subType = 0, extInt = 0;
};
struct UIAwardData : UIPanelData {
  std::vector<UIAwardItemData> allAwardMsg;
  std::function<void()> closeBack;
  bool sendChange = true;
};
// Props that have run out of time, one after the other.
struct UIAwardPropExprieData : UIPanelData {
  std::vector<msg::Sub<PlatEvent::PropExpireInfo>> propExpireInfos;
  std::function<void()> callback;
};
struct UIAwardSingleData : UIPanelData {
  int type = 0;
  std::string info;
  std::function<void()> callback;
};
struct UIStampCollectAwardData : UIPanelData {
  msg::Sub<PlatEvent::StampPackage> stampPackage;
  int stampSource = 0;
  std::function<void()> callback;
};

enum class LoadingType { TransToMachine, TransToLobby, TransToLobbyDiy, TransToFeatureMachine, HideAnim };
// The screen between lobby and machines.
struct UILoadingTableData : UIPanelData {
  std::string sceneName;
  int sceneID = 0;
  LoadingType type = LoadingType::TransToMachine;
  std::function<void()> LoadStartBack, LoadFinishBack;
  float WaitStartTime = 0;
};

// A question with two answers. The callback of the button that is pressed runs before it closes; a tip that goes
// without a press has no answer.
struct UITipData : UIPanelData {
  std::string title = "TIPS", context, sureTip = "SURE", cancelTip = "CANCEL";
  std::function<void()> sureClose, cancleClose;
};
// The connection is lost for good: its button leads back to the login.
struct UINetTipData : UIPanelData {
  int tipType = 0;  // Define::C_Common::LoginTip on the login screen: it only closes
  std::function<void()> closeBack;
};
// A notice of a table-wide game. No table has it, since only machines open it.
struct UISocialTipData : UIPanelData {
  std::function<void(bool on)> closeBack;  // with its toggle's state
};
void OpenSocialTip(UISocialTipData data);
struct UIForceXZTipData : UIPanelData {
  std::function<void()> closeBack;
};
enum class UILoginBindType { FaceLogin = 1, FaceLoginOut, AppleLogin, AppleLoginOut, GoogleLogin };
struct UILoginBindData : UIPanelData {
  UILoginBindType type = UILoginBindType::FaceLogin;
};

// A bubble that points at a button of the lobby and says why it doesn't open yet.
struct MissionUnlockTipData : UIPanelData {
  enum class SceneType { Lobby = 1, Game };
  int LockTipType = -1;  // of the feature; -1: none
  ::MissionUnlockTipData::SceneType SceneType = SceneType::Lobby;
  Vec3 worldPos;
  std::string tips;      // empty: the level that the feature needs
  bool bBottom = false;  // it hangs below that place
  Vec2 Offset;
  bool bAutoClose = false;
  float fWatiTime = 3;  // until it closes by itself, in seconds
};

// A level that changes more than the balance: a larger bet, a larger multiplier.
struct UILvlUpData : UIPanelData {
  msg::Sub<PlatEvent::Pro_PointLevelUpInfo> lvl;
  Ref<Node> goldShowTrans;         // where its coins fly
  std::function<void()> callback;  // when it has closed
  bool bMultChange = false;
  float lastMult = 0, curMult = 0;
};

// Asks for a rating. The callback gets what the player chose.
struct UIRateData : UIPanelData {
  int type = 0;  // 1: after a win
  std::function<void(bool accepted)> closeBack;
};
struct UIToastData : UIPanelData {
  std::string msg;
};
// The player chooses between the lounge's table of a machine and the common one.
struct UILoungeSelectData : UIPanelData {
  int playID = 0;
  std::function<void(int playID, int lounge)> callback;
};
struct UINewSlotsPassBuyData : UIPanelData {
  enum class OpenSource { Entry = 1, Banner };
  OpenSource openSource = OpenSource::Entry;
  int themeID = 0;
};
// A player's profile. His own can be changed.
enum class UILobbyUserInfoType { Self = 1, Other };
struct UILobbyUserInfoData : UIPanelData {
  UILobbyUserInfoType type = UILobbyUserInfoType::Self;
  msg::Sub<PlatEvent::UserStatsInfo> extraMsg;  // the other player
};
struct UILobbyShopData : UIPanelData {
  int pickLabel = 0;  // the page; 1: the piggy bank
};
struct UISpeedGiftData : UIPanelData {
  int ZFSceneID = 0;  // where in the game it is offered
};
struct UIFirstPayGiftData : UIPanelData {
  int ZFSceneID = 0;
};
struct UIFirstGiftData : UIPanelData {
  int id = 0;
  PopScene popScene{};
};
struct UIFirstGift2Data : UIPanelData {
  int id = 0;
  int zfSceneID = 0;
  PopScene popScene{};
};
struct UISawPuzzleData : UIPanelData {
  int themeID = 1030;
  msg::Sub<PlatEvent::Rsp_OutNewThemeCard> rsp;
};

// The level rush, in its first and in its second style.
struct UISprintLevelRewardData : UIPanelData {
  msg::Sub<PlatEvent::RewardInfo> rewardInfo;
  int reachLevel = 0;
  std::function<void()> callBack;  // when the banner has closed
};
struct UISprintLevelFinalRewardData : UIPanelData {
  msg::Sub<PlatEvent::RewardInfo> rewardInfo;
  int reachLevel = 0;
};
struct UINewSprintLevelData : UIPanelData {
  bool bPlayAnim = false;
  int from = 0;                                      // 0 a banner or the ticker, 1 the level tip, 2 by itself
  msg::Sub<PlatEvent::Rsp_NewNotifyRushReward> msg;  // the reward to open, or none
};
struct UINewSprintLevelInitData : UIPanelData {
  int first = 0;
};
struct UINewSprintLevelRewardData : UIPanelData {
  std::vector<msg::Sub<PlatEvent::GoodsCfg>> goodsCfg;  // of the level that was reached
  msg::Sub<PlatEvent::RewardInfo> rewardInfo;
  int reachLevel = 0;
  std::function<void()> callBack;
};
struct UINewSprintLevelFinalRewardData : UIPanelData {
  int index = 0;  // of the bingo card
};
