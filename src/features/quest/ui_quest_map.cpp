#include "base/texts.h"
#include "features/quest/quest_config.h"
#include "features/quest/quest_model.h"
#include "features/quest/quest_system.h"
#include "framework/ui_kit.h"
#include "player/config/sprite_atlas_manager.h"
#include "protocol/PlatData/quest.msg.h"
#include "ui/panels/system_view.h"

// A list of all islands, with the player's progress on each.
class UIQuestMap : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"};
  Element<Text> StarValue{*this, "StarValue"};
  Element<Node> Rows{*this, "Rows"};
  Prototype<Node> ChapterItem{*this, "ChapterItem"};

  void OnInit() override {
    StarValue->SetText(std::to_string(Journey().GetQuestStars()));
    for (const auto& island : Journey().CurIslandInfo()) MakeRow(*ChapterItem.Make(Rows.Get()), *island);
  }
  void MakeRow(Node& row, const PlatEvent::NewIsland& island) {
    const QuestChapterCfg* const look = Journey().GetQuestChapterCfg(island.islandID);
    const bool isLocked = island.islandStatus == QuestStatus::kLocked;
    row.Find("title")->Get<Text>()->SetText(look ? look->landName : "");
    row.Find("Picture")->Get<Image>()->SetSprite(
        SpriteAtlasManager::Instance().GetSprite("UIQuest", "island_" + std::to_string(*island.islandID)));
    row.Find("Bar/fill")->Get<Image>()->SetFill(float(island.userIslandStar) / float(std::max(1, *island.islandStar)));
    row.Find("Bar/value")->Get<Text>()->SetText(FormatText("{0}/{1}", *island.userIslandStar, *island.islandStar));
    row.Find("Bar")->SetActive(!isLocked);
    row.Find("lock")->SetActive(isLocked);
    // Loads the map again.
    row.Get<Button>()->Click([this] {
      UIKit::ClosePanel("UIQuestChapter");
      JourneyGuide().OpenQuestChapter();
      CloseSelf();
    });
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
  }
  void OnListenEvent() override {
    Listen<CloseQuestChapterEvent>([this](const CloseQuestChapterEvent&) { CloseSelf(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIQuestMap>();
