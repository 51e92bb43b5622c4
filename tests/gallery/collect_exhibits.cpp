#include "api/game_app.h"
#include "engine/draw/art.h"
#include "exhibits.h"
#include "shelf.h"
#include "ui/coins/coins.h"
#include "ui/widgets/ui_collect_coin.h"

void ShowCollecting(Node& stage) {
  Text* const ended = AddText(&stage, "Ended", {300, 60}, "0", 40);
  ended->node->anchoredPosition = {0, -200};
  Image* const chest = AddImage(&stage, "Chest", {140, 140}, StandInSprite("gift"));
  chest->node->anchoredPosition = {-200, -420};
  Text* const meter = AddText(&stage, "Meter", {260, 60}, "1,000", 44);
  meter->node->anchoredPosition = {200, -100};

  const auto fly = [&stage, ended, chest](CollectObjParams flight, bool plate) {
    flight.parent = &stage, flight.startTrans = chest->node;
    flight.coins = 2'500'000;
    const auto count = [ended = Ref(ended)] {
      if (ended) ended->SetText(std::to_string(std::stoi(ended->GetText()) + 1));
    };
    Coins::ShowCoinFlyAnimation(flight, stage, count, plate);
  };
  Shelf shelf{stage, 400};
  shelf.Add("Coins", [fly] { fly({}, true); });
  shelf.Add("Diamonds", [fly] { fly({.type = UICollectCoinType::Diamond}, true); });
  shelf.Add("IntoMeter", [fly, meter] { fly({.coinTxt = meter, .endPos = meter->node->Position()}, false); });
}
