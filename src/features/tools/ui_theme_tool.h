#pragma once
// The column of tools beside a machine. While the column is closed, only a tab with the first tool and an arrow is
// visible.

#include <deque>

#include "features/tools/theme_tool_system.h"
#include "slot/tools/theme_tool_item.h"
#include "ui/panels/abstract_view.h"

enum class E_FEATURE_GAME;

struct ThemeToolOpenEvent {};

class UIThemeTool : public AbstractView {
 public:
  using ToolID = Define::C_UILobby::LobbyBtnIDEnum;

  void ControlShow(bool show);
  void ControlScroll(bool canScroll) { Bg->SetEnabled(canScroll); }
  void ResetPos() { Bg->SetVerticalPosition(1); }
  void ResetOrder();
  Node* GetItemByID(ToolID id);
  bool GetToolVisible(ToolID id);

  Element<Node> NodeTip{*this, "NodeTip"};

 protected:
  virtual std::vector<ThemeTool> AllowedTools();  // returns the tools in the order of display
  void OnListenEvent() override;

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnFrame() override;
  void OnDisable() override;

  void MakeTools();
  ThemeToolItem* Find(ToolID id) const;  // returns null if the tool is missing or hidden
  ThemeToolItem* First() const;
  void ShowFirst();
  void ShowPointOf(ThemeToolItem* tool);
  void HideTips(std::optional<ToolID> except = {});

  void Toggle();
  float HeightWhenOpen() const;
  void OpenOnceADay();
  void SaveChoice() const;
  void LetDrag(Node& handle);
  bool IsOnLeft() const;
  // Returns the lowest and the highest position to which the player can drag the tools. `above`: height of the open
  // list of tools.
  Vec2 AllowedRange(float above) const;
  struct Place {
    Vec2 tab;      // position of the column's tab
    float height;  // height of the open list of tools above it
  };
  Place NextPlace();
  void AllowDrag(bool isAllowed);

  void HideIfInTheWay(E_FEATURE_GAME state);
  // Brings a tool to the front for `seconds`. If the column is open, scrolls to the tool instead.
  void BringForward(ThemeToolItem& tool, float seconds, float scrollTime = 0);
  Task<> ShowGains();
  void BringToTop(const ThemeToolTopEvent& event);

  Element<Node> Root{*this, "Root"}, Column{*this, "Column"}, Board{*this, "Board"},
      ContentEntry{*this, "ContentEntry"}, sign{*this, "Arrow/sign"};
  Element<Button> Entry{*this, "Entry"}, Arrow{*this, "Arrow"};
  Element<Image> icon{*this, "Entry/icon"};
  Element<Text> caption{*this, "Entry/caption"};
  Element<ScrollView> Bg{*this, "Bg"};

  std::vector<Ref<ThemeToolItem>> items;
  std::deque<ToolID> topCache;  // tools whose features have gained something in this spin
  bool isoping = false;
  bool isShown_ = false;
  bool isRoadOnly_ = false;  // true for new players without any feature: they only see which feature they unlock next
  bool isHidden_ = false;    // true during a bonus, and while the tools would cover reels
  float lowestY_ = 0;        // the lowest position to which the player can drag the tools
  float openY_ = 0, closedY_ = 0, closedX_ = 0;
  bool isBeside_ = false;
  Ref<Tween> moving_, reset_;
  TimerId busy_;  // runs while something flies to a tool, which must stay visible until then
  bool isShowingGains_ = false;
  RoutineId gains_;
  // the tool to which the game has scrolled the open column; the tool's tip stays open
  std::optional<ToolID> scrolledTo_;
  // The tool whose red point is shown on the closed column's tab, or null if the tab shows no point.
  Ref<ThemeToolItem> pointOwner_;
};
