#include "themes/theme10001/ui_slot_game.h"

#include "engine/random.h"
#include "protocol/ThemeCommon.msg.h"
#include "slot/board/object_pool.h"
#include "slot/systems/turn.h"
#include "slot/views/win_line_light.h"
#include "themes/theme10001/symbols.h"

using enum E_FEATURE_GAME;

namespace Theme10001 {

namespace {

constexpr int kCell = 140;

}  // namespace

// --- The boards ---

void UISlotGame_10001::OnListenEvent() {
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) {
    if (slot_) UpdateReelList(*slot_, WheelIDType::NORMAL);
  });
}

void UISlotGame_10001::InitUI() {
  for (int i = 0; i < boards.Count(); ++i) SlotGames.push_back(&MakeBoard(*boards[i], kBoards[i]));
  ChangeSpinBoard(SpinBoardType::Normal);
  UpdateReelList(*slot_, WheelIDType::NORMAL);
}

SlotGame& UISlotGame_10001::MakeBoard(Node& place, const BoardShape& shape) {
  place.SetActive(true);
  auto* const board = place.GetOrAdd<SlotGame>();
  board->RowCount = shape.rows;
  // All boards come to rest at about the same speed; with one row below, the lowest would leave before it is out of
  // sight.
  board->AddBelowCount = std::max(2, 6 - shape.rows);
  board->SymbolSize = kCell;
  board->MarginSize = 0;
  board->setInstance = false;
  board->bShowFirstStop = true;
  board->SymbolAddList(SymbolTable());
  board->SetReelCount(SPIN_COL);
  board->SetLineAnimParent(*Node::Create("UILineAnim", board->node));
  WinLineLight::AddTo(*board);
  BEObjectPool::CreateStartupPools();
  place.SetActive(false);
  return *board;
}

void UISlotGame_10001::ChangeSpinBoard(SpinBoardType type) {
  if (shown_ != SpinBoardType::None && shown_ != type) slot_->ControlHide(true);
  shown_ = type;
  slot_ = SlotGames[std::size_t(type)];
  SlotGame::instance = slot_;
  slot_->ControlShow(true);
  if (type == SpinBoardType::Normal) return;  // it goes on with the reels that it has
  UpdateReelList(*slot_, ShapeOf(type).wheelId);
  if (type == SpinBoardType::FreeSpin_normal) ShowBaseResult();
}

void UISlotGame_10001::UpdateReelList(SlotGame& board, int wheelId) {
  board.ForgetWins();  // their symbols go
  const ThemeLocalCfg& cfg = *GetModel<IThemeModel>()->LocalThemeCfg;
  const bool isBase = wheelId == WheelIDType::NORMAL;
  const int fixedId = isBase ? Random::Int(WheelIDType::NORMAL, WheelIDType::NORMAL_MAX) : wheelId;
  board.ApplyLocalResult(cfg.GetFixReelList(fixedId), cfg.GetRandomReelList(wheelId), !isBase);
  board.ApplyWinLine(cfg.GetLineWinConfig(wheelId));
}

// The free game begins with the symbols that brought it.
void UISlotGame_10001::ShowBaseResult() {
  const msg::Sub<Slot2::TThemeInfo> game = GetModel<ISlotGameModel>()->MainGame;
  if (!game || !game->wheel) return;
  slot_->gameResult.FinalValues = GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(game->wheel, 0, 0);
  slot_->FastResetResult({.Wheel = game->wheel, .UpWheel = game->upWheel, .DownWheel = game->downWheel});
}

// --- A result ---

void UISlotGame_10001::HandleServerSpinResult(E_FEATURE_GAME eState, bool isReEnter) {
  const Ref<ISlotGameModel> model = GetModel<ISlotGameModel>();
  const auto land = [&](const auto& game, int closedRows) {
    slot_->gameResult.FinalValues = GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(game->wheel, 0, 0);
    slot_->StopSpin(*game, isReEnter, GetStopSpinConfig(eState), {}, closedRows);
  };
  if (eState == FeatureMainGame && model->MainGame && model->MainGame->wheel) {
    land(model->MainGame, 0);
  } else if (eState == FeatureFreeGame && model->FreeGame && model->FreeGame->wheel) {
    GetSystem<IThemeSystem>()->HandleWheel(*model->FreeGame->wheel, WheelIDType::FREE, shown_);
    land(model->FreeGame, ShapeOf(shown_).ClosedRows());
  }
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
