#pragma once
// Commands of the machines. Those that only announce something stand beside their events.

#include "api/slot_kinds.h"
#include "framework/command.h"
#include "slot/events/turn.h"

// Adds a part of the last answer's win to the turn's win, and lets the bottom bar roll it up.
struct AddTotalWin {
  AddTotalWinType type{};
  int winType = 0;
  std::int64_t addWin = 0;  // counts for CUSTOM_WIN; for the others only its size against the bet does
  float rollingTime = 0.6F;
  bool isBottomRolling = true, needFadeMusic = true;
};
class AddTotalWinCommand : public AbstractCommand {
 public:
  explicit AddTotalWinCommand(AddTotalWin win) : win_(win) {}

 protected:
  void OnExecute() override;

 private:
  AddTotalWin win_;
};

// Before a spin: the turn's win begins anew, unless a feature is still adding to it.
class ClearTotalWinCommand : public AbstractCommand {
  void OnExecute() override;
};

// Moves the machine on without an answer.
class RspNotifyCommonSpinCommand : public AbstractCommand {
 public:
  explicit RspNotifyCommonSpinCommand(RspNotifyCommonSpinEvent event) : event_(event) {}

 protected:
  void OnExecute() override;

 private:
  RspNotifyCommonSpinEvent event_;
};

// A jackpot was won and begins anew.
class ReSetJpCommand : public AbstractCommand {
 public:
  explicit ReSetJpCommand(int jpId) : jpId_(jpId) {}

 protected:
  void OnExecute() override;

 private:
  int jpId_;
};
