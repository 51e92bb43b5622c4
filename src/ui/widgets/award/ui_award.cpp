#include "api/asset_names.h"
#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/panels/game.h"
#include "api/shop.h"
#include "framework/audio_kit.h"
#include "ui/coins/coins.h"
#include "ui/coins/pending_diamonds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/award/award_blocks.h"
#include "ui/widgets/award/ui_award_item.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace Define::C_Common;

namespace {

// Positions of the page's parts. They depend on which parts the reward needs.
struct Style {
  float top, topScale;  // vertical position and scale of the part with coins and diamonds
  // Vertical positions. A position is none if the reward has no such part.
  //  - center: the part with VIP points
  //  - bottom: the tiles with other goods
  std::optional<float> center, bottom;
};
// Columns: rewards with neither coins nor diamonds, with one of the two, and with both. Rows: what else the reward has.
constexpr Style kStyles[] = {
    {-116, 1, {}, {}},  {-65, 0.8f, {}, {}},   {-65, 0.6f, {}, {}},    // nothing else
    {-42, 1, {}, 40},   {100, 0.8f, {}, 75},   {100, 0.6f, {}, 75},    // other goods
    {-42, 1, 0, {}},    {-27, 0.8f, -107, {}}, {-27, 0.6f, -107, {}},  // VIP points
    {-31, 1, 200, 100}, {120, 0.8f, 65, -40},  {120, 0.6f, 65, -30},   // VIP points and other goods
};

constexpr int kMaxTiles = 100;                // more tiles would slow down the game, and nobody looks at them
constexpr float kTileInterval = 0.13333334f;  // seconds between the appearance of two tiles

bool IsBalance(const UIAwardItemData& data) {
  return data.type == int(GoodsInfoType::Gold) || data.type == int(GoodsInfoType::Diamond);
}
bool IsVipPoints(const UIAwardItemData& data) {
  return data.type == int(GoodsInfoType::ShiWu) && data.goodsID == GoodsID::VIP;
}
bool IsTile(const UIAwardItemData& data) { return !IsBalance(data) && !IsVipPoints(data); }

}  // namespace

// The page that shows a reward. COLLECT lets coins and diamonds fly to the balance, and closes the page.
class UIAward : public SystemView {
 public:
  UIAward() { NeedOpenAnim = BShowMask = true; }

 private:
  void OnInit() override;
  void OnOpen() override;
  void OnListenButton() override {
    BtnCollect->Click([this] { Collect(); });
  }
  void OnClose() override;

  static Task<> ShowAll(std::vector<IUIData> awards, std::vector<Ref<UIPanel>> first);

  bool LeadsToCapsules() const;  // true: the capsule machine opens next, and multiplies the coins of this reward
  void MergeBalances();
  void AddParts();
  void AddTile(const UIAwardItemData& data);
  void ShowButton();
  void ShowUIStyle();
  void ShowTiles(bool large, TextAnchor anchor);
  void FitFrame(const Style& style);

  void Collect();
  void PushAnim();
  void Fly(const UIAwardItemData& data);
  void CallBack();

  Element<Button> BtnCollect{*this, "BtnCollect"};
  Element<Text> Title{*this, "Title"};
  Element<Node> nCoinFlyStart{*this, "nCoinFlyStart"};
  Element<Node> nTop{*this, "nTop"}, nCenter{*this, "nCenter"}, nBottom{*this, "nBottom"};
  Element<::ScrollView> ScrollView{*this, "nBottom/ScrollView"};
  Element<Image> Viewport{*this, "nBottom/ScrollView/Viewport"};
  Element<GridLayout> nAwardList{*this, "nBottom/ScrollView/Viewport/nAwardList"};

  const QueuedPopUp mine_{PopUpPriority::Award, *this};  // makes other pop-ups wait until this page is closed
  std::shared_ptr<UIAwardData> data_;                    // the caller's data, in which Collect sets `isCollected`
  UIAwardData shown_;
  std::vector<IUIData> next_;
  std::vector<Ref<UIPanel>> ledTo_;      // pages that were opened while this one was open
  std::vector<UIAwardItemData> mapData;  // the sum of the reward's coins, and that of its diamonds
  std::deque<UIAwardItemData> animQ;     // coins and diamonds that still have to fly to the balance
  AssetRef<Template> pbAwardItem;
  bool built_ = false;
};
template const PanelClass& PanelOf<UIAward>();

void UIAward::OnInit() {
  data_ = Data<UIAwardData>();
  shown_ = *data_;
  if (!shown_.title.empty()) Title->SetText(shown_.title);
  MergeBalances();
  AddParts();
  ShowButton();
  ShowUIStyle();
}

// Called again if another reward arrives while this page is open. That reward is shown later.
void UIAward::OnOpen() {
  if (std::exchange(built_, true)) next_.push_back(Info()->UIData);
}
void UIAward::OnClose() {
  CallBack();
  if (!next_.empty()) ShowAll(std::move(next_), std::move(ledTo_)).Detach();
}
Task<> UIAward::ShowAll(std::vector<IUIData> awards, std::vector<Ref<UIPanel>> first) {
  for (const Ref<UIPanel>& page : first) co_await Closed(page);
  co_await Until([] { return !QueuedPopUp::IsOn(PopUpPriority::Stamps); });
  for (IUIData& award : awards) LayerManager::OpenPanel(Define::C_Layer::LayerID::UIAward, std::move(award));
}

// --- Content ---

// True if the capsule machine opens next, which multiplies bought coins. Rewards with a title weren't bought.
bool UIAward::LeadsToCapsules() const { return GetModel<IShopModel>()->NotifyGachaChange() && shown_.title.empty(); }

void UIAward::MergeBalances() {
  for (const UIAwardItemData& data : shown_.allAwardMsg) {
    if (!IsBalance(data) || data.num < 1) continue;
    const auto known = std::ranges::find(mapData, data.type, &UIAwardItemData::type);
    if (known == mapData.end())
      mapData.push_back(data);
    else
      known->num += data.num;
  }
  const auto diamonds = std::ranges::find(mapData, int(GoodsInfoType::Diamond), &UIAwardItemData::type);
  if (diamonds != mapData.end()) PendingDiamonds::On(*node, diamonds->num);
}

void UIAward::AddParts() {
  pbAwardItem = LoadSync<Template>("UIAwardItem");
  if (!mapData.empty())
    LoadPrefab("UIAwardTopDefault", nTop.Get(),
               [this](Node* top) { top->GetOrAdd<UIAwardTopDefault>()->UpdateItem(mapData); });
  for (const UIAwardItemData& data : shown_.allAwardMsg) {
    if (IsTile(data) && nAwardList->node->ChildCount() < kMaxTiles) AddTile(data);
    if (IsVipPoints(data))
      LoadPrefab("UIAwardCenterVip", nCenter.Get(),
                 [data](Node* center) { center->GetOrAdd<UIAwardCenterVip>()->UpdateItem(data); });
  }
}

void UIAward::AddTile(const UIAwardItemData& data) {
  constexpr float kFirstDelay = 0.6f, kInterval = kTileInterval;
  const int index = nAwardList->node->ChildCount();
  const Ref<Node> tile = InstantiateEx(pbAwardItem, nAwardList->node);
  if (!tile) return;
  tile->GetOrAdd<UIAwardItem>()->UpdateItem(data);
  tile->scale = {0, 0, 0};
  Sequence(*tile)
      ->AppendInterval(kFirstDelay + float(index) * kInterval)
      ->AppendCallback([] { AudioKit::PlaySound(std::string(Define::C_UIAward::Audio::Awesome_Add)); })
      ->Append(ScaleTo(*tile, 1.2f, kInterval))
      ->Append(ScaleTo(*tile, 0.95f, kInterval))
      ->Append(ScaleTo(*tile, 1, kInterval));
}

void UIAward::ShowButton() {
  constexpr double kMultiplyTime = 3;  // seconds until the multiplied number of coins is shown
  if (LeadsToCapsules()) BtnCollect->SetCaption("GET MORE!");
  const bool multiplies = GetModel<IShopModel>()->GachaPlayAwardAnim() >= 1;
  BtnCollect->Show(!multiplies);
  if (multiplies) After(kMultiplyTime, [this] { BtnCollect->Show(true); });
}

void UIAward::ShowUIStyle() {
  const bool tiles = std::ranges::any_of(shown_.allAwardMsg, IsTile);
  const bool vip = std::ranges::any_of(shown_.allAwardMsg, IsVipPoints);
  const Style& style = kStyles[(tiles ? 3 : 0) + (vip ? 6 : 0) + mapData.size()];
  nTop->SetLocalPosition({0, style.top});
  nTop->scale = {style.topScale, style.topScale, 1};
  nCenter->Show(style.center.has_value());
  nCenter->SetLocalPosition({0, style.center.value_or(0)});
  nBottom->Show(style.bottom.has_value());
  nBottom->SetLocalPosition({0, style.bottom.value_or(0)});
  constexpr int kFewTiles = 4;
  const bool alone = mapData.empty();
  ShowTiles(alone && nAwardList->node->ChildCount() <= kFewTiles,
            alone && !vip ? TextAnchor::MiddleCenter : TextAnchor::UpperCenter);
  FitFrame(style);
}

void UIAward::ShowTiles(bool large, TextAnchor anchor) {
  nAwardList->cell = large ? Vec2{230, 270} : Vec2{110, 180};
  nAwardList->fixed = GridLayout::Count::Columns;
  nAwardList->count = large ? 2 : 5;
  nAwardList->anchor = anchor;
  for (Node* tile : nAwardList->node->Children())
    if (auto* item = tile->Get<UIAwardItem>()) item->UpdateScale(large ? 1.6f : 1);

  // A few tiles are shown large, and never need scrolling.
  const float room = Viewport->node->Size().y, needs = nAwardList->Preferred().y;
  const bool scrolls = needs > room && !large;
  nAwardList->node->SetHeight(scrolls ? needs : room);
  ScrollView->viewport = Viewport->node, ScrollView->content = nAwardList->node;
  ScrollView->horizontal = false;
  ScrollView->SetEnabled(scrolls);
  Viewport->rayTarget = scrolls;
  Viewport->node->GetOrAdd<RectMask>()->SetEnabled(scrolls);
}

// Some layouts have a "Frame". Makes the frame as high as its content, and moves both to the middle of the screen.
void UIAward::FitFrame(const Style& style) {
  Node* const frame = FindElement(*node, "Frame");
  if (!frame) return;
  constexpr float kTopHalfHeight = 125, kVipMiddle = -105, kVipHalfHeight = 50, kTopMargin = 80,
                  kBottomMargin = 165;  // sizes of the parts in the layout, in units
  float highest = -1000, lowest = 1000;
  const auto hold = [&](float middle, float half) {
    highest = std::max(highest, middle + half), lowest = std::min(lowest, middle - half);
  };
  if (!mapData.empty()) hold(style.top, kTopHalfHeight * style.topScale);
  if (style.center) hold(*style.center + kVipMiddle, kVipHalfHeight);
  if (style.bottom) {
    const float room = Viewport->node->Size().y, needs = nAwardList->Preferred().y;
    const float seen = ScrollView->Enabled() ? room : needs;
    const float raised = nAwardList->anchor == TextAnchor::MiddleCenter ? 0 : (room - seen) / 2;
    hold(*style.bottom + ScrollView->node->LocalPosition().y + raised, seen / 2);
  }
  // If the reward is empty, `lowest` and `highest` still have their first values.
  if (lowest > highest) highest = lowest = 0;
  highest += kTopMargin, lowest -= kBottomMargin;
  frame->SetHeight(highest - lowest);
  frame->anchoredPosition.y = (highest + lowest) / 2;
  frame->Parent()->anchoredPosition.y = -frame->anchoredPosition.y;
}

// --- Collecting ---

void UIAward::Collect() {
  data_->isCollected = true;
  if (!LeadsToCapsules()) animQ.assign(mapData.begin(), mapData.end());
  std::ranges::sort(animQ, {}, &UIAwardItemData::type);  // coins fly before diamonds
  PushAnim();
}

void UIAward::PushAnim() {
  if (animQ.empty()) return CloseSelf([this] { CallBack(); });
  const UIAwardItemData next = animQ.front();
  animQ.pop_front();
  Fly(next);
}

void UIAward::Fly(const UIAwardItemData& data) {
  constexpr double kPause = 0.2;  // seconds between the flight of the coins and that of the diamonds
  const bool coins = data.type == int(GoodsInfoType::Gold);
  Node* const won = nTop->FindDeep(coins ? "nGold" : "nDiamond");
  CollectObjParams flight{
      .btn = BtnCollect, .parent = node, .startTrans = won ? won->Find("icon") : nCoinFlyStart.Get()};
  flight.type = coins ? UICollectCoinType::Coin : UICollectCoinType::Diamond;
  const int tenths = GetModel<IShopModel>()->GachaPlayAwardAnim();
  flight.coins = coins ? MultipliedCoins(data.num, tenths) : data.num;
  if (coins && tenths >= 1) GetModel<IShopModel>()->EndGachaPlayAwardAnim();
  const auto next = [self = Ref(this)] {
    if (self) self->After(kPause, [self] { self->PushAnim(); });
  };
  Coins::ShowCoinFlyAnimation(flight, *node, next);
}

void UIAward::CallBack() {
  const auto call = std::exchange(shown_.closeBack, nullptr);
  if (!call) return;
  const std::vector<UIPanel*> before = UIKit::Table();
  call();
  for (UIPanel* const panel : UIKit::Table())
    if (std::ranges::count(before, panel) == 0) ledTo_.emplace_back(panel);
}
