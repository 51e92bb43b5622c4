#include "slot/social/social_system.h"

#include <ranges>

#include "api/account.h"
#include "api/constants.h"
#include "api/lobby.h"
#include "api/machine.h"
#include "api/table.h"
#include "api/tables_model.h"
#include "api/theme_tools.h"
#include "api/util.h"
#include "engine/audio.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/events/table.h"

void SocialModel::Reset() {
  SocialGameType1.clear(), CBResult.clear(), CBResult_Replay.clear();
  CBPlay.clear(), CBPlay_Replay.clear();
  CBResultList.clear(), CBUserCacheList.clear();
  IsTrigger = false;
}

void SocialModel::ClearSocialUsers() {
  if (SocialGameType1) SocialGameType1->socialUsers = std::exchange(CBUserCacheList, {});
}

void ShowTableUser(const Slot2::TCbUser& user, Image* head) {
  const Vec2 size = head->node->Size();
  GameApp::Interface().GetSystem<IUtilSystem>()->ShowUserHeadImg(user.picUrl, user.picUrl2, head,
                                                                 [head = Ref(head), size](const AssetRef<Sprite>&) {
                                                                   if (head) head->node->SetSize(size);
                                                                 });
}

SocialSystem& SocialSystem::Current() {
  return static_cast<SocialSystem&>(*GameApp::Interface().GetSystem<ISocialSystem>());
}

// --- Pausing the machine ---

void SocialSystem::Pause(bool isPaused) {
  constexpr std::string_view kStay[] = {"UIBottomNormalNode", "UITop_Normal", "UIThemeTool"};
  Tweens::SetRealTime(isPaused);
  Audio::SetPaused(isPaused);
  Define::C_Common::IsEnterSocial = isPaused;
  for (Node* const panel : UIKit::Root().GetTransform(UILevel::PopUI)->Children())
    if (std::ranges::count(kStay, std::string_view(panel->name)) == 0) panel->scale = isPaused ? Vec3() : Vec3{1, 1, 1};
}

void SocialSystem::ChangePopUI(bool isHidden) {
  for (const UILevel level : {UILevel::PopUI, UILevel::System})
    UIKit::Root().GetTransform(level)->scale = isHidden ? Vec3() : Vec3{1, 1, 1};
}

void SocialSystem::EnterSocial() {
  Time::SetScale(0);
  Pause(true);
}

void SocialSystem::ExitSocial() {
  Time::SetScale(1);
  Pause(false);
  ChangePopUI(false);
  GetSystem<IThemeToolSystem>()->ResetPos();
  SendEvent(ExitSocialEvent{});
}

// --- Data from the server ---

bool SocialSystem::HasSocialPlaying() const {
  const auto isRecent = [this](const auto& result) {
    return !GetSystem<ILobbySystem>()->CheckIsSocialFinish(result->triggerTime);
  };
  return Define::C_Common::IsEnterSocial || std::ranges::any_of(GetModel<ISocialModel>()->CBResultList, isRecent);
}

msg::Sub<PlatEvent::SocialCfg> SocialSystem::GetSocialCfg() {
  const int machine = GetModel<ITableModel>()->GetCurThemeId();
  return machine < 0 ? nullptr : GetModel<ITablesModel>()->GetSocialCfg(machine);
}

msg::Sub<Slot2::TCbUser> SocialSystem::GetLastTrigerAvatar() const {
  const auto& game = GetModel<ISocialModel>()->SocialGameType1;
  if (!game) return {};
  for (const auto& user : game->socialUsers | std::views::reverse)
    if (user->userID == GetModel<IAccountModel>()->UserID()) return user;
  return {};
}

std::int64_t SocialSystem::GetSocailTotalWin(const Slot2::TCbResult& result) const {
  const auto own = std::ranges::find(result.usersWin, GetModel<IAccountModel>()->UserID(),
                                     [](const auto& user) { return *user->userID; });
  return own == result.usersWin.end() ? 0 : *(*own)->win;
}
