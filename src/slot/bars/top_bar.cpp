// The bar above a machine: the player's coins and level, and the menu.

#include "api/activities.h"
#include "api/balance.h"
#include "api/bets.h"
#include "api/gems.h"
#include "api/goods.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lobby_changes.h"
#include "api/panels/features.h"
#include "api/panels/sales.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/remote_config.h"
#include "api/scene.h"
#include "api/shop.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "api/sound.h"
#include "api/theme_tools.h"
#include "api/user.h"
#include "api/vip_model.h"
#include "base/numbers.h"
#include "engine/log.h"
#include "engine/time.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "slot/bars/bars.h"
#include "slot/bars/top_labels.h"
#include "slot/bars/top_menu.h"
#include "slot/events/bars.h"
#include "slot/events/table.h"
#include "slot/events/turn.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_counter.h"
#include "ui/panels/abstract_view.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/widgets/level_bar.h"
#include "ui/widgets/skin/auto_skin_change.h"
#include "ui/widgets/ui_collect_coin.h"

namespace LayerID = Define::C_Layer::LayerID;
using LevelInfo = msg::Sub<PlatEvent::Pro_PointLevelUpInfo>;

namespace {

constexpr int kDigits = 12;
constexpr float kShopWidth = 120;  // The coins' text is wider by this if there is no shop button beside it.
constexpr int kSpinConsume = 1;    // `Reason` of a GoldChangeEvent for a spin's stake or win
enum Goods { kCoins = 2, kVipPoints = 20 };

// Returns the piggy bank's bonus: 0.5 means that it is worth 50 % more; 0: no bonus.
double PiggyGain(const PlatEvent::SaveProductInfo& product, double promotion, double coupon) {
  const double gain = (product.breakFirst == 0 && product.breakGain > 0 ? *product.breakGain : 0) + coupon;
  return promotion > 0 ? promotion + gain : gain;
}

}  // namespace

class UITop_Normal : public AbstractView {
  Element<Node> CoinRec{*this, "CoinRec"}, coinPlace{*this, "CoinPlace"}, nBuy{*this, "nBuy"};
  Element<Text> GoldValue{*this, "GoldValue"}, Lvl{*this, "Lvl"};
  Element<Button> BtnMenu{*this, "BtnMenu"}, LvlBtn{*this, "LvlBtn"}, Pig{*this, "Pig"};
  Element<Image> Back{*this, "Back"}, LvProgress{*this, "LvProgress"};
  Element<Node> mask{*this, "mask"}, lizi{*this, "lizi"};
  Element<Animator> liziRoot{*this, "liziRoot"};
  Element<Image> Process{*this, "Process"};
  Element<Node> nUsers{*this, "nUsers"}, PanelMenu{*this, "PanelMenu"}, TipNode{*this, "TipNode"},
      percent{*this, "Pig/percent"}, nDouble{*this, "nDouble"};
  Element<Text> percentText{*this, "percent/Text"};

  // The rewards of a new level, shown inside the bar.
  Element<Node> NormalLvlTips{*this, "NormalLvlTips"}, nEffect{*this, "Pig/nEffect"}, tipCoin{*this, "nGold/Coin"},
      tipVip{*this, "nVip"};
  Element<Text> tipTitle{*this, "nGold/Title"}, tipGold{*this, "nGold/GoldValue"}, tipVipValue{*this, "nVip/VipValue"};

  Ref<UITop_Menu> menu_;
  std::int64_t shownGold_ = 0;
  Ref<Tween> rolling_, barMoves_, pulse_;
  float level_ = 0;  // how full the level's bar is drawn, from 0 to 1
  bool inLvlUp_ = false;
  Ref<Node> bankGuideTip_;

  void OnInit() override {
    AutoSkinChange::AddTo(*Back, EnumSkinType::Theme);
    NormalLvlTips->SetActive(false);
    mResLoader->Instantiate(kLevelTicker, nDouble.Get());
    tipVip->SetActive(!GetModel<IVipModel>()->IsNewVip());
    GoldValue->node->GetOrAdd<GoldCounter>();
    ShowGold(GetModel<IUserModel>()->VisibleGold());
    ShowExp();
    PigCheck();
    if (FindPanelClass(LayerID::UILobbyShop))
      mResLoader->Instantiate("UILobbyBuy", nBuy.Get());
    else
      coinPlace->SetWidth(coinPlace->Size().x + kShopWidth);
    mResLoader->Instantiate<UITop_User>("UITop_User", nUsers.Get());
    UpdateLevelProgressSprite();
    const bool isFeature = GetSystem<ISceneSystem>()->IsInFeatureTheme();
    if (isFeature) nUsers->GetOrAdd<CanvasGroup>()->Set(false);
    if (isFeature || GetModel<IQHModel>()->GetShowTS()) return;
    GetSystem<IThemeToolSystem>()->OpenThemeTool();
    GetSystem<IWishGemSystem>()->ShowThemeEntry();
  }

  void OnListenButton() override {
    coinPlace->Get<Button>()->Click([] { LayerManager::OpenPanel(LayerID::UILobbyShop); });
    Pig->Click([] { LayerManager::OpenPanel(LayerID::UILobbyShop, UILobbyShopData{.pickLabel = 1}); });
    LvlBtn->Click([this] { ShowTip(); });
    BtnMenu->Click([this] {
      if (!menu_) menu_ = mResLoader->Instantiate<UITop_Menu>("UITop_Menu", PanelMenu.Get());
      if (menu_) menu_->ShowMenu();
    });
  }

  void OnListenEvent() override {
    Listen<GoldChangeEvent>([this](const GoldChangeEvent& event) { FollowGold(event); });
    // The player may have left the last machine before it showed a new level. Such a level is shown now.
    Listen<UpdateExEvent>([this](const UpdateExEvent&) {
      if (!inLvlUp_) StartRoutine(GetSystem<ILevelSystem>()->LvlQueueCount() > 0 ? ShowLevelUps() : UpdateExp(2));
    });
    Listen<LvlUpEvent>([this](const LvlUpEvent&) {
      if (!inLvlUp_) StartRoutine(ShowLevelUps());
    });
    Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent& event) {
      if (event.State == E_FEATURE_GAME::FeatureNone) PigCheck();
    });
    Listen<RspSaveInfoEvent>([this](const RspSaveInfoEvent&) { PigCheck(); });
    Listen<NotiffyShowBankTipEvent>([this](const NotiffyShowBankTipEvent& event) { ShowBankGuideTip(event.show); });
    Listen<UpdateDoubleEvent>([this](const UpdateDoubleEvent&) { UpdateLevelProgressSprite(); });
    // A game of all players at the table begins. Closes the display of a new level soon after, so that it doesn't cover
    // the game.
    Listen<SocialKillEvent>([this](const SocialKillEvent&) {
      constexpr double kStayTime = 2;
      After(kStayTime, [this] {
        FadeOut(*NormalLvlTips);
        if (const Ref<UIPanel> panel = LayerManager::FindPanel("UILvlUp")) UIKit::ClosePanel(panel);
      });
    });
    Listen<UserActiveEvent>([this](const UserActiveEvent& event) { nUsers->SetActive(event.IsActive); });
    Listen<TopBottomMoveDisappearEvent>([this](const TopBottomMoveDisappearEvent& event) {
      if (event.IsTop) SetMoveDisappear(event);
    });
  }

  // --- Coins ---

  void ShowGold(std::int64_t gold) {
    shownGold_ = gold;
    GoldValue->SetText(Coins::TransGoldValue(gold, kDigits));
  }
  void RollTo(std::int64_t gold, float seconds) {
    if (rolling_) rolling_->Kill();
    rolling_ = TweenTo([] { return 0.0; },
                       [this, from = shownGold_, gold](double part) { ShowGold(RollingAmount(from, gold, part)); }, 1,
                       seconds);
    rolling_->SetEase(Ease::Linear)->SetTarget(*this)->SetRealTime();  // a table-wide game may have stopped game time
  }

  // Counts the shown balance up or down to the new one. Losses outside of spins are shown at once.
  void FollowGold(const GoldChangeEvent& event) {
    const bool isOfTurn = event.Reason == kSpinConsume;
    if (event.NewGold < shownGold_ && !isOfTurn) ShowGold(event.NewGold);
    RollTo(event.NewGold, isOfTurn ? 2 : 1);
  }

  // Lets the balance pulse red if it is below three bets.
  void OnFrame() override {
    constexpr int kFewBets = 3;
    constexpr float kHalfPulse = 0.8F;
    constexpr Color kEnough{1, 1, 1}, kLow{1, 0.2F, 0.2F};
    const bool isLow =
        GetModel<IUserModel>()->VisibleGold() < BoundedMul(kFewBets, GetSystem<IBetSystem>()->GetCurBet());
    if (isLow == bool(pulse_)) return;
    if (isLow) {
      pulse_ = ColorTo(*GoldValue, kLow, kHalfPulse)->SetLoops(-1, Loop::Yoyo);
      return;
    }
    pulse_->Kill();
    pulse_ = nullptr;
    GoldValue->color = kEnough;
  }

  // --- Level ---

  float ExpPart() {
    const std::int64_t needed = GetModel<ILevelModel>()->LastNeedExp();
    return needed > 0 ? std::min(1.0F, float(double(GetModel<IUserModel>()->Exp()) / double(needed))) : 0;
  }
  void UpdateLevelProgressSprite() {
    Process->SetColor(LevelBarColor());
    LvProgress->SetColor(LevelBarColor());
  }
  void ShowLevelText() { Lvl->SetText(GetModel<ILevelModel>()->Level_S0()); }

  void SetBar(float part) {
    constexpr float kMinWidth = 15, kMaxGrowth = 104, kMarkerStart = 12, kMarkerDistance = 50;
    level_ = part;
    LvProgress->node->SetWidth(kMinWidth + kMaxGrowth * part);
    mask->SetWidth(kMinWidth + kMaxGrowth * part);
    lizi->anchoredPosition.x = kMarkerStart + kMarkerDistance * part;
  }
  void ShowExp() {
    SetBar(ExpPart());
    Process->SetFill(level_);
    ShowLevelText();
  }

  // Moves the level's bar up to `end`, from 0 to 1. Its text first shows the progress, such as "45%", and then the
  // level again.
  Tween* MoveBar(float end, float seconds) {
    if (barMoves_) barMoves_->Kill();
    liziRoot->SetInteger("IntState", 1);
    const float middle = (level_ + end) / 2;
    barMoves_ = TweenTo([this] { return level_; },
                        [this, middle](float part) {
                          SetBar(part);
                          if (part >= middle) return ShowLevelText();
                          const int shown = int(std::nearbyint(std::clamp(part * 100, 0.F, 99.F)));
                          Lvl->SetText(std::to_string(shown) + "%");
                        },
                        end, seconds)
                    ->SetTarget(*this);
    return barMoves_.Get();
  }

  Task<> UpdateExp(float seconds) {
    constexpr int kRestingState = 11;
    Process->Show(false);
    const float part = ExpPart();
    if (!co_await MoveBar(part, seconds)->Finished()) co_return;
    liziRoot->SetInteger("IntState", kRestingState);
    ShowLevelText();
    Process->Show(true);
    Process->SetFill(part);
  }

  // Shows the rewards of all new levels one after the other. The more new levels there are, the faster.
  Task<> ShowLevelUps() {
    constexpr int kRestingState = 11;
    inLvlUp_ = true;
    const Ref<ILevelSystem> levels = GetSystem<ILevelSystem>();
    for (LevelInfo level = levels->SetLvlUp(); level; level = levels->SetLvlUp()) {
      const float pace = 1 / float(levels->LvlQueueCount() + 1);
      QueuedPopUp mine(PopUpPriority::Level, *this);
      Process->Show(false);
      co_await MoveBar(1, pace)->Finished();
      liziRoot->SetInteger("IntState", kRestingState);
      Process->Show(true);
      SetBar(0);
      const bool hasPanel = NeedsPanel(*level);
      const Ref<ILevelModel> plat = GetModel<ILevelModel>();
      plat->PerformLevel(std::max<int>(plat->PerformLevel(), level->pointLvl));
      ShowLevelText();
      const bool multChanges = MultChanges(*level);
      const float lastMult = plat->PerformMult();
      if (level->mult != 0) plat->PerformMult(level->mult);
      if (hasPanel) {
        mine = co_await WaitInPopUpQueue(PopUpPriority::LevelUp, *this);
        co_await ShowBigLvlUp(level, multChanges, lastMult);
      } else {
        co_await ShowNormalLvlUp(level, pace);
      }
      if (levels->PushLvlUp() < 1) break;
    }
    inLvlUp_ = false;
    UpdateTip();
    co_await UpdateExp(1);
  }

  // True if the level changes the reward multiplier. Below level 100, no panel tells of that.
  bool MultChanges(const PlatEvent::Pro_PointLevelUpInfo& level) const {
    constexpr int kFirstLevel = 100;
    return level.pointLvl >= kFirstLevel && GetModel<ILevelModel>()->CheckMultChange(level);
  }
  // True if the new level changes the maximum bet or the reward multiplier. Such a level is shown in its own panel.
  bool NeedsPanel(const PlatEvent::Pro_PointLevelUpInfo& level) {
    constexpr int kFirstLevels = 19, kRoundLevel = 5;
    auto& maxBets = GetModel<ISlotGameModel>()->LevelUpChangeMaxBetCache;
    const int reached = level.pointLvl;
    if (reached <= kFirstLevels && reached % kRoundLevel != 0 && !maxBets.empty()) maxBets.erase(maxBets.begin());
    return (MultChanges(level) || !maxBets.empty()) && FindPanelClass(LayerID::UILvlUp);
  }

  Task<> ShowBigLvlUp(LevelInfo level, bool multChanges, float lastMult) {
    const auto closed = std::make_shared<Promised<bool>>(*this);
    LayerManager::OpenPanel(LayerID::UILvlUp, UILvlUpData{.lvl = level,
                                                          .goldShowTrans = coinPlace.Get(),
                                                          .callback = [closed] { closed->Set(true); },
                                                          .bMultChange = multChanges,
                                                          .lastMult = lastMult,
                                                          .curMult = level->mult});
    co_await *closed;
  }

  Task<> ShowNormalLvlUp(LevelInfo level, float pace) {
    constexpr int kRewardDigits = 9;
    constexpr float kShowTime = 1.5F;  // seconds; shorter if more levels follow
    std::int64_t coins = 0;
    for (const auto& goods : level->rewardGoods) {
      if (goods->type == kCoins) coins = goods->num;
      if (goods->type == kVipPoints) tipVipValue->SetText(std::to_string(*goods->num));
    }
    tipTitle->SetText("LEVEL " + std::to_string(*level->pointLvl));
    tipGold->SetText(Coins::TransGoldValue(coins, kRewardDigits));
    NormalLvlTips->SetActive(true);
    GrowIn(*NormalLvlTips);
    GetSystem<ISoundSystem>()->PlaySound("levelup_complete");
    const auto arrived = std::make_shared<Promised<bool>>(*this);
    Coins::ShowCoinFlyAnimation(
        {.parent = node,
         .startTrans = tipCoin.Get(),
         .endPos = CoinRec->Position(),
         .goldPos = coinPlace->Position(),
         .coins = coins,
         .time = pace},
        *node, [arrived] { arrived->Set(true); }, false);
    After(kShowTime * pace, [this] { FadeOut(*NormalLvlTips); });
    co_await *arrived;
  }

  void ShowTip() {
    if (TipNode->ChildCount() == 0) mResLoader->Instantiate("UILevelTip", TipNode.Get());
    if (auto* const tip = TipNode->GetBelow<ILevelTip>(Inactive::Include)) tip->Open();
  }
  void UpdateTip() {
    if (auto* const tip = TipNode->GetBelow<ILevelTip>(Inactive::Include)) tip->UpdateUI();
  }

  // --- Piggy bank and menus ---

  void PigCheck() {
    const Ref<IPlatConfig> plat = GetModel<IPlatConfig>();
    const auto config = plat->PlatCfg();
    nEffect->SetActive(GetSystem<IShopSystem>()->IsPigFull());
    Pig->Show(FindPanelClass(LayerID::UILobbyShop) && config &&
              GetModel<ILevelModel>()->PerformLevel() >= config->saveUnlockLv);
    double best = 0;
    for (const auto& product : GetModel<IPiggyBankModel>()->ProductInfos)
      if (product->type == 1)
        best = std::max(best, PiggyGain(*product, GetSystem<ICLevelSystem>()->GetDoublePiggyMult(), PiggyCoupon()));
    percent->SetActive(best > 0);
    percentText->SetText(std::to_string(std::lround(best * 100)) + "%");
  }
  // Shows or hides the tip that points at the piggy bank. A call with false hides it after 5 seconds.
  void ShowBankGuideTip(bool show) {
    constexpr double kStayTime = 5;
    if (show && !bankGuideTip_) {
      Pig->Show(true);
      bankGuideTip_ = mResLoader->Instantiate("UIBankGuideTip", Pig->node);
    }
    if (show) return;
    After(kStayTime, [tip = std::exchange(bankGuideTip_, nullptr)] {
      if (tip) tip->Destroy();
    });
  }
  double PiggyCoupon() {
    constexpr int kCoupon = 7;
    const auto saveInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserSaveInfo>();
    if (!saveInfo) return 0;
    for (const auto& prop : GetSystem<IGoodsSystem>()->GetExpirePropList(kCoupon, true))
      if (prop->subPropID == saveInfo->couponEffectSubPropID) return *prop->extInt / 100.0;
    return 0;
  }

  // Closes the menu and the level's tip when the bar disappears: otherwise the next press, meant for something else,
  // would only close them.
  void CloseMenus() {
    if (menu_) menu_->HideMenu();
    if (auto* const tip = TipNode->GetBelow<ILevelTip>()) tip->Close();
  }
  void SetMoveDisappear(const TopBottomMoveDisappearEvent& event) {
    constexpr int kMove = 1, kFade = 2;
    constexpr float kHiddenOffset = 300;
    if (event.Disappear) CloseMenus();
    if (event.Type == kMove)
      AnchorMoveTo(*node, {0, event.Disappear ? kHiddenOffset : 0}, event.DisappearTime)->SetEase(event.Motion());
    if (event.Type != kFade) return;
    auto* const group = node->GetOrAdd<CanvasGroup>();
    FadeTo(*group, event.Disappear ? 0 : 1, event.DisappearTime);
    group->interactable = group->blocksRays = !event.Disappear;
  }
};

void OpenTopBar() { UIKit::OpenPanel<UITop_Normal>(UILevel::PopUI); }
