#pragma once

#include "api/base_classes.h"
#include "engine/tween.h"
#include "features/dream_town/book_bars.h"
#include "features/dream_town/dream_star.h"
#include "framework/ui_panel.h"

namespace PlatEvent {
struct DreamBookAddPoint;
}

struct UIBuildDreamItemBox2Data : UIPanelData {
  int index = 0;  // index among the cards that are shown together
  msg::Sub<PlatEvent::DreamBookAddPoint> info;
  int type = 0;  // what was opened, a value of UIBuildDreamOpenBox2Data::Type
};

// The card of a town. It shows new points: the bar fills, and for each new star, the mist over a building clears.
class UIBuildDreamItemBox2 : public AbstractMonoController {
 public:
  bool IsPlayFinish = true;
  void UpdateItem(const UIBuildDreamItemBox2Data& data);

 private:
  static constexpr int kStars = 5;
  Element<Image> spIcon{*this, "spIcon"}, spPro{*this, "spPro"}, ContentIcon{*this, "nAward/ContentIcon"};
  Elements<Node> bg{*this, "bg{}", 3};  // three backgrounds, each for two towns
  Element<Text> lExp{*this, "lExp"}, lAdd{*this, "lAdd"}, ContentValue{*this, "nAward/ContentValue"};
  Element<Node> nStar{*this, "nStar"};
  Elements<Node> masks_{*this, "nMask{}", kStars};

  Task<> Play(bool isOverflow);
  Task<> FloatLabel();
  Task<> ShowStar();
  Task<> Dissolve(int level);
  Task<> ShowWildPoint();
  void UpdateMask(int level);
  void FillBar(float end, std::int64_t label, std::int64_t total);
  void ShowLabel(std::int64_t points, std::int64_t total);
  int ShowReward();  // shows the reward of the next star, and returns the points that this star needs
  UIBuildDreamStar& Stars() { return UIBuildDreamStar::On(*nStar, *mResLoader); }
  Promised<bool>& Wait(float seconds) { return Sequence(*node)->AppendInterval(seconds)->Finished(); }

  msg::Sub<PlatEvent::DreamBookAddPoint> info_;
  int _curLevel = 0;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
