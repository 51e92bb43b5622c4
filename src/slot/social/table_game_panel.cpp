#include "slot/social/table_game_panel.h"
#include "ui/panels/panel_transitions.h"

#include "api/account.h"
#include "api/util.h"
#include "engine/log.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/social/social_system.h"
#include "slot/social/table_emotes.h"
#include "slot/social/table_panels.h"
#include "slot/sound/slot_sound.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"

Task<> TableGamePanel::ShowBanner(std::string words, float seconds) {
  constexpr float kGrowTime = 0.4F, kFadeTime = 0.25F;
  Node& banner = *node->FindDeep("Banner");
  banner.FindDeep("TextBanner")->Get<Text>()->SetText(words);
  banner.SetActive(true);
  banner.scale = {0.3F, 0.3F, 1};
  ScaleTo(banner, 1, kGrowTime)->SetEase(Ease::OutBack);
  co_await DelayManager::WaitTimeAsync(seconds - kFadeTime);
  FadeOut(banner, kFadeTime);
  co_await DelayManager::WaitTimeAsync(kFadeTime);  // the next banner may follow at once, in the same place
}

void TableGamePanel::OnListenButton() {
  btn_close->Click([this] { AskToLeave(); });
}

void TableGamePanel::OnOpen() {
  const auto data = Data<TableGameData>();
  result_ = data->result, play_ = data->play;
  GetSystem<IUtilSystem>()->ChangeToUnscaled(*node);
  btn_close->Show(data->isReplay);
  ShowPlayers();
  Begin();
  StartRoutine(RunToEnd());
}

std::vector<msg::Sub<Slot2::TCbUser>> TableGamePanel::Players() const {
  auto users = Result().usersWin;
  const auto own = std::ranges::find_if(users, [this](const auto& user) { return IsOwn(*user); });
  if (own != users.end()) std::iter_swap(users.begin(), own);
  return users;
}

void TableGamePanel::ShowPlayers() {
  const auto users = Players();
  for (int i = 0; i < players.Count(); ++i) {
    const bool isThere = std::size_t(i) < users.size();
    players[i]->SetActive(isThere);
    if (!isThere) continue;
    const Slot2::TCbUser& user = *users[std::size_t(i)];
    ShowTableUser(user, players[i]->FindDeep("Head")->Get<Image>());
    GetSystem<IUtilSystem>()->SetName(*players[i]->FindDeep("Name")->Get<Text>(), IsOwn(user) ? "YOU" : *user.nickName);
    heads_[user.userID] = players[i]->FindDeep("Head");
  }
  if (Node* const faces = node->FindDeep("Faces")) faces->Add<TableEmotes>()->Init(heads_, {.interval = 2});
}

void TableGamePanel::ShowCount(const Slot2::TCbUser& user, int count) {
  const auto head = heads_.find(user.userID);
  if (head != heads_.end()) head->second->Parent()->FindDeep("Places")->Get<Text>()->SetText(std::to_string(count));
}

Task<> TableGamePanel::RunToEnd() {
  try {
    co_await Run();
  } catch (const std::exception& error) {
    // The machine waits for the game's end. So a game that fails ends here.
    LogError(std::string("The table's game failed: ") + error.what());
  }
  Data<TableGameData>()->closed->Set(true);
}

bool TableGamePanel::IsOwn(const Slot2::TCbUser& user) const {
  return user.userID == GetModel<IAccountModel>()->UserID();
}

void TableGamePanel::RollOwnWin(std::int64_t to, float seconds) {
  constexpr float kGrowTime = 0.6F;
  constexpr int kDigits = 12;
  if (to == own_) return;
  Coins::ShowCoinAnimation(*textOwnWin, std::exchange(own_, to), to, {}, EGoldShowType::Default, kDigits, -1, seconds);
  PunchScale(*textOwnWin->node, {0.3F, 0.3F, 0}, kGrowTime, 2);
}

void TableGamePanel::AskToLeave() {
  AskToLeaveReplay([game = Ref(this)] {
    if (!game) return;
    game->StopAllRoutines();
    SlotSound::Instance().StopAllSound();
    game->Data<TableGameData>()->closed->Set(false);
  });
}
