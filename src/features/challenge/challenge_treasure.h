#pragma once

#include "api/base_classes.h"
#include "api/challenge.h"
#include "engine/element.h"
#include "ui/panels/button_request.h"

// The player's chests, up to four. They are won in the game, and opened by keys or for diamonds.
class UIChallengeTreasure : public AbstractMonoController {
 public:
  // Returns once nothing covers the game's screen, and no chest or key is being shown.
  static Task<> AwaitUncovered(Ref<Node> screen);
  // Lets chests and keys appear that are waiting for an idle merge board, then does the same as `AwaitUncovered`. Used
  // at the game's end, when the board is never idle again.
  static Task<> ShowPending(Ref<Node> screen);
  static AssetRef<Sprite> PictureOf(int kind);  // picture of a chest

 private:
  static constexpr int kPlaces = 4;
  // Seconds in which the drawer opens, and in which a new chest or key grows.
  static constexpr float kDrawerTime = 0.3F, kGrowTime = 0.45F;
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;

  struct Held {
    int kind = 0, multi = 1;  // multiplier of the chest's price and content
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
  ButtonRequest opening_{*this, OpensBy()};  // one chest at a time, so that none is paid for twice
  bool isOpen_ = false;
  Ref<Tween> closing_;
};
