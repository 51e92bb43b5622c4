#pragma once
// A lost connection: one login after the other, until the player is back or too much time has passed.

#include <functional>

#include "engine/frame.h"

class ReconnectSeries {
 public:
  bool platSuccess = false, loginSuccess = false;  // both must come before he is back

  // `lost`: the connection has ended, but not by the player's wish. `failed`: a new one could not be made.
  static void Watch(Object& owner, std::function<void()> lost, std::function<void()> failed);

  bool Running() const { return isLogin_; }
  // Begins a login, unless one is on its way; `failed` is called when it takes too long.
  void Attempt(Object& owner, std::function<void()> failed);
  bool IsBack() const { return isLogin_ && platSuccess && loginSuccess; }
  std::int64_t End();  // how many seconds he was away
  // True, and over for good, after so many seconds: the player is told, and led back to the login. Those in which the
  // phone lay aside don't count.
  bool GivesUpAfter(std::int64_t seconds);

 private:
  std::int64_t lostAt_ = 0;  // in seconds; 0: connected
  double triesSince_ = 0;    // in seconds of the running game
  bool isLogin_ = false, hasGivenUp_ = false;
  TimerId timeOut_;
};
