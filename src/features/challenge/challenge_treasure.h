#pragma once

#include "api/bases.h"
#include "api/challenge.h"
#include "engine/element.h"
#include "ui/panels/one_at_a_time.h"

// The player's chests, up to four. They come from orders, and open by keys or for diamonds.
class UIChallengeTreasure : public AbstractMonoController {
 public:
  // On the screen of a game, before it goes on there: what has come is seen to its end.
  static Task<> Seen(Ref<Node> screen);
  static Task<> LetCome(Ref<Node> screen);  // also what waits until the game is at rest: behind its end it never would
  static AssetRef<Sprite> PictureOf(int kind);  // of a chest

 private:
  static constexpr int kPlaces = 4;
  static constexpr float kMoves = 0.3F, kGrows = 0.45F;  // the drawer, and what comes
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;

  struct Held {
    int kind = 0, multi = 1;  // what it holds and costs is multiplied
  };
  static std::vector<Held> Chests();
  static int MultiOfNew();
  static int OpensBy();
  static void Add(Held chest);
  void Request(int type, Held chest, int price, bool isExt);
  void UpdateTreasure();
  void ShowOpenAnim(bool open);
  Task<> Opened();
  void Arrive(const OutChanengeBoxOrKeyEvent& event);
  Task<> OfferInTurn(msg::Sub<PlatEvent::OutChallengeBox> news);
  Task<> FlyChest(int kind, Ref<Node> from);
  void OfferKey(int kind, bool opens);
  Task<> KeyAnim(int kind);
  void Offer(Held chest, bool isFiveOpen);
  Node* MakeFlying(const AssetRef<Sprite>& picture);

  Element<Button> Handle{*this, "Handle"};
  Element<Text> Count{*this, "Count"};
  Element<Node> UnLock{*this, "UnLock"};
  Elements<Button> treasureObjs{*this, "Chest{}", kPlaces};
  Prototype<Node> flyObj{*this, "flyObj"};
  OneAtATime opening_{*this, OpensBy()};  // else he would pay for one that is open by then
  bool isOpen_ = false;
  Ref<Tween> closing_;
};
