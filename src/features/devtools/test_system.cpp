#include "features/devtools/test_system.h"

#include "api/constants.h"
#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/sdk_system.h"
#include "base/numbers.h"
#include "ui/widgets/timer.h"

// Lets the phone vibrate. The panel's first parameters are the duration, the interval in seconds, and the number of
// times.
void TestSystem::TestShock() {
  const auto& given = GetModel<ITestModel>()->ArrInputParams();
  const auto time = NumberOr<float>(given[0]), delay = NumberOr<float>(given[1]);
  Timer::Schedule({*this, [this, time] { GetSystem<ISDKSystem>()->Shock(time); }}, NumberOr<int>(given[2]), false,
                  delay);
}

void TestSystem::ShowNormalAwardGet() {
  using namespace Define::C_Common;
  GetSystem<INotifySystem>()->ShowNormalAwardGet(
      {{.goodsID = 10001, .num = 10'000, .type = int(GoodsInfoType::ShiWu)},
       {.goodsID = NewPassHeadID_MAX, .num = 1, .type = int(GoodsInfoType::Prop)}});
}
