#include "api/connection.h"
#include "api/downloads.h"
#include "api/panels/features.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/remote_config.h"
#include "api/scene.h"
#include "api/sound.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "features/hunts/hunt_events.h"
#include "features/hunts/hunt_offers.h"
#include "features/hunts/hunt_panels.h"
#include "features/hunts/panel_ids.h"
#include "features/hunts/ui_world_hunt_open.h"
#include "features/hunts/world_cards.h"
#include "features/hunts/world_hunt_system.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/hunts.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/guide_mask.h"
#include "ui/widgets/time_left_update.h"

namespace LayerID = Define::C_Layer::LayerID;
using HuntOffers::Hunt;

// Data of the guide that points at the button for the free games. Nothing else can be pressed meanwhile.
struct UIWorldHuntMainGuideData : UIPanelData {
  Ref<Button> ButtonClick;
};
class UIWorldHuntMainGuide : public AbstractView {
  Element<Node> mask{*this, "GuideMask"}, nFinger{*this, "nFinger"};

  void OnOpen() override {
    constexpr float kCircleMargin = -30;
    constexpr double kPause = 0.5;
    const Ref<Button> button = Data<UIWorldHuntMainGuideData>()->ButtonClick;
    if (!button) return CloseSelf();
    GetSystem<ISoundSystem>()->PlaySound("common_guide_all");
    // Doesn't darken the page below, because it is already dark.
    mask->GetOrAdd<GuideMask>()->CreateCircleMaskPos(button->node, kCircleMargin, 0, 0, {}, true);
    nFinger->SetPosition(button->node->Position());
    button->Click(*this, [this] { CloseSelf(); });
    Every(kPause, [this, button] {
      if (!button) CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UIWorldHuntMainGuide>();

// The world hunt's page: its books of cards, one at a time, and the button to get more cards.
class UIWorldHuntMain : public PopBackView {
  Element<Button> BtnRule{*this, "BtnRule"}, BtnClose{*this, "BtnClose"}, BtnPoint{*this, "BtnPoint"},
      BtnLeft{*this, "BtnLeft"}, BtnRight{*this, "BtnRight"}, BtnStart{*this, "nFullMask/BtnStart"};
  Element<Text> lBook{*this, "lBook"}, lTotalPoint{*this, "lTotalPoint"}, lBaseTimes{*this, "lBaseTimes"},
      lExtraTimes{*this, "lExtraTimes"}, lDoubles{*this, "lDoubles"}, lBet{*this, "lBet"},
      lLeftTime{*this, "lLeftTime"};
  Element<Image> SliderExtraPro{*this, "SliderExtraPro"};
  Elements<Button> books_{*this, "Page{}", WorldCards::kBooks};
  Element<Node> nPage{*this, "nPage"}, nFullMask{*this, "nFullMask"}, nFinger{*this, "nFinger"};
  Prototype<Node> pbItem{*this, "pbItem"};
  std::vector<Ref<Node>> cards_;
  int page_ = 0;
  // Index of the book (a set of cards) that the player has just completed; -1: none.
  int full_ = -1;

 public:
  UIWorldHuntMain() { BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    BtnRule->Click([] { LayerManager::OpenPanel(LayerID::UIWorldHuntRule); });
    BtnLeft->Click([this] { SetPage(page_ - 1); });
    BtnRight->Click([this] { SetPage(page_ + 1); });
    for (int i = 0; i < books_.Count(); ++i) books_[i]->Click([this, i] { SetPage(i); });
    BtnPoint->Click([this] { OpenCards(); });
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnStart->Click([this] {
      GetSystem<IWorldHuntSystem>()->OpenHuntTheme(WorldHuntSystem::kMachine);
      constexpr double kExitTime = 3;
      // If the machine hasn't opened after kExitTime seconds, lets the player close the page.
      After(kExitTime, [this] { HideCloseButton(false); });
    });
  }
  void OnListenEvent() override {
    Listen<RspOpenHuntTreasureEvent>([this](const RspOpenHuntTreasureEvent&) {
      SetPage(page_);
      // shows the prize here only if the cards' panel is closed
      if (!LayerManager::FindPanel("UIWorldHuntOpen")) ShowAward();
    });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { SetPage(page_); });
    // The hunt's next season has begun: closes this page and the panels above it.
    Listen<RspGetUserHuntInfoEvent>([this](const RspGetUserHuntInfoEvent&) {
      for (const char* const above : {"UIWorldHuntLuckyTip", "UIWorldHuntOpen"}) UIKit::ClosePanel(above);
      CloseSelf();
    });
  }
  void CloseButton() override {
    const bool isInMachine = GetSystem<ISceneSystem>()->IsInGame();
    CloseSelf();
    if (isInMachine) HuntOffers::Show(Hunt::WorldHunt);
  }

  void OnInit() override {
    nFullMask->SetActive(false);
    nFinger->SetActive(false);
    for (int i = 0; i < WorldCards::kInBook; ++i) cards_.push_back(pbItem.Make(nPage.Get()));
    CountDown();
    SetPage(0);
    PointAtCards();
  }
  void CountDown() {
    lLeftTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        GetSystem<IPlatSystem>()->GetCollectSys(int(Hunt::WorldHunt))->endTime / 1000,
        [this](const std::string& text, std::chrono::seconds left) {
          lLeftTime->SetText((left < std::chrono::days(1) ? "END TIME: " : "") + text);
        },
        [this] { GetNet<IPlatNet>()->ReqGetUserHuntInfo(); }, true);
  }
  void OnOpen() override {
    DownloadMachine();
    ShowAward();
    if (Data<UIWorldHuntMainData>()->bEnterOpen && !nFullMask->ActiveSelf()) OpenCards();
  }
  // Downloads the machine of the free games already now, so that a player who wins them doesn't have to wait.
  void DownloadMachine() {
    const std::string machine = std::to_string(WorldHuntSystem::kMachine % 1000 + 10000);
    if (!GetModel<IQHModel>()->GetShowTS() && GetSystem<IXZSystem>()->CheckXZByType(machine))
      GetSystem<IXZSystem>()->StartXZModuleInBack(machine);
  }
  // Offers free games that were won, but not started.
  void ShowAward() { nFullMask->SetActive(GetModel<IWorldHuntModel>()->HasAward()); }

  void SetPage(int page) {
    constexpr int kDigits = 3;
    page_ = std::clamp(page, 0, WorldCards::kBooks - 1);
    BtnLeft->Show(page_ > 0);
    BtnRight->Show(page_ < WorldCards::kBooks - 1);
    lBook->SetText(WorldCards::kNames[page_]);
    const auto cfg = HuntOffers::WorldCfg();
    const auto info = GetModel<IWorldHuntModel>()->TreaHuntInfo();
    const auto at = std::size_t(page_);
    if (!cfg || !info || at >= cfg->codex.size()) return nPage->SetActive(false);
    for (int i = 0; i < books_.Count(); ++i) ShowBook(i, *cfg, *info);
    const PlatEvent::TreaCodexCfg& book = *cfg->codex[at];
    const auto own = at < info->codexInfo.size() ? info->codexInfo[at] : PlatEvent::TreaCodexInfo{};
    for (std::size_t i = 0; i < cards_.size(); ++i) {
      const bool isThere = i < book.cards.size();
      cards_[i]->SetActive(isThere);
      if (!isThere) continue;
      const int id = book.cards[i]->cardID;
      const bool isHeld = page_ == full_ || std::ranges::count(own->cardIDs, id) > 0;
      WorldCards::Show(*cards_[i], id, book.cards[i]->star, isHeld);
    }
    lTotalPoint->SetText(WorldHuntSystem::Points());
    BtnPoint->SetInteractable(WorldHuntSystem::Openings() > 0);
    lBet->SetText(info->avgBet > 0 ? "FEATURE BET: " + Coins::TransGoldValue(info->avgBet, kDigits)
                                   : "Spin to earn points for cards");
    lBaseTimes->SetText(std::to_string(book.freeSpin + own->extraSpin));
    lExtraTimes->SetText(FormatText("FREE SPIN+{0}", *book.extraSpin));
    lDoubles->SetText(FormatText("{0}/{1}", *own->process, *book.process));
    SliderExtraPro->SetFill(book.process > 0 ? float(own->process) / float(book.process) : 0);
  }

  void ShowBook(int number, const PlatEvent::TreasureHuntCfg& cfg, const PlatEvent::TreaSureHuntInfo& info) {
    const auto at = std::size_t(number);
    const Node& button = *books_[number]->node;
    books_[number]->Show(at < cfg.codex.size() && at < info.codexInfo.size());
    if (at >= cfg.codex.size() || at >= info.codexInfo.size()) return;
    button.Find("chosen")->SetActive(number == page_);
    const std::size_t all = cfg.codex[at]->cards.size();
    button.Find("lNum")->Get<Text>()->SetText(
        FormatText("{0}/{1}", number == full_ ? all : info.codexInfo[at]->cardIDs.size(), all));
  }

  void PointAtCards() {
    constexpr double kPoints = 3;
    if (WorldHuntSystem::Openings() < 1) return;
    nFinger->SetActive(true);
    After(kPoints, [this] { nFinger->SetActive(false); });
  }

  void OpenCards() {
    nFinger->SetActive(false);
    LayerManager::OpenPanel(LayerID::UIWorldHuntOpen, UIWorldHuntOpenData{.callback = [self = Ref(this)](int book) {
                              if (self) self->ShowFullBook(book);
                            }});
  }

  // Hides the close button while the player is guided to the free games.
  void HideCloseButton(bool isLed) { BtnClose->Show(!isLed); }
  // Celebrates a complete set of cards (a book). The prize is free games.
  void ShowFullBook(int book) {
    HideCloseButton(true);
    full_ = book;
    SetPage(book);
    for (const Ref<Node>& card : cards_) PunchScale(*card, {0.2F, 0.2F, 0}, 1)->SetTarget(*this);
    constexpr double kVortexDelay = 0.5, kHitDelay = 2.5, kCelebrationTime = 3;
    for (const auto& [when, sound] :
         {std::pair(kVortexDelay, "worldhunt_vortex"), {kHitDelay, "worldhunt_feature_hit"}})
      After(when, [sound] { GameApp::Interface().GetSystem<ISoundSystem>()->PlaySound(sound); });
    BtnStart->Show(false);
    nFullMask->SetActive(true);
    nFullMask->GetOrAdd<CanvasGroup>()->alpha = 0;
    FadeTo(*nFullMask, 1, 1);
    After(kCelebrationTime, [this] {
      full_ = -1;
      SetPage(page_);
      BtnStart->Show(true);
      LayerManager::OpenPanel(LayerID::UIWorldHuntMainGuide,
                              UIWorldHuntMainGuideData{.ButtonClick = Ref(BtnStart.Get())});
    });
  }
};
template const PanelClass& PanelOf<UIWorldHuntMain>();
