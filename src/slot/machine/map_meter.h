#pragma once
// The meter above the reels that leads along a machine's map. Symbols fly into it, and when it is full the figure on
// the map moves on. Below a certain bet it is locked. Its layout has the part "map_meter".

#include "engine/element.h"
#include "engine/skeleton.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/stage_map.h"

class MapMeter : public AbstractMonoController {
 public:
  Ref<Node> flights;            // a layer above the reels
  Task<> Collect();             // what the last spin brought flies into it; waits only when something would cover that
  Task<> Advance(float delay);  // one step on; until the map has closed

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
  virtual void OpenMap(StageMapData data) = 0;
  bool isClosedInTurn = false;     // the map waits until the turn is over
  float way = 0.8F, waits = 1.2F;  // seconds: what flies into it, and who waits for that
  float rests = 0;                 // after each spin
  float celebrates = 0;            // and when it is full and nothing else has begun yet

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
  Task<> Celebrate();
  std::vector<Vec3> Collected() const;  // where they have landed
  Task<> FlyAndFill(std::vector<Vec3> places, float part);

  Sounds sounds_;
  std::string flying_;
  Ref<ResLoader> loader_ = ResLoader::Allocate(*this);
  AssetRef<Template> template_;
  Ref<BetLock> lock_;
};
