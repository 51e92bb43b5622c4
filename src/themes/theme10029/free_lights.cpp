#include "themes/theme10029/free_lights.h"

#include "api/free_games.h"
#include "engine/resources.h"
#include "engine/tween.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/events/bars.h"
#include "slot/systems/turn.h"
#include "themes/theme10029/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10029 {

void FreeLights::Begin(bool isGems) {
  isGems_ = isGems;
  flown_ = done_ = lit_ = added_ = 0;
  ways->SetActive(!isGems);
  gems->SetActive(isGems);
  ShowLit();
}

void FreeLights::ShowLit() {
  for (int lamp = 0; lamp < Lamps().Count(); ++lamp) Lamps()[lamp]->SetActive(lamp < lit_);
}

Task<> FreeLights::Fly(Vec3 from, int symbol) {
  constexpr float kTravelTime = 0.4F, kPause = 0.3F, kSize = 80;
  const int row = flown_ / Lamps().Count(), lamp = flown_++ % Lamps().Count();
  Image* const image = AddImage(flights.Get(), "Piece", {kSize, kSize},
                                Resources::Load<Sprite>("theme10029/symbol_" + std::to_string(symbol)));
  image->rayTarget = false;
  const Ref<Node> piece = image->node;
  piece->SetPosition(from);
  co_await MoveTo(*piece, Lamps()[lamp]->Position(), kTravelTime)->SetEase(Ease::Linear)->Finished();
  piece->DestroyLater();
  Play(isGems_ ? "bonus_light" : "light_on");
  ++lit_;
  ShowLit();
  Node& light = *Lamps()[lamp];
  light.scale = {1, 1, 1};
  PunchScale(light, {0.5F, 0.5F, 0}, 0.3F, 2);
  if (lamp + 1 == Lamps().Count()) {
    Play("spin_add");
    co_await WaitTimeAsync(kPause);
    co_await Until([this, row] { return added_ == row; });  // waits until the spins of earlier rows are counted
    co_await AddSpin();
  }
  ++done_;
}

// Lets "+1 SPIN" fly to the bottom bar, and adds the spin there.
Task<> FreeLights::AddSpin() {
  constexpr float kTravelTime = 0.6F;
  const auto free = GetModel<ISlotGameModel>()->FreeGame;
  const int added = added_ + 1 - int(*free->triggerFreeSpins);
  Text* const text = AddText(flights.Get(), "AddedSpin", {260, 80}, "+1 SPIN", 56);
  text->style.bold = true;
  text->color = {1, 0.89F, 0.48F, 1};
  text->outline = {0.14F, 0.06F, 0.29F, 1};
  text->rayTarget = false;
  const Ref<Node> spin = text->node;
  spin->SetPosition((isGems_ ? gems : ways)->Position());
  lit_ -= Lamps().Count();  // turns off the full row; lamps of the next row stay lit
  ShowLit();
  co_await MoveTo(*spin, spinsTarget->Position(), kTravelTime)->SetEase(Ease::Linear)->Finished();
  spin->DestroyLater();
  GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->freeSpins + added, free->totalFreeSpins + added, 0);
  SendCommand<UpdateBottomFreeGameTimeCommand>();
  ++added_;
}

}  // namespace Theme10029
