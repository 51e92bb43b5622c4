#pragma once

#include "api/base_classes.h"
#include "api/stamp.h"
#include "engine/element.h"

class StampItem : public AbstractMonoController, public IStampItem {
 public:
  void SetData(const msg::Sub<PlatEvent::StampInfo>& stamp, bool needMask, bool needSetNew,
               const msg::Sub<PlatEvent::StampProp>& prop = {}) override;
  void SetData(int index, int relativeIndex, int season, float scale, bool needMask, bool needSetNew,
               const msg::Sub<PlatEvent::StampProp>& prop = {}) override;
  void SetState(bool isLit) override;
  void AddListener(std::function<void()> callback) override;
  const msg::Sub<PlatEvent::StampInfo>& GetStampInfo() const override { return stampInfo_; }

  void SetNew(bool needMask);
  void ShowMore(int copies);  // shows the number of duplicates in a badge; 0: hides the badge

 private:
  void OnListenButton() override;
  void Press();
  void Show(int index, int season, bool isOwned);

  // Frames for the three types of stamps. NormalSide: the player doesn't have the stamp. AliveSide: the player has it.
  Elements<Node> NormalSide{*this, "NormalSide{}", 3}, AliveSide{*this, "AliveSide{}", 3};
  Element<Image> Content{*this, "Content"}, AliveContent{*this, "AliveContent"};
  Element<Node> Star{*this, "Star"}, Point{*this, "Point"};
  Element<Node> MaskEffect{*this, "MaskEffect"}, NoMaskEffect{*this, "NoMaskEffect"};
  Element<Text> PointTxt{*this, "PointTxt"}, Name{*this, "Name"};

  msg::Sub<PlatEvent::StampInfo> stampInfo_;
  std::function<void()> callback_;
  int type_ = 0;
};
