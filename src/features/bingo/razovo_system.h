#pragma once
// Sends the player's actions on a bingo card to the server, and caches the current card.

#include "api/base_classes.h"
#include "api/seasonal.h"
#include "rules/bingo.h"
#include "ui/panels/blocking_request.h"

namespace PlatEvent {
struct LRBingoData;
}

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

class RazovoModel : public AbstractModel, public IRazovoModel {
  void OnInit() override {}
};

// Returns the numbers in the card's cells; empty if the message has no valid card.
Grid GridOf(const msg::Sub<PlatEvent::LRBingoData>& card);
