// The small dialogs of the journey. The journey (in names: "quest") leads over islands with cities, where the player
// finishes missions.

#include "api/game_config.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/machine.h"
#include "api/mission.h"
#include "api/report.h"
#include "api/scene.h"
#include "api/sound.h"
#include "api/storage.h"
#include "api/util.h"
#include "engine/ui/markup.h"
#include "features/quest/messages.h"
#include "features/quest/quest_panels.h"
#include "features/quest/quest_system.h"
#include "player/config/sprite_atlas_manager.h"
#include "protocol/PlatData/missions.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"

using namespace Define::C_Common;

// Offers to go back to the island, after missions in a machine have opened something on the island.
class UIQuestBackDialog : public SystemView {
  Element<Text> Words{*this, "Words"}, Title{*this, "Title"};
  Element<Button> BackBtn{*this, "BackBtn"}, KeepBtn{*this, "KeepBtn"}, ContinueBtn{*this, "ContinueBtn"};
  Element<Image> Icon{*this, "Icon"};

  struct News {
    const char *title, *words;
  };
  void OnInit() override {
    const bool isAll = Data<UIQuestBackDialogData>()->type == QuestBackKind::CityFinished;
    const News news = isAll ? OfAllMissions() : OfFirstStars();
    Title->SetText(news.title);
    Words->SetText(news.words);
    if (isAll) ShowCity();
    // On the new players' island, the player can't stay in the machine: the only button leads back to the island.
    const bool mayStay = !JourneyGuide().CheckIsNew();
    KeepBtn->Show(mayStay);
    BackBtn->Show(mayStay);
    ContinueBtn->Show(!mayStay);
  }
  static News OfAllMissions() {
    const auto& cities = Journey().CurCityInfo();
    const auto here =
        std::ranges::find(cities, Journey().TabelParamsSave.cityID, [](const auto& city) { return *city->cityID; });
    const bool hasTreasure =
        here != cities.end() && !(*here)->goods.empty() && !Journey().IsChestOpen(std::size_t(here - cities.begin()));
    return {"ALL DONE!", hasTreasure ? "You have finished all missions of this city. Its treasure waits on the island."
                                     : "You have finished all missions of this city. See what is next on the island!"};
  }
  // Says what the first stars won in a city have opened:
  // - in most cities: the next city
  // - in an island's last city: the next island, or the island's wheel if the player has too few stars
  static News OfFirstStars() {
    const auto& cities = Journey().CurCityInfo();
    if (cities.empty() || cities.back()->cityID != Journey().TabelParamsSave.cityID)
      return {"NEXT CITY OPEN!", "Your first stars here have opened a chest and the next city."};
    const auto island = Journey().OpenIsland(), next = Journey().Island(Journey().CurOpenIslandID + 1);
    if (next && next->islandStatus == QuestStatus::kLocked && island->userIslandStar >= next->starLimit)
      return {"NEXT ISLAND OPEN!", "You have stars in all cities of this island. The next one waits for you!"};
    return {"WHEEL OPEN!", "You have stars in all cities: from now on the island's wheel turns for you."};
  }
  void ShowCity() {
    for (const auto& city : Journey().CurCityInfo())
      if (city->cityID == Journey().TabelParamsSave.cityID)
        GetSystem<IUtilSystem>()->ShowThemeIcon(GetModel<IGameModel>()->GetServerGameType(city->sceneID), false,
                                                [image = Ref(Icon.Get())](const AssetRef<Sprite>& picture) {
                                                  if (!image || !picture) return;
                                                  image->SetSprite(picture);
                                                  image->Show(true);
                                                });
  }
  void OnOpen() override {
    if (JourneyGuide().CheckIsNew()) GetSystem<ISoundSystem>()->PlaySound("questnew_complete");
  }
  void OnListenButton() override {
    KeepBtn->Click([this] { CloseSelf(); });
    for (const Element<Button>* const way : {&BackBtn, &ContinueBtn})
      (*way)->Click([this] {
        CloseSelf();
        GetSystem<IMachineSystem>()->ReqLeaveTable(false);
      });
  }
};
template const PanelClass& PanelOf<UIQuestBackDialog>();

// Says that the journey is open, asks whether to restart it, or says that it has ended.
class UIQuestNewDialog : public PopBackView {
  Element<Button> cha{*this, "cha"}, btn_newQuest{*this, "btn_newQuest"}, btn_revert{*this, "btn_revert"},
      btn_end{*this, "btn_end"};
  Element<Node> newQuest{*this, "newQuest"}, revertQuest{*this, "revertQuest"}, end{*this, "end"};
  static constexpr auto kHintSeen = "QuestRevert";

  QuestNewDialogType Type() { return Data<UIQuestNewDialogData>()->type; }
  void OnInit() override {
    newQuest->SetActive(Type() == QuestNewDialogType::Push);
    revertQuest->SetActive(Type() == QuestNewDialogType::Revert);
    end->SetActive(Type() == QuestNewDialogType::End);
  }
  void OnListenButton() override {
    cha->Click([this] { ClickCloseButton(); });
    btn_end->Click([this] { ClickCloseButton(); });
    btn_newQuest->Click([this] {
      GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::ClickQuestPushPopBtn);
      NavigateTo([] { JourneyGuide().OpenQuestChapter(); });
    });
    btn_revert->Click([this] {
      GetSystem<IStorageSystem>()->SetDataById(kHintSeen, 0);
      CloseSelf();
      JourneyGuide().Restart();
    });
  }
  void CloseButton() override {
    const QuestNewDialogType type = Type();  // read before CloseSelf, which deletes the panel's data
    if (type == QuestNewDialogType::Revert) GetSystem<IStorageSystem>()->SetDataById(kHintSeen, 1);
    CloseSelf();
    if (type != QuestNewDialogType::End) return;
    GetArchitecture().SendEvent<CloseQuestChapterEvent>();
    if (!GetSystem<ISceneSystem>()->IsInGame()) return;
    Journey().IsInQuest(false);
    GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  }
};
template const PanelClass& PanelOf<UIQuestNewDialog>();

// Shows the rules of the journey, or those of the pass that belongs to the journey.
class UIQuestInfoDialog : public SystemView {
  Element<Node> Island{*this, "Island"}, Pass{*this, "Pass"};
  Element<Button> Btn{*this, "Btn"};

  void OnInit() override {
    const bool isPass = Data<UIQuestInfoDialogData>()->type != 0;
    Island->SetActive(!isPass);
    Pass->SetActive(isPass);
  }
  void OnListenButton() override {
    Btn->Click([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIQuestInfoDialog>();

// Rules of the new players' island.
class UIQuestInfoDialog_Rookie : public SystemView {
  Element<Button> Btn{*this, "Btn"};

  void OnListenButton() override {
    Btn->Click([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIQuestInfoDialog_Rookie>();

// The missions of the city that the player has just entered.
class UIQuestMissionDialog : public SystemView {
  static constexpr int kRows = 3;
  Elements<Node> rows_{*this, "Mission{}", kRows};
  Element<::Button> Button{*this, "Button"};
  Element<Node> Frame{*this, "Frame"};

  void OnInit() override {
    constexpr float kFrameHeight = 250, kRowHeight = 114;
    const auto missions = Journey().CurMissions();
    Frame->SetHeight(kFrameHeight + kRowHeight * float(missions.size()));
    for (int i = 0; i < kRows; ++i) {
      const bool isThere = std::size_t(i) < missions.size();
      rows_[i]->SetActive(isThere);
      if (!isThere) continue;
      const PlatEvent::MissionInfo& mission = *missions[std::size_t(i)];
      rows_[i]->Find("TipsTxt")->Get<Text>()->SetText(
          Tagged(GetSystem<IMissionSystem>()->GetConfidtionStr(mission, MissionText::Quest)));
      rows_[i]->Find("Stars")->Get<Text>()->SetText(std::to_string(*mission.point));
      rows_[i]->Find("Icon")->Get<Image>()->SetSprite(SpriteAtlasManager::Instance().GetSprite(
          "UIQuest", "mission_" + std::to_string(QuestModel::IconOf(mission.eventID))));
    }
  }
  void OnListenButton() override {
    Button->Click([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIQuestMissionDialog>();

// Asks whether to finish a mission at once, for tickets.
class UIQuestBuyPropDialog : public SystemView {
  Element<Button> Btn{*this, "Btn"}, CloseBtn{*this, "CloseBtn"};
  Element<Text> Value{*this, "Value"}, Remain{*this, "Remain"};

  void OnInit() override {
    Value->SetText(std::to_string(Data<UIQuestBuyPropDialogData>()->skipNum));
    Remain->SetText("You have " + std::to_string(GetModel<IGoodsModel>()->GetNormalPropNum(GoodsID::Skip)));
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { CloseSelf(); });
    Btn->Click([this] {
      JourneyGuide().Skip(Data<UIQuestBuyPropDialogData>()->missionID);
      CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UIQuestBuyPropDialog>();
