// The star house. Duplicate stamps are worth stars, for which the player gets packs, coins and magic stamps.

#include "api/balance.h"
#include "api/connection.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/server_clock.h"
#include "api/user.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "engine/frame.h"
#include "features/stamps/messages.h"
#include "features/stamps/panel_ids.h"
#include "features/stamps/stamp_events.h"
#include "features/stamps/stamp_item.h"
#include "features/stamps/stamp_parts.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/stamps.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

enum StampShopCfgType { Random = -4, Versatile, Coin, Free };
struct Ware {
  int type;
  const char *name, *picture;
};
constexpr Ware kWares[] = {{Free, "DAILY PACK", "✉"},        {Coin, "COINS", "💰"},   {Versatile, "MAGIC STAMP", "📮"},
                           {Random, "ROYAL PACK", "✉/gold"}, {1, "COMMON PACK", "✉"}, {2, "DREAM PACK", "✉/purple"}};

struct UIStampExChangeDialogData : UIPanelData {
  int type = 0, needStar = 0;
};

}  // namespace

class UIStampShop : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"};
  Element<Text> StarTxt{*this, "StarTxt"}, DiamondTxt{*this, "DiamondTxt"};
  Element<Node> Wares{*this, "Wares"};
  Prototype<Node> pbWare{*this, "pbWare"};
  std::vector<std::pair<msg::Sub<StarHouseGood>, Ref<Node>>> items_;
  ButtonRequest exchange_{*this, EXCHANGE_STAR_HOUSE};

 public:
  UIStampShop() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    pbWare.Original()->SetActive(false);
    const auto stampSystemCfg = GetModel<IPlatConfig>()->Section<StampSystemCfg>();
    if (!stampSystemCfg) return;
    for (const auto& good : stampSystemCfg->exGoodList) {
      Node* const item = pbWare.Make(Wares.Get());
      item->name = "Ware" + std::to_string(items_.size());
      const auto* const ware = std::ranges::find(kWares, *good->type, &Ware::type);
      const Ware& known = ware == std::end(kWares) ? kWares[4] : *ware;
      item->Find("Name")->Get<Text>()->SetText(good->type == Coin ? Coins::TransGoldValue(good->upCoin, 3)
                                                                  : known.name);
      item->Find("Content")->Get<Image>()->SetSprite(mResLoader->LoadSync<Sprite>(known.picture));
      item->Find("AliveBtn")->Get<Button>()->Click([this, good = good] { Press(*good); });
      items_.emplace_back(good, item);
    }
  }
  void OnOpen() override { UpdateUI(); }
  void OnListenEvent() override {
    Listen<RspStampExchangeEvent>([this](const RspStampExchangeEvent&) {
      exchange_.End();
      UpdateUI();
    });
    Listen<DiamondChangeEvent>([this](const DiamondChangeEvent&) { UpdateUI(); });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { UpdateUI(); });
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { CloseSelf(); });
  }

  void UpdateUI() {
    const int stars = StampSystem::Instance().GetUserStarNum();
    const std::int64_t diamonds = GetModel<IUserModel>()->Diamond();
    StarTxt->SetText(std::to_string(stars));
    DiamondTxt->SetText(std::to_string(diamonds));
    for (const auto& [good, item] : items_) {
      const bool isFree = good->type == Free;
      item->Find("Star")->SetActive(!isFree);
      item->Find("Star/StarTxt")->Get<Text>()->SetText(std::to_string(*good->star));
      item->Find("Diamond")->SetActive(good->gold > 0);
      item->Find("Diamond/DiaTxt")->Get<Text>()->SetText(std::to_string(*good->gold));
      if (isFree)
        ShowFree(*item);
      else
        item->Find("AliveBtn")->Get<Button>()->SetInteractable(stars >= good->star && diamonds >= good->gold);
    }
  }
  void ShowFree(const Node& item) {
    const std::int64_t due = StampModel::Instance().UserStampInfo().freeTime;
    const bool isDue = GetSystem<IServerClock>()->GetServerTime() >= due;
    item.Find("AliveBtn")->Get<Button>()->SetInteractable(isDue && !exchange_);
    Node* const time = item.Find("Time");
    time->SetActive(true);
    auto* const clock = time->GetOrAdd<TimeLeftUpdate>();
    Text& text = *time->Get<Text>();
    if (isDue) return clock->Cancel(), void(text.SetText("FREE"));
    clock->InitData(
        due, [&text](const std::string& left, std::chrono::seconds) { text.SetText(left); }, [this] { UpdateUI(); });
  }

  void Press(const StarHouseGood& good) {
    if (GetNet<IPlatNet>()->IsAwaited(EXCHANGE_STAR_HOUSE)) return;  // until the reply, traded stamps still count
    if (good.type != Free) {
      LayerManager::OpenPanel(LayerID::UIStampExChangeDialog,
                              UIStampExChangeDialogData{.type = good.type, .needStar = good.star});
      return;
    }
    if (!exchange_.Begin()) return;
    StampModel::Instance().UserStampInfo().freeTime =
        std::int32_t(GetSystem<IServerClock>()->GetServerTime() + kDaySeconds);
    ReqStampExchange(Free, {});
    UpdateUI();
  }
};
template const PanelClass& PanelOf<UIStampShop>();

// The player chooses which duplicates to trade in. At first, those with the fewest stars on their picture are selected.
class UIStampExChangeDialog : public SystemView {
  struct Row {
    msg::Sub<StampInfo> stamp;
    int stars = 0, copies = 0, given = 0;  // `stars`: what a copy is worth
    int ownStars = 0;                      // stars on the stamp's picture
    Ref<Node> node;
    Ref<StampItem> item;
  };
  Element<Button> CloseBtn{*this, "CloseBtn"}, SelectBtn{*this, "SelectBtn"}, Alive{*this, "Alive"};
  Element<Text> FillTxt{*this, "FillTxt"};
  Element<Image> Fill{*this, "Fill"};
  Element<Node> Gou{*this, "Gou"}, TipsD{*this, "TipsD"}, Rows{*this, "Rows"};
  Prototype<Node> pbRow{*this, "pbRow"};
  std::vector<Row> rows_;

  int Needed() { return Data<UIStampExChangeDialogData>()->needStar; }
  int Sum() const {
    int sum = 0;
    for (const Row& row : rows_) sum += row.given * row.stars;
    return sum;
  }

  void OnInit() override {
    constexpr float kScale = 0.9F;
    pbRow.Original()->SetActive(false);
    TipsD->SetActive(false);
    const StampSystem& stamps = StampSystem::Instance();
    for (const auto& stamp : stamps.GetUserStampRemain()) {
      const auto cfg = stamps.GetCfgByInfoStampID(stamp->stampID, stamp->season);
      if (!cfg) continue;
      Row row{.stamp = stamp,
              .stars = StampRules::StarsOf(cfg->type, cfg->star),
              .copies = stamp->num,
              .ownStars = cfg->star};
      row.node = pbRow.Make(Rows.Get());
      row.node->name = "Row" + std::to_string(rows_.size());
      const Ref<Node> made = mResLoader->Instantiate("StampItem", row.node->Find("nStamp"));
      made->scale = {kScale, kScale, 1};
      row.item = made->GetOrAdd<StampItem>();
      row.item->SetData(stamp, false, false);
      row.node->Find("Shiny")->SetActive(cfg->type == StampRules::kShiny);
      const std::size_t at = rows_.size();
      row.node->Find("Add")->Get<Button>()->Click([this, at] { Change(at, 1); });
      row.node->Find("Sub")->Get<Button>()->Click([this, at] { Change(at, -1); });
      rows_.push_back(std::move(row));
    }
    std::ranges::stable_sort(rows_, {}, &Row::ownStars);
    for (std::size_t i = 0; i < rows_.size(); ++i) rows_[i].node->SetSiblingIndex(int(i));
    SelectAll(true);
  }
  // `all`: keeps the player's choice, and adds the stars that are still missing. Otherwise, selects nothing.
  void SelectAll(bool all) {
    if (all)
      StampRules::Cover(Needed(), rows_);
    else
      for (Row& row : rows_) row.given = 0;
    ShowAll();
  }
  void Change(std::size_t made, int by) {
    constexpr float kReadTime = 1;
    // `made` is the row's number before sorting. The node's name still has this number.
    const std::string name = "Row" + std::to_string(made);
    Row& row = *std::ranges::find(rows_, name, [](const Row& each) { return each.node->name; });
    if (by > 0 && Sum() >= Needed()) return ShowFor(*TipsD, kReadTime);
    row.given = std::clamp(row.given + by, 0, row.copies);
    ShowAll();
  }
  void ShowAll() {
    const int sum = Sum();
    const bool isEnough = sum >= Needed();
    for (const Row& row : rows_) {
      row.node->Find("Count")->Get<Text>()->SetText(FormatText("{0}/{1}", row.given, row.copies));
      row.node->Find("Add")->Get<Button>()->SetInteractable(row.given < row.copies);
      row.node->Find("Sub")->Get<Button>()->SetInteractable(row.given > 0);
      row.item->SetState(row.given < row.copies);
    }
    FillTxt->SetText(FormatText("{0}/{1}", sum, Needed()));
    Fill->SetFill(Needed() > 0 ? std::min(1.F, float(sum) / float(Needed())) : 1);
    Gou->SetActive(isEnough);
    Alive->SetInteractable(isEnough);
  }

  void OnListenButton() override {
    CloseBtn->Click([this] { CloseSelf(); });
    SelectBtn->Click([this] { SelectAll(Sum() < Needed()); });
    Alive->Click([this] {
      std::vector<msg::Sub<StampInfo>> given;
      for (const Row& row : rows_) {
        row.stamp->num = row.given;
        if (row.given > 0) given.push_back(row.stamp);
      }
      ReqStampExchange(Data<UIStampExChangeDialogData>()->type, std::move(given));
      CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UIStampExChangeDialog>();
