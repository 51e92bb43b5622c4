#pragma once
// A way from step to step, on which a figure moves on. It leads upwards, and is higher than the screen.

#include "engine/element.h"
#include "engine/skeleton.h"
#include "ui/panels/abstract_view.h"

struct StageMapData : UIPanelData {
  bool advances = false;          // the figure moves one step on; the map stays below what comes then
  std::function<void()> arrived;  // its step has opened, or something has closed the map before
};

struct MapStepEvent {};  // the figure is on its way, or the server has counted the step: the meter begins anew

class StageMap : public AbstractView {
 public:
  // Of the machine, "th10001_". The map comes and goes, and the figure moves on; each may be silent.
  struct Sounds {
    std::string machine, opens, closes, moves;
  };
  StageMap(int steps, Sounds sounds) : mapItems(*this, "map_item{}", steps, 1), sounds_(std::move(sounds)) {}

  void HideSelf();  // it slides away
  void Refresh();   // with what he has won on it since

 protected:
  // Steps count from 1; 0 is before the first.
  virtual int Reached() = 0;
  virtual int Next() = 0;                                      // where the figure moves to
  virtual void ShowStep(Node& step, int number, int reached);  // "state0" of it, and once it is reached, "state1"
  virtual Task<> OpenStep(Node& step, int number);             // the figure is there; until the machine goes on
  virtual Vec3 FigureAt(int step);                             // on the map
  virtual float DrawnDown(int step);  // how far the map is, so that this step and the next are seen

  struct {
    float slides = 0.3F;                  // it comes, and goes
    float rests = 1;                      // until the figure jumps
    float scrolls = 0.2F, opens = 0.66F;  // from there until the map follows, and until the step opens
  } pace;                                 // seconds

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
