#include "gateway/play/player_jackpots.h"

#include "gateway/play/slot_machine.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"

using Slot2::TJpWin;

bool PlayerJackpots::IsOpen(std::size_t index, std::int64_t bet) const {
  return bet >= machine_.jackpots[index].unlockBet;
}

std::size_t PlayerJackpots::IndexOf(std::int32_t serveId) const {
  const auto found = std::ranges::find(machine_.jackpots, serveId, &SlotMachine::Jackpot::serveId);
  if (found == machine_.jackpots.end()) throw std::out_of_range("no jackpot " + std::to_string(serveId));
  return std::size_t(found - machine_.jackpots.begin());
}

std::int64_t PlayerJackpots::Worth(std::int32_t serveId, std::int64_t bet) const {
  const std::size_t index = IndexOf(serveId);
  return SlotMachine::Worth(machine_.jackpots[index], bet, IsOpen(index, bet) ? now_ - resets_.at(index) : 0);
}

std::vector<msg::Sub<TJpWin>> PlayerJackpots::Shown(std::int64_t bet) const {
  std::vector<msg::Sub<TJpWin>> shown;
  for (const auto& jackpot : machine_.jackpots)
    shown.push_back(TJpWin{.jpId = jackpot.serveId, .jpWin = Worth(jackpot.serveId, bet), .jpMulti = 1});
  return shown;
}

TJpWin PlayerJackpots::Win(std::int32_t serveId, std::int64_t bet) {
  won.push_back(Worth(serveId, bet));
  const std::size_t index = IndexOf(serveId);
  if (IsOpen(index, bet)) resets_[index] = now_;
  hasPaidClosed = hasPaidClosed || !IsOpen(index, bet);
  return {.jpId = serveId, .jpWin = won.back(), .jpMulti = 1};
}

void PlayerJackpots::WinIn(Slot2::TBonusGame& game, std::int32_t serveId, std::int64_t bet) {
  TJpWin won = Win(serveId, bet);
  game.bonusWin = game.bonusWin + won.jpWin;
  game.jpWin.push_back(std::move(won));
}
