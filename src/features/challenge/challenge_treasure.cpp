#include "features/challenge/challenge_treasure.h"

#include "api/connection.h"
#include "api/panels/sales.h"
#include "api/plat_net.h"
#include "api/sound.h"
#include "api/user.h"
#include "engine/frame.h"
#include "engine/time.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/blevel_skin.h"
#include "features/challenge/blevel_system.h"
#include "features/challenge/challenge_events.h"
#include "features/challenge/challenge_panels.h"
#include "features/challenge/messages.h"
#include "features/challenge/panel_ids.h"
#include "features/challenge/pipe/water_pipe_system.h"
#include "player/config/sprite_atlas_manager.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/few_diamonds.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

BLevelModel& Model() { return BLevelModel::Instance(); }

AssetRef<Sprite> Picture(const std::string& name, int kind) {
  const AssetRef<Sprite> found = SpriteAtlasManager::Instance().GetSprite("ChallengeIcon", name + std::to_string(kind));
  if (!found) return nullptr;
  const auto picture = std::make_shared<Sprite>(*found);
  // The pipe game has its own pictures of chests and keys. BLevelSkin finds them by this name.
  picture->name = name + std::to_string(kind);
  return BLevelSkin::Of(picture);
}
int PriceOf(int kind) {
  for (const auto& chest : Model().ChallengeBoxCfg)
    if (chest->boxType == kind) return chest->needGems;
  return 0;
}

}  // namespace

AssetRef<Sprite> UIChallengeTreasure::PictureOf(int kind) { return Picture("chest_", kind); }

void UIChallengeTreasure::OnInit() {
  BLevelSkin::Change(*node);
  AbstractMonoController::OnInit();
  Model().ShowBoxAnim = false;
  flyObj.Original()->SetActive(false);
  UnLock->SetActive(false);
  UpdateTreasure();
  // Shows a key that the player got earlier and hasn't used.
  ::After(*this, 0, [this] {
    const auto game = BLevelSystem::Instance().GameInfo();
    if (game && game->key > 0) StartRoutine(OfferWhenIdle(OutChallengeBox{.keyType = *game->key}));
  });
}

void UIChallengeTreasure::OnListenButton() {
  Handle->Click([this] {
    if (!Model().ShowBoxAnim) ShowOpenAnim(!isOpen_);
  });
  for (int i = 0; i < kPlaces; ++i)
    treasureObjs[i]->Click([this, i] {
      if (!Model().ShowBoxAnim && std::size_t(i) < Chests().size()) OfferChest(Chests()[std::size_t(i)], false);
    });
}

void UIChallengeTreasure::OnListenEvent() {
  Listen<OutChanengeBoxOrKeyEvent>([this](const OutChanengeBoxOrKeyEvent& event) { TakeNews(event); });
  const auto refresh = [this](const auto&) { UpdateTreasure(); };
  Listen<GetChallengeGameInfoEvent>(refresh);
  Listen<RspGetPlatInfoEvent>(refresh);
  opening_.lost = [this] {
    Model().ShowBoxAnim = false;
    UpdateTreasure();
  };
  Listen<RspOpenChestNormalEvent>([this](const RspOpenChestNormalEvent& event) {
    opening_.End();
    Model().ShowBoxAnim = false;
    const auto game = BLevelSystem::Instance().GameInfo();
    if (game && game->gameID != BLevelSystem::kPipes) game->box = event.msg->box;
    UpdateTreasure();
  });
}

// Returns the player's chests in the current game. In the pipe game, each chest has its own multiplier.
std::vector<UIChallengeTreasure::Held> UIChallengeTreasure::Chests() {
  std::vector<Held> held;
  const auto game = BLevelSystem::Instance().GameInfo();
  const auto pipes = GameApp::Interface().GetModel<WaterPipeModel>()->GameInfo();
  if (game && game->gameID == BLevelSystem::kPipes) {
    for (const auto& chest : pipes ? pipes->pipeBoxData : std::vector<msg::Sub<PipeBoxData>>{})
      held.push_back({.kind = chest->boxType, .multi = std::max(1, *chest->boxMul)});
  } else if (game) {
    for (const int kind : game->box) held.push_back({.kind = kind});
  }
  return held;
}
int UIChallengeTreasure::MultiOfNew() {
  if (BLevelSystem::Instance().GetBLevelType() != BLevelSystem::kPipes) return 1;
  return std::max(1, *GameApp::Interface().GetModel<WaterPipeModel>()->GameInfo()->gameMulti);
}
void UIChallengeTreasure::Add(Held chest) {
  const auto game = BLevelSystem::Instance().GameInfo();
  if (game->gameID != BLevelSystem::kPipes) return game->box.push_back(chest.kind);
  const auto pipes = GameApp::Interface().GetModel<WaterPipeModel>()->GameInfo();
  pipes->pipeBoxData.push_back(PipeBoxData{.boxType = chest.kind, .boxMul = chest.multi});
}
int UIChallengeTreasure::OpensBy() {
  return BLevelSystem::Instance().GetBLevelType() == BLevelSystem::kPipes ? OPEN_PIPE_GAME_BOX : OPEN_TREASURE_CHEST;
}
void UIChallengeTreasure::Request(int type, Held chest, int price, bool isExt) {
  enum { kNone = -1, kByKey = 2 };
  opening_.Begin();
  // From now on, other new chests and keys wait until this chest was shown.
  Model().ShowBoxAnim = true;
  UpdateTreasure();
  const int key = type == kByKey ? chest.kind : int(kNone);
  if (BLevelSystem::Instance().GetBLevelType() == BLevelSystem::kPipes)
    ReqOpenPipeBox(type, price, chest.kind, key, isExt, chest.multi);
  else
    ReqChallengeTreasureAward(type, price, chest.kind, key, isExt);
}

void UIChallengeTreasure::UpdateTreasure() {
  const std::vector<Held> chests = Chests();
  for (int i = 0; i < kPlaces; ++i) {
    const bool isTaken = std::size_t(i) < chests.size();
    Node* const chest = treasureObjs[i]->node->Find("Held");
    if (!chest) continue;  // null if the layout has no picture for a chest
    chest->SetActive(isTaken);
    treasureObjs[i]->SetInteractable(isTaken && !opening_);
    if (!isTaken) continue;
    const auto [kind, multi] = chests[std::size_t(i)];
    chest->Find("Content")->Get<Image>()->SetSprite(PictureOf(kind));
    chest->Find("cost")->Get<Text>()->SetText(std::to_string(PriceOf(kind) * multi));
    chest->Find("Multi")->Get<Text>()->SetText(multi > 1 ? std::to_string(multi) + "X" : "");
  }
  Count->SetText(std::to_string(chests.size()) + "/" + std::to_string(kPlaces));
}

// Opens or closes the drawer that shows the chests. An open drawer closes by itself after 5 seconds.
void UIChallengeTreasure::ShowOpenAnim(bool open) {
  constexpr float kStayTime = 5;
  if (closing_) closing_->Kill();
  if (std::exchange(isOpen_, open) == open && !open) return;
  UnLock->SetActive(true);
  ScaleTo(*UnLock, {open ? 1.F : 0.F, 1, 1}, kDrawerTime)->OnComplete([this] { UnLock->SetActive(isOpen_); });
  if (open)
    closing_ = Sequence(*this)->AppendInterval(kDrawerTime + kStayTime)->AppendCallback([this] {
      closing_ = nullptr;
      ShowOpenAnim(false);
    });
}

// Opens the drawer if it is closed, and waits until it is open. Then a chest or a key can fly into it.
Task<> UIChallengeTreasure::OpenDrawer() {
  const bool wasOpen = isOpen_;
  ShowOpenAnim(true);
  if (!wasOpen) co_await Seconds(kDrawerTime);
}

// --- New chests and keys ---

void UIChallengeTreasure::TakeNews(const OutChanengeBoxOrKeyEvent& event) {
  const msg::Sub<OutChallengeBox>& news = event.msg;
  const auto game = BLevelSystem::Instance().GameInfo();
  if (!game) return;
  const bool isChest = news->boxType > 0;
  if (!isChest || Chests().size() >= std::size_t(kPlaces)) {
    StartRoutine(OfferWhenIdle(news));
    return;
  }
  Add({.kind = news->boxType, .multi = event.multi > 0 ? event.multi : MultiOfNew()});
  StartRoutine(FlyChest(news->boxType, event.box));
}

// Shows a new key, or offers to open a new chest for which no place is free. Waits until the merge board is idle.
Task<> UIChallengeTreasure::OfferWhenIdle(msg::Sub<OutChallengeBox> news) {
  const bool isMerging = BLevelSystem::Instance().GetBLevelType() == BLevelSystem::kMerge;
  while (isMerging && Model().PlayAnim()) co_await NextFrame();
  if (news->boxType > 0) {
    Model().ShowBoxAnim = true;
    GetSystem<ISoundSystem>()->PlaySound("challenge_box");
    const Ref<Node> chest = MakeFlying(PictureOf(news->boxType));
    co_await ScaleTo(*chest, 1, kGrowTime)->SetEase(Ease::OutBack)->Finished();
    OfferChest({.kind = news->boxType, .multi = MultiOfNew()}, true);
    chest->Destroy();
    Model().ShowBoxAnim = false;
  } else if (news->keyType > 0) {
    OfferKey(news->keyType, !news->openBox.has() || news->openBox > 0);
  }
}

Task<> UIChallengeTreasure::AwaitUncovered(Ref<Node> screen) {
  // Waits until no panel was open for this many seconds: between two panels, there can be a short gap.
  constexpr float kIdleTime = 0.5F;
  for (float idleTime = 0; idleTime < kIdleTime; idleTime += Time::Delta()) {
    co_await NextFrame();
    if (IsCovered(screen.Get()) || Model().ShowBoxAnim) idleTime = 0;
  }
}

Task<> UIChallengeTreasure::ShowPending(Ref<Node> screen) {
  constexpr double kShortPause = 0.1;
  co_await Until([screen] { return !IsCovered(screen.Get()); });
  Model().PlayAnim(false);
  co_await Seconds(kShortPause);
  Model().PlayAnim(true);
  co_await AwaitUncovered(screen);
}

Node* UIChallengeTreasure::MakeFlying(const AssetRef<Sprite>& picture) {
  Node* const flying = flyObj.Make();
  flying->Get<Image>()->SetSprite(picture);
  flying->scale = {0, 0, 1};
  return flying;
}

Task<> UIChallengeTreasure::FlyChest(int kind, Ref<Node> from) {
  constexpr float kFlightTime = 0.8F;
  Model().ShowBoxAnim = true;
  const Ref<Node> flying = MakeFlying(PictureOf(kind));
  if (from) flying->SetPosition(from->Position()), flying->scale = {1, 1, 1};
  const Node& place = *treasureObjs[int(Chests().size()) - 1]->node;
  co_await OpenDrawer();
  GetSystem<ISoundSystem>()->PlaySound("challenge_box");
  co_await ScaleTo(*flying, 1.3F, kGrowTime)->SetEase(Ease::OutBack)->Finished();
  GetSystem<ISoundSystem>()->PlaySound("box_move");
  ScaleTo(*flying, 0.7F, kFlightTime);
  co_await MoveTo(*flying, place.WorldRect().Center(), kFlightTime)->Finished();
  GetSystem<ISoundSystem>()->PlaySound("box_freeze");
  flying->Destroy();
  UpdateTreasure();
  Model().ShowBoxAnim = false;
}

void UIChallengeTreasure::OfferKey(int kind, bool opens) {
  const auto use = [self = Ref(this), kind, opens] {
    if (!self) return;
    if (!opens) return void(Model().ShowBoxAnim = false);
    self->StartRoutine(self->KeyAnim(kind));
  };
  Model().ShowBoxAnim = true;
  if (!LayerManager::OpenPanel(LayerID::UIChallengeTreasureColKey_Merge,
                               UIChallengeTreasureColKey_MergeData{.keyType = kind, .opens = opens, .callback = use}))
    use();
}

Task<> UIChallengeTreasure::KeyAnim(int kind) {
  constexpr float kFlightTime = 0.8F, kTurnTime = 0.4F;
  constexpr int kByKey = 2;
  // The merge board ignores the player until the key has reached its chest.
  const bool wasBlocked = Model().PlayAnim();
  Model().PlayAnim(true);
  co_await OpenDrawer();
  GetSystem<ISoundSystem>()->PlaySound("challenge_keys");
  const Ref<Node> flying = MakeFlying(Picture("key_", kind));
  const std::vector<Held> chests = Chests();
  const auto place = std::ranges::find(chests, kind, &Held::kind) - chests.begin();
  const Node& chest = *treasureObjs[place < std::ssize(chests) ? int(place) : 0]->node;
  co_await ScaleTo(*flying, 1, kGrowTime)->SetEase(Ease::OutBack)->Finished();
  co_await MoveTo(*flying, chest.WorldRect().Center(), kFlightTime)->Finished();
  Model().PlayAnim(wasBlocked);
  if (BLevelSystem::Instance().GetBLevelType() == BLevelSystem::kPipes)
    GetSystem<ISoundSystem>()->PlaySound("waterPipe_box_hit");
  co_await Seconds(kTurnTime);
  GetSystem<ISoundSystem>()->PlaySound("box_unlock");
  flying->Destroy();
  Model().ShowBoxAnim = false;
  if (const auto game = BLevelSystem::Instance().GameInfo()) game->key.clear();
  // The server chooses the chest by its kind. With a key, it gets the multiplier of the first chest.
  Request(kByKey, {.kind = kind, .multi = chests.empty() ? 1 : chests.front().multi}, -1, false);
}

void UIChallengeTreasure::OfferChest(Held chest, bool isFiveOpen) {
  constexpr int kForDiamonds = 1;
  const int price = PriceOf(chest.kind) * chest.multi;
  LayerManager::OpenPanel(LayerID::UIChallengeTreasureCol_Merge,
                          UIChallengeTreasureCol_MergeData{.boxType = chest.kind,
                                                           .price = price,
                                                           .isFiveOpen = isFiveOpen,
                                                           .open = [self = Ref(this), chest, price, isFiveOpen] {
                                                             if (self)
                                                               self->Request(kForDiamonds, chest, price, isFiveOpen);
                                                           }});
}

// --- Panels ---

class UIChallengeTreasureCol_Merge : public BLevelView {
  Element<Image> Content{*this, "Content"};
  Element<Text> Words{*this, "Words"};
  Element<Button> CloseBtn{*this, "CloseBtn"}, Btn{*this, "Btn"};
  bool canClick = true;

  void OnInit() override {
    const auto offer = Data<UIChallengeTreasureCol_MergeData>();
    Content->SetSprite(Picture("chest_", offer->boxType));
    Words->SetText(offer->isFiveOpen ? "You can't hold more chests. Open it now, or leave it."
                                     : "Open it now, or wait for its key.");
    Btn->SetCaption(std::to_string(offer->price));
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
    Btn->Click([this] {
      const auto offer = Data<UIChallengeTreasureCol_MergeData>();
      if (GetModel<IUserModel>()->Diamond() < offer->price) return OpenDiamondShop();
      if (std::exchange(canClick, false)) StartRoutine(Open());
    });
  }
  void CloseButton() override {
    if (canClick) CloseSelf();
  }
  Task<> Open() {
    constexpr float kShakeTime = 1.3F;
    GetSystem<ISoundSystem>()->PlaySound("reward_box");
    co_await ShakePosition(*Content->node, kShakeTime, {14, 6, 0}, 20)->Finished();
    const auto open = Data<UIChallengeTreasureCol_MergeData>()->open;
    CloseSelf();
    if (open) open();
  }
};
template const PanelClass& PanelOf<UIChallengeTreasureCol_Merge>();

class UIChallengeTreasureColKey_Merge : public BLevelView {
  Element<Image> Key{*this, "Key"};
  Element<Text> Words{*this, "Words"}, coinText{*this, "coinText"};
  Element<Button> Btn{*this, "Btn"};

  std::int64_t Change() { return Data<UIChallengeTreasureColKey_MergeData>()->changeCoin; }
  void OnInit() override {
    GetSystem<ISoundSystem>()->PlaySound("common_gift_key");
    Key->SetSprite(Picture("key_", Data<UIChallengeTreasureColKey_MergeData>()->keyType));
    coinText->SetText("");
    if (Change() < 1 && Data<UIChallengeTreasureColKey_MergeData>()->opens) return;
    Words->SetText(Change() > 0 ? "" : "It doesn't fit any of your chests.");
    Btn->SetCaption("OK");
  }
  void OnOpen() override {
    constexpr double kPause = 0.5;
    if (Change() > 0) After(kPause, [this] { ShowChange(); });
  }
  void ShowChange() {
    constexpr int kDigits = 3;
    Words->SetText("Unopenable chests will\nturn into coins.");
    coinText->SetText(Coins::TransSymbolValue(Change(), kDigits));
    PunchScale(*coinText->node, {0.3F, 0.3F, 0}, 0.4F);
  }
  void OnListenButton() override {
    Btn->Click([this] {
      if (Change() < 1) return CloseSelf();
      if (const auto& collect = Data<UIChallengeTreasureColKey_MergeData>()->collect) collect();
      Coins::ShowCoinFlyAnimation({.btn = Btn, .parent = node, .startTrans = Btn->node, .coins = Change()}, *node,
                                  [self = Ref(this)] {
                                    if (self) self->CloseSelf();
                                  });
    });
  }
  void OnClose() override {
    if (const auto call = std::exchange(Data<UIChallengeTreasureColKey_MergeData>()->callback, nullptr)) call();
  }
};
template const PanelClass& PanelOf<UIChallengeTreasureColKey_Merge>();

class UIChallengeTreasureAw_Merge : public BLevelView {
  Element<Text> Text_{*this, "Amount"};
  Element<Button> anniu{*this, "anniu"};
  bool isFinish = false;
  static constexpr int kDigits = 12;

  std::int64_t Coins_() {
    const auto reward = Data<UIChallengeTreasureAw_MergeData>()->rewardInfo;
    return reward ? *reward->coin : 0;
  }
  void OnInit() override {
    constexpr float kCountTime = 2;
    Coins::ShowCoinAnimation(*Text_, 0, Coins_(), {}, EGoldShowType::Default, kDigits, -1, kCountTime);
  }
  void OnListenButton() override {
    anniu->Click([this] {
      if (std::exchange(isFinish, true)) return;
      UnseenRewards::MarkSeen(BLevelSystem::kUnseenTitle, Data<UIChallengeTreasureAw_MergeData>()->rewardInfo);
      Coins::ShowCoinFlyAnimation({.btn = anniu, .parent = node, .startTrans = anniu->node, .coins = Coins_()}, *node,
                                  [self = Ref(this)] {
                                    if (self) self->Finish();
                                  });
    });
  }
  void Finish() {
    const auto call = Data<UIChallengeTreasureAw_MergeData>()->callback;
    CloseSelf();
    if (call) call();
  }
};
template const PanelClass& PanelOf<UIChallengeTreasureAw_Merge>();
