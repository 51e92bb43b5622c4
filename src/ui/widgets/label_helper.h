#pragma once
// A row of tabs, one of which is selected. The panel sets an action for each tab:
//
//   LabelObj tabs;
//   tabs.labelClickActions = {[this] { ShowMembers(); }, [this] { ShowChat(); }};
//   strip->InjectData(tabs);
//   strip->PickLabel(0);

#include "engine/element.h"
#include "ui/widgets/system_mono.h"

struct LabelObj {
  // for each tab: called when the tab is selected; an action may be empty
  std::vector<std::function<void()>> labelClickActions;
  std::vector<std::string> captions;  // if the layout has no tabs, they are created with these captions
};

// The base class of all rows of tabs.
class LabelStrip : public AbstractSystemMono {
 public:
  std::vector<Ref<Button>> staticLabel;  // the tabs
  std::vector<Ref<Node>> aliveLabel;     // for each tab: the node that marks it as selected

  void InjectData(std::any data) override;  // `data`: a LabelObj
  void UpdateEntity() override {}
  virtual void PickLabel(int index) = 0;
  virtual void HideAllLabel();

 protected:
  void InitEntity() override;
  void Choose(int index);     // marks a tab as selected, and calls its action
  void RunAction(int index);  // calls a tab's action, which may close the panel
  Node* TabAt(int index) const;
  int TabCount() const { return int(staticLabel.size()); }

  std::optional<LabelObj> labelObj;

 private:
  void CollectTabs();
  void MakeTabs();
  Element<Node> tabs_{*this, "Static"};
};

class LabelHelper : public LabelStrip {
 public:
  void PickLabel(int index) override;
  virtual void ControlLabel(int index, bool active, bool bAutoChange = false);  // shows a tab if `active` is true
};

// Shows only the selected tab. The arrows "Left" and "Right" lead to the other tabs.
class LabelHelperPoint : public LabelHelper {
 public:
  bool IsShowPoint = true;

  void PickLabel(int index) override;  // selects a tab; no effect if there is no tab with this number
  // Adds or removes a tab. `bAutoChange`: if the removed tab was selected, the first one is selected instead.
  void ControlLabel(int index, bool active, bool bAutoChange = false) override;
  int GetNextIndex(int index) const;  // index of the next available tab; if there is none, the number of tabs
  int GetLastIndex(int index) const;  // index of the previous available tab; if there is none, -1
  int GetTotalCount() const { return int(std::ranges::count(taking_, true)); }
  int CurPage() const { return _curPage; }
  void UpdateEntity() override { taking_.resize(staticLabel.size(), true); }
  void CopyFrom(const Component& other) override;

 protected:
  void InitEntity() override;

 private:
  void UpdatePoint();
  void ShowArrows();

  Element<Button> _buttonLeft{*this, "Left"}, _buttonRight{*this, "Right"};
  Ref<Node> _points;
  std::vector<Ref<Node>> arrListPoint;
  std::vector<bool> taking_;  // for each tab: true if the player can select it; ControlLabel changes this
  int _curPage = 0;
};
