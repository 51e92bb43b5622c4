#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/skeleton.h"

class Tween;

// A season's decoration of the bottom bar.
class SeasonBottom : public AbstractMonoController {
 public:
  void SetBonusCanCollect(bool canCollect);

 private:
  Element<Node> nEffect{*this, "nEffect"}, collectTip{*this, "collectTip"}, staticType{*this, "staticType"};
};

// The lobby's bottom bar: the button of the timed bonus, between the buttons of up to four features.
class UILobbyBottom : public AbstractMonoController {
 private:
  Element<Node> nNormal{*this, "nNormal"}, nChris{*this, "nChris"}, BottomContent{*this, "BottomContent"};
  Element<Node> nEffect{*this, "nEffect"}, staticType{*this, "staticType"}, collectTip{*this, "collectTip"};
  Element<Skeleton> dan{*this, "dan"};
  Element<Button> btn_bonus{*this, "btn_bonus"};

  bool bonusCenterType_ = false;
  Ref<SeasonBottom> season_;
  Ref<Tween> pulse_;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);

  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void OnFrame() override;
  void UpdateBg();
  void InitBottomUI();
  void SetBonusCanCollect(bool canCollect);
};
