#include "slot/net/slot_game_net.h"

#include <algorithm>

#include "api/bets.h"
#include "api/game_config.h"
#include "api/jackpots.h"
#include "api/panels/game.h"
#include "api/quest.h"
#include "api/sdk_system.h"
#include "api/slot.h"
#include "api/social.h"
#include "api/table.h"
#include "base/numbers.h"
#include "engine/log.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/table_news.msg.h"
#include "sdk/modules/gfw_table.h"
#include "slot/events/table.h"
#include "slot/events/turn.h"
#include "slot/events/wins.h"
#include "slot/net/answer_time.h"
#include "slot/systems/turn.h"
#include "ui/panels/layer_manager.h"

using enum E_FEATURE_GAME;
using enum Slot2::GAME_CMD_ID;

namespace {

// Removes jackpots without coins: some servers list all jackpots, even if they weren't won.
template <class Part>
const msg::Sub<Part>& WithWonJackpots(const msg::Sub<Part>& part) {
  if (part) std::erase_if(part->jpWin, [](const auto& jackpot) { return jackpot->jpWin < 1; });
  return part;
}

// Fills in a bonus's bet and win if the server has left them out.
void FillIn(Slot2::TBonusGame& game, std::int64_t spinBet) {
  if (game.bet == 0) game.bet = spinBet;
  // Keeps a win that the server has set, even 0.
  if (!game.bonusWin.has())
    for (const auto& jackpot : game.jpWin) game.bonusWin = BoundedAdd(game.bonusWin, jackpot->jpWin);
}

// Keeps the machine's own data if the reply has none.
template <class Part>
void KeepOwn(const msg::Sub<Part>& now, const msg::Sub<Part>& before, bool isTold) {
  if (before && !isTold) now->msgBytes = before->msgBytes;
}

// Returns the win of the feature that was just collected.
std::int64_t Collected(const ISlotGameModel& slot, int collectType) {
  if (collectType == 0) return slot.FeatureTotalWin(FeatureFreeGame);
  return collectType == 1 ? slot.FeatureBaseWin(FeatureBonusGame) : 0;
}

}  // namespace

// --- Requests ---

void SlotGameNet::Send(int cmdId, const msg::Message& message) {
  // These requests would cost the player coins if they were lost.
  if (cmdId == CMD_SPIN || cmdId == CMD_COLLECT_COIN || cmdId == CMD_DO_PICK)
    unSendMsg_ = {.cmdId = cmdId, .bytes = msg::Serialize(message), .isSent = _table && !isDisconnected_};
  const bool canWait = cmdId == CMD_CLICK_FEEDBACK || (cmdId >= CMD_CB_PLAYER_FINISH && cmdId <= CMD_CB_PLAYER_PICK);
  if (isDisconnected_ && canWait) unsent_.push_back({cmdId, msg::Serialize(message)});
  if (_table && !isDisconnected_) _table->SendGameMessage(cmdId, msg::Serialize(message));
}

// Sends all waiting requests. Each connection sends a spin only once, so that the server can't take the bet twice.
void SlotGameNet::ReqUnSendMsg() {
  isDisconnected_ = false;
  if (!_table) return;
  if (unSendMsg_.cmdId != 0 && !std::exchange(unSendMsg_.isSent, true))
    _table->SendGameMessage(unSendMsg_.cmdId, unSendMsg_.bytes);
  for (const SlotUnSendMsg& request : std::exchange(unsent_, {})) _table->SendGameMessage(request.cmdId, request.bytes);
}

void SlotGameNet::ReqCommonSpin(std::int64_t betCoin, float speed, bool autoSpin) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  slot->SpinResult.clear();
  slot->ReqSpining = true;
  if (const Ref<IQuestModel> quest = GetModel<IQuestModel>(); quest->IsInQuest()) quest->HasSpin = true;
  Send(CMD_SPIN, Slot2::Req_Spin{.betCoin = betCoin, .speed = speed, .autoSpin = int(autoSpin)});
}
void SlotGameNet::ReqCollectCoin(int collectType, CollectCoin callBack) {
  collectCoin_ = std::move(callBack);
  Send(CMD_COLLECT_COIN, Slot2::Req_CollectCoin{.collectType = collectType});
}
void SlotGameNet::ReqDoPick(int featureGame, int pickType, DoPIck callBack) {
  doPick_ = std::move(callBack);
  Send(CMD_DO_PICK, Slot2::Req_DoPick{.featureGame = featureGame, .pickType = pickType});
}
void SlotGameNet::ReqEnterGameExtra(int type, int chapterID, int islandID, int cityID, int area) {
  Send(CMD_ENTER_EXTRA,
       Slot2::Req_EnterExtra{
           .type = type, .chapterID = chapterID, .islandID = islandID, .cityID = cityID, .themeArea = area});
}
void SlotGameNet::ReqClickFeedback() { Send(CMD_CLICK_FEEDBACK, Slot2::Req_ClickFeedback{}); }
void SlotGameNet::ReqPlayerCbFish() { Send(CMD_CB_PLAYER_FINISH, Slot2::Req_PlayerCbFish{}); }
void SlotGameNet::ReqPlayerCbFish(std::int64_t userID, int totalCredit) {
  Send(CMD_CB_PLAYER_FINISH, Slot2::Req_PlayerCbFish{.userID = userID, .totalCredit = totalCredit});
}
void SlotGameNet::ReqCbCollectCoin(std::int64_t time, int type) {
  Send(CMD_CB_COLLECT_COIN, Slot2::Req_CbCollectCoin{.triggerTime = time, .sceneType = type});
}
void SlotGameNet::ReqRefreshCBData() { Send(CMD_REFRESH_CB_DATA, Slot2::Req_RefreshCBData{}); }
void SlotGameNet::DoCbPickStart(int round, int pickTime, std::vector<int> pickIndex) {
  Send(CMD_CB_PICK_START,
       Slot2::Req_CBPickStart{.round = round, .pickTime = pickTime, .pickIndex = std::move(pickIndex)});
}
void SlotGameNet::DoCbPlayerPick(int round, int pick, int pickNum) {
  Send(CMD_CB_PLAYER_PICK, Slot2::Req_CBPlayerPick{.round = round, .pick = pick, .pickNum = pickNum});
}
void SlotGameNet::ReqBankruptcyProtection() { Send(CMD_BANKRUPTCY_PROTECTION, Slot2::Req_BankruptcyProtection{}); }

void SlotGameNet::EnterTableExtra() {
  if (GetModel<IQuestModel>()->IsInQuest()) return GetSystem<IQuestSystem>()->EnterTableExtra();
  ReqEnterGameExtra(0, -1, -1, -1, int(GetModel<ISlotGameModel>()->ThemeArea));
}

void SlotGameNet::ShowErrorTip() { LayerManager::OpenPanel(Define::C_Layer::LayerID::UINetTip); }

// --- Replies and notices ---

void SlotGameNet::OnGameMessage(std::int32_t cmdId, std::string_view bytes) {
  LogInfo("gamePrivateMsgEvent 302, " + std::to_string(cmdId));
  const SlotUnSendMsg answered = unSendMsg_.cmdId == cmdId ? std::exchange(unSendMsg_, {}) : SlotUnSendMsg{};
  // A damaged message is ignored.
  const auto take = [&]<class T>(auto handle) {
    if (msg::Sub<T> message = msg::Parse<T>(bytes))
      handle(message);
    else
      LogError("A message of the machine is damaged: " + std::to_string(cmdId));
  };
  const auto publish = [this](const auto& event) { SendEvent(event); };
  switch (cmdId) {
    case CMD_NOTIFY_ERROR_MSG:
      return take.operator()<Slot2::Rsp_NotifyErrorMsg>([&](const auto& m) { HandleSpinError(*m); });
    case CMD_NOTIFY_ENTER_GAME:
      return take.operator()<Slot2::Rsp_NotifyEnterTheme>([&](const auto& m) {
        // Ignores the state of another machine, which has opened too late. Not all servers name the table's machine.
        const auto table = GetModel<ITableModel>()->GetTableInfo();
        const bool isKnown = table && table->gameType > 0 && m->themeId > 0;
        if (!isKnown || IGameModel::TransLocalThemeId(m->themeId) == IGameModel::TransLocalThemeId(table->gameType))
          RspEnterGame(m);
      });
    case CMD_SPIN:
      return take.operator()<Slot2::Rsp_Spin>([&](const auto& m) {
        // The player left the machine during this spin, and entered it again before this reply. No reels turn for it,
        // so the turn would never end. The server also sends this result in its reply to the last entry. Free games go
        // on by themselves, and need the result. A bonus or a pick needs none, and could start again.
        const E_FEATURE_GAME local = GetSystem<ISlotGameSystem>()->LocalCurStatus();
        const bool isIdle = local == FeatureNone || local == FeatureBonusGame || local == FeaturePickGame;
        if (isIdle && !GetModel<ISlotGameModel>()->ReqSpining) return LogWarning("No spin waits for this result.");
        // After a reconnect, the server may reply with the previous result. Then the spin is requested again.
        if (m->curMill != 0 && std::exchange(lastSpinAt_, *m->curMill) == *m->curMill) {
          unSendMsg_ = {.cmdId = answered.cmdId, .bytes = answered.bytes};
          return ReqUnSendMsg();
        }
        GiveTime(*m, false);
        RspCommonSpin(m, false);
      });
    case CMD_COLLECT_COIN:
      return take.operator()<Slot2::Rsp_CollectCoin>([&](const auto& m) { RspCollectCoin(m); });
    case CMD_DO_PICK:
      return take.operator()<Slot2::Rsp_DoPick>([&](const auto& m) { RspDoPick(m); });
    case CMD_ROOM_BROADCAST:
      return take.operator()<Slot2::Rsp_RoomBroadcast>([&](const auto& m) { RspNotifyWinContent(m); });
    case CMD_NOTIFY_TUSER_PROP_USES:
      return take.operator()<Slot2::Rsp_NotifyTUserPropUses>([&](const auto& m) {
        GetModel<IPlayerModel>()->OnPlayerPropUses(m->userPropUses);
        publish(RspNotifyTUserPropUsesEvent{});
      });
    case CMD_CLICK_FEEDBACK:
      return take.operator()<Slot2::Rsp_ClickFeedback>([&](const auto& m) { publish(NotifyFeedbackEvent{m->coin}); });
    case CMD_NOTIFY_CB_SYNC:
      return take.operator()<Slot2::Rsp_NotifyCbSync>([&](const auto& m) {
        ParseSocialNotifyCbSync(*m);
        publish(NotifyCbSyncEvent{m});
      });
    case CMD_NOTIFY_CB_TRIGGER:
      return take.operator()<Slot2::Rsp_NotifyCbTrigger>([&](const auto& m) {
        LogInfo("CB数据触发通知 " + msg::ToText(*m));
        SetCBGameResult(m);
        publish(NotifyCbSyncTrigger{m});
      });
    case CMD_NOTIFY_CB_FINISH:
      return take.operator()<Slot2::Rsp_NotifyCbEnd>([&](const auto& m) { publish(NotifyCbEndEvent{m->end}); });
    case CMD_CB_COLLECT_COIN:
      return take.operator()<Slot2::Rsp_CbCollectCoin>([&](const auto& m) {
        LogInfo("社交金币收集完成 " + msg::ToText(*m));
        publish(CollectSocialWinEvent{m->totalWin, m->curCredits});
      });
    case CMD_REFRESH_CB_DATA:
      return take.operator()<Slot2::Rsp_RefreshCBData>([&](const auto& m) { RefreshCBData(*m); });
    case CMD_CB_PLAYER_PICK:
      return take.operator()<Slot2::Rsp_CBPlayerPick>([&](const auto& m) {
        UpdateCbPlays(*m);
        publish(PlayerPickEvent{m});
      });
    case CMD_BANKRUPTCY_PROTECTION:
      return take.operator()<Slot2::Rsp_BankruptcyProtection>([&](const auto& m) { publish(PlayerBankruptEvent{m}); });
    default:
      return;
  }
}

// A refused request counts as answered, and isn't sent again.
void SlotGameNet::HandleSpinError(const Slot2::Rsp_NotifyErrorMsg& notice) {
  if (notice.errCode == int(E_ERROR_CODE::Ok)) return;
  constexpr std::pair<E_ERROR_CODE, const char*> kTexts[] = {{E_ERROR_CODE::CoinNotEnough, "Coin Not Enough"},
                                                             {E_ERROR_CODE::BetCoinError, "Bet Coin Error"},
                                                             {E_ERROR_CODE::NoFreeTimes, "No FreeTimes"},
                                                             {E_ERROR_CODE::SystemError, "System Error"},
                                                             {E_ERROR_CODE::ReEnter, "Need To Re-enter The Machine"},
                                                             {E_ERROR_CODE::FeatureError, "Feature Error"}};
  const auto code = E_ERROR_CODE(*notice.errCode);
  // cmdId 0: the request that still has no reply
  const int refused = notice.cmdId == 0 ? unSendMsg_.cmdId : *notice.cmdId;
  // The server has lost the player's seat. The player enters the table again, and then the request is repeated.
  if (code == E_ERROR_CODE::ReEnter && unSendMsg_.cmdId == refused && !std::exchange(isRepeated_, true)) {
    ConnectionLost();
    return SendEvent(NotifyThemeErrorEvent{.errCode = notice.errCode});
  }
  isRepeated_ = false;
  const auto* const text = std::ranges::find(kTexts, code, &std::pair<E_ERROR_CODE, const char*>::first);
  LogError("HandleSpinError  " + msg::ToText(notice));
  if (unSendMsg_.cmdId == refused) unSendMsg_ = {};
  GetSystem<ISDKSystem>()->ShowToast(text == std::end(kTexts) ? "Spin Error" : text->second);
  SendEvent(NotifyThemeErrorEvent{.errCode = notice.errCode});
  if (refused == CMD_SPIN) {
    GetModel<ISlotGameModel>()->ReqSpining = false;
    SendEvent(RspNotifyCommonSpinErrorEvent{.ErrorCode = code});
  }
  // The machine can't go on without this reply, or the server is at another feature of the turn. A message asks the
  // player to enter the machine again.
  if (code == E_ERROR_CODE::FeatureError || notice.errCode == Slot2::ERROR_SPIN_FEATURE ||
      refused == CMD_COLLECT_COIN || refused == CMD_DO_PICK)
    ShowErrorTip();
}

// --- Entering ---

void SlotGameNet::HandleMachineInfoMsg(const Slot2::Rsp_NotifyEnterTheme& notice) {
  GetModel<ISlotGameModel>()->SetSlotMachineInfo(notice);
  GetSystem<IJackPotSystem>()->UpdateThemeResetTime();
}

void SlotGameNet::RspEnterGame(const msg::Sub<Slot2::Rsp_NotifyEnterTheme>& notice) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const Ref<ISlotGameSystem> system = GetSystem<ISlotGameSystem>();
  const E_FEATURE_GAME local = system->LocalCurStatus();
  LogInfo("进桌 curStatus:" + std::to_string(int(local)) + ",msg:" + msg::ToText(*notice));
  Slot2::Rsp_Spin& last = notice->lastSpin.ensure();
  GiveTime(last, true);
  const bool isPaid = last.featureList == std::vector{int(FeatureMainGame)};
  if (isPaid && IsTurnOpen(last.curMill)) {
    last.coin = last.coin - last.themeInfo->ngWin;  // the balance grows by this win only at the turn's end
  } else if (isPaid) {
    last.featureList.clear();
    last.finishedFeatures.clear();
    last.curFeature = 0;
  }
  slot->FeatureNum = int(last.featureList.size());
  HandleMachineInfoMsg(*notice);
  // True after a reconnect in this machine. False if the player has just entered the machine.
  const bool isStillHere = local != FeatureNone || slot->SpinResult;
  if (!isStillHere && last.curFeature != 0) unSendMsg_ = {};
  if (unSendMsg_.cmdId != CMD_SPIN) lastSpinAt_ = last.curMill;
  const bool isCollected = unSendMsg_.cmdId == CMD_COLLECT_COIN || (slot->SpinResult && system->CheckIsSpinFinish());
  ReqUnSendMsg();
  EnterTableExtra();
  if (local == FeatureFreeGame && last.curFeature != int(FeatureFreeGame) && !isCollected) return ShowErrorTip();
  // The machine goes on as before, or its reels wait for the reply. So nothing has to be restored.
  if (isStillHere || unSendMsg_.cmdId == CMD_SPIN) return;

  if (isInGame_) slot->ClearTotalWin();  // removes the win of the last turn, which is over
  const TURN_SPIN_STATUS turn = RspCommonSpin(notice->lastSpin, true);
  SendEvent(RspNotifyEnterGameEvent{.msg = notice->lastSpin, .isReEnter = true});
  BetChange(last);
  if (last.curFeature != 0) last.curFeature = int(FeatureMainGame);
  const auto state = E_FEATURE_GAME(*last.curFeature);
  system->LocalCurStatus(state);
  SendEvent(RspNotifyCommonSpinEvent{.State = state, .IsReEnter = true, .TurnState = turn, .isChangeNext = true});
  isInGame_ = true;
}

void SlotGameNet::BetChange(const Slot2::Rsp_Spin& last) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (last.curFeature != 0) {
    slot->IsResumeGame = true;
    const std::int64_t bet = last.themeInfo ? *last.themeInfo->ngBet : 0;
    GetSystem<IBetSystem>()->SetCurBet(bet > 0 ? bet : slot->LastBet, true);
  } else if (!isInGame_) {
    GetSystem<IBetSystem>()->SetCurBet(slot->DefaultBet, true);
  }
}

// --- Spins ---

TURN_SPIN_STATUS SlotGameNet::RspCommonSpin(const Spin& spin, bool isReEnter) {
  if (!spin) return TURN_SPIN_STATUS::Start;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const Ref<ISlotGameSystem> system = GetSystem<ISlotGameSystem>();
  LogInfo(std::string("Server RspCommonSpin isReEnter:") + (isReEnter ? "True" : "False") +
          ",msg:" + msg::ToText(*spin));
  slot->ReqSpining = false;
  slot->SpinResult = spin;
  slot->LastBet = spin->betCoin;
  if (!isReEnter) isRepeated_ = false;
  if (isReEnter) {
    if (system->LocalCurStatus() != FeatureNone) return TURN_SPIN_STATUS::Start;
    if (spin->curFeature != 0) spin->curFeature = int(FeatureMainGame);
    if (slot->GetTotalWin() != 0) LogWarning("totalWinError  totalWin:" + std::to_string(slot->GetTotalWin()));
    slot->ClearTotalWin();
    if (spin->curFeature != 0) {
      const std::int64_t won =
          BoundedAdd(spin->themeInfo ? *spin->themeInfo->ngWin : 0, spin->freeGame ? *spin->freeGame->fgWin : 0);
      slot->AddTotalWin(won);
      SendEvent(ClearTotalWinEvent{});  // the bar may already show the win, so it starts from 0
      SendEvent(AddTotalWinEvent{.AddTotalWinType = AddTotalWinType::CUSTOM_WIN, .AddWin = won, .WinType = -1});
    }
  }
  SetIsRenter(isReEnter);
  SetFeatureMainGame(spin, FeatureMainGame);
  SetFeatureFreeGame(spin, FeatureFreeGame);
  SetFeatureBonusGame(spin, FeatureBonusGame);
  SetFeaturePickGame(spin, FeaturePickGame);
  SetFeatureCBGame(spin, isReEnter);
  SetMapInfo(spin);
  const TURN_SPIN_STATUS turn = system->GetCurTurnStatus(spin->curFeature, spin->featureList, spin->finishedFeatures);
  CheckHasFeature(*spin);
  if (isReEnter) return turn;
  const auto state = E_FEATURE_GAME(*spin->curFeature);
  system->LocalCurStatus(state);
  SendEvent(RspNotifyCommonSpinEvent{.State = state, .TurnState = turn});
  return turn;
}

void SlotGameNet::CheckHasFeature(const Slot2::Rsp_Spin& spin) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto has = [&](E_FEATURE_GAME state) {
    return std::ranges::find(spin.featureList, int(state)) != spin.featureList.end();
  };
  slot->HasFreeGame = slot->HasFreeGameInSpin = has(FeatureFreeGame);
  slot->HasBonusGame = slot->HasBonusGameInSpin = has(FeatureBonusGame);
  slot->HasPickGame = slot->HasPickGameInSpin = has(FeaturePickGame);
}

void SlotGameNet::SetFeatureMainGame(const Spin& spin, E_FEATURE_GAME) { UpdateFeatureMainGame(spin->themeInfo); }
void SlotGameNet::SetFeatureFreeGame(const Spin& spin, E_FEATURE_GAME) { UpdateFeatureFreeGame(spin->freeGame); }
void SlotGameNet::SetFeatureBonusGame(const Spin& spin, E_FEATURE_GAME) { UpdateFeatureBonusGame(spin->bonusGame); }
void SlotGameNet::SetFeaturePickGame(const Spin& spin, E_FEATURE_GAME) { UpdateFeaturePickGame(spin->pickGame); }
void SlotGameNet::SetMapInfo(const Spin& spin) {
  if (spin->mapInfo) UpdateMapInfo(spin->mapInfo);
}
void SlotGameNet::SetFeatureCBGame(const Spin& spin, bool isReEnter) {
  GetModel<ISlotGameModel>()->CBGame = spin->cbGame;
  if (isReEnter) ParseSocialTCbGame(spin->cbGame);
}
void SlotGameNet::RefreshCBData(const Slot2::Rsp_RefreshCBData& answer) {
  GetModel<ISlotGameModel>()->CBGame = answer.cbGame;
  SendEvent(NotifyRefreshCBDataEvent{answer.cbGame});
}
void SlotGameNet::UpdateFeatureMainGame(const msg::Sub<Slot2::TThemeInfo>& part) {
  GetModel<ISlotGameModel>()->MainGame = WithWonJackpots(part);
}
void SlotGameNet::UpdateFeatureFreeGame(const msg::Sub<Slot2::TFreeGame>& part) {
  GetModel<ISlotGameModel>()->FreeGame = WithWonJackpots(part);
}
void SlotGameNet::UpdateFeatureBonusGame(const msg::Sub<Slot2::TBonusGame>& part) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  slot->BonusGame = WithWonJackpots(part);
  // FillIn is only for a bonus that the spin has won. Most replies contain an empty bonus, which has to stay empty.
  const auto& spin = slot->SpinResult;
  if (part && spin && std::ranges::count(spin->featureList, int(FeatureBonusGame)) != 0) FillIn(*part, slot->LastBet);
}
void SlotGameNet::UpdateFeaturePickGame(const msg::Sub<Slot2::TPickGame>& part) {
  GetModel<ISlotGameModel>()->PickGame = part;
}
void SlotGameNet::UpdateMapInfo(const msg::Sub<Slot2::TMapInfo>& part) { GetModel<ISlotGameModel>()->MapInfo = part; }

// --- Collected features, and picks ---

void SlotGameNet::TakeFeatures(const std::vector<int>& featureList, const std::vector<int>& finished, int curFeature) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  slot->FeatureNum = int(featureList.size());
  if (!slot->SpinResult) return;
  slot->SpinResult->featureList = featureList;
  if (featureList.size() <= 1) GetSystem<ISlotGameSystem>()->ChangeBonusLevel();
  slot->SpinResult->finishedFeatures = finished;
  slot->SpinResult->curFeature = curFeature;
}

void SlotGameNet::RspCollectCoin(const msg::Sub<Slot2::Rsp_CollectCoin>& answer) {
  LogInfo("RspCollectCoin  " + msg::ToText(*answer));
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  TakeFeatures(answer->featureList, answer->finishedFeatures, answer->curFeature);
  bool* const flags[] = {&slot->HasFreeGame, &slot->HasBonusGame, &slot->HasPickGame};
  if (const auto type = std::size_t(*answer->collectType); type < std::size(flags)) *flags[type] = false;
  const std::int64_t paid = BoundedAdd(slot->FeatureTotalWin(FeatureMainGame), Collected(*slot, *answer->collectType));
  if (answer->themeInfo) {
    KeepOwn(answer->themeInfo, slot->MainGame, !answer->themeInfo->msgBytes->empty());
    UpdateFeatureMainGame(answer->themeInfo);
  }
  if (slot->MainGame && slot->MainGame->ngWin < paid) slot->MainGame->ngWin = paid;
  if (answer->mapInfo) {
    // Without map data, the last map stays. Empty map data mean that the map starts again.
    KeepOwn(answer->mapInfo, slot->MapInfo, answer->mapInfo->msgBytes.has());
    UpdateMapInfo(answer->mapInfo);
  }
  if (const CollectCoin call = std::exchange(collectCoin_, nullptr)) call(*answer);
}

void SlotGameNet::RspDoPick(const msg::Sub<Slot2::Rsp_DoPick>& answer) {
  LogInfo("RspDoPick  " + msg::ToText(*answer));
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  TakeFeatures(answer->featureList, answer->finishedFeatures, answer->curFeature);
  const auto has = [&](E_FEATURE_GAME state) {
    return std::ranges::find(answer->featureList, int(state)) != answer->featureList.end();
  };
  slot->HasPickGame = false;
  slot->HasFreeGame = slot->HasFreeGameInSpin = has(FeatureFreeGame);
  slot->HasBonusGame = slot->HasBonusGameInSpin = has(FeatureBonusGame);
  UpdateFeatureFreeGame(answer->freeGame);
  UpdateFeatureBonusGame(answer->bonusGame);
  UpdateFeaturePickGame(answer->pickGame);
  if (const DoPIck call = std::exchange(doPick_, nullptr)) call(*answer);
}
