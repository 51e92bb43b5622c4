#pragma once
// A way from step to step, on which a figure moves on. It leads upwards, and is higher than the screen.

#include "engine/element.h"
#include "engine/skeleton.h"
#include "ui/panels/abstract_view.h"

struct StageMapData : UIPanelData {
  bool advances = false;            // the figure moves one step on, and the map closes by itself
  float passes = 0;                 // or only so many seconds after it has come
  std::function<void()> closeBack;  // once, when the map goes
};

struct MapStepEvent {};  // the figure is on its way, or the server has counted the step: the meter begins anew

class StageMap : public AbstractView {
 public:
  // Of the machine, "th10001_". The map comes and goes, and the figure moves on; each may be silent.
  struct Sounds {
    std::string machine, opens, closes, moves;
  };
  StageMap(int steps, Sounds sounds) : mapItems(*this, "map_item{}", steps, 1), sounds_(std::move(sounds)) {}

 protected:
  // Steps count from 1; 0 is before the first.
  virtual int Reached() = 0;
  virtual int Next() = 0;                                      // where the figure moves to
  virtual void ShowStep(Node& step, int number, int reached);  // "state0" of it, and once it is reached, "state1"
  virtual Task<> OpenStep(Node& step, int number);             // what is to be seen before it looks as reached
  virtual Vec3 FigureAt(int step);                             // on the map
  virtual float DrawnDown(int step);  // how far the map is, so that this step and the next are seen

  struct {
    float slides = 0.3F, rests = 1, scrolls = 0.2F;  // it comes, stands, and moves on so long after the figure
    float opens = 0.8F, seen = 1.35F;                // the step, and all of it before it goes
  } pace;                                            // seconds

  void PlaySound(const std::string& name) const;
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
  void HideSelf();
  Vec2 ContentAt(int step);
  void ShowSteps(int reached);
  void StandAt(int step);
  Task<> Advance(int step);

  Sounds sounds_;
  bool isOpen_ = false;
};
