// In machines: a tab with the player's best gem, and above it a strip with all four gems.

#include "api/machine_events.h"
#include "api/player_flags.h"
#include "api/slot.h"
#include "engine/frame.h"
#include "features/gems/gem_events.h"
#include "features/gems/gem_panels.h"
#include "features/gems/panel_ids.h"
#include "features/gems/wish_gem_system.h"
#include "protocol/PlatData/gems.msg.h"
#include "slot/bars/bars.h"
#include "slot/bars/dim_while_spinning.h"
#include "slot/board/slot_game.h"
#include "slot/events/board.h"
#include "slot/events/table.h"
#include "slot/events/turn.h"
#include "slot/events/wins.h"
#include "ui/panels/abstract_view.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/pop_up_queue.h"

using Define::C_Common::ClientStatusType;
using GemState = WishGems::State;

class UIThemeWishTool : public AbstractView {
  Element<Button> Entry{*this, "Entry"}, BtnInfo{*this, "BtnInfo"};
  Element<Node> Root{*this, "Root"}, ready{*this, "Entry/ready"}, none{*this, "Entry/none"};
  Element<Image> best{*this, "Entry/gem"}, flying{*this, "flying"};
  Elements<Node> items_{*this, "item{}", WishGems::kPlaces};
  std::vector<WishGem> gems_;
  bool isShow_ = false;
  int flyingPlace_ = -1;  // position in the strip, from 0, to which a new gem is flying; -1: none
  int seconds_ = 0;       // seconds since the panel opened
  Vec2 openPosition_;     // position of the strip of gems while it is open
  Ref<Tween> slide_;

  static WishGemSystem& Gems() { return WishGemSystem::Instance(); }

  void OnInit() override {
    PutUnderBottomBar(*node);
    node->SetSiblingIndex(0);  // draws the gems behind the speech bubbles of the buttons beside the reels
    openPosition_ = Root->anchoredPosition;
    Root->anchoredPosition.y -= kDistance;
    Root->GetOrAdd<CanvasGroup>()->Set(false);
    Entry->node->Add<DimWhileSpinning>();
    ShowAll();
  }
  void OnOpen() override {
    Every(1, [this] {
      ++seconds_;
      ShowAll();
    });
  }
  void OnListenButton() override {
    Entry->Click([this] {
      if (!slide_) Slide(!isShow_);
    });
    BtnInfo->Click([] { Gems().DKWishGemMain(); });
    for (int i = 0; i < items_.Count(); ++i) {
      items_[i]->GetOrAdd<Button>()->Click([] { Gems().DKWishGemMain(); });
      items_[i]->Find("BtnCollect")->Get<Button>()->Click([this, i] {
        if (std::size_t(i) < gems_.size()) Gems().UnlockGem(gems_[std::size_t(i)]);
        ShowAll();
      });
    }
  }
  void OnListenEvent() override {
    Listen<SpinStartEvent>([this](const SpinStartEvent& event) {
      if (event.Slot == SlotGame::instance) Slide(false);
    });
    Listen<BetChangeEvent>([this](const BetChangeEvent&) { Slide(false); });
    Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent& event) {
      if (event.State > E_FEATURE_GAME::FeatureFreeGame) Slide(false);
    });
    Listen<HideThemeToolEvent>([this](const HideThemeToolEvent&) { node->SetActive(false); });
    Listen<WinBoxInfoChangeEvent>([this](const WinBoxInfoChangeEvent&) { ShowAll(); });
    Listen<WinBoxCollectEvent>([this](const WinBoxCollectEvent& event) { StartRoutine(FlyGem(event.boxLv)); });
  }

  // The strip slides up from behind the bottom bar. It closes with a spin, a change of the bet, or a press on its tab.
  static constexpr float kMoveTime = 0.5F, kDistance = 350;
  void Slide(bool shown) {
    if (std::exchange(isShow_, shown) == shown) return;
    if (slide_) slide_->Kill();
    auto* const group = Root->GetOrAdd<CanvasGroup>();
    group->alpha = 1;
    group->interactable = group->blocksRays = shown;
    slide_ = AnchorMoveTo(*Root, openPosition_ - Vec2{0, shown ? 0 : kDistance}, kMoveTime)->OnComplete([this, group] {
      group->Set(isShow_);
      SendCommand<ShowChatCommand>(!isShow_);
    });
  }

  // Opens the strip with the player's gems, and lets a new gem fly into it. A spin may close the strip meanwhile.
  Task<> FlyGem(int level) {
    constexpr float kFlightTime = 0.5F, kScale = 0.42F;
    // blocks spins while the guide points at the strip, because a spin would close the strip
    std::optional<QueuedPopUp> mine;
    if (IsGuideDue()) mine.emplace(PopUpPriority::PopUps, *this);
    flyingPlace_ = int(gems_.size()) - 1;
    ShowAll();
    if (!isShow_) {
      Slide(true);
      co_await Seconds(kMoveTime);
    }
    if (flyingPlace_ >= 0 && isShow_) {
      flying->SetSprite(WishGemSystem::Picture(level));
      flying->Show(true);
      flying->node->scale = {1, 1, 1};
      flying->node->SetPosition(node->WorldRect().Center());
      ScaleTo(*flying->node, kScale, kFlightTime);
      MoveTo(*flying->node, items_[flyingPlace_]->Find("gem")->WorldRect().Center(), kFlightTime)
          ->SetEase(Ease::OutCubic);
      co_await Seconds(kFlightTime);
      flying->Show(false);
    }
    flyingPlace_ = -1;
    ShowAll();
    // Other panels of this turn would cover the gem at which the guide points. Waits until they are closed.
    if (mine) co_await Until([] { return !QueuedPopUp::IsOn(PopUpPriority::AfterSpin) && !IsCovered(); });
    ShowGuide();
    // A player who returns amid a turn is offered the last gem there. The strip may then cover a button that the turn
    // waits for, and during a bonus the tab that closes the strip is hidden.
    constexpr double kSeenTime = 1;
    if (!GetModel<ISlotGameModel>()->IsInTurn()) co_return;
    co_await Seconds(kSeenTime);
    co_await Until([] { return !IsCovered(); });
    Slide(false);
  }

  void ShowAll() {
    gems_ = Gems().OwnGems();
    int level = 0;
    bool isReady = false;
    for (const WishGem& gem : gems_) {
      level = std::max(level, int(gem->boxLevel));
      isReady |= Gems().StateOf(*gem) == GemState::Ready;
    }
    best->Show(level > 0);
    none->SetActive(level == 0);
    if (level > 0) best->SetSprite(WishGemSystem::Picture(level));
    ready->SetActive(isReady);
    for (int i = 0; i < items_.Count(); ++i) {
      const bool isThere = std::size_t(i) < gems_.size() && i != flyingPlace_;
      for (const char* const part : {"gem", "lTime", "nPrice", "BtnCollect"}) items_[i]->Find(part)->SetActive(isThere);
      items_[i]->Find("nEmpty")->SetActive(!isThere);
      if (isThere) ShowGem(*items_[i], *gems_[std::size_t(i)]);
    }
  }
  // Shows a gem. If the gem can be opened for diamonds, its remaining time and its price are shown in turn.
  void ShowGem(const Node& item, const PlatEvent::WinBoxData& gem) {
    constexpr int kInterval = 3;
    constexpr Color kYellow{1, 0.9411765F, 0};
    const GemState state = Gems().StateOf(gem);
    const bool canBuy =
        state == GemState::Opening ? gem.openType != 1 : state == GemState::Locked && Gems().IsAnyOpening();
    const bool showsPrice = canBuy && seconds_ / kInterval % 2 == 1;
    item.Find("gem")->Get<Image>()->SetSprite(WishGemSystem::Picture(gem.boxLevel));
    item.Find("BtnCollect")->Get<Button>()->SetInteractable(!Gems().IsRequesting());
    item.Find("nPrice")->SetActive(showsPrice);
    item.Find("nPrice/lPrice")->Get<Text>()->SetText(std::to_string(Gems().GetDiamondsNum(gem)));
    auto* const time = item.Find("lTime")->Get<Text>();
    time->Show(!showsPrice);
    time->SetColor(state == GemState::Opening ? kYellow : Color{});
    time->SetText(state == GemState::Ready     ? "COLLECT"
                  : state == GemState::Opening ? gem.openType == 1 ? "FREE" : Gems().TimeLeft(gem)
                  : canBuy ? Gems().LockTime(gem.boxLevel)
                                               : "START");
  }

  // True until the player has seen the guide that shows where gems are kept.
  static bool IsGuideDue() { return !Gems().HasSeenGuide(ClientStatusType::WishGemThemeGuide); }
  void ShowGuide() {
    if (!IsGuideDue() || gems_.empty()) return;
    Gems().MarkGuideSeen(ClientStatusType::WishGemThemeGuide);
    const auto newest = int(gems_.size()) - 1;
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UIWishGemThemeGuide,
                            GemGuideData{.target = items_[newest]->Find("BtnCollect")->Get<Button>()});
  }
};

void OpenWishTool() { UIKit::OpenPanel<UIThemeWishTool>(UILevel::PopUI); }
