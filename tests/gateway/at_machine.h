#pragma once
// Plays a machine by its rules alone, without a table or a balance:
//
//   AtMachine at("10018");
//   at.Spin(30'000, Wish("free game"));
//   at.EndTurn();

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "gateway/play/machine_session.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

struct AtMachine {
  explicit AtMachine(const std::string& number, std::uint64_t seed = 1)
      : machine(SlotMachine::Load("gateway/machines/theme" + number + "/rules.json")), rng{seed} {
    session.machine = machine.get();
    session.Begin(rng);
  }

  const Slot2::Rsp_Spin& Spin(std::int64_t bet, const std::optional<Wish>& wish = {}) {
    session.Spin(bet, wish, kNow, rng);
    return *session.last;
  }
  // Plays the rest of the turn, and calls `look` with each reply.
  void EndTurn(const std::function<void(const Slot2::Rsp_Spin&)>& look = {}) {
    while (session.Pending() != Slot2::FEATURE_MAIN_GAME)
      if (session.GoOn(kNow, rng) && look) look(*session.last);
  }

  static constexpr std::int64_t kNow = 1;
  std::unique_ptr<SlotMachine> machine;
  Rng rng;
  MachineSession session;
};
