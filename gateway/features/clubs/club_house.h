#pragma once
// The server's side of clubs: members, chat, help, and the weekly league.

#include "gateway/features/clubs/club_rules.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/season_worth.h"
#include "gateway/features/stamps/stamp_albums.h"
#include "protocol/PlatData/players.msg.h"

namespace ClubWorld {

// Under this name, followed by a member's ID, the server saves when the member joined, in Unix seconds.
const std::string kJoinedAt = "club joined ";
constexpr std::int32_t kClubRank = 106, kMemberRank = 107;
constexpr std::int32_t kFromClub = -2;  // type of the stamps that another member has given
// Members can ask their club for coins:
//   - kHelpCoins: what each helper gives
//   - kHelperPause: seconds until the next member helps
constexpr std::int64_t kHelpCoins = 100'000, kHelperPause = 5;
constexpr std::int64_t kMemberCoins[] = {1'000'000, 500'000, 300'000};
constexpr std::int32_t kMemberRanks[] = {1, 3, 10};
constexpr const char* kWords[] = {"Good luck everyone!", "Who is close to a jackpot?", "Just got free games, wow",
                                  "Thanks for the coins!", "We can win this season"};
constexpr const char* kReplies[] = {"Hello!",      "Nice :)",         "Good luck!",
                                    "Let us spin", "Haha, same here", "Welcome back"};

enum Oper { kCreate = 1, kChange, kJoin, kExit };
enum MemberOper { kBindAdmin = 1, kUnBindAdmin, kKickOut, kJoined, kSelfKickOut };
enum ChatKind { kText, kFace, kRequest };
enum HelpOper { kHelp = 1, kAward };
enum Role { kLeader, kAdmin, kOther };
enum Status { kOpen, kFilled, kCollected };
enum Item { kCoins, kStamp };
enum Refusal {
  kTooEarly = 4,
  kNoClub = 24,
  kInClub = 25,
  kNoPlayer = 26,
  kNameExists = 28,
  kNoRight = 31,
  kEmptyText = 32,
  kNumericName = 33,
  kTooFewDiamonds = 34,
  kNoSuchChat = 35,
  kClubIsFull = 36,
  kRequestClosed = 37,
  kTooFewStamps = 38,
  kNothingToCollect = 39,
  kLowLevel = 40,
  kLowVip = 41,
  kNoHelp = 42,
  kTooManyRequests = 43,
  kVipTooLow = 45,
  kHasHelped = 47
};

using State = msg::Sub<Rsp_GetClubInfo>;

class ClubHouse : public FeaturePart {
 public:
  explicit ClubHouse(const FeatureHost& host);
  void Overheard(GatewayClient& client, const GatewayMessage& message) override;

 private:
  static constexpr const char* kWorth = "club worth";
  // Name of a saved number: the day of the last invitation.
  static constexpr const char* kInvitedOn = "club invitation";
  struct Refused {
    Refusal why;
  };
  template <class Request>
  void AnswerMember(std::int32_t command, void (ClubHouse::*answer)(GatewayClient&, Player&, const Request&)) {
    Answer<Request>(command, [this, command, answer](GatewayClient& client, Player& player, const auto& request) {
      try {
        (this->*answer)(client, player, request);
      } catch (const Refused& refused) {
        Refuse(client, command, refused.why);
      }
    });
  }
  static void Require(bool holds, Refusal otherwise);
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  void Later(GatewayClient& client, double seconds, std::function<void(Player&)> call);
  void AddWishes();

  // --- The player's club ---

  static msg::Sub<ClubMemberInfo> Self(const Player& player, const Rsp_GetClubInfo& state);
  void Save(const Player& player, const Rsp_GetClubInfo& state) { state_.Keep(player, state); }
  State Load(Player& player);
  static bool IsNeighbour(std::int64_t id);
  static bool IsInvented(std::int64_t id) { return id >= kFirstMember || IsNeighbour(id); }
  ClubMemberInfo Person(std::int64_t id, std::int32_t role) const;
  std::int64_t PointsAt(const Player& player, std::int64_t id, std::int64_t time) const;
  ClubMemberInfo MemberOf(const Player& player, std::int64_t id, std::int32_t role);
  void PlayUntil(const Player& player, Rsp_GetClubInfo& state, std::int64_t time) const;
  void UpdateClub(const Player& player, Rsp_GetClubInfo& state);
  void MemberAsks(const Player& player, PlatEvent::ClubInfo& club, std::int32_t item, std::int32_t stamp);
  void AddHelpers(const PlatEvent::ClubInfo& club, ChatInfo& chat) const;
  void MemberTalks(const Player& player, PlatEvent::ClubInfo& club);
  void GiveStamp(const PlatEvent::ClubInfo& club, ChatInfo& chat, bool isInvented) const;
  static void Give(const ClubMemberInfo& by, ChatInfo& chat, std::int32_t status);
  ChatInfo NewMessage(const ClubMemberInfo& by, std::int32_t type, const std::string& text, std::int64_t time);
  static ClubInvitedInfo Invitation(int place);
  void BeInvited(GatewayClient& client, Player& player, int place);
  void AwaitInvitation(GatewayClient& client);
  void TellAll(GatewayClient& client, Player& player, const Req_GetClubInfo&);

  // --- Founding, joining, leaving ---

  // Multiplier of this season's rewards; it never falls during a season.
  std::int64_t Worth(const Player& player) const { return SeasonWorth(host_, kWorth).Of(player); }
  void BeginSeason(const Player& player, PlatEvent::ClubInfo& club) const;
  void AddSelf(const Player& player, PlatEvent::ClubInfo& club, std::int32_t role) const;
  void JoinClub(const Player& player, Rsp_GetClubInfo& state, int place);
  void Check(const Player& player, const PlatEvent::ClubInfo& club) const;
  static int PlaceOfClub(std::int64_t clubID);
  void Operate(GatewayClient& client, Player& player, const Req_OperClubInfo& request);
  static void CheckName(const std::string& name, const std::string& own);
  static void ApplySettings(PlatEvent::ClubInfo& club, const Req_OperClubInfo& request);
  void FoundClub(GatewayClient& client, Player& player, Rsp_GetClubInfo& state, const Req_OperClubInfo& request);
  void AwaitMembers(GatewayClient& client, const Player& player, const PlatEvent::ClubInfo& club);
  static bool IsMember(const State& state, std::int64_t id);
  void AddMember(GatewayClient& client, Player& player, std::int64_t id);
  void Search(GatewayClient& client, Player&, const Req_SearchClubInfo& request);
  void AnswerInvitation(GatewayClient& client, Player& player, const Req_OperClubInvite& request);

  // --- Members ---

  void OperateMember(GatewayClient& client, Player& player, const Req_OperClubMem& request);
  void SearchPlayer(GatewayClient& client, Player& player, const Req_SearchPlayer& request);
  void Invite(GatewayClient& client, Player&, const Req_InviteClubPlayer& request);
  Rsp_GetUserStatsInfo Profile(std::int64_t userID) const;

  // --- Chat and help ---

  void SendMessage(GatewayClient& client, const ChatInfo& chat, bool isNew);
  void Chat(GatewayClient& client, Player& player, const Req_SyncClubChat& request);
  void AwaitHelp(GatewayClient& client, std::int64_t msgID, std::size_t known);
  bool CanRequest(const Player& player, const msg::Sub<StampInfo>& stamp) const;
  void ShowHelpers(GatewayClient& client, Player& player, std::int64_t msgID, std::size_t known);
  void Reply(GatewayClient& client, Player& player);
  RewardInfo TakeHelp(Player& player, ChatInfo& chat);  // returns what others have given: coins or a stamp
  void SendUnclaimedHelp(Player& player, const PlatEvent::ClubInfo& club);
  void Help(GatewayClient& client, Player& player, const Req_OperClubChat& request);

  // --- Points, the pass and the league ---

  void AddPoints(GatewayClient& client, Player& player, std::int64_t points);
  void Count(GatewayClient& client, Player& player, const Seat&, std::int64_t bet);
  Rsp_GetRankList Ranking(Player& player, std::int32_t type);

  template <class List, class Is>
  static std::int32_t PlaceIn(const List& list, Is is) {
    return std::int32_t(std::ranges::find_if(list, is) - list.begin()) + 1;
  }
  void EndSeason(Player& player, Rsp_GetClubInfo& state);
  RewardInfo TakeAwards(const Player& player) const;
  void Collect(GatewayClient& client, Player& player, const Req_CollectClubPassAward&);

  StampAlbums albums_;
  const PlayerRecord<Rsp_GetClubInfo> state_{host_.players, "club"};
  // The ranking of the club's members at the end of the last season.
  const PlayerRecord<LeagueRankMsg> lastSeason_{host_.players, "club before"};
  const PlayerRecord<Rsp_CollectClubPassAward> awards_{host_.players, "club awards"};
  std::int64_t entries_ = 0;
};

}  // namespace ClubWorld
