#pragma once
// Reconnects after a disconnect: tries one login after the other, until one succeeds or the time is up.

#include <functional>

#include "engine/frame.h"

class ReconnectSeries {
 public:
  bool platSuccess = false, loginSuccess = false;  // IsBack needs both

  // Calls `lost` after a disconnect, but not after a logout. Calls `failed` after a failed attempt to connect.
  static void Watch(Object& owner, std::function<void()> lost, std::function<void()> failed);

  bool Running() const { return isLogin_; }
  // Starts a login, unless one is in progress. If it takes too long, `failed` is called.
  void Attempt(Object& owner, std::function<void()> failed);
  bool IsBack() const { return isLogin_ && platSuccess && loginSuccess; }
  std::int64_t End();  // returns the seconds since the disconnect
  // Returns true, and ends all attempts, if the player has been waiting for at least `seconds`, not counting time in
  // the background. The caller must then show the login.
  bool GivesUpAfter(std::int64_t seconds);

 private:
  std::int64_t lostAt_ = 0;  // in seconds; 0: connected
  double triesSince_ = 0;    // in seconds of the running game
  bool isLogin_ = false, hasGivenUp_ = false;
  TimerId timeOut_;
};
