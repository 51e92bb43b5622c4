#include "api/panels/sales.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "base/texts.h"
#include "features/lounge/lounge_events.h"
#include "features/lounge/messages.h"
#include "protocol/PlatData/lounge.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/tab_look.h"

namespace {

constexpr int kSpins = 1, kLevels = 2, kWays = 7;
// Texts for the ways to get points, which the server numbers from 1 to 7. {0}: number of spins.
constexpr const char* kTexts[kWays] = {
    "Every {0} counted spins", "Reach levels ending in 0", "Get your UNLIMITED WHEEL", "Get your SUPER SLOT BONUS",
    "Get your HUGE BONUS",     "Get your BIG BONUS",       "Get your STORE GIFT"};

}  // namespace

// Lists the ways to get lounge points: by playing, or in the store.
class UILoungeGetPoint : public SystemView {
  Element<Button> btn_close{*this, "btn_close"}, btn_play{*this, "btn_play"}, btn_store{*this, "btn_store"},
      toStore{*this, "toStore"};
  Element<Node> play{*this, "play"}, store{*this, "store"}, Content{*this, "play/Ways"},
      pointInfoTip{*this, "pointInfoTip"};
  Element<Text> tipText{*this, "pointInfoTip/Text"};
  Prototype<Node> pointItem{*this, "pointItem"};
  Ref<Node> spins_;  // the row that shows the progress of "Every {0} counted spins"
  int needed_ = 0;   // number of spins after which the player gets lounge points

 public:
  UILoungeGetPoint() { BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_play->Click([this] { Select(true); });
    btn_store->Click([this] { Select(false); });
    toStore->Click([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop); });
  }
  void OnListenEvent() override {
    Listen<NotifyGetUserLoungeInfo>([this](const NotifyGetUserLoungeInfo&) { ShowSpins(); });
  }
  void CloseButton() override { CloseSelf(); }

  void OnInit() override {
    ReqGetUserLoungeInfo();
    const auto loungeCfg = GetModel<IPlatConfig>()->Section<PlatEvent::LoungeCfg>();
    if (loungeCfg)
      for (const auto& way : loungeCfg->lonugeAdd) AddWay(*way, *loungeCfg);
    pointInfoTip->SetActive(false);
    ShowSpins();
    Select(true);
  }

  void AddWay(const PlatEvent::LonugeAdd& way, const PlatEvent::LoungeCfg& cfg) {
    constexpr int kDigits = 9;
    constexpr float kAboveBar = 24;
    Node* const row = pointItem.Make(Content.Get());
    const bool hasRule = way.type == kSpins || way.type == kLevels;
    // Another server may have further ways. Their rows only show the points.
    const bool isKnown = way.type >= 1 && way.type <= kWays;
    row->Find("info")->Get<Text>()->SetText(isKnown ? FormatText(kTexts[way.type - 1], *way.count) : "");
    row->Find("pointTx")->Get<Text>()->SetText((hasRule ? "≤" : "") + std::to_string(*way.lgPoint));
    for (int type = 1; type <= kWays; ++type) row->Find("icon/" + std::to_string(type))->SetActive(type == way.type);
    row->Find("high")->SetActive(way.type == kLevels);
    row->Find("proBG")->SetActive(way.type == kSpins);
    if (way.type == kSpins) row->Find("info")->anchoredPosition.y = kAboveBar;
    Node* const info = row->Find("btn_info");
    info->SetActive(hasRule);
    const std::string rule = way.type == kSpins
                                 ? "Bet must be at least " + Coins::TransGoldValue(*cfg.betCoin, kDigits) +
                                       " Coins, Then you can get LOUNGE POINTS."
                                 : "When you reach levels ending in 0, you can get a surprise number of LOUNGE POINTS.";
    info->Get<Button>()->Click([this, info, rule] { ToggleTip(*info, rule); });
    if (way.type == kSpins && !spins_) spins_ = row, needed_ = way.count;
  }

  void ToggleTip(const Node& beside, const std::string& text) {
    constexpr float kTipDistance = 110;
    const bool isShown = pointInfoTip->ActiveSelf() && tipText->GetText() == text;
    pointInfoTip->SetActive(!isShown);
    tipText->SetText(text);
    const Vec2 place = pointInfoTip->Parent()->FromWorld(Vec2(beside.Position()));
    pointInfoTip->SetLocalPosition({0, place.y - kTipDistance, 0});
  }

  void ShowSpins() {
    const auto loungeInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserLoungeInfo>();
    if (!spins_ || needed_ <= 0 || !loungeInfo) return;
    const int spins = loungeInfo->spin;
    spins_->Find("proBG/fillTx")->Get<Text>()->SetText(FormatText("{0}/{1}", spins, needed_));
    spins_->Find("proBG/fill")->Get<Image>()->SetFill(float(spins) / float(needed_));
  }

  void Select(bool plays) {
    play->SetActive(plays);
    store->SetActive(!plays);
    pointInfoTip->SetActive(false);
    for (const auto& [tab, isChosen] : {std::pair(&btn_play, plays), std::pair(&btn_store, !plays)})
      ShowTabAs(*(*tab)->node, isChosen);
  }
};
template const PanelClass& PanelOf<UILoungeGetPoint>();
