#pragma once
// Commands of the machines. Commands that only send their event are in `events/`.

#include "api/slot_kinds.h"
#include "framework/command.h"
#include "slot/events/turn.h"

// Adds a part of the last reply's win to the turn's win, which is counted up in the bottom bar.
struct AddTotalWin {
  AddTotalWinType type{};
  int winType = 0;
  // Only the type CUSTOM_WIN adds this amount. For other types, the win is read from the reply.
  std::int64_t addWin = 0;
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

// Resets the turn's win before a spin, unless a feature is still open.
class ClearTotalWinCommand : public AbstractCommand {
  void OnExecute() override;
};

// Changes the machine's state, such as base game or free games, as if the server had replied.
class RspNotifyCommonSpinCommand : public AbstractCommand {
 public:
  explicit RspNotifyCommonSpinCommand(RspNotifyCommonSpinEvent event) : event_(event) {}

 protected:
  void OnExecute() override;

 private:
  RspNotifyCommonSpinEvent event_;
};

// Lets a jackpot that was won start again from its lowest amount.
class ReSetJpCommand : public AbstractCommand {
 public:
  explicit ReSetJpCommand(int jpId) : jpId_(jpId) {}

 protected:
  void OnExecute() override;

 private:
  int jpId_;
};
