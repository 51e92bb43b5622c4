#include "features/clubs/club_model.h"

#include "api/account.h"
#include "api/plat.h"
#include "api/stamp.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"

using namespace PlatEvent;
using msg::Sub;

void ClubModel::SelfClubInfo(const Sub<PlatEvent::ClubInfo>& club) {
  own_ = club;
  if (!club) return;
  Chats& all = chats_[std::size_t(EnumClubChatSort::All)];
  all = club->chats;
  // Removes requests for stamps of an earlier season. The current season is known once the server has sent the player's
  // stamps.
  const int season = GetArchitecture().GetModel<IStampModel>()->CurSeason();
  if (GetArchitecture().GetModel<IPlatModel>()->Section<UserStampInfo>())
    std::erase_if(all, [season](const Sub<ChatInfo>& chat) {
      const auto& wanted = chat->itemHelp;
      return chat->type == ClubChatType::Request && wanted && wanted->itemType == ClubChatItemHelpType::Stamp &&
             wanted->stamp && wanted->stamp->season != season;
    });
  InitChatRecorList();
}

// --- Members ---

Sub<ClubMemberInfo> ClubModel::Member(std::int64_t userID) const {
  if (!own_) return {};
  const auto found =
      std::ranges::find_if(own_->memList, [userID](const auto& member) { return member->userID == userID; });
  return found == own_->memList.end() ? Sub<ClubMemberInfo>() : *found;
}

int ClubModel::SelfRoleID() const {
  const auto self = Member(GetArchitecture().GetModel<IAccountModel>()->UserID());
  return self ? *self->roleID : int(ClubRoleIDType::Other);
}

std::int64_t ClubModel::ClubHighestPoint() const {
  std::int64_t highest = 0;
  if (own_)
    for (const auto& member : own_->memList) highest = std::max(highest, *member->point);
  return highest;
}

std::int64_t ClubModel::LeaderID() const {
  if (own_)
    for (const auto& member : own_->memList)
      if (member->roleID == ClubRoleIDType::Leader) return member->userID;
  return 0;
}

void ClubModel::UpdateMemberInfo(const Rsp_SyncClubMem& change, std::int64_t ownID) {
  if (!own_) return;
  auto& members = own_->memList;
  const auto remove = [&members](auto&& leaves) {
    const auto found = std::ranges::find_if(members, leaves);
    if (found != members.end()) members.erase(found);
  };
  const auto isMember = [&change](const auto& member) { return member->userID == change.userID; };
  const auto setRole = [&](int role) {
    if (const auto member = Member(change.userID)) member->roleID = role;
  };
  switch (change.oper) {
    case ClubOperMemType::BindAdmin:
      return setRole(ClubRoleIDType::Admin);
    case ClubOperMemType::UnBindAdmin:
      return setRole(ClubRoleIDType::Other);
    case ClubOperMemType::KickOut:
      return remove(isMember);
    case ClubOperMemType::Join:
      if (change.memberInfo) members.push_back(change.memberInfo);
      return;
    case ClubOperMemType::SelfKickOut:
      if (change.userID == ownID)
        own_ = nullptr;
      else
        remove(isMember);
      return;
    case ClubOperMemType::PostLeader:  // another member becomes leader, because the old one has left
      remove([](const auto& member) { return member->roleID == ClubRoleIDType::Leader; });
      return setRole(ClubRoleIDType::Leader);
    default:
      return;
  }
}

void ClubModel::UpdateMemberPoint(const Rsp_NotifyClubAddPoint& change, std::int64_t userID) {
  if (!own_) return;
  if (const auto member = Member(userID)) member->point = *change.point;
  own_->curPoint = *change.clubCurPt;
}

void ClubModel::RemoveInviteList(std::int64_t clubID) {
  std::erase_if(ClubInvitedList, [clubID](const auto& invitation) { return invitation->clubId == clubID; });
}

// --- Chat ---

void ClubModel::UpdateSyncClubChat(const Rsp_SyncClubChat& change) {
  enum { kNew, kChanged };
  Chats& all = chats_[std::size_t(EnumClubChatSort::All)];
  if (!change.chatInfo) return;
  if (change.oper == kNew) all.push_back(change.chatInfo);
  if (change.oper == kChanged) {
    const auto known =
        std::ranges::find_if(all, [&](const auto& chat) { return chat->msgID == change.chatInfo->msgID; });
    if (known != all.end()) *known = change.chatInfo;
  }
  InitChatRecorList();
}

void ClubModel::InitChatRecorList() {
  Chats& all = chats_[std::size_t(EnumClubChatSort::All)];
  const auto isRequest = [](const auto& chat) { return chat->type == ClubChatType::Request; };
  std::erase_if(all, [&](const auto& chat) { return isRequest(chat) && !CheckIsInClub(chat->sendUserID); });
  std::ranges::stable_sort(all, {}, [](const auto& chat) { return *chat->sendTime; });
  Chats &words = chats_[std::size_t(EnumClubChatSort::Chat)],
        &requests = chats_[std::size_t(EnumClubChatSort::Request)];
  words.clear(), requests.clear();
  for (const auto& chat : all) (isRequest(chat) ? requests : words).push_back(chat);
}

Sub<ChatInfo> ClubModel::GetAwardChatInfo(std::int64_t userID) const {
  for (const auto& chat : GetChatRecordList(EnumClubChatSort::Request))
    if (chat->sendUserID == userID && chat->status == ClubHelpStatus::Filled) return chat;
  return {};
}
