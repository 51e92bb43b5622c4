#pragma once
// After a disconnect, tries to log in again and again, until a login succeeds or the time is up.

#include <functional>

#include "engine/frame.h"

class ReconnectSeries {
 public:
  // Set by the owner. platSuccess: the player's data has arrived. loginSuccess: the login has succeeded.
  bool platSuccess = false, loginSuccess = false;

  // Calls `lost` after each disconnect that isn't caused by a logout. Calls `failed` when the game can't connect.
  static void Watch(Object& owner, std::function<void()> lost, std::function<void()> failed);

  bool Running() const { return isLogin_; }
  // Starts a login if none is in progress. Calls `failed` if it takes longer than 4 seconds.
  void Attempt(Object& owner, std::function<void()> failed);
  bool IsBack() const { return isLogin_ && platSuccess && loginSuccess; }
  std::int64_t End();  // ends the attempts, and returns the seconds since the disconnect
  // Ends all attempts and returns true if the player has been waiting for at least `seconds`. The caller must then show
  // the login.
  bool GivesUpAfter(std::int64_t seconds);

 private:
  std::int64_t lostAt_ = 0;  // when the connection broke, in seconds of the server's time; 0: connected
  // When the first attempt began, in seconds since the start of the program, without time in the background.
  double triesSince_ = 0;
  bool isLogin_ = false, hasGivenUp_ = false;
  TimerId timeOut_;
};
