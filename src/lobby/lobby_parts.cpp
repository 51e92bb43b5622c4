#include "lobby/lobby_parts.h"

#include "engine/templates.h"
#include "lobby/profile/choose_item.h"
#include "lobby/ui_lobby_bottom.h"
#include "lobby/ui_lobby_buy.h"
#include "lobby/user_head.h"

void AddLobbyParts() {
  Templates::Add<UserHead>("UserHead");
  Templates::Add<ChooseHead>("ChooseHead");
  Templates::Add<ChooseFrame>("ChooseFrame");
  Templates::Add<ChooseTheme>("ChooseTheme");
  Templates::Add<UILobbyBuy>("UILobbyBuy");
  Templates::Add<SeasonBottom>("UIChrisLobbyBottom");
  Templates::Add<SeasonBottom>("UIChunJieLobbyBottom");
}
