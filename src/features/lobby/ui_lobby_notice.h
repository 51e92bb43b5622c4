#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "features/lobby/advertise_loop.h"

class Tween;

// One page in a row of banners. It shows a single banner.
class UILobbySubNotice : public AbstractMonoController {
 public:
  void SetId(int id);

 private:
  void OnListenEvent() override;

  Element<Node> transformPr{*this, "transformPr"};
  Ref<Node> banner_;
  int id_ = 0;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};

// A row of banners above the lobby's machines, with a dot for each banner.
class UILobbyNotice : public AbstractMonoController {
 public:
  // `list`: the lobby's scrolling list, which contains this row of banners.
  void InitParentScrollView(ScrollView& list, std::function<void()> onSwipe);
  // `ids`: the banners, with a copy of the last one at the start, and a copy of the first one at the end. With these
  // copies, the row scrolls endlessly.
  void InitLobbyNotice(const std::vector<int>& ids);
  void RestartAutoChangeTimer() { Loop().RestartAutoChangeTimer(); }
  void SetLabel(int index);

 private:
  struct PointLabel {
    Ref<Node> obj, light;
  };
  Element<ScrollView> Strip{*this, "ScrollView"};
  Element<Node> labelTrans{*this, "labelTrans"}, dot{*this, "dot"};

  std::vector<Ref<Node>> list_;
  std::vector<PointLabel> label_;
  Ref<Tween> _sequenceTheme;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);

  AdvertiseLoop& Loop() { return *Strip->node->GetOrAdd<AdvertiseLoop>(); }
  void AddPage(int id);
};
