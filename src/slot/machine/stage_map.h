#pragma once
// A map with a path of steps, on which a figure moves upwards.

#include "engine/element.h"
#include "engine/skeleton.h"
#include "ui/panels/abstract_view.h"

struct StageMapData : UIPanelData {
  // If `advances` is true, the player's figure moves to the next step of the map.
  bool advances = false;
  // called when the figure has arrived, or when the map is closed earlier
  std::function<void()> arrived;
};

// sent when the figure has moved, or the map has changed
struct MapStepEvent {};

class StageMap : public AbstractView {
 public:
  // `machine`: prefix of the sounds, such as "th10001_". Each sound may be empty.
  struct Sounds {
    std::string machine, opens, closes, moves;
  };
  StageMap(int steps, Sounds sounds) : mapItems(*this, "map_item{}", steps, 1), sounds_(std::move(sounds)) {}

  void HideSelf();  // slides the map away
  void Refresh();   // updates the steps, after a win on the map

 protected:
  // Returns the last step that the player has reached. Steps are numbered from 1; 0: none yet.
  virtual int Reached() = 0;
  virtual int Next() = 0;                                      // the step to which the figure moves
  virtual void ShowStep(Node& step, int number, int reached);  // shows "state0", or "state1" once the step is reached
  virtual Task<> OpenStep(Node& step, int number);             // called when the figure has arrived
  virtual Vec3 FigureAt(int step);                             // position on the map
  // Returns how far the map is scrolled down for this step.
  virtual float DrawnDown(int step);

  struct {
    float slides = 0.3F;  // seconds in which the map slides in or out; 0: it fades
    float pauseTime = 1;  // seconds until the figure jumps
    // Seconds from the figure's jump until the map scrolls, and from there until the new step opens.
    float scrolls = 0.2F, opens = 0.66F;
  } pace;

  void PlaySound(const std::string& name) const;
  Task<> Shine(Node& step, float seconds);
  Task<> ScrollTo(int step, float seconds);
  int Steps() const { return mapItems.Count(); }
  static void ShowPart(const Node& step, std::string_view name, bool shown);
  Elements<Node> mapItems;
  Element<Skeleton> spOpen{*this, "spOpen"};

  void OnInit() override { NeedStopSpin = true; }
  void OnListenButton() override;
  void OnOpen() override;
  void CloseButton() override { HideSelf(); }

 private:
  Element<ScrollView> ObjectAni{*this, "ObjectAni"};
  Element<Node> MapNode{*this, "MapNode"}, user_node{*this, "user_node"};
  Element<Button> BackButton{*this, "BackButton"};

  void FitScreen();
  Tween* SlideTo(float y);
  Vec2 ContentAt(int step);
  void ShowSteps(int reached);
  void StandAt(int step);
  Task<> Advance(int step);

  Sounds sounds_;
  bool isOpen_ = false;
};
