#pragma once

#include "ui/panels/system_view.h"

namespace PlatEvent {
struct MissionInfo;
}

// Floats over a machine that is a city of the journey: how its missions stand. A press opens it.
class UIQuestTool : public SystemView {
 public:
  UIQuestTool() { NeedStopSpin = false; }
  void Remind() { Toggle(true); }  // of the missions, for a while

 private:
  static constexpr int kRows = 3;
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void Refresh();
  void ShowRow(Node& row, const PlatEvent::MissionInfo& mission);
  void ShowWheel();
  void ShowProps();
  void Toggle(bool open);
  void Skip(const PlatEvent::MissionInfo& mission);

  Element<Node> Root{*this, "Root"}, Entry{*this, "Entry"}, Tool{*this, "Tool"}, Wheel{*this, "Wheel"},
      dot{*this, "dot"};
  Element<Image> Fill{*this, "Fill"};
  Element<Text> Count{*this, "Count"}, Tickets{*this, "Tickets"}, Doubles{*this, "Doubles"}, lWheel{*this, "lWheel"};
  Elements<Node> faces_{*this, "Face{}", 2};  // of the props' button
  Element<Button> Btn{*this, "Btn"}, Prop{*this, "Prop"};
  Elements<Node> rows_{*this, "Mission{}", kRows};
  bool isOpen_ = false;
  int face_ = 0;
  TimerId closing_;
};
