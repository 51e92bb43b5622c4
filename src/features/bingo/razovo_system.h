#pragma once
// The bingo cards: the road to the server, and what it said of the card that is played.

#include "api/bases.h"
#include "api/seasonal.h"
#include "rules/bingo.h"
#include "ui/panels/please_wait.h"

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
  void Take(const msg::Sub<PlatEvent::LevelRushRecv>& card);
  PleaseWait wait_{*this};
};

class RazovoModel : public AbstractModel, public IRazovoModel {
  void OnInit() override {}
};

// Empty when the message has no card.
Grid GridOf(const msg::Sub<PlatEvent::LRBingoData>& card);
