#include "features/clubs/club_badge.h"

#include "features/clubs/club_events.h"
#include "features/clubs/clubs.h"

void UserClubBadge::OnInit() {
  ChangClubBadge(Clubs::Model().ClubBadgeIndex);
  Listen<SelectClubBadgeReelEvent>(
      [this](const SelectClubBadgeReelEvent& event) { ChangClubBadge(event.selectIndex); });
}
void UserClubBadge::ChangClubBadge(int index) { ClubSystem::ShowClubIconImg(index, *Header); }
