#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// The five stars of a town. Its template has the name of this class.
class UIBuildDreamStar : public AbstractMonoController {
 public:
  static constexpr int kStars = 5;
  // The holder's first child, created if there is none.
  static UIBuildDreamStar& On(Node& holder, ResLoader& resLoader);

  // `type`: the look of unlit stars.
  void UpdateStar(int star, int type = 0);
  void ShowStarAnim(int star, int type = 0);  // lets the last star grow first

 private:
  Elements<Image> spStars_{*this, "spStar{}", kStars};
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
