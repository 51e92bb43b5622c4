#pragma once
// The players at a table, their chat and their likes.

#include <memory>
#include <vector>

#include "framework/architecture.h"
#include "protocol/message.h"

namespace vexosdk {
struct Ans_Pro_Chat;
}

namespace Slot2 {
struct TCbResult;
struct TCbUser;
struct TSocialGameType1;
struct TUserPropUses;
}  // namespace Slot2

namespace PlatEvent {
struct SocialCfg;
}

struct PlayerInfo;

// A win of another player at the table, to be shown beside that player.
struct PlayerWinContentData {
  int seatID = 0;
  std::int64_t userID = 0;
  int type = 0, subType = 0;
  msg::Any extraMsg;
};

struct IChatSystem {
  virtual void OnChatMessage(const msg::Sub<vexosdk::Ans_Pro_Chat>& msg, const std::shared_ptr<PlayerInfo>& player) = 0;
  virtual void ControlChatEnter(bool bShow) = 0;  // shows or hides the chat button in a machine

 protected:
  ~IChatSystem() = default;
};

struct ISocialSystem {
  virtual bool HasSocialPlaying() const = 0;  // true while a table-wide game runs
  // returns the configuration of the machine's table-wide game, or none if the player is at no machine
  virtual msg::Sub<PlatEvent::SocialCfg> GetSocialCfg() = 0;
  virtual void EnterSocial() = 0;  // pauses the machine for a table-wide game
  virtual void ExitSocial() = 0;   // ends the pause, so that the machine continues

 protected:
  ~ISocialSystem() = default;
};

struct IPlayerModel {
  int TotalPlayer = 0;  // number of seats at the table
  virtual void ResetData() = 0;
  virtual void OnPlayerEnter(const std::shared_ptr<PlayerInfo>& player, bool isLocal) = 0;
  virtual void OnPlayerUpdate(const std::shared_ptr<PlayerInfo>& player) = 0;
  virtual void OnTrustee(std::int64_t userID) = 0;
  virtual void OnPlayerReady(std::int64_t userID) = 0;
  virtual void OnPlayerLeave(std::int64_t userID, bool isLocal) = 0;
  virtual void OnPlayerPropUses(const std::vector<msg::Sub<Slot2::TUserPropUses>>& props) = 0;
  virtual void OnNotifyWinContent(const PlayerWinContentData& win) = 0;
  virtual int GetViewIDByUserID(std::int64_t userID) const = 0;  // the player's place on the screen; -1: not shown
  virtual std::shared_ptr<PlayerInfo> GetPlayerInfoByUserID(std::int64_t userID) const = 0;

 protected:
  ~IPlayerModel() = default;
};

struct ISocialModel {
  msg::Sub<Slot2::TSocialGameType1> SocialGameType1;     // state of the machine's table-wide game
  std::vector<msg::Sub<Slot2::TCbResult>> CBResultList;  // results of the last table-wide games, newest first
  msg::Sub<Slot2::TCbResult> CBResult, CBResult_Replay;
  msg::Any CBPlay, CBPlay_Replay;  // the events of the table-wide game, in a message whose type depends on the machine
  // players who join the next table-wide game, because the current one is full
  std::vector<msg::Sub<Slot2::TCbUser>> CBUserCacheList;
  bool IsTrigger = false;  // true: the player takes part in the table-wide game that is beginning
  virtual void Reset() = 0;

 protected:
  ~ISocialModel() = default;
};
