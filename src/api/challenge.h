#pragma once
// The challenge games: merge board and pipe game.

#include <string>

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_NotifySpinChallenge;
}

namespace Define::Challenge {

// The kinds of tips. The merge game and the pipe game have different texts for them.
enum Tip { MissionTip, ShopTip, TokenTip, GameTip };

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

// --- Events ---

struct ChallengeSpinChallengeEvent {
  msg::Sub<PlatEvent::Rsp_NotifySpinChallenge> msg;
};
struct NotifyBtnLongPressEvent {};
struct NotifyBtnPressDownEvent {};
struct NotifyBtnPressUpEvent {};
struct NotifyBtnShortClickEvent {};
