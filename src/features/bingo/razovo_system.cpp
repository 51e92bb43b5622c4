#include "features/bingo/razovo_system.h"

#include "api/activities.h"
#include "api/lifecycle.h"
#include "api/payments.h"
#include "api/plat_net.h"
#include "api/purchase_scenes.h"
#include "api/treasure.h"
#include "engine/log.h"
#include "features/bingo/bingo_events.h"
#include "features/bingo/bingo_panels.h"
#include "features/bingo/panel_ids.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;

namespace {

enum Action { kSpin = 1, kNormalWild, kSpecialWild, kOpen, kSkip };

void SendAction(const LevelRushSend& request) {
  GameApp::Interface().GetNet<IPlatNet>()->ReqActiveSend(int(CLevel::NewLevelRush), msg::Serialize(request));
}

}  // namespace

Grid GridOf(const msg::Sub<LRBingoData>& card) {
  Grid grid;
  if (card)
    for (const auto& column : card->bingoDial) grid.push_back(column->row);
  return Bingo::IsCard(grid) ? grid : Grid();
}

void RazovoSystem::GetRazovoInfo(int index) {
  GetModel<RazovoModel>()->RazovoIndex = index;
  wait_.Begin();
  SendAction({.acType = kOpen, .bingoIndex = index});
}
void RazovoSystem::SpinRazovo(int index) { SendAction({.acType = kSpin, .bingoIndex = index}); }
void RazovoSystem::SelectRazovoItem(int index, int x, int y, int acType, int wildIndex) {
  SendAction({.acType = acType, .bingoIndex = index, .wildPos = wildIndex, .xPos = x, .yPos = y});
}
void RazovoSystem::SkipBingo(int bingoIndex) { SendAction({.acType = kSkip, .bingoIndex = bingoIndex}); }

void RazovoSystem::RevertData() {
  const Ref<RazovoModel> model = GetModel<RazovoModel>();
  model->BingoDial.clear();
  model->RazovoIndex = -1;
}

void RazovoSystem::OnInit() {
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [this] {
    const Ref<RazovoModel> model = GetModel<RazovoModel>();
    model->ShowSpinGuide = model->ShowNormalGuide = model->ShowSpecialGuide = false;
  });
  Lifecycle::At(LifecycleEvent::Login, *this, [this] {
    GetSystem<IPayments>()->ShowPurchasesOf(ItemSceneID::BingoSpins, [this](const auto& result) {
      SendEvent(CLevelAward{Rsp_CollectActiveAward{.type = int(CLevel::NewLevelRush), .rewards = result->rewardInfo}});
      GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, {});
    });
  });
  Listen<RspActiveSendEvent>([this](const RspActiveSendEvent& event) {
    if (event.msg->type != int(CLevel::NewLevelRush)) return;
    const auto card = msg::Parse<LevelRushRecv>(*event.msg->data);
    if (!card) return LogError("a bingo card can't be read");
    LogInfo("LevelRushRecv === " + msg::ToText(*card));
    TakeReply(card);
  });
  // Adds bought spins to the card. If the panel UIRazovoPop is open, that panel adds the spins.
  Listen<CLevelAward2OpenOther>([this](const CLevelAward2OpenOther& event) {
    if (!BringsSpins(*event.award) || LayerManager::FindPanel("UIRazovoPop")) return;
    event.call();
    const bool isPlayed = LayerManager::FindPanel("UIRazovo") && !LayerManager::FindPanel("UIRazovoEndPop");
    if (isPlayed) GetRazovoInfo(GetModel<RazovoModel>()->RazovoIndex);
  });
}

void RazovoSystem::TakeReply(const msg::Sub<LevelRushRecv>& card) {
  const Ref<RazovoModel> model = GetModel<RazovoModel>();
  if (card->acType == kOpen) wait_.End();
  // `BingoDial` is the card as the player sees it. The server's card is already marked, but the panel marks the cells
  // one by one.
  if (card->acType == kOpen || model->BingoDial.empty()) {
    const Grid grid = GridOf(card->lrData);
    if (grid.empty()) return LogError("a bingo card has no numbers");
    model->BingoDial = grid;
  }
  model->RushRecv = card;
  switch (card->acType) {
    case kOpen:
      LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRazovo);
      return;
    case kSpin:
      return SendEvent(RspRazovoSpinEvent{card});
    case kNormalWild:
      return SendEvent(RazovoNormalWildEvent{card});
    case kSpecialWild:
      return SendEvent(RazovoSpecialWildEvent{card});
    case kSkip:
      return SendEvent(RazovoSKipEvent{card});
    default:
      return;
  }
}
