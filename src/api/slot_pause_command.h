#pragma once

#include "api/machines.h"
#include "engine/log.h"
#include "framework/command.h"

// Asks the running machine to pause while the panel of that name covers it. Taking that back only makes the listener of
// the panels look whether another one still covers it.
class SlotPauseCommand final : public AbstractCommand {
 public:
  SlotPauseCommand(bool value, const std::string& name) : value(value) {
    LogInfo("SlotPauseCommand: name = " + name + ", value = " + (value ? "True" : "False"));
  }

 protected:
  void OnExecute() override {
    if (!value) return SendEvent(SlotPauseCheckEvent{});
    SendEvent(SlotPauseEvent{.needPause = true});
    SendEvent(SlotCanQuickStopEvent{.canQuickStop = false});
  }

 private:
  bool value;
};
