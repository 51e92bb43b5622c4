#include "api/panel_ids.h"
#include "api/plat.h"
#include "engine/frame.h"
#include "features/gems/gem_panels.h"
#include "features/gems/wish_gem_system.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"

using Define::C_Common::ClientStatusType;
namespace LayerID = Define::C_Layer::LayerID;
using GemState = WishGems::State;

// The four places for gems, and what each can do now.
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
      });
  }
  void OnListenEvent() override {
    Listen<WinBoxInfoChangeEvent>([this](const WinBoxInfoChangeEvent&) {
      ShowAll();
      Guide();
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OnInit() override { ShowAll(); }
  void OnOpen() override {
    GetArchitecture().SendEvent(NotifyCloseWishGuideEvent{});
    // Prices and times fall while he looks.
    Every(1, [this] { ShowAll(); });
    After(0.5, [this] { Guide(); });
  }

  void ShowAll() {
    gems_ = Gems().Held();
    for (int i = 0; i < places_.Count(); ++i) {
      const bool isThere = std::size_t(i) < gems_.size();
      places_[i]->Find("none")->SetActive(!isThere);
      places_[i]->Find("gem")->SetActive(isThere);
      if (isThere) ShowGem(*places_[i]->Find("gem"), *gems_[std::size_t(i)]);
    }
  }
  void ShowGem(const Node& place, const PlatEvent::WinBoxData& gem) {
    constexpr int kDigits = 4;
    const GemState state = Gems().StateOf(gem);
    const bool isFree =
        state == GemState::Ready || gem.openType == 1 || (state == GemState::Locked && !Gems().IsAnyOpening());
    place.Find("Image")->Get<Image>()->SetSprite(WishGemSystem::Picture(gem.boxLevel));
    place.Find("Text")->Get<Text>()->SetText(
        WishGemSystem::kNames[std::clamp(*gem.boxLevel, 1, WishGems::kLevels) - 1]);
    place.Find("coins")->Get<Text>()->SetText("From " + Coins::TransGoldValue(gem.minCoin, kDigits));
    place.Find("state")->Get<Text>()->SetText(state == GemState::Ready     ? "READY!"
                                              : state == GemState::Opening ? Gems().TimeLeft(gem)
                                                                           : Gems().LockTime(gem.boxLevel));
    place.Find("Button/open")->SetActive(!isFree);
    place.Find("Button/tv_collect")->SetActive(isFree);
    place.Find("Button/open/tv_diamon")->Get<Text>()->SetText(std::to_string(Gems().GetDiamondsNum(gem)));
    place.Find("Button/tv_collect")
        ->Get<Text>()
        ->SetText(state == GemState::Ready    ? "COLLECT"
                  : state == GemState::Locked ? "START"
                                              : "FREE");
  }

  // First how a gem begins to open, then what it costs meanwhile.
  void Guide() {
    if (gems_.empty() || LayerManager::FindPanel("UIWishGemMainGuide") ||
        LayerManager::FindPanel("UIWishGemUnlockGuide"))
      return;
    const bool isLocked = Gems().StateOf(*gems_.front()) == GemState::Locked;
    const ClientStatusType step = isLocked ? ClientStatusType::WishGemMainGuide : ClientStatusType::WishGemUnlockGuide;
    if (Gems().WasGuided(step) || (isLocked && Gems().IsAnyOpening()) ||
        (!isLocked && !Gems().WasGuided(ClientStatusType::WishGemMainGuide)))
      return;
    Gems().SetGuided(step);
    LayerManager::OpenPanel(isLocked ? LayerID::UIWishGemMainGuide : LayerID::UIWishGemUnlockGuide,
                            GemGuideData{.target = places_[0]->Find("gem/Button")->Get<Button>()});
  }
};
template const PanelClass& PanelOf<UIWishGem>();
