#include "features/challenge/challenge_props.h"

#include "api/account.h"
#include "api/constants.h"
#include "api/goods_ids.h"
#include "api/level.h"
#include "api/mission.h"
#include "api/panels/sales.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/purchase_scenes.h"
#include "api/rank.h"
#include "api/report.h"
#include "api/shop.h"
#include "api/storage.h"
#include "base/texts.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/blevel_skin.h"
#include "features/challenge/blevel_system.h"
#include "features/challenge/challenge_data.h"
#include "features/challenge/challenge_events.h"
#include "features/challenge/challenge_panels.h"
#include "features/challenge/panel_ids.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "protocol/Rank.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/key_badge.h"
#include "ui/widgets/tab_look.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;
namespace GoodsID = Define::C_Common::GoodsID;

static int Game() { return std::clamp(BLevelSystem::Instance().GetBLevelType(), 0, 1); }

void UIChallengeProp::OnInit() {
  BLevelSkin::Change(*node);
  AbstractMonoController::OnInit();
  BLevelRank->Show(IsRanked());
  ShowTier();
  UpdateUI();
}
bool UIChallengeProp::IsRanked() {
  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  const auto info = plat->Section<UserABInfo>();
  const auto firstWeek = plat->Section<NewbieTaskInfo>();
  return info && info->challengeRankAB == 1 && (!firstWeek || firstWeek->showChallengeRank != 0);
}
void UIChallengeProp::OnListenButton() {
  for (const Element<Button>* const prop : {&Prop1, &Prop2, &Prop3})
    (*prop)->Click([] { LayerManager::OpenPanel(LayerID::UIChallengeShop); });
  BLevelRank->Click([this] {
    for (const char* const arrow : {"up", "down"}) BLevelRank->node->Find(arrow)->SetActive(false);
    LayerManager::OpenPanel(LayerID::UIBLevelRank);
  });
  PassInfo->Click([] { LayerManager::OpenPanel(LayerID::UIChallengePassInfo_Merge); });
}
void UIChallengeProp::ShowTier() {
  const auto rankDataInfo = GetModel<IPlatModel>()->Section<UserRankDataInfo>();
  const int tier = rankDataInfo ? *rankDataInfo->challengeRankDan : 1;
  lTier->SetText(std::to_string(std::max(1, tier)));
}
// Shows an arrow if the player's place has changed since the ranking was last opened.
void UIChallengeProp::InitRankUpDown(const Rsp_GetRankList& list) {
  ShowTier();
  TimeText->node->GetOrAdd<TimeLeftUpdate>()->InitData(
      list.deadLine, [this](const std::string& left, std::chrono::seconds) { TimeText->SetText(left); },
      [this] { TimeText->SetText("OVER"); });
  // The open ranking shows the player's place itself, so no arrow is needed.
  if (LayerManager::FindPanel("UIBLevelRank")) return;
  const auto own = std::ranges::find(list.rankInfoList, GetModel<IAccountModel>()->UserID(),
                                     [](const auto& entry) { return *entry->userID; });
  const int place = int(own - list.rankInfoList.begin()),
            last = GetSystem<IStorageSystem>()->GetDataByIdOr<int>("BLevelRank", -1);
  const bool isIn = own != list.rankInfoList.end();
  BLevelRank->node->Find("up")->SetActive(isIn && (last < 0 || place < last));
  BLevelRank->node->Find("down")->SetActive(isIn && last >= 0 && place > last);
}

void UIChallengeProp::OnListenEvent() {
  const auto count = [this](const auto&) { UpdateUI(); };
  Listen<RspGetAllPropInfoEvent>(count);
  Listen<ChallengePropUseEvent>(count);
  Listen<RspNotifyPayResultEvent>(count);
  Listen<RspGetRankListEvent>([this](const RspGetRankListEvent& event) {
    if (event.type == int(Define::C_Common::RankType::BLevelRank) && event.msg) InitRankUpDown(*event.msg);
  });
  GetNet<IPlatNet>()->ReqGetRankList(Define::C_Common::RankType::BLevelRank, 0);
}
void UIChallengeProp::UpdateUI() {
  P1->SetText(std::to_string(BLevelSystem::PropNum(GoodsID::MergeProp1)) + " SPINS");
  P2->SetText(std::to_string(BLevelSystem::PropNum(GoodsID::MergeProp2)) + " TIMES");
  P3->SetText(std::to_string(BLevelSystem::PropNum(GoodsID::MergeProp3)) + " TIMES");
}

// Sells boosts. Each of the three tabs has one pack for each boost. The first tab has the smallest packs.
class UIChallengeShop : public BLevelView {
  Elements<Button> labels_{*this, "Label{}", 3, 1};
  Elements<Node> nodes_{*this, "Node{}", 3};
  Element<Button> CloseBtn{*this, "CloseBtn"};
  int curIndex = 0;

 public:
  UIChallengeShop() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    for (int i = 0; i < nodes_.Count(); ++i) {
      nodes_[i]->Find("TipsText")->Get<Text>()->SetText(Description(i));
      auto* const buy = nodes_[i]->Find("Buy")->Get<Button>();
      buy->Click([this, i] {
        if (const auto offer = PackFor(i)) Buy(*offer);
      });
      AddKeyBadge(*buy, KeyCorner::Left);
      nodes_[i]->Find("Info")->Get<Button>()->Click([this, i] {
        if (const auto offer = PackFor(i)) ShowGoods(*offer);
      });
    }
    PickLabel(0);
  }
  void OnListenButton() override {
    for (int i = 0; i < labels_.Count(); ++i) labels_[i]->Click([this, i] { PickLabel(i); });
    CloseBtn->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override {
    const auto closeBack = Data<UIChallengeShopData>()->closeBack;
    CloseSelf();
    if (closeBack) closeBack();
  }

  static std::string Description(int boost) {
    const BLevelSystem& challenge = BLevelSystem::Instance();
    std::string text(Define::Challenge::BLevelProp[Game()][boost]);
    if (const auto at = text.find("%d"); at != text.npos)
      text.replace(at, 2, std::to_string(challenge.BaseCostNum() * challenge.Multi()));
    std::ranges::replace(text, '\n', ' ');
    return text;
  }
  // Returns the current tab's pack of this boost. Each further tab sells the next larger size.
  msg::Sub<ChallengeBuffInfo> PackFor(int boost) const {
    constexpr int kFirstGear = 3;
    std::vector<msg::Sub<ChallengeBuffInfo>> offers;
    for (const auto& offer : BLevelModel::Instance().BuffInfos)
      if (offer->buffID == GoodsID::MergeProp1 + boost) offers.push_back(offer);
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    const int place = (cfg ? std::max(kFirstGear, *cfg->challengeToolGear) : kFirstGear) + curIndex - kFirstGear;
    return std::size_t(place) < offers.size() ? offers[std::size_t(place)] : nullptr;
  }

  void PickLabel(int index) {
    curIndex = index;
    for (int i = 0; i < labels_.Count(); ++i) ShowTabAs(*labels_[i]->node, i == index);
    for (int i = 0; i < nodes_.Count(); ++i) {
      const auto offer = PackFor(i);
      nodes_[i]->SetActive(bool(offer));
      if (!offer) continue;
      const auto write = [&](const char* name, const std::string& text) {
        nodes_[i]->FindDeep(name)->Get<Text>()->SetText(text);
      };
      write("PropTxt", std::to_string(*offer->buffNum));
      write("PropCoinTxt", Coins::TransSymbolValue(*offer->coin, 3));
      write("PropNTxt", std::to_string(*offer->propNum));
      nodes_[i]->Find("Buy")->Get<Button>()->SetCaption("$" + TextOf(*offer->price));
    }
  }
  static constexpr int kPayScene = 200'070;
  static ProductInfo Product(const ChallengeBuffInfo& offer) {
    return {.itemID = *offer.itemID, .price = *offer.price};
  }
  void Buy(const ChallengeBuffInfo& offer) {
    GetSystem<IPayments>()->BuyShopItem(Product(offer), "BLevelShop", kPayScene);
  }
  // Lists all goods of a pack.
  void ShowGoods(const ChallengeBuffInfo& offer) {
    const auto packs = GetSystem<IShopSystem>()->GetShopArr([&offer](const ProductInfo& product) {
      return product.scene == int(ItemSceneID::Challenge) && product.showType == offer.buffID &&
             product.price == offer.price;
    });
    GoodsInfoPopNormalData all{.goodsInfo = Product(offer), .name = "BLevelShop", .zfSceneId = kPayScene};
    if (!packs.empty()) all.pro_Goods = packs.front()->goods;
    if (const auto list = LayerManager::OpenPanel(LayerID::GoodsInfoPopNormal, std::move(all)))
      BLevelSkin::Change(*list->node);
  }
};
template const PanelClass& PanelOf<UIChallengeShop>();
