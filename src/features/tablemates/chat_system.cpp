#include "features/tablemates/chat_system.h"

#include "api/game_app.h"
#include "api/sdk_system.h"
#include "api/server_clock.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "base/time_units.h"
#include "features/tablemates/panel_ids.h"
#include "features/tablemates/player_model.h"
#include "protocol/SDK_Table.msg.h"
#include "sdk/modules/gfw_table.h"
#include "ui/panels/layer_manager.h"

ChatSystem& ChatSystem::Instance() { return static_cast<ChatSystem&>(*GameApp::Interface().GetSystem<IChatSystem>()); }

void ChatSystem::OnInit() {
  Listen<SayToAllEvent>([this](const SayToAllEvent& event) { SendChatMsg(event.content, event.type); });
}

void ChatSystem::ShowChatMsg(const ChatMsgData& line) {
  const auto type = ChatMsgType(line.type);
  if (type == ChatMsgType::Text || type == ChatMsgType::Emoji || type == ChatMsgType::Social)
    SendEvent(OnChatMsgEvent{line});
}

// Sends a message, and shows it at once. The server sends the message back, but that copy isn't shown.
void ChatSystem::SendChatMsg(const std::string& content, ChatMsgType type, std::int64_t ToUserID) {
  const PlayerDataRef self = PlayerModel::Instance().GetPlayerInfoByViewID(0);
  if (!self) return;
  ShowChatMsg({.fromUserID = self->userID,
               .sContent = content,
               .fromName = self->nickName,
               .type = int(type),
               .isMan = self->sex == 1});
  GFW_Table::UserIds only;
  if (ToUserID != kEverybody) only.push_back(ToUserID);
  BaseModule::Module<GFW_Table>().SendChatMessage(content, {}, only, int(type));
}

void ChatSystem::OnChatMessage(const msg::Sub<vexosdk::Ans_Pro_Chat>& msg, const std::shared_ptr<PlayerInfo>& player) {
  const int view = PlayerModel::Instance().GetViewIDByUserID(player->userID);
  if (view > 0)
    ShowChatMsg({.fromUserID = msg->fromUserID,
                 .viewSeatID = view,
                 .sContent = *msg->msg,
                 .fromName = *msg->fromNickName,
                 .type = msg->type,
                 .isMan = player->sex == 1});
}

bool ChatSystem::SendLike(std::int64_t ToUserID) {
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const std::string key = std::string(Define::S_UIThemeUser::DianZan) + "_" + std::to_string(ToUserID);
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  if (now - storage->GetDataByIdOr<std::int64_t>(key) < kDaySeconds) {
    GetSystem<ISDKSystem>()->ShowToast("You already liked this player in the last 24 hours!");
    return false;
  }
  storage->SetDataById(key, now);
  BaseModule::Module<GFW_Table>().SendInteractiveExpr(int(ChatInteractiveType::DianZan), {ToUserID});
  return true;
}

void ChatSystem::OpenUIChat() { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIChat); }
void ChatSystem::ControlChatEnter(bool bShow) {
  if (chatEnter) chatEnter->SetActive(bShow);
}
