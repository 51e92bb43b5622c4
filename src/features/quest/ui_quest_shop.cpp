#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/panels/sales.h"
#include "api/payments.h"
#include "api/plat_config.h"
#include "api/purchase_scenes.h"
#include "api/quest.h"
#include "api/report.h"
#include "api/shop.h"
#include "base/texts.h"
#include "engine/ui/markup.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_model.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/key_badge.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

// Sells help for the journey's missions: tickets that skip a mission, and spins that count double.
class UIQuestShop : public SystemView {
  static constexpr int kPacks = 3;
  Element<Button> CloseBtn{*this, "CloseBtn"};
  Elements<Node> items{*this, "Pack{}", kPacks};
  Element<Button> Tips{*this, "Tips"};
  Element<Text> lTip{*this, "lTip"};

  void OnInit() override {
    Tips->Show(false);
    for (int i = 0; i < kPacks; ++i) AddKeyBadge(*items[i]->Find("Buy")->Get<Button>());
  }

  // Shows the three largest packs of the player's price range, the most expensive one first.
  void OnOpen() override {
    const auto packs = GetSystem<IShopSystem>()->GetShopArr(
        [](const ProductInfo& product) { return product.scene == int(ItemSceneID::Island) && product.showType != 1; });
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    const int range =
        std::clamp(cfg ? int(*cfg->islandToolGear) : 0, std::min(kPacks, int(packs.size())), int(packs.size()));
    for (int i = 0; i < kPacks; ++i) {
      items[i]->SetActive(range - 1 - i >= 0);
      if (range - 1 - i >= 0) Show(*items[i], packs[std::size_t(range - 1 - i)]);
    }
  }
  void Show(const Node& item, const Sub<ProductInfo>& pack) {
    const auto count = [&pack](std::size_t place) {
      return place < pack->goods.size() ? std::int64_t(*pack->goods[place]->num) : 0;
    };
    item.Find("Prop1/Count")->Get<Text>()->SetText(std::to_string(count(0)));
    item.Find("Prop2/Count")->Get<Text>()->SetText(std::to_string(count(1)));
    item.Find("Prop3/Count")->Get<Text>()->SetText(Coins::TransGoldValue(count(2), 3));
    Explain(item, "Prop1", "SKIP ONE MISSION IN\nJOURNEY INSTANTLY!");
    Explain(item, "Prop2",
            FormatText("COMPLETE MISSIONS\nIN JOURNEY\nFASTER IN <color=#ff00d8>{0}</color> SPINS", count(1)));
    item.Find("Info")->Get<Button>()->Click([pack] {
      GoodsInfoPopNormalData more{
          .goodsInfo = pack, .name = "QuestShop", .zfSceneId = Define::C_Report::ZFSceneID::HallQuest};
      std::ranges::copy_if(pack->goods, std::back_inserter(more.pro_Goods), [](const auto& goods) {
        return goods->type == int(Define::C_Common::GoodsInfoType::ShiWu);
      });
      LayerManager::OpenPanel(LayerID::GoodsInfoPopNormal, std::move(more));
    });
    Button& buy = *item.Find("Buy")->Get<Button>();
    item.Find("Buy/Text")->Get<Text>()->SetText("$" + TextOf(*pack->price));
    buy.Click([this, pack] {
      GetSystem<IPayments>()->BuyShopItem(pack, "QuestShop", Define::C_Report::ZFSceneID::HallQuest);
    });
  }

  void Explain(const Node& item, const char* prop, const std::string& text) {
    Node* const place = item.Find(prop);
    place->Get<Button>()->Click([this, place, text] {
      lTip->SetText(Tagged(text));
      Tips->Show(true);
      const Rect screen = node->WorldRect(), own = Tips->node->WorldRect();
      const float half = own.width / 2, x = place->Position().x;
      Tips->node->SetPosition({std::clamp(x, screen.x + half, screen.x + screen.width - half), place->Position().y, 0});
    });
  }

  void OnListenButton() override {
    Tips->Click([this] { Tips->Show(false); });
    CloseBtn->Click([this] { ClickCloseButton(); });
  }
  void OnListenEvent() override {
    Listen<Rsp_IslandGearChangeEvent>([this](const Rsp_IslandGearChangeEvent& event) {
      constexpr int kNewJourney = 2;
      if (event.msg->type == kNewJourney)
        GetModel<IPlatConfig>()->PlatCfg()->islandToolGear = *event.msg->islandToolGear;
    });
    Listen<CloseQuestChapterEvent>([this](const CloseQuestChapterEvent&) { CloseSelf(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIQuestShop>();
