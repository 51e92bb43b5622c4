#pragma once

#include "api/bases.h"
#include "engine/element.h"

// The five stars of a town. Its template has the name of this class.
class UIBuildDreamStar : public AbstractMonoController {
 public:
  static constexpr int kStars = 5;
  static UIBuildDreamStar& On(Node& holder, ResLoader& resLoader);  // its first child, made when there is none

  // `type`: how those look that are not lit.
  void UpdateStar(int star, int type = 0);
  void ShowStarAnim(int star, int type = 0);  // the last one grows first

 private:
  Elements<Image> spStars_{*this, "spStar{}", kStars};
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
