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
  added_ = 0;
  ways->SetActive(!isGems);
  gems->SetActive(isGems);
  TurnOff();
}

void FreeLights::TurnOff() {
  lit_ = 0;
  for (const Element<Node>& lamp : Lamps()) lamp->SetActive(false);
}

Task<> FreeLights::Fly(Vec3 from, int symbol) {
  constexpr float kWay = 0.4F, kRests = 0.3F, kSize = 80;
  const int lamp = lit_ % Lamps().Count();
  ++lit_;
  Image* const image = AddImage(flights.Get(), "Piece", {kSize, kSize},
                                Resources::Load<Sprite>("theme10029/symbol_" + std::to_string(symbol)));
  image->rayTarget = false;
  const Ref<Node> piece = image->node;
  piece->SetPosition(from);
  co_await MoveTo(*piece, Lamps()[lamp]->Position(), kWay)->SetEase(Ease::Linear)->Finished();
  piece->DestroyLater();
  Play(isGems_ ? "bonus_light" : "light_on");
  Node& light = *Lamps()[lamp];
  light.SetActive(true);
  light.scale = {1, 1, 1};
  PunchScale(light, {0.5F, 0.5F, 0}, 0.3F, 2);
  if (lamp + 1 < Lamps().Count()) co_return;
  Play("spin_add");
  co_await WaitTimeAsync(kRests);
  co_await AddSpin();
}

// The bar counts it when it arrives there.
Task<> FreeLights::AddSpin() {
  constexpr float kWay = 0.6F;
  const auto free = GetModel<ISlotGameModel>()->FreeGame;
  const int added = ++added_ - int(*free->triggerFreeSpins);
  Text* const text = AddText(flights.Get(), "AddedSpin", {260, 80}, "+1 SPIN", 56);
  text->style.bold = true;
  text->color = {1, 0.89F, 0.48F, 1};
  text->outline = {0.14F, 0.06F, 0.29F, 1};
  text->rayTarget = false;
  const Ref<Node> spin = text->node;
  spin->SetPosition((isGems_ ? gems : ways)->Position());
  TurnOff();
  co_await MoveTo(*spin, spinsTarget->Position(), kWay)->SetEase(Ease::Linear)->Finished();
  spin->DestroyLater();
  GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->freeSpins + added, free->totalFreeSpins + added, 0);
  SendCommand<UpdateBottomFreeGameTimeCommand>();
}

}  // namespace Theme10029
