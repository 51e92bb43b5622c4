#include "themes/theme10035/baskets.h"

#include "api/bets.h"
#include "engine/tween.h"
#include "protocol/Theme1035.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/flights.h"
#include "slot/machine/machine_view.h"
#include "ui/delay_manager.h"

namespace Theme10035 {

// Shows how many free games each basket contains at this bet. During free games, one basket shows the games left.
void Baskets::Show(std::int64_t bet) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  std::array<int, kBaskets> counts = kSpins, lit{};
  const auto own = OwnMessage<Slot2::TheLionThemeInfo>(slot->MainGame);
  for (const auto& row : own->effRemainTime) {
    if (row->bet != bet) continue;
    for (std::size_t i = 0; i < kBaskets; ++i) {
      if (i < row->remainTime.size()) counts[i] = row->remainTime[i];
      lit[i] = i < row->exLevel.size() ? int(row->exLevel[i]) : 0;
    }
  }
  const int basket = OwnMessage<Slot2::TheLionFreeGame>(slot->FreeGame)->type - 1;
  const bool isPlaying = slot->HasFreeGame && slot->FreeGame->freeSpins > 0;
  if (isPlaying && bet == slot->LastBet && basket >= 0 && basket < kBaskets)
    counts[std::size_t(basket)] = slot->FreeGame->freeSpins;
  for (int i = 0; i < kBaskets; ++i) {
    games[i]->SetText(std::to_string(counts[std::size_t(i)]));
    lights[i]->SetActive(lit[std::size_t(i)] > 0);
  }
}

void Baskets::Collect(SlotGame& board, int reel, std::int64_t bet) {
  constexpr float kCountTime = 0.55F;
  bool flies = false;
  board.IterResultSymbol(reel, [&](const ResultSymbol& at, bool) {
    const int basket = BasketOf(at.SymbolId);
    const Node* const flower = basket < 0 ? nullptr : board.GetCell(at.x, at.y);
    if (!flower) return;
    flies = true;
    FlyCopy(*flower, flower->Position(), *baskets[basket], [into = Ref(baskets[basket].Get())] {
      if (into) PunchScale(*into, {0.2F, 0.2F, 0}, 0.5F, 2);
    });
  });
  if (!flies) return;
  Play("reward_collection");
  After(*this, kCountTime, [this, bet] {
    // Each bet has its own numbers: updates the baskets only if the player still has the same bet.
    if (GetSystem<IBetSystem>()->GetCurBet() == bet) Show(bet);
  });
}

}  // namespace Theme10035
