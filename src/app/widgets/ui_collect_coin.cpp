#include "app/widgets/ui_collect_coin.h"

void ShowCollectCoin(Node&, UICollectCoinData data) {
  if (data.closeBack) data.closeBack();
}
