#include "themes/theme10001/ui_slot_game.h"

#include "engine/random.h"
#include "protocol/ThemeCommon.msg.h"
#include "slot/systems/turn.h"
#include "themes/theme10001/symbols.h"

using enum E_FEATURE_GAME;

namespace Theme10001 {

// --- The boards ---

void UISlotGame_10001::OnListenEvent() {
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) {
    if (slot_) ShowBaseReels();
  });
}

void UISlotGame_10001::InitUI() {
  SlotGames = BoardsOf(kBoards, boards, SymbolTable());
  ChangeSpinBoard(SpinBoardType::Normal);
  ShowBaseReels();
}

void UISlotGame_10001::ChangeSpinBoard(SpinBoardType type) {
  if (shown_ != SpinBoardType::None && shown_ != type) slot_->ControlHide(true);
  shown_ = type;
  slot_ = SlotGames[std::size_t(type)];
  SlotGame::instance = slot_;
  slot_->ControlShow(true);
  if (type == SpinBoardType::Normal) return;  // it goes on with the reels that it has
  LoadReels(*slot_, BoardOf(type).strips, BoardOf(type).lines);
  const msg::Sub<Slot2::TThemeInfo> base = GetModel<ISlotGameModel>()->MainGame;
  if (type == SpinBoardType::FreeSpin_normal && base) ShowReels(*slot_, base->wheel);
}

void UISlotGame_10001::ShowBaseReels() {
  LoadReels(*slot_, Random::Int(WheelIDType::NORMAL, WheelIDType::NORMAL_MAX), WheelIDType::NORMAL);
}

// --- A result ---

void UISlotGame_10001::HandleServerSpinResult(E_FEATURE_GAME eState, bool isReEnter) {
  const Ref<ISlotGameModel> model = GetModel<ISlotGameModel>();
  const auto land = [&](const auto& game) {
    if (!game || !game->wheel) return;
    slot_->gameResult.FinalValues = GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(game->wheel, 0, 0);
    slot_->StopSpin(*game, isReEnter, GetStopSpinConfig(eState));
  };
  if (eState == FeatureMainGame) land(model->MainGame);
  if (eState == FeatureFreeGame) land(model->FreeGame);
}

// Each reel waits for those before it. Coins make the later reels slow unless the first one has the key to the
// jackpots; then only the last reel is.
std::vector<SlotStopSpinCfg> UISlotGame_10001::GetStopSpinConfig(E_FEATURE_GAME eState) const {
  constexpr int kPromise = 3;  // coins and piggies on the reels before
  constexpr float kFrames = 12;
  const Ref<IThemeModel> model = GetModel<IThemeModel>();
  const float slower = (*model->LocalThemeCfg)["MG_ting_scatter"];
  const auto& reels = slot_->gameResult.FinalValues;
  const bool isMain = eState == FeatureMainGame, isOfMap = !isMain && model->FreeGame->mapFg;
  const auto keys = reels.empty() ? 0 : std::ranges::count(reels.front(), kJackpotKey);
  std::ptrdiff_t found = 0;
  float delay = 0;
  return slot_->GetStopSpinConfig([&](int col) {
    if (isMain && keys == 0 && found >= kPromise) delay += slower;
    if (!isOfMap && col == SPIN_COL - 1) delay += slower * float(keys);
    if (std::size_t(col) < reels.size())
      found += std::ranges::count_if(reels[std::size_t(col)], [](int id) { return IsCoin(id) || IsPiggy(id); });
    return GetSystem<ISlotGameSystem>()->GetCommonReelStopCfg(col, slot_->SymbolSize, delay, kFrames);
  });
}

}  // namespace Theme10001
