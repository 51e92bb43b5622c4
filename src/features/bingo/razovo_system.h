#pragma once
// Sends the player's actions on a bingo card to the server, and caches the current card.

#include "api/base_classes.h"
#include "api/seasonal.h"
#include "rules/bingo.h"
#include "ui/panels/blocking_request.h"

namespace PlatEvent {
struct LRBingoData;
struct LevelRushRecv;
}  // namespace PlatEvent

class RazovoSystem : public AbstractSystem, public IRazovoSystem {
 public:
  void GetRazovoInfo(int index) override;
  void SpinRazovo(int index) override;
  void SelectRazovoItem(int index, int x, int y, int acType, int wildIndex) override;
  void SkipBingo(int bingoIndex) override;
  void RevertData() override;

 private:
  void OnInit() override;
  void TakeReply(const msg::Sub<PlatEvent::LevelRushRecv>& card);
  BlockingRequest wait_{*this};
};

class RazovoModel : public AbstractModel {
 public:
  // The last message about a bingo card. Players get such a card as the final reward of the level rush.
  msg::Sub<PlatEvent::LevelRushRecv> RushRecv;
  // The numbers on the bingo card, column by column. A marked cell is 0. Without a card, the list is empty.
  std::vector<std::vector<int>> BingoDial;
  int RazovoIndex = 0;  // number of the current card; -1: none
  // Each is true if a guide was already shown since the app's start: for spins, for normal wilds, for gold wilds.
  bool ShowSpinGuide = false, ShowNormalGuide = false, ShowSpecialGuide = false;

 private:
  void OnInit() override {}
};

// Returns the numbers in the card's cells; empty if the message has no valid card.
Grid GridOf(const msg::Sub<PlatEvent::LRBingoData>& card);
