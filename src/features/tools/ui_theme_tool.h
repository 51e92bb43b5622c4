#pragma once
// The column of tools beside a machine. It covers nothing: closed, it is a tab beside the win meter that shows its
// first tool. A press opens the column above the tab; it closes by itself, at the latest when the reels turn.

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
  void Close();
  float HeightWhenOpen() const;
  void StayOpen();  // a while from now on

  void Hide(bool hidden);
  void BringForward(ThemeToolItem& tool, float seconds);
  Task<> ShowGains();
  void Top(const ThemeToolTopEvent& event);

  Element<Node> Root{*this, "Root"}, Board{*this, "Board"}, ContentEntry{*this, "ContentEntry"},
      dot{*this, "Arrow/dot"}, sign{*this, "Arrow/sign"};
  Element<Button> Arrow{*this, "Arrow"};
  Element<Image> icon{*this, "Arrow/icon"};
  Element<ScrollView> Bg{*this, "Bg"};

  std::vector<Ref<ThemeToolItem>> items;
  std::deque<ToolID> topCache;  // whose features have gained something, and are still to come forward
  bool isoping = false;
  bool isShown_ = false;
  bool isHidden_ = false;  // while the machine plays a bonus
  Ref<Tween> moving_, closing_, reset_;
  TimerId busy_;  // a tool is in front and must not be pushed aside
  bool isShowing_ = false;
};
