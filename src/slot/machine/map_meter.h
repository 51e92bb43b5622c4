#pragma once
// A meter above the reels. When the meter is full, the player's figure on the machine's map moves to the next step.

#include "engine/element.h"
#include "engine/skeleton.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/stage_map.h"

class MapMeter : public AbstractMonoController {
 public:
  Ref<Node> flights;         // layer in front of the reels, for the flying symbols
  virtual Task<> Collect();  // lets the last spin's symbols fly into the meter
  // Opens the map, and moves the figure to the next step. The map stays open until LeaveMap or CloseMap.
  Task<> Advance(float delay = 0);
  Ref<StageMap> OpenedMap() const { return map_; }
  Task<> LeaveMap();  // slides the map away
  void CloseMap();    // closes the map at once, behind a transition

 protected:
  struct Sounds {
    std::string flightSound, arrivalSound, full;  // names of sounds; empty: silent
    LockSounds lock;
  };
  // `flying`: template of the symbols that fly into the meter. `pictures`: number of pictures that the meter can show
  // for the next step on the map.
  MapMeter(Sounds sounds, std::string flying, int pictures)
      : nextLevelImage(*this, "nextLevelImage{}", pictures), sounds_(std::move(sounds)), flying_(std::move(flying)) {}

  virtual bool Collects(int symbol) const = 0;
  virtual float Progress() const = 0;  // how full the meter is, from 0 to 1
  template <class Map>
  static float Filled(const Map& map) {
    return map.mapNeedCredits > 0 ? std::clamp(float(map.mapCredits) / float(map.mapNeedCredits), 0.F, 1.F) : 0;
  }
  // True if the last spin has filled the meter, which wins a step on the map.
  virtual bool HasStep() const = 0;
  virtual int NextPicture() const = 0;
  virtual Ref<StageMap> OpenMap(StageMapData data) = 0;
  // Seconds until the machine goes on. `flies`: true if symbols fly into the meter.
  virtual float Waits(bool flies) const = 0;
  virtual void FillUpTo(float part);
  virtual void OnFull();
  void Dance(float seconds);
  bool IsFeatureNext() const;
  bool isClosedInTurn = false;    // true: the player can't open the map during a turn
  bool hidesMapIfLocked = false;  // true: there is no MAP button while the bet locks the meter
  // In seconds:
  //  swellTime: how long a symbol swells before its flight
  //  soundDelay: from the start until the sound of the flight
  //  flightTime: how long a symbol flies
  //  fillDelay: from the last symbol's arrival until the bar fills
  float swellTime = 0.3F, soundDelay = 0, flightTime = 0.8F, fillDelay = 0;
  float tipStays = 5;
  bool tipSwings = false;

  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void OnFrame() override;

 private:
  Element<Image> collectCoinProgressImage{*this, "collectCoinProgressImage"};
  Elements<Node> nextLevelImage;
  Element<Skeleton> spFull{*this, "spFull"}, hit{*this, "hit"}, colelctLoopAniNode{*this, "colelctLoopAniNode"};
  Element<Node> coin_receive{*this, "coin_receive"}, collectTipNode{*this, "collectTipNode"},
      ObjectLockTip{*this, "ObjectLockTip"}, mapSign{*this, "ButtonMap/sp"};
  Element<Button> ButtonMap{*this, "ButtonMap"}, ButtonUnLock{*this, "ButtonUnLock"};

  void Refresh();
  std::vector<Vec3> Collected() const;  // positions of the symbols that will fly into the meter
  Task<> FlyAndFill(std::vector<Vec3> places, float part);

  Sounds sounds_;
  std::string flying_;
  Ref<ResLoader> loader_ = ResLoader::Allocate(*this);
  AssetRef<Template> template_;
  Ref<BetLock> lock_;
  Ref<StageMap> map_;  // the map that Advance has opened
};
