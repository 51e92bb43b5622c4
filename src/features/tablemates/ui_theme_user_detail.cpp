#include "features/tablemates/ui_theme_user_detail.h"

#include "api/connection.h"
#include "api/level.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/panels/game.h"
#include "api/plat_net.h"
#include "api/profile.h"
#include "api/rank.h"
#include "api/util.h"
#include "engine/templates.h"
#include "features/tablemates/chat_system.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "slot/events/bars.h"
#include "slot/events/table.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/fit_picture.h"

void UIThemeUserDetail::OnInit() {
  AbstractMonoController::OnInit();
  Hide();
}

void UIThemeUserDetail::OnListenButton() {
  BtnMaskDetail->Click([this] { Hide(); });
  BtnZan->Click([this] {
    const std::int64_t liked = requestedID_;
    Hide();
    ChatSystem::Instance().SendLike(liked);
  });
  BtnView->Click([this] {
    const auto shown = statsInfo_;
    Hide();
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyUserInfo,
                            UILobbyUserInfoData{.type = UILobbyUserInfoType::Other, .extraMsg = shown});
  });
}

void UIThemeUserDetail::OnListenEvent() {
  // SPIN and the start of automatic play lie above `BtnMaskDetail`, so a press on them must hide the box, too. A
  // requested box that isn't open yet still opens.
  const auto hideOpenBox = [this] {
    if (node->ActiveSelf()) Hide();
  };
  Listen<OnNotifyBottomSpinClickEvent>([hideOpenBox](const OnNotifyBottomSpinClickEvent&) { hideOpenBox(); });
  Listen<AutoSpinChangeEvent>([hideOpenBox](const AutoSpinChangeEvent& event) {
    if (event.IsStart) hideOpenBox();
  });
  Listen<LabelHelperPickLabelEvent>([hideOpenBox](const LabelHelperPickLabelEvent&) { hideOpenBox(); });
  Listen<OnPlayerLeaveEvent>([this](const OnPlayerLeaveEvent& event) {
    if (event.nUserID == requestedID_) Hide();
  });
  Listen<RspRspExceptionEvent>([this](const RspRspExceptionEvent& event) {
    if (event.Msg->cmd == PlatEvent::GET_USER_STATS_INFO) Hide();
  });
  Listen<RspGetUserStatsInfoEvent>([this](const RspGetUserStatsInfoEvent& event) {
    const auto& stats = event.UserStatsInfo;
    if (requestedID_ != 0 && stats && stats->userBaseInfo && stats->userBaseInfo->userID == requestedID_) Fill(stats);
  });
}

void UIThemeUserDetail::ShowFor(std::int64_t userID, const Node& seat) {
  Hide();
  requestedID_ = userID;
  const Node& strip = *node->Parent();
  const float room = (strip.Size().x - root->Size().x) / 2;
  root->anchoredPosition.x = std::clamp(strip.FromWorld(seat.WorldRect().Center()).x, -room, room);
  GetNet<IPlatNet>()->RsqGetUserStatsInfo(userID);
}

void UIThemeUserDetail::Hide() {
  requestedID_ = 0;
  statsInfo_ = nullptr;
  node->SetActive(false);
}

void UIThemeUserDetail::Fill(const msg::Sub<PlatEvent::UserStatsInfo>& stats) {
  constexpr int kMaxLength = 15, kDigits = 15;
  statsInfo_ = stats;
  const PlatEvent::UserBaseInfo& base = *stats->userBaseInfo;
  const Ref<IUtilSystem> util = GetSystem<IUtilSystem>();
  util->CreateUserHead(*nUserHead, base.picUrl, base.picUrl2, std::max(0, *base.frame));
  lName->SetText(IUtil::GetFitSubStringByLen(*base.nickName, kMaxLength));
  lLevel->SetText("LV  " + std::to_string(base.lv));
  lCoin->SetText(Coins::TransGoldValue(stats->biggestWin, kDigits));
  lZan->SetText(std::to_string(base.likeCount));
  util->ShowUserVipImg(base.vipLv, spVip.Get(), 1, KeepSize(*spVip));
  util->ShowUserCountryImg(base.ipInfo, spCountry.Get(), KeepSize(*spCountry));
  util->ShowUserCountryLocation(base.ipInfo, lCountry.Get());
  const bool hasRank =
      Templates::Known("UserRank") && !GetSystem<ILobbySystem>()->GetIsLock(Define::C_UILobby::LobbyBtnIDEnum::Rank);
  nRank->SetActive(hasRank);
  if (hasRank) util->CreateUserRank(*nRank, base.rankDan);
  node->SetActive(true);
}
