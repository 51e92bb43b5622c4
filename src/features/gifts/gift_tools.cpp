#include "features/gifts/gift_tools.h"

#include "api/connection.h"
#include "api/gifts.h"
#include "api/guide.h"
#include "api/level.h"
#include "api/lobby.h"
#include "api/lobby_changes.h"
#include "features/gifts/gift_model.h"
#include "features/gifts/gift_tool_events.h"
#include "features/gifts/messages.h"
#include "player/config/sprite_atlas_manager.h"
#include "protocol/PlatData/gifts.msg.h"
#include "ui/widgets/time_left_update.h"

void GiftTool::Refresh() { node->SetActive(GetSystem<ILobbySystem>()->CheckBtnIDExist(type)); }

void GiftTool::OnListenEvent() {
  const auto refresh = [this](const auto&) { Refresh(); };
  Listen<CheckRookieEvent>(refresh);
  Listen<NotiffyRefreshDayEvent>(refresh);
  Listen<NotiffyShowSpeedGift>(refresh);
  Listen<NotiffyShowFirstPayGift>(refresh);
  Listen<MonthCardChangeEvent>(refresh);
  Listen<ShowNormalGiftChangeEvent>(refresh);
  Listen<ShowLimitGiftChangeEvent>(refresh);
  // The server sends this reply after a reconnect, when the offers may have changed.
  Listen<RspGetPlatInfoEvent>(refresh);
}

void ToolMonthCard::OnListenEvent() {
  GiftTool::OnListenEvent();
  Listen<NotiffyRefreshDayEvent>([](const NotiffyRefreshDayEvent&) { ReqGetUserMonthCardInfo(); });
}

void ToolNormalGift::Refresh() {
  GiftTool::Refresh();
  const std::string look = GetSystem<IGiftSystem>()->GetNormalGiftIconPath();
  Icon->SetSprite(SpriteAtlasManager::Instance().GetSprite("ABButtonModuleRight", look));
}

void ToolLimitGift::Refresh() {
  GiftTool::Refresh();
  const auto offer = GiftModel::Instance().LimitGiftInfo;
  if (!node->ActiveSelf() || !offer || offer->deadLine < 0) return;
  lTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
      offer->deadLine, [this](const std::string& text, std::chrono::seconds) { lTime->SetText(text); },
      [this] { GetModel<IGiftModel>()->IsShowLimitGift(false); }, true);
}
