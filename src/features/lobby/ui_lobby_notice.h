#pragma once

#include "api/bases.h"
#include "engine/element.h"
#include "features/lobby/advertise_loop.h"

class Tween;

// One page of a strip: the banner of an id, which brings its own look.
class UILobbySubNotice : public AbstractMonoController {
 public:
  void SetId(int id);

 private:
  Element<Node> transformPr{*this, "transformPr"};
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};

// A strip of banners over the machines, and a dot for each of them.
class UILobbyNotice : public AbstractMonoController {
 public:
  void InitParentScrollView(ScrollView& list, std::function<void()> onSwipe);  // the list in which it stands
  void InitLobbyNotice(const std::vector<int>& ids);  // more than one come with the copies that AdvertiseLoop needs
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
