#include "ui/widgets/ui_collect_coin.h"

#include "api/balance.h"
#include "api/base_classes.h"
#include "api/sound.h"
#include "api/user.h"
#include "api/util.h"
#include "engine/element.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_counter.h"
#include "ui/coins/gold_kinds.h"
#include "ui/coins/pending_diamonds.h"
#include "ui/widgets/currency_icons.h"
#include "ui/widgets/row_moves.h"
#include "ui/widgets/text_fitting.h"

namespace {

// One flight of coins or diamonds. Tweens also run while the panel is hidden, so the flight always ends.
class UICollectCoin : public AbstractMonoController {
 public:
  void InitData(UICollectCoinData data);
  void OnDestroy() override;

 private:
  static constexpr int kDigits = 12;     // amounts with up to this number of digits are written in full
  static constexpr float kPause = 0.1F;  // seconds until the first coin or diamond starts

  bool Coins() const { return params_.type == UICollectCoinType::Coin; }
  EGoldShowType Form() const { return Coins() ? EGoldShowType::Default : EGoldShowType::NotScale; }
  std::string Written(std::int64_t amount) const {
    return Coins::TransGoldByType(std::to_string(amount), Form(), kDigits);
  }
  void Begin();
  void ShowBalance();
  void FlyAll();
  Node* PutAtStart(const Prototype<Node>& look);
  float WidthOf(const Node& reward) const;  // width of the reward's picture, in the coordinates of the flight
  void FlyHeap();
  void Burst(Node& reward);
  void Fly(Node& flying, float rests, Vec3 from, Vec3 to);
  void Jump();
  void Arrive();
  std::int64_t Shown() const;
  void TellBalance();

  Element<CanvasGroup> nCoin{*this, "nCoin"};
  Element<Image> CoinRec{*this, "CoinRec"};
  Element<Text> GoldValue{*this, "GoldValue"};
  Element<Node> collectEffect{*this, "collectEffect"}, Effect{*this, "Effect"};
  Prototype<Node> pbCoin{*this, "pbCoin"}, pbDiamond{*this, "pbDiamond"}, pbBurst{*this, "pbBurst"};

  UICollectCoinData data_;
  CollectObjParams& params_ = data_.objParams;
  Ref<Text> label_;
  Ref<GoldCounter> counter_;
  Vec2 start_;  // start of the flight; a copy, because the page with the reward may close before all coins have started
  bool told_ = false;
};

// Returns the node from which the coins fly. Instead of a button, uses the picture of the reward.
Ref<Node> RewardOf(const CollectObjParams& params) {
  const bool isCoins = params.type == UICollectCoinType::Coin;
  if (!params.startTrans || !params.startTrans->Get<Button>() || !params.parent) return params.startTrans;
  std::vector<Node*> pictures;
  for (const Image* const image : params.parent->GetAllBelow<Image>()) {
    const std::string_view name = image->sprite ? std::string_view(image->sprite->name) : "";
    const bool isReward =
        isCoins ? name == "coin" || name == "award_icon1" : name == "diamond" || name == "award_icon2";
    if (isReward && image->node->Active() && !image->node->GetAbove<GoldCounter>() &&
        !image->node->GetAbove<UICollectCoin>())
      pictures.push_back(image->node);
  }
  return pictures.size() == 1 ? Ref(pictures.front()) : params.startTrans;
}

void UICollectCoin::InitData(UICollectCoinData data) {
  data_ = std::move(data);
  params_.startTrans = RewardOf(params_);
  if (params_.btn) params_.btn->SetInteractable(false);
  nCoin->Show(false);  // hidden during the search for a counter, which this node might cover
  if (data_.needShowCoin && Coins()) counter_ = GoldCounter::InSight(*node);
  nCoin->Show(data_.needShowCoin && !counter_);
  label_ = !data_.needShowCoin && params_.coinTxt ? params_.coinTxt : GoldValue;
  nCoin->alpha = 0;
  collectEffect->Show(false);
  CoinRec->SetSprite(Coins() ? CoinIcon() : DiamondIcon());
  Sequence(*node)
      ->AppendInterval(0.02f)
      ->AppendCallback([this] { Begin(); })
      ->AppendInterval(0.85f)
      ->AppendCallback([this] { Arrive(); })
      ->AppendInterval(1.35f)
      ->Append(FadeTo(*nCoin, 0, 0.2f))
      ->OnKill([this] { node->Destroy(); });
}

// Shows the balance without the coins that are still flying.
void UICollectCoin::ShowBalance() {
  if (told_ || !label_) return;
  label_->SetText(Written(Shown()));
  if (auto* fit = label_->node->Get<FNTAutoScale>()) fit->Check();
}

void UICollectCoin::Begin() {
  if (Coins()) {
    GetModel<IUserModel>()->HideBeforeFlight(params_.coins);
    // The notice about the coins may come after the reply that has started this flight.
    Listen<GoldChangeEvent>([this](const GoldChangeEvent&) { ShowBalance(); });
  }
  ShowBalance();
  nCoin->alpha = 1;
  FlyAll();
  Sequence(*node)
      ->AppendInterval(0.8f)
      ->AppendCallback([this] { collectEffect->Show(true); })
      ->AppendInterval(params_.time)
      ->AppendCallback([this] { collectEffect->Show(false); });
}

void UICollectCoin::FlyAll() {
  constexpr float kInterval = 0.1F;  // seconds between two diamonds
  GetSystem<ISoundSystem>()->PlayCollect(int(params_.type));
  if (params_.startTrans && !params_.startTrans->Get<Button>()) Burst(*params_.startTrans);
  if (Coins()) return FlyHeap();
  Tween* const row = Sequence(*node);
  for (int i = 0; i < params_.num; ++i)
    row->AppendCallback([this] { Fly(*PutAtStart(pbDiamond), kPause, params_.startScale, params_.endScale); })
        ->AppendInterval(kInterval);
}

Node* UICollectCoin::PutAtStart(const Prototype<Node>& look) {
  Node* const made = look.Make(Effect.Get());
  if (params_.startTrans) start_ = Effect->FromWorld(Vec2(params_.startTrans->WorldRect().Center()));
  made->SetLocalPosition(start_ - params_.dirft);
  return made;
}

float UICollectCoin::WidthOf(const Node& reward) const {
  const Rect box = reward.WorldRect();
  return Vec2(Effect->FromWorld({box.Right(), box.Top()}) - Effect->FromWorld({box.x, box.y})).x;
}

// Enlarges the picture of the reward for a moment, with a flash, when the flight starts.
void UICollectCoin::Burst(Node& reward) {
  constexpr float kLargeScale = 1.35F, kSwellTime = 0.1F, kSettleTime = 0.3F;
  constexpr float kFlashTime = 0.45F, kFlashStartScale = 0.4F, kMinWidth = 70, kMaxWidth = 200;
  Swell(reward, kLargeScale, kSwellTime, kSettleTime);
  Node* const flash = PutAtStart(pbBurst);
  const float full = std::clamp(WidthOf(reward), kMinWidth, kMaxWidth) / kMinWidth;
  flash->scale = Vec3{1, 1, 1} * (full * kFlashStartScale);
  ScaleTo(*flash, full, kFlashTime)->SetEase(Ease::OutCubic);
  FadeTo(*flash, 0, kFlashTime)->SetEase(Ease::InQuad)->OnComplete([flash] { flash->Destroy(); });
}

// Shows a heap of coins, which spreads out. Then the coins fly away one after the other.
void UICollectCoin::FlyHeap() {
  // kLandingScale: coins arrive small, so that they don't cover the digits of the balance.
  constexpr float kInterval = 0.05F, kLandingScale = 0.8F, kExitTime = 0.3F;
  constexpr float kClosedHeapScale = 0.2F;
  //  - kHeapWidth: width of the heap at its normal size, in units
  //  - kMinScale: the heap's smallest scale
  constexpr float kHeapWidth = 80, kMinScale = 0.5F;
  Node* const heap = PutAtStart(pbCoin);
  heap->scale = params_.startScale;
  // A small picture gets a small heap, which doesn't cover the text beside the picture.
  if (const Ref<Node>& reward = params_.startTrans; reward && !reward->Get<Button>())
    heap->scale = Vec3{1, 1, 1} * std::clamp(WidthOf(*reward) / kHeapWidth, kMinScale, params_.startScale.x);
  float rests = kPause;
  for (Node* const coin : heap->Children()) {
    const Vec2 apart = coin->LocalPosition();
    coin->SetLocalPosition(apart * kClosedHeapScale);
    LocalMoveTo(*coin, apart, kPause)->SetEase(Ease::OutQuad);
    Fly(*coin, rests, coin->scale, params_.endScale * (kLandingScale / std::max(heap->scale.x, 0.1F)));
    rests += kInterval;
  }
  Sequence(*heap)->AppendInterval(rests + params_.time + kExitTime)->OnComplete([heap] { heap->Destroy(); });
}

void UICollectCoin::Fly(Node& flying, float rests, Vec3 from, Vec3 to) {
  constexpr float kLandTime = 0.15F;
  const Ref<Node> coin = &flying;
  coin->scale = {0, 0, 1};
  Sequence(flying)
      ->Append(ScaleTo(flying, from, std::min(rests, kPause))->SetEase(Ease::OutBack))
      ->AppendInterval(std::max(0.F, rests - kPause))
      ->AppendCallback([this, coin, to] {
        const Vec2 target = Vec2(counter_             ? counter_->Place()
                                 : data_.needShowCoin ? CoinRec->node->Position()
                                                      : params_.endPos);
        const Vec2 end = Effect->ToWorld(Effect->FromWorld(target) - params_.dirft);
        const Vec2 start = coin->LocalPosition(), way = coin->Parent()->FromWorld(end) - start;
        PathTo(*coin, {start, start + way * Vec2{0.3f, 0.2f}, start + way * Vec2{0.65f, 0.8f}, start + way},
               params_.time, Path::CatmullRom, Space::Local)
            ->SetEase(Ease::InQuad);  // this curve doesn't slow the coin down before it arrives
        ScaleTo(*coin, to, params_.time);
      })
      ->AppendInterval(params_.time)
      ->AppendCallback([this] { Jump(); })
      ->Append(ScaleTo(flying, 0, kLandTime))
      ->OnComplete([coin] { coin->Destroy(); });
}

// Enlarges the counter for a moment when a coin or a diamond arrives.
void UICollectCoin::Jump() {
  constexpr float kJumpScale = 1.12F, kFallTime = 0.12F;
  Swell(counter_ ? *counter_->node : *CoinRec->node, kJumpScale, 0, kFallTime);
}

void UICollectCoin::Arrive() {
  Sequence(*nCoin->node)
      ->Append(ScaleTo(*nCoin->node, {1.08f, 1.08f, 1}, 0.09f))
      ->Append(ScaleTo(*nCoin->node, 1, 0.09f))
      ->SetLoops(5);
  const std::int64_t before = Shown();
  TellBalance();
  if (label_) Coins::ShowCoinAnimation(*label_, before, Shown(), {}, Form(), kDigits);
}

std::int64_t UICollectCoin::Shown() const {
  return Coins() ? GetModel<IUserModel>()->VisibleGold() : PendingDiamonds::Unreserved() - (told_ ? 0 : params_.coins);
}

void UICollectCoin::TellBalance() {
  const std::int64_t before = Shown();
  if (std::exchange(told_, true)) return;
  if (Coins())
    GetModel<IUserModel>()->RevealCoins(params_.coins);
  else
    SendCommand<DiamondChangeCommand>(before, Shown());
}

// If the panel is closed before the flight has ended, updates the balance and calls the callback here.
void UICollectCoin::OnDestroy() {
  if (!told_) {
    Guarded("balance of a cut flight", [this] { TellBalance(); });
    if (params_.coinTxt && !data_.needShowCoin) params_.coinTxt->SetText(Written(Shown()));
  }
  if (const auto call = std::exchange(data_.closeBack, nullptr)) call();
}

}  // namespace

void ShowCollectCoin(Node& parent, UICollectCoinData data) {
  const auto made = ReleaseManager::Instance().LoadSync<Template>("UICollectCoin");
  if (!made) {
    if (data.closeBack) data.closeBack();
    return;
  }
  Node* const node = made->Instantiate(&parent);
  node->scale = {1, 1, 1};
  GameApp::Interface().GetSystem<IUtilSystem>()->ChangeToUnscaled(*node);
  node->GetOrAdd<UICollectCoin>()->InitData(std::move(data));
}

Task<> FlyToBalance(CollectObjParams flight, Node& page) {
  if (flight.coins < 1) co_return;
  const auto landed = std::make_shared<Promised<bool>>(page);
  Coins::ShowCoinFlyAnimation(flight, page, [landed] { landed->Set(true); });
  co_await *landed;
}
