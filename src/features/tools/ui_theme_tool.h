#pragma once
// The column of tools beside a machine. Closed, it is a tab that shows its first tool; its arrow opens it above that.
// It opens by itself once a day, and stays as the player leaves it. He can drag it up and down, but not while reels
// turn.

#include <deque>

#include "features/tools/theme_tool_system.h"
#include "slot/tools/theme_tool_item.h"
#include "ui/panels/abstract_view.h"

class UIThemeTool : public AbstractView {
 public:
  using ToolID = Define::C_UILobby::LobbyBtnIDEnum;

  void ControlShow(bool show);  // only those players see it who have come so far
  void ControlScroll(bool canScroll) { Bg->SetEnabled(canScroll); }
  void ResetPos() { Bg->SetVerticalPosition(1); }
  void ResetOrder();
  Node* GetItemByID(ToolID id);
  bool GetToolVisible(ToolID id);

  Element<Node> NodeTip{*this, "NodeTip"};

 protected:
  virtual std::vector<ThemeTool> AllowedTools();  // in the order in which they stand
  void OnListenEvent() override;

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnFrame() override;
  void OnDisable() override;

  void MakeTools();
  ThemeToolItem* Find(ToolID id) const;  // none when it isn't there, or has hidden itself
  ThemeToolItem* First() const;
  void ShowFirst();

  void Toggle();
  float HeightWhenOpen() const;
  void OpenOnceADay();
  void KeepChoice() const;
  void LetDrag(Node& handle);
  Vec2 Range(float above) const;  // of its place, with so much above the tab
  struct Place {
    float y, height;  // of its tab, and of what is open above that
  };
  Place NextPlace();
  void AllowDrag(bool isAllowed);

  void Hide(bool hidden);
  void BringForward(ThemeToolItem& tool, float seconds);
  Task<> ShowGains();
  void Top(const ThemeToolTopEvent& event);

  Element<Node> Root{*this, "Root"}, Column{*this, "Column"}, Board{*this, "Board"},
      ContentEntry{*this, "ContentEntry"}, dot{*this, "Entry/dot"}, sign{*this, "Arrow/sign"};
  Element<Button> Entry{*this, "Entry"}, Arrow{*this, "Arrow"};
  Element<Image> icon{*this, "Entry/icon"};
  Element<ScrollView> Bg{*this, "Bg"};

  std::vector<Ref<ThemeToolItem>> items;
  std::deque<ToolID> topCache;  // whose features have gained something, and are still to come forward
  bool isoping = false;
  bool isShown_ = false;
  bool isHidden_ = false;  // while the machine plays a bonus
  float low_ = 0;          // its place in the layout
  float openAt_ = 0, closedAt_ = 0;
  bool isBeside_ = false;
  Ref<Tween> moving_, reset_;
  TimerId busy_;  // a tool is in front and must not be pushed aside
  bool isShowing_ = false;
};
