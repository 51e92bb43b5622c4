#include "api/account.h"
#include "api/panels/game.h"
#include "api/server_clock.h"
#include "base/utf.h"
#include "features/clubs/club_panels.h"
#include "features/clubs/club_rows.h"
#include "features/clubs/clubs.h"
#include "features/clubs/panel_ids.h"
#include "ui/panels/layer_manager.h"
#include "ui/words.h"

namespace LayerID = Define::C_Layer::LayerID;

void UIClubItemMember::OnListenButton() {
  BtnDetails->Click([this] { onClickMember(); });
}

void UIClubItemMember::Refresh(const msg::Sub<PlatEvent::ClubMemberInfo>& member, std::int64_t highestPoints) {
  constexpr int kMaxLength = 9, kShortLength = 8;
  data_ = member;
  const std::string& name = *member->nickName;
  lName->SetText(Utf16Length(name) > kMaxLength ? Utf16Cut(name, kShortLength) + "..." : name);
  lPointNum->SetText(std::to_string(member->point));
  lHelpNum->SetText(std::to_string(member->help));
  lLevel->SetText(Words::Level(member->level));

  const bool isOnline = member->online == 1;
  const std::string status =
      ClubSystem::GetLastLoginStatus(GetSystem<IServerClock>()->GetServerTime(), member->lastLogin, isOnline);
  for (const auto& state : {&lState1, &lState2}) (*state)->SetText(status);
  lState1->Show(isOnline);
  lState2->Show(!isOnline);

  const bool isBest = highestPoints > 0 && member->point == highestPoints;
  const int badge = member->roleID == ClubRoleIDType::Other ? (isBest ? 2 : -1) : int(*member->roleID);
  constexpr const char* kRoles[] = {"Leader", "Admin", "MVP"};
  for (int i = 0; i < roles_.Count(); ++i) {
    roles_[i]->SetActive(i == badge);
    if (i == badge)
      roles_[i]->GetBelow<Text>(Inactive::Include)->SetText(std::string(isBest && i < 2 ? "MVP/" : "") + kRoles[i]);
  }

  const bool isSelf = member->userID == GetModel<IAccountModel>()->UserID();
  BgOwn->SetActive(isSelf);
  if (!head_)
    head_ =
        GetSystem<IUtilSystem>()->CreateUserHead(*nUserHead, member->picUrl, member->picUrl2, member->frame, isSelf);
  else
    head_->ChangeUserHead(member->picUrl, member->picUrl2, member->frame, isSelf);
}

void UIClubItemMember::onClickMember() {
  ClubModel& model = Clubs::Model();
  model.ClubSelectMemberInfo = data_;
  if (data_->userID == GetModel<IAccountModel>()->UserID())
    LayerManager::OpenPanel(LayerID::UILobbyUserInfo);
  else if (model.SelfRoleID() == ClubRoleIDType::Other)
    Clubs::System().ShowMember(data_->userID);
  else
    LayerManager::OpenPanel(LayerID::UIClubMemberMenu, UIClubMemberMenuData{.position = BtnDetails->node->Position()});
}
