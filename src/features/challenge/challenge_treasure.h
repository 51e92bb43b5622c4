#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "features/challenge/challenge_events.h"
#include "ui/panels/button_request.h"

// The player's chests, at most four. The player wins them in the game, and opens them with keys or for diamonds.
class UIChallengeTreasure : public AbstractMonoController {
 public:
  // Waits until no panel covers the game's screen, and no chest or key is being shown.
  static Task<> AwaitUncovered(Ref<Node> screen);
  // Shows the chests and keys that the player has won, but not seen yet. Then waits like `AwaitUncovered`.
  static Task<> ShowPending(Ref<Node> screen);
  static AssetRef<Sprite> PictureOf(int kind);  // a chest's picture

 private:
  static constexpr int kPlaces = 4;
  // Seconds for opening the drawer, and for a new chest or key to grow to its full size.
  static constexpr float kDrawerTime = 0.3F, kGrowTime = 0.45F;
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;

  struct Held {
    int kind = 0, multi = 1;  // `multi` multiplies the chest's price and its content
  };
  static std::vector<Held> Chests();
  static int MultiOfNew();
  static int OpensBy();
  static void Add(Held chest);
  void Request(int type, Held chest, int price, bool isExt);
  void UpdateTreasure();
  void ShowOpenAnim(bool open);
  Task<> OpenDrawer();
  void TakeNews(const OutChanengeBoxOrKeyEvent& event);
  Task<> OfferWhenIdle(msg::Sub<PlatEvent::OutChallengeBox> news);
  Task<> FlyChest(int kind, Ref<Node> from);
  void OfferKey(int kind, bool opens);
  Task<> KeyAnim(int kind);
  void OfferChest(Held chest, bool isFiveOpen);
  Node* MakeFlying(const AssetRef<Sprite>& picture);

  Element<Button> Handle{*this, "Handle"};
  Element<Text> Count{*this, "Count"};
  Element<Node> UnLock{*this, "UnLock"};
  Elements<Button> treasureObjs{*this, "Chest{}", kPlaces};
  Prototype<Node> flyObj{*this, "flyObj"};
  // Blocks all chests until the reply, so the player can't pay for one chest twice.
  ButtonRequest opening_{*this, OpensBy()};
  bool isOpen_ = false;
  Ref<Tween> closing_;
};
