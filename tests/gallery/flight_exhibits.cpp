#include "engine/draw/art.h"
#include "exhibits.h"
#include "shelf.h"
#include "ui/widgets/anim_api.h"

using namespace AnimAPI;

void ShowFlights(Node& stage) {
  Image* const from = AddImage(&stage, "From", {110, 110}, StandInSprite("gift"));
  from->node->anchoredPosition = {-260, -500};
  Image* const to = AddImage(&stage, "To", {110, 110}, StandInSprite("star"));
  to->node->anchoredPosition = {260, 300};
  Text* const arrived = AddText(&stage, "Arrived", {180, 60}, "0", 40);
  arrived->node->anchoredPosition = {260, 400};

  const auto fly = [&stage, from, to, arrived](auto start) {
    return [&stage, from, to, arrived, start] {
      Node* const coin = AddImage(&stage, "Coin", {96, 96}, StandInSprite("coin"))->node;
      coin->SetPosition(from->node->Position());
      const FlyParams way{.start = from->node->Position(), .end = to->node->Position(), .time = 1.2f};
      const ScaleParams scale{.mid = {1.5f, 1.5f, 1}, .end = {0.6f, 0.6f, 1}, .time = 1.2f, .midTime = 0.5f};
      start(*coin, way, scale, [coin, count = Ref(arrived)] {
        coin->Destroy();
        if (count) count->SetText(std::to_string(std::stoi(count->GetText()) + 1));
      });
    };
  };
  using Way = const FlyParams&;
  using Scale = const ScaleParams&;
  Shelf shelf{stage};
  shelf.Add("Arc", fly([](Node& n, Way w, Scale s, Call c) { FlyAnimArc(n, w, s, c); }));
  shelf.Add("SCurve", fly([](Node& n, Way w, Scale s, Call c) { FlyAnimArcSS(n, w, s, c); }));
  shelf.Add("Straight", fly([](Node& n, Way w, Scale s, Call c) { FlyAnimStraight(n, w, s, c); }));
  shelf.Add("BackFirst", fly([](Node& n, Way w, Scale s, Call c) { FlyAnimStraightObj(n, w, {0.3f, 0.15f}, s, c); }));
  shelf.Add("Thrown", fly([](Node& n, Way w, Scale s, Call c) { FlyAnimDiamondThrow(n, w, s, c); }));
}
