#include "app/popup/first_gift_rules.h"

#include "api/pop_scene.h"
#include "api/report.h"

namespace {

namespace ZFSceneID = Define::C_Report::ZFSceneID;
using Offer = std::optional<FirstGiftOffer>;

int ByAge(int days, int first, int second) { return days <= first ? 1 : days <= second ? 2 : 3; }

Offer LoginOrder(const FirstGiftState& state) {
  const int days = state.createDays;
  if (state.iceAb != 1) {
    if (days <= 365 || state.dollar == 2) return {};
    return {{.variant = 3, .zfSceneID = ZFSceneID::HallBreakingIce2_Login, .late = true}};
  }
  if (days <= 7 && !state.isFirstLoginToday()) return {};
  return {{.variant = ByAge(days, 7, 30), .zfSceneID = ZFSceneID::HallBreakingIce2_Login}};
}

Offer BackInLobby(const FirstGiftState& state) {
  if (state.createDays <= 90 || state.gold <= state.lastBet || state.dollar != 0) return {};
  return {{.variant = 3, .zfSceneID = ZFSceneID::HallBreakingIce2_BackToLobby, .late = true}};
}

Offer AfterShop(const FirstGiftState& state) {
  const bool second = state.iceAb != 0;
  FirstGiftOffer offer{.variant = ByAge(state.createDays, second ? 7 : 30, second ? 60 : 90),
                       .zfSceneID = ZFSceneID::HallBreakingIce2_CloseShop};
  if (offer.variant == 3 || (state.dollar != 1 && state.dollar != 2)) return offer;
  if (!state.openStore) return {};
  offer.needsOpenStore = true;
  return offer;
}

}  // namespace

Offer OfferFirstGift(PopScene popScene, const FirstGiftState& state) {
  if (state.pur == 1) return {};
  if (popScene == PopScene::SpinFinish) {
    if (state.popLevel != state.breakIceLv || state.iceAb == 1) return {};
    return {{.variant = 1, .zfSceneID = ZFSceneID::HallBreakingIce2_LevelUp}};
  }
  if (state.level < state.breakIceLv) return {};
  switch (popScene) {
    case PopScene::Login:
      return LoginOrder(state);
    case PopScene::Bankruptcy:
      return {{.variant = ByAge(state.createDays, 30, 60), .zfSceneID = ZFSceneID::HallBreakingIce2_Bankruptcy}};
    case PopScene::BackToLobby:
      return BackInLobby(state);
    case PopScene::CloseShop:
      return AfterShop(state);
    case PopScene::CloseGuide:
      if (state.iceAb == 0) return {};
      return {{.variant = 1, .zfSceneID = ZFSceneID::HallBreakingIce2_CloseGuide}};
    default:
      return {};
  }
}
