// The lobby's top bar: the player's picture, name, level, coins and diamonds.

#include "features/lobby/ui_lobby_top.h"

#include "api/account.h"
#include "api/balance.h"
#include "api/connection.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lobby.h"
#include "api/lobby_button.h"
#include "api/lobby_modules.h"
#include "api/machine_events.h"
#include "api/panels/game.h"
#include "api/panels/sales.h"
#include "api/profile_model.h"
#include "api/report.h"
#include "api/sound.h"
#include "api/treasure.h"
#include "api/user.h"
#include "api/util.h"
#include "api/vip_model.h"
#include "engine/draw/palette.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "features/lobby/lobby_skins.h"
#include "features/lobby/mission_unlock_tip.h"
#include "features/lobby/panel_ids.h"
#include "features/lobby/profile/new_looks.h"
#include "features/lobby/profile/profile_events.h"
#include "features/lobby/ui_lobby_buy.h"
#include "framework/ui_kit.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/treasure.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_counter.h"
#include "ui/coins/gold_kinds.h"
#include "ui/coins/pending_diamonds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/panel_classes.h"
#include "ui/widgets/fit_picture.h"
#include "ui/widgets/level_bar.h"
#include "ui/widgets/skin/auto_skin_change.h"
#include "ui/words.h"

using namespace Define;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr int kDigits = 12;  // longer amounts of coins are shortened

}  // namespace

void UILobbyTop::OnInit() {
  constexpr float kTipDelay = 2;
  AbstractMonoController::OnInit();
  ChangeWithLounge(*node);
  auto* const nameColor = lValue->node->Add<AutoSkinTextChange>();
  nameColor->ArrNormalColor = {palette::kText, palette::kTitle};
  nameColor->UpdateSkin(true);
  GetSystem<IUtilSystem>()->CreateUserHead(*nUserHead);
  if (const auto buy = ResLoader::Allocate(*this)->Instantiate<UILobbyBuy>("UILobbyBuy", nBuy.Get())) buy->SetBg(true);
  ResLoader::Allocate(*this)->Instantiate(kLevelTicker, nDouble.Get());
  const auto offer = [](Node& part, int panel) { part.SetActive(FindPanelClass(panel) != nullptr); };
  constexpr float kWidthBesideShop = 214;
  offer(*nBuy, LayerID::UILobbyShop);
  if (nBuy->ActiveSelf()) GlodValue->node->SetWidth(kWidthBesideShop);
  offer(*btn_diamon->node, LayerID::UILobbyShop);
  offer(*BtnMail->node, LayerID::UIEmail);
  offer(*BtnSet->node, LayerID::UISet);
  AddRedPoint(*AvtBtn->node, [] { return NewLooks::Waiting(); }, {48, 48}, RedPointTips::PointType::NoNum);
  AddRedPoint(*btn_vip->node, [] { return WaitingAt(LobbyButton::Id::Vip); }, {46, 20}, RedPointTips::PointType::NoNum);
  constexpr float kDotScale = 0.8F;
  AddRedPoint(*BtnTreaSure->node, LobbyButton::Id::Treasure, {16, 20}, kDotScale);
  AddRedPoint(*BtnMail->node, LobbyButton::Id::Email, {20, 18}, kDotScale);
  GlodValue->node->GetOrAdd<GoldCounter>();
  UpdateUI();
  UpdateLevelProgressSprite();
  UpdateTreasureState();
  ::After(*this, kTipDelay, [this] { ShowGetKeyTip(); });
}

void UILobbyTop::OnListenButton() {
  const auto open = [](int panel) { return [panel] { LayerManager::OpenPanel(panel); }; };
  AvtBtn->Click([this] {
    GetSystem<ISoundSystem>()->PlaySound("hall_information");
    LayerManager::OpenPanel(LayerID::UILobbyUserInfo);
  });
  LvBtn->Click([this] { ShowTip(); });
  btn_gold->Click(open(LayerID::UILobbyShop));
  btn_diamon->Click(open(LayerID::UILobbyShop));
  btn_vip->Click([this] { GetSystem<ILobbySystem>()->OpenVipInfo(); });
  BtnMail->Click([this] { GetSystem<ILobbySystem>()->GoToGuide(C_UILobby::LobbyBtnIDEnum::Email); });
  BtnSet->Click(open(LayerID::UISet));
  BtnTreaSure->Click([this] { GetSystem<ILobbySystem>()->GoToGuide(C_UILobby::LobbyBtnIDEnum::Treasure); });
}

void UILobbyTop::OnListenEvent() {
  constexpr float kRollTime = 1;
  constexpr double kKeyTipDelay = 0.5;
  const auto keyTip = [this] { ::After(*this, kKeyTipDelay, [this] { ShowGetKeyTip(); }); };
  Listen<GoldChangeEvent>([this](const GoldChangeEvent& event) {
    Coins::ShowCoinAnimation(*GlodValue, event.OldGold, event.NewGold, {}, EGoldShowType::Default, kDigits, -1,
                             kRollTime);
  });
  Listen<DiamondChangeEvent>([this](const DiamondChangeEvent& event) {
    Coins::ShowDiomondAnimation(*DiomondValue, event.OldDiamond, event.NewDiamond, kRollTime);
  });
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { UpdateUI(); });
  Listen<RspVipLevelUpEvent>([this](const RspVipLevelUpEvent&) { ShowVip(); });
  Listen<ChangeNameEvent>([this](const ChangeNameEvent& event) {
    constexpr int kMaxNewNameLength = 15;
    lValue->SetText(IUtil::GetFitSubStringByLen(event.Name, kMaxNewNameLength));
  });
  Listen<UpdateDoubleEvent>([this](const UpdateDoubleEvent&) { UpdateLevelProgressSprite(); });
  Listen<RspGetTreasureUserInfoEvent>([this](const RspGetTreasureUserInfoEvent&) { UpdateTreasureState(); });
  Listen<RspTreasureOutCorKeyEvent>([keyTip](const RspTreasureOutCorKeyEvent&) { keyTip(); });
  Listen<SlotPauseEvent>([keyTip](const SlotPauseEvent& event) {
    if (!event.needPause) keyTip();
  });
  Listen<Rsp_ChangeUserIpInfoEvent>([this](const Rsp_ChangeUserIpInfoEvent&) { ShowCountry(); });
}

void UILobbyTop::ShowCountry() {
  GetSystem<IUtilSystem>()->ShowUserCountryImg(GetModel<IProfileModel>()->Country(), spCountry.Get(),
                                               KeepSize(*spCountry));
}

void UILobbyTop::UpdateUI() {
  constexpr int kMaxNameLength = 8;
  const Ref<IAccountModel> user = GetModel<IAccountModel>();
  const Ref<ILevelModel> levels = GetModel<ILevelModel>();
  lValue->SetText(IUtil::GetFitSubStringByLen(user->NickName(), kMaxNameLength));
  ShowVip();
  DiomondValue->SetText(std::to_string(PendingDiamonds::Shown()));
  GlodValue->SetText(Coins::TransGoldValue(GetModel<IUserModel>()->VisibleGold(), kDigits));
  Lvl->SetText(levels->Level_S0());
  const float part = float(GetModel<IUserModel>()->Exp()) / float(levels->LastNeedExp());
  UpdateLevelProgress(part < 1 ? part : 1);  // also shows a full bar if LastNeedExp is 0
  ShowCountry();
}

void UILobbyTop::ShowVip() {
  const auto vip = GetModel<IVipModel>()->VipInfo();
  const int tier = vip ? *vip->vipLv : 0;
  VipValue->SetText(Words::Vip(tier));
  GetSystem<IUtilSystem>()->ShowUserVipImg(tier, VipIcon.Get(), 1, KeepSize(*VipIcon));
}

void UILobbyTop::UpdateLevelProgress(float part) {
  constexpr float kMinFill = 0.14F;  // part of the bar that is always filled, because its ends are round
  const float room = LvProgress->node->Parent()->Size().x;
  LvProgress->node->SetWidth(room * (kMinFill + (1 - kMinFill) * part));
}

void UILobbyTop::UpdateLevelProgressSprite() { LvProgress->SetColor(LevelBarColor()); }

void UILobbyTop::ShowTip() {
  if (TipNode->ChildCount() == 0) ResLoader::Allocate(*this)->Instantiate("UILevelTip", TipNode.Get());
  if (auto* const tip = TipNode->GetBelow<ILevelTip>(Inactive::Include)) tip->Open();
}

// --- Treasure keys ---

void UILobbyTop::UpdateTreasureState() {
  const auto info = GetModel<ITreasureModel>()->TreasureInfo();
  BtnTreaSure->Show(info && info->cfg && info->cfg->pluginOpen == 1);
  // The treasure button swings while the player can open a chest.
  constexpr float kSwingAngle = 14, kTime = 0.35F;
  const Ref<ITreasureModel> treasure = GetModel<ITreasureModel>();
  const bool isReady = info && treasure->isoping() && treasure->CheckIsExistOpenBox();
  if (isReady == bool(swinging_)) return;
  if (swinging_) swinging_->Kill();
  swinging_ = nullptr;
  Vec3& turned = BtnTreaSure->node->rotation;
  turned.z = isReady ? -kSwingAngle : 0;
  if (isReady)
    swinging_ =
        RotateTo(*BtnTreaSure->node, {0, 0, kSwingAngle}, kTime)->SetEase(Ease::InOutSine)->SetLoops(-1, Loop::Yoyo);
}

void UILobbyTop::ShowGetKeyTip() {
  const Ref<ITreasureModel> treasure = GetModel<ITreasureModel>();
  if (!treasure->isoping() || IsCovered() || !treasure->IsGetTipKey()) return;
  treasure->MarkTipKeySeen();
  UpdateTreasureState();
  LayerManager::OpenPanel(LayerID::MissionUnlockTip, MissionUnlockTipData{.worldPos = BtnTreaSure->node->Position(),
                                                                          .tips = "Got key, try to\nunlock box now.",
                                                                          .bBottom = true,
                                                                          .Offset = {80, -83},
                                                                          .bAutoClose = true,
                                                                          .fWatiTime = 5});
}
