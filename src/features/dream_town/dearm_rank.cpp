#include "features/dream_town/dearm_rank.h"

#include "api/account.h"
#include "api/util.h"
#include "features/dream_town/build_dream_model.h"

namespace {

// Numbers of rows: for the three best players, for the players after them, and for the players around the player's own
// place.
constexpr int kTopRows = 3, kNextRows = 7, kRowsAround = 5;
// The ranking is drawn as a path with three parts. Each number counts the places from the top to a part's end.
constexpr int kTopEnd = 9, kMiddleEnd = 95, kListEnd = 100;
constexpr int kRowsAbove = 3;  // number of players shown before the player's own row
// Scroll positions at which players see their own place. The last one is smaller, because the path's middle part is
// hidden for players with the lowest places.
constexpr float kTopScroll = 0, kNextScroll = 1000, kMiddleScroll = 1962, kBottomScroll = 1675;

}  // namespace

void DearmRank::UpDataUI(bool show) {
  myRankType = BuildDreamRankType::Bottom;
  myRankIndex = show ? FindOwnPlace() : -1;
  if (!show) {
    UpdateShowType();
    Scroll->inertia = Scroll->vertical = false;
    Content->anchoredPosition.y = kBottomScroll;
    return bottom->Find("lock")->SetActive(true);
  }
  if (myRankIndex >= 0 && myRankIndex < kMiddleEnd)
    myRankType = myRankIndex < kTopEnd ? BuildDreamRankType::Top : BuildDreamRankType::Middle;
  ShowRows(*top->Find("userContent"), 0, kTopRows);
  if (myRankType == BuildDreamRankType::Bottom)
    ShowLowest();
  else
    ShowAround();
  UpdateShowType();
  if (BuildDreamModel::Instance().IsFinished()) bottom->Find("lock")->SetActive(false);
}
void DearmRank::UnLockRank() { Scroll->inertia = Scroll->vertical = true; }

void DearmRank::UpdateRankInfo() {
  for (const Node* const holder :
       {top->Find("userContent"), mid->Find("userContent_5"), mid->Find("userContent_7"), bottom->Find("userContent")})
    for (const Node* const slot : holder->Children())
      while (slot->ChildCount() > 0) slot->Child(0)->Destroy();
  UpDataUI(true);
}

int DearmRank::FindOwnPlace() const {
  const auto& players = BuildDreamModel::Instance().RankLst;
  const std::int64_t own = GetModel<IAccountModel>()->UserID();
  for (int i = int(players.size()) - 2; i >= 0; --i)  // leaves out the last entry, a copy of the player's own
    if (players[std::size_t(i)]->userID == own) return i;
  return -1;
}

// --- The rows ---

void DearmRank::ShowLowest() {
  const bool isAmongThem = myRankIndex >= 0 && myRankIndex < kListEnd - 1;
  ShowRows(*bottom->Find("userContent"), isAmongThem ? myRankIndex - kRowsAbove : kListEnd - kRowsAround, kRowsAround);
  Content->anchoredPosition.y = kBottomScroll;
}

void DearmRank::ShowAround() {
  const bool isNext = myRankIndex < kTopRows + kNextRows;
  ShowRows(*mid->Find(isNext ? "userContent_7" : "userContent_5"), isNext ? kTopRows : myRankIndex - kRowsAbove,
           isNext ? kNextRows : kRowsAround);
  mid->Find("midCloud")->SetActive(true);
  Content->anchoredPosition.y = myRankIndex < kTopRows       ? kTopScroll
                                : myRankIndex < kTopRows + 4 ? kNextScroll
                                                             : kMiddleScroll;
}

void DearmRank::ShowRows(const Node& holder, int first, int count) {
  const auto& players = BuildDreamModel::Instance().RankLst;
  for (int i = 0; i < count && first + i < std::ssize(players); ++i) {
    const PlatEvent::UserRankPointsInfo& player = *players[std::size_t(first + i)];
    Node& row = *rankItem.Make(holder.Find("rank_" + std::to_string(i)));
    row.SetLocalPosition({});
    GetSystem<IUtilSystem>()->SetName(*row.Find("name")->Get<Text>(), player.nickName);
    row.Find("rank/Text")->Get<Text>()->SetText(std::to_string(first + i + 1));
    row.Find("points")->Get<Text>()->SetText(std::to_string(*player.score));
    GetSystem<IUtilSystem>()->CreateUserHead(*row.Find("UserHead"), player.picUrl, player.picUrl2, player.frame);
  }
}

// Lays out the path of the ranking. If the player's place is in the lowest part, the middle part is left out.
void DearmRank::UpdateShowType() {
  const bool isShort = myRankType == BuildDreamRankType::Bottom;
  Content->SetHeight(isShort ? 3400 : 4000);
  top->anchoredPosition = {0, isShort ? -498.F : -184.F};
  mid->SetActive(!isShort);
  mid->anchoredPosition = {0, -220};
  bottom->SetActive(isShort);
  bottom->anchoredPosition = {0, 454};
  if (myRankType != BuildDreamRankType::Top) return;
  for (const char* const cloud : {"botAdd", "midAdd"}) top->Find(cloud)->SetActive(false);
}
