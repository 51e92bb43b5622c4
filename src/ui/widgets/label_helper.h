#pragma once
// A row of tabs, one of which is selected. The panel gives an action for each tab:
//
//   LabelObj tabs;
//   tabs.labelClickActions = {[this] { ShowMembers(); }, [this] { ShowChat(); }};
//   strip->InjectData(tabs);
//   strip->PickLabel(0);
//
// The strip's node "Static" has the tabs, and each tab has a mark, "Active".

#include "api/base_classes.h"
#include "engine/element.h"

struct LabelObj {
  std::vector<std::function<void()>> labelClickActions;  // one action for each tab; may be empty
  std::vector<std::string> captions;                     // captions for a layout without tabs, which are created then
};

// The base class of all strips.
class LabelStrip : public AbstractSystemMono {
 public:
  std::vector<Ref<Button>> staticLabel;  // the tabs
  std::vector<Ref<Node>> aliveLabel;     // their marks

  void InjectData(std::any data) override;  // `data`: a LabelObj
  void UpdateEntity() override {}
  virtual void PickLabel(int index) = 0;
  virtual void HideAllLabel();

 protected:
  void InitEntity() override;
  void Choose(int index);     // shows the tab's mark, and calls its action
  void RunAction(int index);  // may close the panel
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
  virtual void ControlLabel(int index, bool active, bool bAutoChange = false);  // shows or hides a tab
};

// Shows one tab at a time, with dots ("Points"/"Static1" ...), and with the arrows "Left" and "Right" to the other
// tabs.
class LabelHelperPoint : public LabelHelper {
 public:
  bool IsShowPoint = true;

  void PickLabel(int index) override;  // ignores numbers without a tab
  // Adds or removes a tab. `bAutoChange`: if the current tab is removed, the first one is shown.
  void ControlLabel(int index, bool active, bool bAutoChange = false) override;
  int GetNextIndex(int index) const;  // the next available tab, or the number of tabs
  int GetLastIndex(int index) const;  // the previous available tab, or -1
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
  std::vector<bool> taking_;  // which tabs are available
  int _curPage = 0;
};
