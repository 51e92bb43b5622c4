#pragma once
// The meter above the reels that leads along a machine's map. Symbols fly into it, and when it is full the figure on
// the map moves on. Below a certain bet it is locked. Its layout has the part "map_meter".

#include "engine/element.h"
#include "engine/skeleton.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/stage_map.h"

class MapMeter : public AbstractMonoController {
 public:
  Ref<Node> flights;                // a layer above the reels
  virtual Task<> Collect();         // what the last spin brought flies into it; until the machine goes on
  Task<> Advance(float delay = 0);  // the map comes, and leads one step on; it stays below what follows
  Ref<StageMap> OpenedMap() const { return map_; }
  Task<> LeaveMap();  // it slides away
  void CloseMap();    // behind a curtain

 protected:
  struct Sounds {
    std::string flies, arrives, full;  // each may be silent
    LockSounds lock;
  };
  // `flying` is the template of what flies, `pictures` the number of those that say what comes next.
  MapMeter(Sounds sounds, std::string flying, int pictures)
      : nextLevelImage(*this, "nextLevelImage{}", pictures), sounds_(std::move(sounds)), flying_(std::move(flying)) {}

  virtual bool Collects(int symbol) const = 0;
  virtual float Progress() const = 0;  // 0 to 1
  template <class Map>
  static float Filled(const Map& map) {
    return map.mapNeedCredits > 0 ? std::clamp(float(map.mapCredits) / float(map.mapNeedCredits), 0.F, 1.F) : 0;
  }
  virtual bool HasStep() const = 0;  // the last spin has won a step: the meter is full until the map shows it
  virtual int NextPicture() const = 0;
  virtual Ref<StageMap> OpenMap(StageMapData data) = 0;
  virtual float Waits(bool flies) const = 0;  // seconds, the machine; what flies, and the bar, need not be done by then
  virtual void IsFull();                      // it has just filled up
  void Dance(float seconds);
  bool IsFeatureNext() const;
  bool isClosedInTurn = false;  // the map waits until the turn is over
  float way = 0.8F;             // seconds: of what flies into it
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
  void FillUpTo(float part);
  std::vector<Vec3> Collected() const;  // where they have landed
  Task<> FlyAndFill(std::vector<Vec3> places, float part);

  Sounds sounds_;
  std::string flying_;
  Ref<ResLoader> loader_ = ResLoader::Allocate(*this);
  AssetRef<Template> template_;
  Ref<BetLock> lock_;
  Ref<StageMap> map_;  // on which the figure moves
};
