// Beside the reels: a tab that shows his best gem, and the strip of all four above it.

#include "api/plat.h"
#include "engine/frame.h"
#include "features/gems/gem_panels.h"
#include "features/gems/wish_gem_system.h"
#include "slot/bars/bars.h"
#include "slot/board/slot_game.h"
#include "slot/events.h"
#include "ui/panels/abstract_view.h"
#include "ui/panels/layer_manager.h"

using Define::C_Common::ClientStatusType;
using GemState = WishGems::State;

class UIThemeWishTool : public AbstractView {
  Element<Button> Entry{*this, "Entry"}, BtnInfo{*this, "BtnInfo"};
  Element<Node> Root{*this, "Root"}, ready{*this, "Entry/ready"}, none{*this, "Entry/none"};
  Element<Image> best{*this, "Entry/gem"};
  Elements<Node> items_{*this, "item{}", WishGems::kPlaces};
  std::vector<WishGem> gems_;
  bool isShow_ = false;
  Ref<Tween> slide_, closing_;

  static WishGemSystem& Gems() { return WishGemSystem::Instance(); }

  void OnInit() override {
    PutUnderBottomBar(*node);
    Root->GetOrAdd<CanvasGroup>()->Set(false);
    ShowAll();
  }
  void OnOpen() override {
    Every(1, [this] { ShowAll(); });
  }
  void OnListenButton() override {
    Entry->Click([this] { Slide(!isShow_); });
    BtnInfo->Click([] { Gems().DKWishGemMain(); });
    for (int i = 0; i < items_.Count(); ++i)
      items_[i]->Find("BtnCollect")->Get<Button>()->Click([this, i] {
        if (std::size_t(i) < gems_.size()) Gems().UnlockGem(gems_[std::size_t(i)]);
      });
  }
  void OnListenEvent() override {
    Listen<SpinStartEvent>([this](const SpinStartEvent& event) {
      if (event.Slot == SlotGame::instance) Slide(false);
    });
    Listen<BetChangeEvent>([this](const BetChangeEvent&) { Slide(false); });
    Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent& event) {
      node->GetOrAdd<CanvasGroup>()->Set(event.State <= E_FEATURE_GAME::FeatureFreeGame);
    });
    Listen<HideThemeToolEvent>([this](const HideThemeToolEvent&) { node->SetActive(false); });
    Listen<WinBoxInfoChangeEvent>([this](const WinBoxInfoChangeEvent&) { ShowAll(); });
    Listen<WinBoxCollectEvent>([this](const WinBoxCollectEvent&) {
      const bool isFirst = !Gems().WasGuided(ClientStatusType::WishGemThemeGuide);
      Slide(true, isFirst ? 12 : 3);
      if (isFirst) Guide();
    });
  }

  // It covers the reels' lowest row, so it goes by itself.
  void Slide(bool shown, float stays = 6) {
    constexpr float kMoves = 0.3F;
    if (closing_) closing_->Kill();
    closing_ = shown ? Delayed(stays, [this] { Slide(false); })->SetTarget(*this) : nullptr;
    if (std::exchange(isShow_, shown) == shown) return;
    if (slide_) slide_->Kill();
    auto* const group = Root->GetOrAdd<CanvasGroup>();
    group->interactable = group->blocksRays = shown;
    slide_ = FadeTo(*group, shown ? 1 : 0, kMoves);
  }

  void ShowAll() {
    gems_ = Gems().Held();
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
      const bool isThere = std::size_t(i) < gems_.size();
      for (const char* const part : {"gem", "lTime", "BtnCollect"}) items_[i]->Find(part)->SetActive(isThere);
      items_[i]->Find("nEmpty")->SetActive(!isThere);
      if (isThere) ShowGem(*items_[i], *gems_[std::size_t(i)]);
    }
  }
  void ShowGem(const Node& item, const PlatEvent::WinBoxData& gem) {
    const GemState state = Gems().StateOf(gem);
    item.Find("gem")->Get<Image>()->SetSprite(WishGemSystem::Picture(gem.boxLevel));
    item.Find("lTime")->Get<Text>()->SetText(state == GemState::Ready     ? "COLLECT"
                                             : state == GemState::Opening ? Gems().TimeLeft(gem)
                                             : Gems().IsAnyOpening()      ? Gems().LockTime(gem.boxLevel)
                                                                          : "START");
  }

  // After the first gem he sees where they are kept.
  void Guide() {
    constexpr double kLook = 0.8;
    Gems().SetGuided(ClientStatusType::WishGemThemeGuide);
    After(kLook, [this] {
      LayerManager::OpenPanel(Define::C_Layer::LayerID::UIWishGemThemeGuide, GemGuideData{.target = BtnInfo});
    });
  }
};

void OpenWishTool() { UIKit::OpenPanel<UIThemeWishTool>(UILevel::PopUI); }
