// Wins and coins on the screen, and the way out of a machine.

#include <cmath>

#include "api/effect3d.h"
#include "api/game_config.h"
#include "api/lobby.h"
#include "api/plat.h"
#include "api/pop_ui.h"
#include "api/quest.h"
#include "api/rank.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/switches.h"
#include "api/theme_features.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "player/net/table_net.h"
#include "protocol/PlatData.msg.h"
#include "slot/events.h"
#include "slot/systems/coin_text.h"
#include "slot/systems/slot_game_system.h"
#include "slot/views/ui_big_win.h"
#include "ui/delay_manager.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/ui_collect_coin.h"

namespace {

constexpr std::int64_t kCounting = 1001;  // by which the running count of a text is found
constexpr int kWhole = 12;                // digits that are written out

}  // namespace

// --- Wins ---

UIBigWinType SlotGameSystem::GetBigWinType(std::int64_t bet, std::int64_t totalWin) const {
  using enum UIBigWinType;
  if (bet <= 0 || totalWin <= 0) return NONE;
  const double ratio = double(totalWin) / double(bet);
  for (const auto& [type, from] : {std::pair(UNLIMITE, 50), {MEGA, 30}, {SUPER, 10}, {BIG, 5}, {NICE, 2}})
    if (ratio >= from) return type;
  return SMALL;
}

Task<> SlotGameSystem::ShowBigWinAsync(std::int64_t betCoin, std::int64_t win, bool bCheckIsFinish, UILevel uILevel) {
  const UIBigWinType type = GetBigWinType(betCoin, win);
  if (type < UIBigWinType::NICE || (bCheckIsFinish && !CheckIsSpinFinish())) co_return;
  UIBigWinExtraMsg message{.totalWin = win, .baseBet = betCoin};
  if (type == UIBigWinType::NICE) {
    message.totalWin = GetModel<ISlotGameModel>()->GetTotalWin();
    message.starWin = message.totalWin - win;
    uILevel = UILevel::Common;
  }
  // The callback keeps it until its call is over: this task may end within that.
  const auto closed = std::make_shared<Promised<bool>>(*this);
  OpenBigWin(uILevel, UIBigWinData{.type = type,
                                   .extraMsg = message,
                                   .closeBack = [closed] { closed->Set(true); },
                                   .BCheckIsFinish = bCheckIsFinish});
  co_await *closed;
}

// --- Amounts ---

int SlotGameSystem::Scale() const {
  const QHModelData::CiinZoomCfg cfg = GetModel<IQHModel>()->GetHallZoomCfg();
  return cfg.bDKShow ? cfg.scale : 1;
}

std::string SlotGameSystem::TransGoldByType(const std::string& gold, EGoldShowType type, int overPower,
                                            const GoldTranCfg* extraCfg) {
  return CoinText(gold, extraCfg ? *extraCfg : CoinStyle(type), overPower, Scale());
}
std::string SlotGameSystem::TransGoldValue(std::int64_t gold, int overPower) {
  return TransGoldByType(std::to_string(gold), EGoldShowType::Default, overPower, nullptr);
}
std::string SlotGameSystem::TransSymbolValue(std::int64_t gold, int overPower) {
  return TransGoldByType(std::to_string(gold), EGoldShowType::Default_1, overPower, nullptr);
}
double SlotGameSystem::MultiplyGold_1(double gold) const { return gold * Scale(); }
std::int64_t SlotGameSystem::DivideGold_1(double gold) const {
  const int scale = Scale();
  return scale == 0 ? 0 : std::int64_t(gold) / scale;
}
int SlotGameSystem::GetNumberOfDigits(std::int64_t num) const { return DigitsWithSeparators(num * Scale()); }
std::string SlotGameSystem::GetNumberIndent(std::int64_t num, int indentLevel, int overPower, EGoldShowType type) {
  if (indentLevel == 0) return TransGoldByType(std::to_string(num), type, overPower, nullptr);
  return CoinTextInUnits(num, indentLevel, CoinStyle(type), Scale());
}
std::string SlotGameSystem::GetShownNumberIndent(double num, int indentLevel, EGoldShowType type, int overPower) {
  const auto amount = std::int64_t(num);
  if (indentLevel == 0) return CoinText(std::to_string(amount), CoinStyle(type), overPower);
  return CoinTextInUnits(amount, indentLevel, CoinStyle(type));
}
// In units that fit the bet.
std::string SlotGameSystem::GetNumberIndentSymbol(std::int64_t num) {
  constexpr int kShort = 3;
  const int indent = GetIndent(GetNumberOfDigits(GetSystem<IBetSystem>()->GetCurBet()), kShort);
  return GetNumberIndent(num, indent, kWhole, EGoldShowType::Default_1);
}

// Some players see what the coins are worth in the shop.
void SlotGameSystem::TransGoldToM(Text& text, std::int64_t gold, EGoldShowType type) {
  constexpr int kShort = 3;
  const Ref<IQHModel> switches = GetModel<IQHModel>();
  if (!switches->GetPassCoinShow() || switches->GetShowTS()) {
    text.SetText(TransGoldByType(std::to_string(gold), type, kShort, nullptr));
    return;
  }
  constexpr double kCoinsOfBasePrice = 3'000'000, kPart = 3 / double(1.8F);
  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  const auto vip = plat->VipInfo() ? plat->GetVipInfo(plat->VipInfo()->vipLv) : nullptr;
  const double perCoin = (GetSystem<IRankSystem>()->SectionStoreAdd() + (vip ? double(*vip->coinMult) : 1)) *
                         (plat->Mult() ? double(*plat->Mult()->lvMult) : 1) * kCoinsOfBasePrice;
  const double price = double(gold) / perCoin * kPart;
  auto whole = std::int64_t(price);
  if (int(price * 10) % 10 == 0 && whole > 1) --whole;
  text.SetText("$" + std::to_string(whole) + ".99");
  text.color = {1, 1, 1, 1};
}

// --- Counting ---

Tween* SlotGameSystem::ShowCoinAnimation(Text& txt, std::int64_t start, std::int64_t end,
                                         std::function<void()> callback, EGoldShowType type, int overPower,
                                         int indentLevel, float time, bool bNeedSep) {
  Tweens::Kill(txt, kCounting, Ending::Complete);
  const auto write = [this, &txt, type, overPower, indentLevel, bNeedSep](std::int64_t gold) {
    std::string text = indentLevel >= 0 ? GetNumberIndent(gold, indentLevel, kWhole, type)
                                        : TransGoldByType(std::to_string(gold), type, overPower, nullptr);
    if (!bNeedSep) std::erase(text, ',');
    txt.SetText(std::move(text));
  };
  return TweenTo([] { return 0.0; },
                 [write, start, end](double part) { write(start + std::int64_t(double(end - start) * part)); }, 1, time)
      ->SetEase(Ease::Linear)
      ->SetTarget(txt)
      ->SetId(kCounting)
      ->SetRealTime(Define::C_Common::IsEnterSocial)
      ->OnComplete([write, end] { write(end); })
      ->OnKill(std::move(callback));
}

void SlotGameSystem::ShowCoinFlyAnimation(const CollectObjParams& objParams, Node& parent,
                                          std::function<void()> callback, bool needSendChange, bool needShowCoin) {
  ShowCollectCoin(parent, {objParams, needShowCoin, std::move(callback), needSendChange});
}

void SlotGameSystem::ShowDiomondAnimation(Text& txt, std::int64_t start, std::int64_t end, float time) {
  const auto write = [&txt](std::int64_t amount) { txt.SetText(std::to_string(amount)); };
  TweenTo([] { return 0.0; },
          [write, start, end](double part) { write(start + std::int64_t(double(end - start) * part)); }, 1, time)
      ->SetEase(Ease::Linear)
      ->SetTarget(txt)
      ->OnComplete([write, end] { write(end); });
}

Ref<Node> SlotGameSystem::CollectFLy(Node& start, Node& end, Node& flyEffect, std::function<void()> cancelBack,
                                     float time, float destroyTime, Node* parent, float waitTime) {
  flyEffect.SetParent(parent ? parent : end.Parent(), Keep::Local);
  flyEffect.SetPosition(start.Position());
  flyEffect.scale = {1, 1, 1};
  Sequence(flyEffect)
      ->AppendInterval(waitTime)
      ->Append(MoveTo(flyEffect, end.Position(), time))
      ->AppendCallback(std::move(cancelBack))
      ->AppendInterval(destroyTime)
      ->OnComplete([flying = Ref(&flyEffect)] {
        if (flying) flying->DestroyLater();
      });
  return &flyEffect;
}

void SlotGameSystem::NotifyCoinAnimEnd() { SendEvent(NotiffyCoinAnimEndEvent{}); }

// --- Leaving ---

int SlotGameSystem::GetCurLocalThemeId() const {
  const auto table = GetModel<ITableModel>()->GetTableInfo();
  return table ? IGameModel::TransLocalThemeId(table->gameType) : -1;
}

void SlotGameSystem::ReqLeaveTable(bool bForce) {
  if (bForce) GetModel<ITableModel>()->IsInTable(false);
  TableNet::Instance().ReqLeaveTable(true);
  GetSystem<ISDKSystem>()->ReqQHKey();
  GetSystem<IEffect3DSystem>()->UnLoadEffect();
  BackToLobby(false, {});
}

void SlotGameSystem::BackToLobby(bool openFeatureTheme, std::function<void()> callback) {
  if (!openFeatureTheme) GetModel<IWorldHuntModel>()->CurBet = 0;
  const bool isInQuest = GetModel<IQuestModel>()->IsInQuest();
  ++GetModel<ILobbyModel>()->BackToLobbyTimes;
  UILoadingTableData loading{.sceneName = "LobbyScene", .type = LoadingType::TransToLobby};
  if (openFeatureTheme) {
    loading.type = LoadingType::HideAnim;
    loading.LoadFinishBack = std::move(callback);
  } else if (isInQuest) {
    loading.type = LoadingType::TransToLobbyDiy;
    loading.WaitStartTime = 1;
    loading.LoadStartBack = [this] { GetSystem<IQuestSystem>()->LeaveMachine(); };
    loading.LoadFinishBack = [this] { GetSystem<IQuestSystem>()->ArriveFromMachine(); };
  } else {
    loading.LoadFinishBack = [this] {
      DelayManager::WaitTime(1, [this] { GetSystem<IPopUISystem>()->PopSceneUI(PopScene::BackToLobby); });
    };
  }
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UILoadingTable, std::move(loading));
}
