#pragma once
// The messages between game and server about the current machine. If a machine overrides a function, it calls the base
// class first.

#include <functional>

#include "api/base_classes.h"
#include "api/machine_net.h"
#include "protocol/message.h"
#include "sdk/modules/base_game.h"

enum class E_FEATURE_GAME;
enum class TURN_SPIN_STATUS;

namespace Slot2 {
struct Rsp_CBPlayerPick;
struct Rsp_CollectCoin;
struct Rsp_DoPick;
struct Rsp_NotifyCbSync;
struct Rsp_NotifyCbTrigger;
struct Rsp_NotifyEnterTheme;
struct Rsp_NotifyErrorMsg;
struct Rsp_RefreshCBData;
struct Rsp_RoomBroadcast;
struct Rsp_Spin;
struct TBonusGame;
struct TCbGame;
struct TCbResult;
struct TFreeGame;
struct TMapInfo;
struct TPickGame;
struct TThemeInfo;
}  // namespace Slot2

class SlotGameNet : public BaseGame, public INet, public ISlotGameNet {
 public:
  using CollectCoin = std::function<void(const Slot2::Rsp_CollectCoin&)>;
  using DoPIck = std::function<void(const Slot2::Rsp_DoPick&)>;

  static inline Ref<SlotGameNet> Instance;  // the current machine's; none in the lobby

  IArchitecture& GetArchitecture() const override { return *architecture_; }
  void SetArchitecture(IArchitecture& architecture) override { architecture_ = &architecture; }
  void Init() override { isInGame_ = false; }

  // --- Requests. After a reconnect, the last spin, collect or pick without a reply is sent again ---
  void ReqCommonSpin(std::int64_t betCoin, float speed, bool autoSpin);
  void ReqCollectCoin(int collectType, CollectCoin callBack);
  void ReqDoPick(int featureGame, int pickType, DoPIck callBack);
  void ReqEnterGameExtra(int type, int chapterID, int islandID, int cityID, int area);
  void ReqClickFeedback();
  void ReqPlayerCbFish();
  void ReqPlayerCbFish(std::int64_t userID, int totalCredit);
  void ReqCbCollectCoin(std::int64_t time, int type);
  void ReqRefreshCBData() override;
  void DoCbPickStart(int round, int pickTime, std::vector<int> pickIndex);
  void DoCbPlayerPick(int round, int pick, int pickNum);
  void ReqBankruptcyProtection();
  // Prepares a table-wide game that will be shown, or shown again (`bReplay`).
  virtual void ParseSocialResult(const msg::Sub<Slot2::TCbResult>& cbResult, int socialID, bool bReplay);
  void ConnectionLost() { isDisconnected_ = true, unSendMsg_.isSent = false; }  // from now on, requests wait
  void ReqUnSendMsg();  // sends waiting requests after a reconnect
  void ClearUnsSendMsg() { unSendMsg_ = {}, unsent_.clear(); }

  // --- The table's module calls these ---
  void OnGameMessage(std::int32_t cmdId, std::string_view bytes) override;
  void OnPlayerEnter(bool isPlayer, const std::shared_ptr<PlayerInfo>& player) override;
  void OnPlayerUpdate(const std::shared_ptr<PlayerInfo>& player) override;
  void OnTrustee(std::int64_t userId, bool isSign) override;
  void OnPlayerReady(std::int64_t userId) override;
  void OnChatMessage(const msg::Sub<vexosdk::Ans_Pro_Chat>& msg) override;
  void OnInteractiveExpr(const msg::Sub<vexosdk::Ans_Pro_Gift>& msg) override;
  void OnPlayerLeave(std::int64_t userId) override;

 protected:
  using Spin = msg::Sub<Slot2::Rsp_Spin>;

  // --- Replies ---
  virtual void RspEnterGame(const msg::Sub<Slot2::Rsp_NotifyEnterTheme>& notice);
  virtual TURN_SPIN_STATUS RspCommonSpin(const Spin& spin, bool isReEnter);
  virtual void RspCollectCoin(const msg::Sub<Slot2::Rsp_CollectCoin>& answer);
  virtual void RspDoPick(const msg::Sub<Slot2::Rsp_DoPick>& answer);
  virtual void RspNotifyWinContent(const msg::Sub<Slot2::Rsp_RoomBroadcast>& broadcast);
  virtual void HandleMachineInfoMsg(const Slot2::Rsp_NotifyEnterTheme& notice);
  virtual void HandleWinContentMsg(const Slot2::Rsp_RoomBroadcast& broadcast);

  // --- Parts of a reply, for the model. An override reads the machine's own data if `state` is the current feature ---
  virtual void SetIsRenter(bool) {}
  virtual void SetFeatureMainGame(const Spin& spin, E_FEATURE_GAME state);
  virtual void SetFeatureFreeGame(const Spin& spin, E_FEATURE_GAME state);
  virtual void SetFeatureBonusGame(const Spin& spin, E_FEATURE_GAME state);
  virtual void SetFeaturePickGame(const Spin& spin, E_FEATURE_GAME state);
  virtual void SetFeatureCBGame(const Spin& spin, bool isReEnter);
  virtual void SetMapInfo(const Spin& spin);
  virtual void UpdateFeatureMainGame(const msg::Sub<Slot2::TThemeInfo>& part);
  virtual void UpdateFeatureFreeGame(const msg::Sub<Slot2::TFreeGame>& part);
  virtual void UpdateFeatureBonusGame(const msg::Sub<Slot2::TBonusGame>& part);
  virtual void UpdateFeaturePickGame(const msg::Sub<Slot2::TPickGame>& part);
  virtual void UpdateMapInfo(const msg::Sub<Slot2::TMapInfo>& part);

  // --- Table-wide games ---
  virtual void ParseSocialTCbGame(const msg::Sub<Slot2::TCbGame>& cbGame);
  virtual void ParseSocialNotifyCbSync(const Slot2::Rsp_NotifyCbSync& notice);
  virtual void SetCBGameResult(const msg::Sub<Slot2::Rsp_NotifyCbTrigger>& notice);
  virtual void RefreshCBData(const Slot2::Rsp_RefreshCBData& answer);
  virtual void UpdateCbPlays(const Slot2::Rsp_CBPlayerPick&) {}

  static void ShowErrorTip();

 private:
  struct SlotUnSendMsg {
    int cmdId = 0;  // number of the request; 0: there is none
    std::string bytes;
    bool isSent = false;  // true: sent on the current connection
  };
  void Send(int cmdId, const msg::Message& message);
  void HandleSpinError(const Slot2::Rsp_NotifyErrorMsg& notice);
  void EnterTableExtra();
  void CheckHasFeature(const Slot2::Rsp_Spin& spin);
  void BetChange(const Slot2::Rsp_Spin& lastSpin);
  void TakeFeatures(const std::vector<int>& featureList, const std::vector<int>& finished, int curFeature);
  bool IsLocalUser(std::int64_t userID) const;

  IArchitecture* architecture_ = nullptr;
  SlotUnSendMsg unSendMsg_;
  std::vector<SlotUnSendMsg> unsent_;  // other requests, made while disconnected
  std::int64_t lastSpinAt_ = 0;        // server time of the last result that was shown, in milliseconds
  CollectCoin collectCoin_;
  DoPIck doPick_;
  bool isDisconnected_ = false;
  // True if the last request was repeated, because the server had lost the player's place at the table.
  bool isRepeated_ = false;
  // True once the machine's state has arrived for the first time. After that, a reconnect keeps the player's bet.
  bool isInGame_ = false;
};
