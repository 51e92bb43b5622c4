#pragma once
// Plays by a machine's rules alone, without a table or a balance:
//
//   AtMachine at("10018");
//   at.Spin(30'000, Wish("free game"));
//   at.EndTurn();

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "gateway/play/chance.h"
#include "gateway/play/round.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

struct AtMachine {
  explicit AtMachine(const std::string& number, std::uint64_t seed = 1)
      : machine(SlotMachine::Load("gateway/machines/theme" + number + "/rules.json")), chance{seed} {
    round.machine = machine.get();
    round.Begin(chance);
  }

  const Slot2::Rsp_Spin& Spin(std::int64_t bet, const std::optional<Wish>& wish = {}) {
    round.Spin(bet, wish, kNow, chance);
    return *round.last;
  }
  // Plays the rest of the turn, and calls `look` with each reply.
  void EndTurn(const std::function<void(const Slot2::Rsp_Spin&)>& look = {}) {
    while (round.Pending() != Slot2::FEATURE_MAIN_GAME)
      if (round.GoOn(kNow, chance) && look) look(*round.last);
  }

  static constexpr std::int64_t kNow = 1;
  std::unique_ptr<SlotMachine> machine;
  Chance chance;
  Round round;
};
