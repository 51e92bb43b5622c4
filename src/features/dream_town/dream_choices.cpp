// Two panels: the map of all towns, and the choice of the town that gets a wild box's points.

#include "api/seasonal.h"
#include "api/util.h"
#include "base/texts.h"
#include "engine/ui/markup.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/build_dream_system.h"
#include "features/dream_town/dream_star.h"
#include "features/dream_town/messages.h"
#include "features/dream_town/town_events.h"
#include "ui/panels/system_view.h"

class UIBuildDreamMap : public SystemView {
  static constexpr int kPages = BuildDreamModel::kRankTown;
  Element<Button> BtnClose{*this, "BtnClose"};
  Elements<Button> nItems_{*this, "nItem{}", kPages};

 public:
  UIBuildDreamMap() { BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
    for (int page = 0; page < kPages; ++page)
      nItems_[page]->Click([this, page] {
        CloseSelf();
        GetArchitecture().SendEvent(BuildDreamChangePageEvent{.index = page});
      });
  }
  void OnListenEvent() override {
    Listen<BuildDreamEndEvent>([this](const BuildDreamEndEvent&) { CloseSelf(); });
  }
  void OnInit() override {
    const BuildDreamModel& towns = BuildDreamModel::Instance();
    for (int page = 0; page < kPages; ++page) {
      const Node& item = *nItems_[page]->node;
      BuildDreamSystem::Instance().ChangeCardSprite(*item.Find("spIcon")->Get<Image>(), page + 1, *mResLoader,
                                                    EnumDreamSeasonType::Map);
      if (const LocalBuildDreamCfg* const town = towns.GetLocalBuildDreamCfg(page + 1))
        item.Find("lName")->Get<Text>()->SetText(town->name);
    }
  }
};
template const PanelClass& PanelOf<UIBuildDreamMap>();

class UIBuildDreamWildSelect : public SystemView {
  static constexpr int kNone = -1;
  Element<Button> BtnClose{*this, "BtnClose"}, BtnSure{*this, "BtnSure"};
  Elements<Node> items_{*this, "nItem{}", BuildDreamModel::kBooks};
  int _curSelectIndex = kNone;

  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
    BtnSure->Click([this] {
      const int book = _curSelectIndex + 1;
      CloseSelf();
      ReqOpenBookWildBox(book);
    });
    for (int i = 0; i < items_.Count(); ++i)
      items_[i]->FindDeep("BtnSelect")->Get<Button>()->Click([this, i] { OnSelect(i); });
  }
  void OnListenEvent() override {
    Listen<BuildDreamEndEvent>([this](const BuildDreamEndEvent&) { CloseSelf(); });
  }
  void OnInit() override {
    for (int i = 0; i < items_.Count(); ++i) UpdateItem(*items_[i], i + 1);
    Allow(false);
  }

  void UpdateItem(const Node& item, int book) {
    const ServerBuildDreamData data = BuildDreamModel::Instance().GetServerBuildDreamData(book);
    item.FindDeep("lExp")->Get<Text>()->SetText(
        Tagged(FormatText("{0}<color=#FFF621>+{1}</color>/{2}", data.exp, data.wildAddPoint, data.totalExp)));
    item.FindDeep("spPro")->Get<Image>()->SetFill(data.totalExp > 0 ? float(data.exp) / float(data.totalExp) : 0);
    UIBuildDreamStar::On(*item.FindDeep("nStar"), *mResLoader).UpdateStar(data.star);
    BuildDreamSystem::Instance().ChangeCardSprite(*item.FindDeep("spIcon")->Get<Image>(), book, *mResLoader,
                                                  EnumDreamSeasonType::Card);
    if (const LocalBuildDreamCfg* const town = BuildDreamModel::Instance().GetLocalBuildDreamCfg(book))
      item.FindDeep("lName")->Get<Text>()->SetText(town->name);
    Mark(item, false);
  }
  static void Mark(const Node& item, bool isSelected) {
    item.FindDeep("nSelect")->SetActive(isSelected);
    item.FindDeep("nUnSelect")->SetActive(!isSelected);
  }

  void OnSelect(int index) {
    if (index == _curSelectIndex) return;
    if (_curSelectIndex != kNone) Mark(*items_[_curSelectIndex], false);
    _curSelectIndex = index;
    Mark(*items_[index], true);
    Allow(true);
  }
  void Allow(bool isAllowed) {
    BtnSure->SetInteractable(isAllowed);
    GetSystem<IUtilSystem>()->ChangeButtonState(*BtnSure->node, isAllowed, EnumBtnColor::Green);
  }
};
template const PanelClass& PanelOf<UIBuildDreamWildSelect>();
