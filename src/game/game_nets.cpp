#include "game/game_nets.h"

#include "features/mail/mail_net.h"
#include "player/net/achieve_net.h"
#include "player/net/daily_giving_net.h"
#include "player/net/table_net.h"
#include "sdk/sdk.h"

// Adds the game's nets. Each net sends and receives the server's messages on one subject, such as mails.
void UseGameNets() {
  UseSdk({
      ModuleOf<AchieveNet>("RodiRAZ.AchieveNet"),
      ModuleOf<DailyGivingNet>("RodiRAZ.DailyGivingNet"),
      ModuleOf<MailNet>("RodiRAZ.MailNet"),
      ModuleOf<TableNet>("RodiRAZ.TableNet"),
  });
}
