#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// A row with the five stars of a town. It is created from the template "UIBuildDreamStar".
class UIBuildDreamStar : public AbstractMonoController {
 public:
  static constexpr int kStars = 5;
  // Returns the row of stars below `holder`, and creates it if there is none.
  static UIBuildDreamStar& On(Node& holder, ResLoader& resLoader);

  // `star`: number of stars that are lit; `type`: colour of the stars that aren't lit, from 0 to 2.
  void UpdateStar(int star, int type = 0);
  void ShowStarAnim(int star, int type = 0);  // like UpdateStar, but lets the last lit star grow first

 private:
  Elements<Image> spStars_{*this, "spStar{}", kStars};
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
