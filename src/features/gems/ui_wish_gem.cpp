#include "api/activities.h"
#include "api/panels/sales.h"
#include "api/player_flags.h"
#include "engine/frame.h"
#include "features/gems/gem_events.h"
#include "features/gems/gem_panels.h"
#include "features/gems/panel_ids.h"
#include "features/gems/wish_gem_system.h"
#include "protocol/PlatData/gems.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"

using Define::C_Common::ClientStatusType;
namespace LayerID = Define::C_Layer::LayerID;
using GemState = WishGems::State;

// The page with the four gems, and what can be done with each.
class UIWishGem : public SystemView {
  Element<Button> btn_close{*this, "btn_close"}, btn_info{*this, "btn_info"};
  Elements<Node> places_{*this, "place{}", WishGems::kPlaces};
  std::vector<WishGem> gems_;

 public:
  UIWishGem() { BNeedShowSound = true; }

 private:
  static WishGemSystem& Gems() { return WishGemSystem::Instance(); }

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_info->Click([] { LayerManager::OpenPanel(LayerID::UIWishGemInfo); });
    for (int i = 0; i < places_.Count(); ++i)
      places_[i]->Find("gem/Button")->Get<Button>()->Click([this, i] {
        if (std::size_t(i) < gems_.size()) Gems().UnlockGem(gems_[std::size_t(i)]);
        ShowAll();
      });
  }
  void OnListenEvent() override {
    Listen<Rsp_UnlockWinBoxEvent>([this](const Rsp_UnlockWinBoxEvent&) { Pulse(); });
    Listen<WinBoxInfoChangeEvent>([this](const WinBoxInfoChangeEvent&) {
      ShowAll();
      ShowGuide();
    });
  }
  // Closes the page. If a guide has delayed the offer to repeat a win, this offer opens now.
  void CloseButton() override {
    const auto win = GetSystem<ICLevelSystem>()->CLevelInfo<PlatEvent::UserDJData>(CLevel::RepeatWin);
    const bool isDue =
        win && win->stashCoin > 0 && win->storeRecomID > 0 && GetModel<ICLevelModel>()->EndRepeatWinDelay();
    CloseSelf();
    if (isDue) LayerManager::OpenPanel(LayerID::UIRepeatWin);
  }
  void OnInit() override { ShowAll(); }
  void OnOpen() override {
    GetArchitecture().SendEvent(NotifyCloseWishGuideEvent{});
    // Updates all gems once a second, because the shown times and prices fall.
    Every(1, [this] { ShowAll(); });
    After(0, [this] { ShowGuide(); });
  }

  void ShowAll() {
    gems_ = Gems().OwnGems();
    for (int i = 0; i < places_.Count(); ++i) {
      const bool isThere = std::size_t(i) < gems_.size();
      places_[i]->Find("none")->SetActive(!isThere);
      places_[i]->Find("gem")->SetActive(isThere);
      if (isThere) ShowGem(*places_[i]->Find("gem"), *gems_[std::size_t(i)]);
    }
  }
  // Draws attention to all buttons, which may have new actions now.
  void Pulse() {
    constexpr float kScale = 1.1F, kGrowTime = 0.25F;
    for (int i = 0; i < places_.Count(); ++i) {
      Node& button = *places_[i]->Find("gem/Button");
      Sequence(button)->Append(ScaleTo(button, kScale, kGrowTime))->Append(ScaleTo(button, 1, kGrowTime));
    }
  }
  void ShowGem(const Node& place, const PlatEvent::WinBoxData& gem) {
    constexpr int kDigits = 3;
    constexpr Color kYellow{1, 0.9411765F, 0};
    const GemState state = Gems().StateOf(gem);
    const bool canStart = state == GemState::Locked && !Gems().IsAnyOpening();
    const bool canOpen = state == GemState::Ready || (state == GemState::Opening && gem.openType == 1);
    const bool isFree = canStart || canOpen;
    place.Find("glow")->SetActive(canOpen);
    place.Find("Image")->Get<Image>()->SetSprite(WishGemSystem::Picture(gem.boxLevel));
    place.Find("Text")->Get<Text>()->SetText(
        WishGemSystem::kNames[std::clamp(*gem.boxLevel, 1, WishGems::kLevels) - 1]);
    place.Find("goods_1/img")->Get<Image>()->SetSprite(WishGemSystem::RewardPicture(gem.boxLevel));
    place.Find("coins")->Get<Text>()->SetText("From " + Coins::TransGoldValue(gem.minCoin, kDigits));
    auto* const label = place.Find("state")->Get<Text>();
    label->Show(!canStart);
    label->SetColor(state == GemState::Opening ? kYellow : Color{});
    label->SetText(state == GemState::Ready     ? "READY!"
                   : state == GemState::Opening ? Gems().TimeLeft(gem)
                                                : Gems().LockTime(gem.boxLevel));
    place.Find("Button")->Get<Button>()->SetInteractable(!Gems().IsRequesting());
    place.Find("Button/open")->SetActive(!isFree);
    place.Find("Button/tv_collect")->SetActive(isFree);
    place.Find("Button/open/tv_diamon")->Get<Text>()->SetText(std::to_string(Gems().GetDiamondsNum(gem)));
    place.Find("Button/tv_collect")
        ->Get<Text>()
        ->SetText(state == GemState::Locked                    ? "START"
                  : gem.openType == 1 && Gems().IsAnyOpening() ? "FREE"
                                                               : "COLLECT");
  }

  // Opens the next guide: first how a gem starts to open, then how to open it at once.
  void ShowGuide() {
    using enum ClientStatusType;
    if (gems_.empty() || !Gems().HasSeenGuide(WishGemThemeGuide) || LayerManager::FindPanel("UIWishGemMainGuide") ||
        LayerManager::FindPanel("UIWishGemUnlockGuide"))
      return;
    const PlatEvent::WinBoxData& first = *gems_.front();
    const bool isLocked = Gems().StateOf(first) == GemState::Locked;
    const bool isBeginning = !Gems().HasSeenGuide(WishGemMainGuide);
    if (!isBeginning && (isLocked || Gems().HasSeenGuide(WishGemUnlockGuide))) return;
    Gems().MarkGuideSeen(isBeginning ? WishGemMainGuide : WishGemUnlockGuide);
    // The first guide explains how to start opening a gem. It isn't needed if the player has already done that.
    if (isBeginning && (!isLocked || Gems().IsAnyOpening())) return;
    const bool isPresent = !isBeginning && first.openType == 1;
    LayerManager::OpenPanel(isBeginning ? LayerID::UIWishGemMainGuide : LayerID::UIWishGemUnlockGuide,
                            GemGuideData{.target = places_[0]->Find("gem/Button")->Get<Button>(),
                                         .words = isPresent ? "Your first gem opens at once, for free!" : nullptr});
  }
};
template const PanelClass& PanelOf<UIWishGem>();
