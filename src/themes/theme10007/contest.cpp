#include "themes/theme10007/contest.h"

#include "api/account.h"
#include "api/util.h"
#include "protocol/Theme1007.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_dialog.h"
#include "slot/social/table_emotes.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "slot/views/ui_big_win.h"
#include "themes/theme10007/contest_halves.h"
#include "themes/theme10007/define.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;
using namespace FishingContest;

namespace Theme10007 {

static constexpr const char* kPlaces[kPlayers] = {"1ST", "2ND", "3RD", "4TH", "5TH"};

ContestGame ContestGame::Of(const Slot2::TCbResult& result) {
  ContestGame game;
  const std::int64_t own = GameApp::Interface().GetModel<IAccountModel>()->UserID();
  for (const auto& user : result.users) {
    if (int(game.users.size()) == kPlayers) break;
    if (*user->userID == own) game.own = int(game.users.size());
    game.users.push_back(user);
  }
  const auto play = msg::Parse<Slot2::THookFishCbPlay>(*result.cbPlays);
  if (!play) return game;
  for (const auto& told : play->spinInfo) {
    TableSpin spin{.pool = Grid(kPlayers, std::vector<int>(kPoolRows))};
    for (std::size_t x = 0; told->wheel && x < std::min(told->wheel->reels.size(), spin.pool.size()); ++x)
      for (std::size_t y = 0; y < std::min<std::size_t>(told->wheel->reels[x]->symbols.size(), kPoolRows); ++y)
        if (const int symbol = told->wheel->reels[x]->symbols[y]; PointsOf(symbol) > 0 || symbol == kBox)
          spin.pool[x][y] = symbol;
    for (const auto& at : told->positions) spin.robbed.push_back({at->x, at->y});
    spin.goldHooks = told->goldHooks;
    game.spins.push_back(std::move(spin));
  }
  game.fish.assign(play->fishMulti.begin(),
                   play->fishMulti.begin() + std::ptrdiff_t(std::min(play->fishMulti.size(), std::size(kTurns))));
  game.finals = play->personMulti;
  return game;
}

namespace {

class Sign : public MachineDialog {
  void OnOpen() override {
    constexpr float kShowTime = 4.33F, kExitTime = 0.4F;
    Theme10007::Play("bonus_tips");
    After(kShowTime, [this] { Leave({.exitTime = kExitTime}); });
  }
};

Transition Way(float covers, float leaves) {
  return {.effect = "theme10007_SocialChange",
          .sound = "th10007_bonus_transition",
          .coverTime = covers,
          .exitTime = leaves,
          .level = UILevel::System};
}

}  // namespace

Task<std::int64_t> PlayContest(msg::Sub<Slot2::TCbResult> result) {
  constexpr float kCoverTime = 2.47F, kExitTime = 0.63F;
  const ContestGame game = ContestGame::Of(*result);
  // Nothing to show if the player wasn't in this contest.
  if (game.own < 0 || game.spins.empty()) co_return 0;
  SlotSound::Instance().StopAllLoopMusic();
  co_await RunDialog<Sign>({}, "theme10007_featureWaiting");
  co_await Cover(Way(kCoverTime, kExitTime));
  const Ref<UISocial_10007> panel = UIKit::OpenPanel<UISocial_10007>(UILevel::PopUI);
  co_await panel->Play(game);
  co_return game.Own().win;
}

// Celebrates the win as other machines do. This machine's own celebration is for wins on the reels.
static Task<> Celebrate(int times, std::int64_t won) {
  const auto closed = WhileInMachine();
  OpenBigWin(UILevel::PopUI, {.type = GameApp::Interface().GetSystem<ISlotGameSystem>()->GetBigWinType(times, won),
                              .extraMsg = {.totalWin = won, .baseBet = times},
                              .closeBack = [closed] { closed->Set(true); }});
  co_await *closed;
}

Task<> EndContest(std::int64_t won) {
  constexpr float kCoverTime = 1.5F, kExitTime = 1.6F, kPause = 2.7F;
  const auto panel = UIKit::GetPanel<UISocial_10007>();
  if (!panel) co_return;
  if (won > 0) co_await Celebrate(panel->Times(), won);
  co_await Cover(Way(kCoverTime, kExitTime));
  if (panel) panel->CloseSelf();
  co_await WaitTimeAsync(kPause);
}

Task<> UISocial_10007::Play(ContestGame game) {
  constexpr float kWelcomeTime = 2.5F, kRuleShowTime = 3.5F, kReadyShowTime = 2.3F, kStartDelay = 1.5F,
                  kPlaceShowTime = 4, kRanksShowTime = 3, kShineTime = 1;
  game_ = std::move(game);
  auto* const pool = node->GetOrAdd<ContestPool>();
  pool->Fill(game_);
  TakeSeats();
  SlotSound::Instance().DealMusic_EnterBonusGame("th10007_bonusgame_bgm");
  Theme10007::Play("words_tips");
  Theme10007::Play("WELCOME TO FISHING COMPETITON");
  co_await Say("WELCOME TO\nTHE CONTEST!", kWelcomeTime);
  Theme10007::Play("words_tips");
  Theme10007::Play("FIRST PLACE AWARDS THE MOST FISHING CHANCES IN NEXT ROUND");
  co_await Say("LEADERS GET MORE\nTURNS IN ROUND 2", kRuleShowTime);
  Theme10007::Play("lets_paly");
  Theme10007::Play("EVERYBODY GET READY！LET'S GO");
  co_await Say("EVERYBODY READY?\nLET'S GO!", kReadyShowTime);
  ShowPlayers();
  Theme10007::Play("reward_move");
  co_await WaitTimeAsync(kStartDelay);
  co_await pool->Play(*this, game_);

  const int place = ranks_.at(std::size_t(game_.own));
  Theme10007::Play("rank_tips");
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  co_await Say(std::string("YOUR PLACE: ") + kPlaces[place] + "\nx" + std::to_string(Times()), kPlaceShowTime);
  Theme10007::Play("rank_totel");
  ShowRanking("AFTER ROUND 1", false);
  LineUp();
  co_await WaitTimeAsync(kShineTime);
  Theme10007::Play("rank_light");
  co_await WaitTimeAsync(kRanksShowTime - kShineTime);
  ranking->SetActive(false);

  SlotSound::Instance().DealMusic_OutMuteLoopMusic();
  Theme10007::Play("ROUND 2");
  co_await node->GetOrAdd<ContestPond>()->Play(*this, game_);
  SlotSound::Instance().StopAllLoopMusic();
  Theme10007::Play("bonus_ranking");
  // The server's points replace those counted on the screen.
  for (int i = 0; i < std::min(int(game_.finals.size()), kPlayers); ++i)
    if (game_.finals[std::size_t(i)] != points_[std::size_t(i)]) SetPoints(i, game_.finals[std::size_t(i)]);
  if (ownPointsShown_ != points_[std::size_t(game_.own)]) CountOwn();
  co_await Rank();
  ShowRanking("THE WINNERS", true);
  co_await Ended();
}

void UISocial_10007::TakeSeats() {
  points_.assign(kPlayers, 0);
  ranks_ = RanksOf(points_);
  std::map<std::int64_t, Ref<Node>> seats;
  for (int i = 0; i < kPlayers; ++i) {
    const bool isThere = i < int(game_.users.size());
    players[i]->SetActive(isThere);
    you[i]->SetActive(false);
    if (!isThere) continue;
    GetSystem<IUtilSystem>()->CreateUserHead(*heads[i], "-1", "", 0);  // an empty picture until ShowPlayers
    seats[*game_.users[std::size_t(i)]->userID] = heads[i].Get();
  }
  faces->GetOrAdd<TableEmotes>()->Init(std::move(seats), {});
  ownCredit->SetText(Coins::TransGoldValue(game_.Own().credit, 3));
}

void UISocial_10007::ShowPlayers() {
  for (int i = 0; i < int(game_.users.size()); ++i) {
    const Slot2::TCbUser& user = *game_.users[std::size_t(i)];
    const bool isOwn = i == game_.own;
    GetSystem<IUtilSystem>()->CreateUserHead(*heads[i], *user.picUrl, *user.picUrl2, *user.frame, isOwn);
    you[i]->SetActive(isOwn);
  }
  ownColumn->anchoredPosition.x = players[game_.own]->anchoredPosition.x;
  FadeIn(*ownColumn);
}

void UISocial_10007::SetPoints(int player, int now) {
  points_[std::size_t(player)] = now;
  points[player]->SetText(std::to_string(now));
  PunchScale(*points[player]->node, {0.3F, 0.3F, 0}, 0.3F, 1);
}
void UISocial_10007::CountOwn() {
  constexpr int kDigits = 12;
  constexpr float kCountTime = 1;
  const int now = points_[std::size_t(game_.own)];
  Theme10007::Play("coin_add");
  Coins::ShowCoinAnimation(*ownPoints, std::exchange(ownPointsShown_, now), now, {}, EGoldShowType::NotScale, kDigits,
                           -1, kCountTime, false);
}

// Moves the players' plates: the better the rank, the higher.
Task<> UISocial_10007::Rank() {
  constexpr float kMoveTime = 0.5F, kStep = 10, kTopPlace = 470;
  Theme10007::Play("bonus_rank");
  ranks_ = RanksOf(points_);
  for (int i = 0; i < int(game_.users.size()); ++i) {
    const int rank = ranks_[std::size_t(i)];
    places[i]->SetText(kPlaces[rank]);
    const Vec3 now = players[i]->LocalPosition();
    LocalMoveTo(*players[i], {now.x, kTopPlace - kStep * float(rank), 0}, kMoveTime);
  }
  co_await WaitTimeAsync(kMoveTime);
}

void UISocial_10007::LineUp() {
  std::vector<float> places;
  for (const Element<Node>& player : players) places.push_back(player->anchoredPosition.x);
  std::ranges::sort(places);
  for (int i = 0; i < kPlayers; ++i) players[i]->anchoredPosition.x = places[std::size_t(ranks_[std::size_t(i)])];
}

void UISocial_10007::ShowRanking(const std::string& title, bool isEnd) {
  const Ref<IUtilSystem> util = GetSystem<IUtilSystem>();
  rankingTitle->SetText(title);
  winHead->SetText(isEnd ? "WIN" : "TURNS");
  ok->node->SetActive(isEnd);
  for (Element<Node>& row : rows) row->SetActive(false);
  for (int i = 0; i < int(game_.users.size()); ++i) {
    const int rank = ranks_[std::size_t(i)];
    const Slot2::TCbUser& user = *game_.users[std::size_t(i)];
    rows[rank]->SetActive(true);
    ownPlates[rank]->SetActive(i == game_.own);
    util->CreateUserHead(*rowHeads[rank], *user.picUrl, *user.picUrl2, *user.frame, i == game_.own);
    rowNames[rank]->SetText(i == game_.own ? "YOU" : std::string(*user.nickName));
    rowPoints[rank]->SetText((isEnd ? "X" : "") + std::to_string(points_[std::size_t(i)]));
    rowWins[rank]->SetText(isEnd ? Coins::TransGoldValue(user.win, 9)
                                 : std::to_string(std::ranges::count(kTurns, rank)));
  }
  ranking->SetActive(true);
}

Task<> UISocial_10007::Ended() {
  const auto seen = std::make_shared<Promised<bool>>(*this);
  ok->Click([seen] { seen->Set(true); });
  co_await *seen;
  ranking->SetActive(false);
}

Task<> UISocial_10007::Say(std::string words, float seconds) {
  bannerWords->SetText(std::move(words));
  banner->SetActive(true);
  PunchScale(*banner, {0.1F, 0.1F, 0}, 0.4F, 1);
  co_await WaitTimeAsync(seconds);
  banner->SetActive(false);
}

}  // namespace Theme10007
