#include "themes/theme10004/map.h"

#include "api/bets.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/machine/machine_view.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10004/cfg.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10004 {

namespace {

msg::Sub<Slot2::TRirezidoMapInfo> Map() {
  return OwnMessage<Slot2::TRirezidoMapInfo>(GameApp::Interface().GetModel<ISlotGameModel>()->MapInfo);
}

}  // namespace

int NextStep() { return Map()->stage + 1; }
WildKind WildsNext() { return WildKind(Cfg_10004::NodeAt(NextStep()).type); }

std::string WildsAt(int castle) {
  const MapNodeInfo node = Cfg_10004::NodeAt(castle);
  if (node.type == StayingWilds) return "STICKY WILDS";
  if (node.type != MultiplyingWilds) return "RANDOM WILDS";
  return std::to_string(node.minMult) + "x-" + std::to_string(node.maxMult) + "x WILDS";
}

// --- The meter ---

// No tigers fly if the princess has come.
bool TigerMeter::Collects(int symbol) const {
  const auto& game = GameApp::Interface().GetModel<ISlotGameModel>()->MainGame;
  const bool hasPrincess =
      game && game->wheel && !game->wheel->reels.empty() && HasPrincess(game->wheel->reels.front()->symbols);
  return symbol == kTiger && !hasPrincess;
}
float TigerMeter::Progress() const { return Filled(*Map()); }
bool TigerMeter::HasStep() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (slot->HasFreeGame && OwnMessage<Slot2::TRirezidoFreeGame>(slot->FreeGame)->fgType == OfMap) return true;
  return slot->HasBonusGame && OwnMessage<Slot2::TRirezidoBonusGame>(slot->BonusGame)->bonusType == SmallSlot;
}
int TigerMeter::NextPicture() const { return IsBuilding(NextStep()); }

// --- The map ---

class UIMap_10004 : public StageMap {
 public:
  UIMap_10004() : StageMap(kSteps, {"th10004_", "map_enter", "", "map_jump"}) {
    pace = {.slides = 0.65F, .pauseTime = 1.3F, .scrolls = 0.1F, .opens = 0.5F};
  }

 private:
  int Reached() override { return Map()->stage; }
  int Next() override { return NextStep(); }

  void ShowStep(Node& step, int number, int reached) override {
    StageMap::ShowStep(step, number, reached);
    if (Node* const wilds = step.FindDeep("wilds")) wilds->Get<Text>()->SetText(WildsAt(number));
  }
  Task<> OpenStep(Node& step, int number) override {
    PlaySound(IsBuilding(number) ? "map_reward" : "map_move");
    return StageMap::OpenStep(step, number);
  }
  Vec3 FigureAt(int step) override {
    constexpr float kCastleHeight = 120;
    return StageMap::FigureAt(step) + Vec3(0, IsBuilding(step) ? kCastleHeight : 0);
  }
};

// While the bet locks the map, a press on its button raises the bet instead.
Ref<StageMap> TigerMeter::OpenMap(StageMapData data) {
  const std::int64_t opensFrom = GetModel<ISlotGameModel>()->UnLockBgCoin;
  if (!data.advances && GetSystem<IBetSystem>()->GetCurBet() < opensFrom) {
    if (GetSystem<ISlotGameSystem>()->CheckCanUnLock()) RaiseBetTo(opensFrom);
    return nullptr;
  }
  return UIKit::OpenPanel<UIMap_10004>(UILevel::PopUI, std::move(data));
}

Task<> TigerMeter::LeadOn() {
  constexpr float kFadeTime = 0.5F, kFillTime = 0.3F, kDanceTime = 1.7F;
  SlotSound::Instance().DealMusic_FadeLoopMusic(kFadeTime, 0);
  co_await WaitTimeAsync(kFadeTime + kFillTime);
  SlotSound::Instance().PlaySound("th10004_collection_full");
  Dance(kDanceTime);
  co_await WaitTimeAsync(kDanceTime);
  co_await Advance();
}

}  // namespace Theme10004
