#pragma once

#include "api/bases.h"
#include "api/challenge.h"
#include "engine/element.h"

// The player's chests, up to four. They come from orders, and open by keys or for diamonds.
class UIChallengeTreasure : public AbstractMonoController {
  static constexpr int kPlaces = 4;
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;

  const std::vector<std::int32_t>& Chests() const;
  void UpdateTreasure();
  void ShowOpenAnim(bool open);
  void Arrive(const msg::Sub<PlatEvent::OutChallengeBox>& news);
  Task<> FlyChest(int kind);
  void OfferKey(int kind);
  Task<> KeyAnim(int kind);
  void Offer(int kind, bool isFiveOpen);
  Node* MakeFlying(const std::string& picture);

  Element<Button> Handle{*this, "Handle"};
  Element<Text> Count{*this, "Count"};
  Element<Node> UnLock{*this, "UnLock"};
  Elements<Button> treasureObjs{*this, "Chest{}", kPlaces};
  Prototype<Node> flyObj{*this, "flyObj"};
  bool isOpen_ = false;
  Ref<Tween> closing_;
};
