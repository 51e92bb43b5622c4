#include "gateway/features/clubs/club_house.h"
#include "gateway/features/mail/mailbox.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace ClubWorld;

void ClubHouse::SendMessage(GatewayClient& client, const ChatInfo& chat, bool isNew) {
  client.Send(Lobby(SYNC_CLUB_CHAT), Rsp_SyncClubChat{.chatInfo = msg::Clone(chat), .oper = isNew ? 0 : 1});
}

void ClubHouse::Chat(GatewayClient& client, Player& player, const Req_SyncClubChat& request) {
  const State state = Load(player);
  Require(state->clubInfo.has(), kNoClub);
  const bool asks = request.type == kRequest;
  Require(asks || !request.chat->empty(), kEmptyText);
  if (asks) {
    Require(request.itemHelp.has(), kNothingToCollect);
    const bool isStamp = request.itemHelp->itemType == kStamp;
    Require(!isStamp || CanRequest(player, request.itemHelp->stamp), kNothingToCollect);
    const bool isRoyal = isStamp && StampAlbums::Kind(request.itemHelp->stamp->stampID - 1) == StampRules::kRoyal;
    Require(!isRoyal || host_.players.vip(player).tier >= kRoyalTier, kVipTooLow);
    Require(!isRoyal || state->canSendTime <= Now(), kTooEarly);
    HelpSt& asked = *state->helpSt[isStamp ? 1 : 0];
    Require(asked.sendNum < kRequestsPerDay, isStamp ? kNoHelp : kTooManyRequests);
    asked.sendNum += 1;
    if (isRoyal) state->canSendTime = std::int32_t(Now() + kRoyalPause);
    Rsp_NotifyClubHelpSt notice{.canSendTime = *state->canSendTime};
    for (const auto& each : state->helpSt) notice.helpSt.push_back(msg::Clone(*each));
    client.Send(Lobby(NOTIFY_CLUB_HELPST), notice);
  }
  ChatInfo chat = NewMessage(*Self(player, *state), request.type, *request.chat, Now());
  if (asks) chat.itemHelp = msg::Clone(*request.itemHelp);
  state->clubInfo->chats.push_back(msg::Clone(chat));
  Save(player, *state);
  SendMessage(client, chat, true);
  if (asks)
    AwaitHelp(client, *chat.msgID, 0);
  else
    Later(client, 3, [this, &client](Player& self) { Reply(client, self); });
}

// Shows in the chat who has helped, until the request is fulfilled.
void ClubHouse::AwaitHelp(GatewayClient& client, std::int64_t msgID, std::size_t known) {
  Later(client, double(kHelperPause) + 0.5,
        [this, &client, msgID, known](Player& player) { ShowHelpers(client, player, msgID, known); });
}

// Players can only ask for stamps that are missing in their current album. Shiny stamps can't be given away.
bool ClubHouse::CanRequest(const Player& player, const msg::Sub<StampInfo>& stamp) const {
  if (!stamp || stamp->season != albums_.Season(player)) return false;
  const int place = stamp->stampID - 1;
  return place >= 0 && place < StampRules::kAlbum && StampAlbums::Kind(place) != StampRules::kShiny &&
         albums_.Counts(player)[std::size_t(place)] == 0;
}

void ClubHouse::ShowHelpers(GatewayClient& client, Player& player, std::int64_t msgID, std::size_t known) {
  const State state = Load(player);
  if (!state->clubInfo) return;
  for (const auto& chat : state->clubInfo->chats) {
    if (chat->msgID != msgID || chat->status == kCollected) continue;
    if (chat->process.size() > known) SendMessage(client, *chat, false);
    if (chat->status == kOpen) AwaitHelp(client, msgID, chat->process.size());
  }
  Save(player, *state);
}

void ClubHouse::Reply(GatewayClient& client, Player& player) {
  const State state = Load(player);
  if (!state->clubInfo) return;
  for (const auto& member : state->clubInfo->memList) {
    if (member->userID == player.userID || (Now() + member->userID) % 3 != 0) continue;
    const ChatInfo chat = NewMessage(*member, kText, kReplies[std::size_t(Now()) % std::size(kReplies)], Now());
    state->clubInfo->chats.push_back(msg::Clone(chat));
    Save(player, *state);
    return SendMessage(client, chat, true);
  }
}

RewardInfo ClubHouse::TakeHelp(Player& player, ChatInfo& chat) {
  chat.status = kCollected;
  if (chat.itemHelp->itemType == kCoins) return {.coin = kHelpCoins * kHelpersNeeded * player.worth};
  RewardInfo given{.stamp = StampPackage{.type = kFromClub}};
  const StampInfo& stamp = *chat.itemHelp->stamp;
  given.stamp->stampList.push_back(msg::Clone(stamp));
  albums_.Change(player, stamp.season, {{stamp.stampID - 1, 1}});
  return given;
}

// Gives unclaimed help to a player who leaves the club: coins by mail, stamps into the album.
void ClubHouse::SendUnclaimedHelp(Player& player, const PlatEvent::ClubInfo& club) {
  RewardInfo left;
  for (const auto& chat : club.chats)
    if (chat->sendUserID == player.userID && chat->status == kFilled) left.coin += *TakeHelp(player, *chat).coin;
  if (left.coin > 0)
    Mailbox(host_).Send(player, *club.name, "Your club gave you these coins before you left it.", left);
}

void ClubHouse::Help(GatewayClient& client, Player& player, const Req_OperClubChat& request) {
  const State state = Load(player);
  Require(state->clubInfo.has(), kNoClub);
  auto& chats = state->clubInfo->chats;
  const auto found = std::ranges::find_if(chats, [&](const auto& each) { return each->msgID == request.msgID; });
  Require(found != chats.end(), kNoSuchChat);
  ChatInfo& chat = **found;
  Rsp_OperClubChat answer{.oper = *request.oper, .msgID = *request.msgID};
  if (request.oper == kHelp) {
    Require(chat.status == kOpen && chat.sendUserID != player.userID, kRequestClosed);
    Require(std::ranges::count(chat.process, player.userID) == 0, kHasHelped);
    if (chat.itemHelp->itemType == kStamp) {
      const int place = chat.itemHelp->stamp->stampID - 1;
      Require(albums_.Counts(player).at(std::size_t(place)) >= 2, kTooFewStamps);
      albums_.Change(player, {{place, -1}});
      Give(*Self(player, *state), chat, kCollected);
    } else {
      chat.process.push_back(player.userID);
      if (std::ssize(chat.process) >= kHelpersNeeded) chat.status = kCollected;
    }
    Self(player, *state)->help += 1;
    answer.addHelp = 1;
  } else {
    Require(chat.sendUserID == player.userID && chat.status == kFilled, kNothingToCollect);
    answer.rewardInfo = TakeHelp(player, chat);
  }
  Save(player, *state);
  SendMessage(client, chat, false);
  if (answer.rewardInfo) host_.goods.Give(player, *answer.rewardInfo);
  client.Send(Lobby(OPER_CLUB_CHAT), answer);
}
