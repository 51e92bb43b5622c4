#include "themes/theme10070/crew.h"

#include "engine/tween.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10070 {

void CrewStage::ShowBook(int book) {
  book_ = std::clamp(book, 0, kCrew - 1);
  for (int i = 0; i < kCrew; ++i) groups[i]->SetActive(i == book_);
  actor->Show(false);
  for (Node* const one : groups[book_]->Children()) one->SetActive(true);
}

Task<> CrewStage::Perform(CrewAct crewAct, std::function<void()> act) {
  constexpr float kStepTime = 0.5F, kAboveReels = 0.42F;
  const float large = book_ < Bull ? 0.58F : 0.48F;  // the high board leaves less room below the number of the spin
  const Ref<Node> out = actor->node->Parent(), place = groups[book_]->Find("Role" + std::to_string(crewAct.member));
  const Node& board = *SlotGame::instance->node;
  Play(crewAct.sound);
  const float small = place ? place->Size().x / out->Size().x : kStepTime;
  if (place) {
    place->SetActive(false);
    actor->SetSprite(place->Get<Image>()->sprite);
    out->SetPosition(place->Position());
  }
  out->scale = {small, small, 1};
  actor->Show(true);
  Character(actor.Get()).Play("play2");
  // Moves the character to the upper rim of the reels, so that all cells stay visible.
  const float high = out->Size().y * large;
  ScaleTo(*out, large, kStepTime)->SetEase(Ease::OutBack);
  MoveTo(*out, board.ToWorld({board.LocalRect().Center().x, board.LocalRect().Top() + high * kAboveReels}), kStepTime);
  co_await WaitTimeAsync(crewAct.actDelay);
  act();
  co_await WaitTimeAsync(crewAct.duration - crewAct.actDelay - kStepTime);
  ScaleTo(*out, small, kStepTime);
  if (place) MoveTo(*out, place->Position(), kStepTime);
  co_await WaitTimeAsync(kStepTime);
  actor->Show(false);
  if (place) place->SetActive(true);
}

}  // namespace Theme10070
