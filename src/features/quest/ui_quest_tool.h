#pragma once

#include "ui/panels/system_view.h"
#include "ui/widgets/drag/drag_control.h"

namespace PlatEvent {
struct MissionInfo;
}

// A panel in a machine, with the quest's missions for this machine. The player can drag and close the panel.
class UIQuestTool : public SystemView {
 public:
  UIQuestTool() { NeedStopSpin = false; }

 private:
  static constexpr int kRows = 3;
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void Refresh();
  void ShowRow(Node& row, const PlatEvent::MissionInfo& mission);
  void ShowWheel();
  void ShowProps();
  Task<> TurnProps();
  void MakeDraggable(Node& part, std::function<void()> click);
  void Toggle(bool open);
  Task<> MoveTips(bool out);
  void SetInteractive(bool listens);
  void Skip(const PlatEvent::MissionInfo& mission);

  Element<Node> Entry{*this, "Entry"}, Tool{*this, "Tool"}, Item{*this, "Item"}, Wheel{*this, "Wheel"},
      Prop{*this, "Prop"}, Btn{*this, "Btn"}, dot{*this, "dot"};
  Elements<Node> bars_{*this, "Bar{}", 2};  // upper and lower limit for dragging the panel
  Element<Image> Fill{*this, "Fill"};
  Element<Text> Count{*this, "Count"}, Tickets{*this, "Tickets"}, Doubles{*this, "Doubles"}, lWheel{*this, "lWheel"};
  // two sides of one button, shown in turn: number of tickets, number of double spins
  Elements<Node> faces_{*this, "Face{}", 2};
  Elements<Node> rows_{*this, "Mission{}", kRows};
  std::vector<Ref<DragControl>> drags_;
  bool isOpen_ = true, areTipsOut_ = false, tipsMove_ = false;
  int face_ = 0;
  TimerId tips_;
};
