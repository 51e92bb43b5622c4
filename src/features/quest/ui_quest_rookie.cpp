// The island of new players: three cities, and a box of coins for each.

#include "api/client_state.h"
#include "api/lobby.h"
#include "api/lobby_areas.h"
#include "api/machine.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/report.h"
#include "api/sound.h"
#include "api/tables_model.h"
#include "engine/frame.h"
#include "features/quest/messages.h"
#include "features/quest/panel_ids.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_panels.h"
#include "features/quest/quest_system.h"
#include "features/quest/quest_views.h"
#include "player/net/enter_table_command.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/scenes.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/guide_mask.h"
#include "ui/widgets/time_left_update.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

static std::int64_t CoinsOf(const NewCity& city) { return city.goods.empty() ? 0 : *city.goods[0]->num; }

class UINewQuestRookie : public SystemView {
  static constexpr int kCities = 3;
  Element<Button> btn_close{*this, "btn_close"}, btn_info{*this, "btn_info"}, btn_closeInfo{*this, "btn_closeInfo"};
  Element<Text> tx_time{*this, "tx_time"}, CoinTxt{*this, "CoinTxt"};
  Element<Node> infoNode{*this, "infoNode"}, mask{*this, "mask"}, guideMask{*this, "guideMask"};
  Elements<QuestThemeItem> cities_{*this, "City{}", kCities};
  Elements<Node> boxes_{*this, "bx_{}", kCities};

 public:
  UINewQuestRookie() {
    BContorlLobby = true;
    BGMSound = "questnew_bgm";
  }

 private:
  const QuestModel::List<NewCity>& Cities() const { return Journey().CurCityInfo(); }

  void OnInit() override {
    Journey().IsInQuestRookie(true);
    Journey().CurOpenIslandID = 0;
    Journey().CityunLock = {};
    infoNode->SetActive(false);
    mask->SetActive(false);
    Refresh();
    if (Cities().size() >= kCities) CoinTxt->SetText(CoinsIn(*Cities()[kCities - 1]));
  }

  // A city's coins as text. All boxes use the unit of the first one, such as "K".
  std::string CoinsIn(const NewCity& city) const {
    return Coins::GetNumberIndent(CoinsOf(city), Coins::GetIndent(CoinsOf(*Cities().front()), 12));
  }

  // Shows the time until the new players' island ends. While a won box is still closed, there is no deadline.
  void ShowTime() {
    const auto indepInfo = GetModel<IPlatModel>()->Section<UserIndepInfo>();
    const std::int64_t deadline = indepInfo ? *indepInfo->newQuestDeadline : 0;
    tx_time->Show(deadline > 0);
    if (deadline > 0)
      tx_time->node->GetOrAdd<TimeLeftUpdate>()->InitData(
          deadline / 1000 + 1, [this](const std::string& left, std::chrono::seconds) { tx_time->SetText(left); },
          [this] {
            tx_time->SetText("00:00:00");
            TellEnd();
          },
          true);
  }

  void Refresh() {
    ShowTime();
    for (int i = 0; i < kCities; ++i) {
      const bool isThere = std::size_t(i) < Cities().size();
      cities_[i]->node->SetActive(isThere);
      boxes_[i]->SetActive(isThere);
      if (!isThere) continue;
      const NewCity& city = *Cities()[std::size_t(i)];
      const bool isOpen = Journey().IsChestOpen(std::size_t(i));
      cities_[i]->Show(0, city, isOpen);
      // hides the city's usual chest, as this island has boxes instead
      cities_[i]->node->Find("Chest")->SetActive(false);
      boxes_[i]->Find("closed")->SetActive(!isOpen);
      boxes_[i]->Find("open")->SetActive(isOpen);
      boxes_[i]->Find("done")->SetActive(isOpen);
      boxes_[i]->FindDeep("Coins")->Get<Text>()->SetText(CoinsIn(city));
    }
  }

  // Shows or hides a tip with the content of a box.
  void ToggleBoxTip(Node& box) {
    constexpr float kReadTime = 5;
    Node& tip = *box.Find("Tip");
    if (!tip.ActiveSelf()) return ShowFor(tip, kReadTime);
    Tweens::Kill(&tip);
    FadeOut(tip);
  }

  // --- Boxes of finished cities ---

  static constexpr double kPause = 3.1;
  void OnOpen() override {
    StartRoutine(ShowNews());
    After(kPause, [this] {
      needShowBgm = true;
      GetSystem<ISoundSystem>()->PlayMusicView(BGMSound);
    });
  }
  Task<> ShowNews() {
    constexpr auto kSeen = Define::C_Common::ClientStatusType::QUEST_ROOKIEGUIDE;
    constexpr double kGuideDelay = 3;
    const bool isFirstVisit = !GetModel<IClientState>()->GetClientStatus(kSeen);
    if (isFirstVisit) GetNet<IPlatNet>()->ReqOperClientStatus(kSeen);
    if (!co_await OpenBoxes()) co_await Seconds(isFirstVisit ? kGuideDelay : kPause);
    if (Leaving()) co_return;
    if (isFirstVisit) co_await ShowLastBox();
    // Step 2 means that a guide in a machine has sent the player here. The next guide continues on the island.
    if (Journey().OpenQuestGuide == 2) {
      Journey().OpenQuestGuide = 3;
      LayerManager::OpenPanel(LayerID::UIQuestNewPlayerTaskGuide);
    }
    co_await ShowNextCity();
  }
  // On the first visit: everything but the last box gets dark, and the box shows its coins.
  Task<> ShowLastBox() {
    constexpr float kReadTime = 4;
    Node& box = *boxes_[kCities - 1];
    guideMask->GetOrAdd<CanvasGroup>()->blocksRays = false;  // the player can already press everything
    guideMask->GetOrAdd<GuideMask>()->CreateRectangleMask(&box, 6);
    ShowFor(*box.Find("Tip"), kReadTime);
    co_await Seconds(kReadTime);
    guideMask->Get<GuideMask>()->CloseGuideMask();
  }
  // Points at the city to play next, and shows what its box contains.
  Task<> ShowNextCity() {
    constexpr double kTellTime = 0.5;
    for (int i = 0; i < kCities && std::size_t(i) < Cities().size(); ++i) {
      if (Cities()[std::size_t(i)]->cityID != JourneyGuide().GetLastCityID()) continue;
      cities_[i]->ShowFinger(true);
      co_await Seconds(kTellTime);
      if (!boxes_[i]->Find("Tip")->ActiveSelf()) ToggleBoxTip(*boxes_[i]);
      co_return;
    }
  }
  // Opens the boxes of finished cities. Returns false if there are none.
  Task<bool> OpenBoxes() {
    constexpr float kShakeTime = 0.8F;
    bool isAny = false;
    for (int i = 0; i < kCities && std::size_t(i) < Cities().size(); ++i) {
      const Sub<NewCity> city = Cities()[std::size_t(i)];
      if (city->cityStatus != QuestStatus::kFinished || Journey().IsChestOpen(std::size_t(i))) continue;
      isAny = true;
      mask->SetActive(true);
      if (i + 1 < kCities) cities_[i + 1]->SetState(QuestStatus::kLocked);
      co_await Seconds(kPause);
      for (const char* const sound : {"questnew_box_open", "Quest_Newer_box"})
        GetSystem<ISoundSystem>()->PlaySound(sound);
      co_await PunchScale(*boxes_[i], {0.4F, 0.4F, 0}, kShakeTime)->Finished();
      const Ref<UIPanel> box = LayerManager::OpenPanel(LayerID::UIQuestNewPlayerBox,
                                                       UINewQuestPlayerBoxData{.win = CoinsOf(*city), .index = i + 1});
      if (!box) break;
      const auto closed = std::make_shared<Promised<bool>>(*this);
      box->OnClosed([closed] { closed->Set(true); });
      co_await *closed;
      if (!Journey().IsChestOpen(std::size_t(i))) break;
      Refresh();
      if (i + 1 == kCities) {
        co_await End();
        co_return true;
      }
      co_await cities_[i + 1]->ShowLockAnim();
    }
    mask->SetActive(false);
    co_return isAny;
  }

  // Ends the new players' island, and leads back to the lobby, from where the player can now begin the journey.
  Task<> End() {
    constexpr double kTransitionTime = 3;
    JourneyGuide().LoadRookieIslandFinished();
    Journey().FinishedRookieIsland(true);
    JourneyGuide().DrawClouds();
    co_await Seconds(kTransitionTime);
    JourneyGuide().LiftClouds();
    Leave();
    TellEnd();
  }
  void TellEnd() {
    GetArchitecture().SendEvent<RspNotifyQuestRookieEndEvent>();
    GetNet<IPlatNet>()->ReqAdvertisement();  // requests new banners, as the lobby no longer advertises this island
  }
  void Leave() {
    needShowBgm = true;  // the lobby's music starts again, even if this page's music hasn't started yet
    Journey().IsInQuestRookie(false);
    Journey().IsInQuest(false);
    Journey().CurOpenIslandID = QuestModel::kNone;
    CloseSelf();
  }

  void OnListenEvent() override {
    Listen<CloseQuestChapterEvent>([this](const CloseQuestChapterEvent&) { Leave(); });
  }
  void OnListenButton() override {
    for (Element<Node>& box : boxes_)
      box->GetOrAdd<Button>()->Click([this, box = box.Get()] {
        if (box->Find("open")->ActiveSelf()) return;
        GetSystem<ISoundSystem>()->PlaySound("questnew_click_box");
        PunchScale(*box, {0.1F, 0.1F, 0}, 0.4F);
        ToggleBoxTip(*box);
      });
    btn_info->Click([this] { infoNode->SetActive(true); });
    btn_closeInfo->Click([this] { infoNode->SetActive(false); });
    btn_close->Click([this] {
      if (!mask->ActiveSelf()) ClickCloseButton();
    });
  }
  // If a guide has led the player here, closing the page leads to the first machine.
  void CloseButton() override {
    Leave();
    if (!std::exchange(GetModel<IQuestModel>()->IsRookieGuide, false)) return;
    GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::QuestRookie_MainExit);
    constexpr int kFirstMachine = 1001;
    if (const auto scene = GetModel<ITablesModel>()->GetSceneCfg(kFirstMachine, -1))
      SendCommand<EnterTableCommand>(EnterTable{.playID = scene->sceneID,
                                                .minPosBet = GetSystem<ILobbySystem>()->GetMinPosBet(kFirstMachine),
                                                .area = Define::C_UILobby::LobbyEntryAreaEnum::Normal});
  }
  // Entering a machine closes the page without a call of CloseButton, so `IsInQuestRookie` is reset here, too.
  void OnClose() override { Journey().IsInQuestRookie(false); }
};
template const PanelClass& PanelOf<UINewQuestRookie>();

// Shows the coins that a city's box contains, and lets the player collect them.
class UINewQuestPlayerBox : public SystemView {
  Element<Text> Tx_coin{*this, "Tx_coin"};
  Element<Button> collect{*this, "collect"};
  ButtonRequest box_{*this, PlatEvent::COLLECT_NEW_ISLAND_REWARD, {&collect}};

  static constexpr int kBox = 1;  // type of the request for a box's coins

  std::int64_t Win() { return Data<UINewQuestPlayerBoxData>()->win; }
  void OnOpen() override {
    constexpr int kDigits = 12;
    GetSystem<ISoundSystem>()->PlaySound("questnew_number");
    Coins::ShowCoinAnimation(*Tx_coin, 0, Win(), {}, EGoldShowType::Default, kDigits);
  }
  void OnListenButton() override {
    collect->Click([this] {
      if (box_.Begin()) ReqNewIslandAward(kBox, 0, Data<UINewQuestPlayerBoxData>()->index);
    });
    box_.lost = [this] { CloseSelf(); };
  }
  void OnListenEvent() override {
    Listen<NewIslandAwardEvent>([this](const NewIslandAwardEvent& event) {
      if (event.msg->type != kBox || !box_.End()) return;
      Journey().OpenChest(std::size_t(Data<UINewQuestPlayerBoxData>()->index - 1));
      Coins::ShowCoinFlyAnimation({.btn = collect,
                                   .parent = node,
                                   .startTrans = collect->node,
                                   .type = UICollectCoinType::Coin,
                                   .coins = Win()},
                                  *node, [self = Ref(this)] {
                                    if (self) self->CloseSelf();
                                  });
    });
  }
};
template const PanelClass& PanelOf<UINewQuestPlayerBox>();

// Invites a new player to the new players' island.
class UINewQuestRookiePop : public PopBackView {
  Element<Text> coin{*this, "coin"};
  Element<Button> go{*this, "go"}, cha{*this, "cha"};

  void OnInit() override {
    constexpr int kDigits = 10;
    const auto& cities = Journey().CurCityInfo();
    coin->SetText(Coins::TransGoldValue(cities.empty() ? 0 : CoinsOf(*cities.back()), kDigits));
  }
  void OnOpen() override {
    constexpr double kCloseDelay = 4;
    cha->Show(false);
    After(kCloseDelay, [this] { cha->Show(true); });
  }
  void OnListenButton() override {
    cha->Click([this] { ClickCloseButton(); });
    go->Click([this] {
      GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::QuestRookie_PopIn);
      NavigateTo([] { JourneyGuide().OpenQuestChapter(); });
    });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UINewQuestRookiePop>();

// Shown in a machine: invites the player to the new players' island.
class UIQuestNewPlayerGuide : public SystemView {
  Element<::Text> Text{*this, "Text"};
  Element<::Button> Button{*this, "Button"}, close{*this, "close"};

  void OnInit() override {
    constexpr int kDigits = 3;
    const auto islandBootCfg = GetModel<IPlatConfig>()->Section<IslandBootCfg>();
    Text->SetText(Coins::TransGoldValue(islandBootCfg ? *islandBootCfg->coin : 0, kDigits));
  }
  void OnListenButton() override {
    close->Click([this] { CloseSelf(); });
    Button->Click([this] {
      Journey().OpenQuestGuide = 1;  // step 1: the lobby opens the new players' island
      GetSystem<IMachineSystem>()->ReqLeaveTable(false);
      CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UIQuestNewPlayerGuide>();
