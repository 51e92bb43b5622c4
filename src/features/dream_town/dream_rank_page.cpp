#include "features/dream_town/dream_rank_page.h"

#include "api/account.h"
#include "api/constants.h"
#include "api/util.h"
#include "base/texts.h"
#include "engine/log.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/dearm_rank.h"
#include "features/dream_town/town_books.h"

using namespace PlatEvent;

namespace {

constexpr float kFadeTime = 0.5F;
constexpr int kRankLook = 3;

// Colours and pictures of the screen's lower part. There are three looks for two towns each, and one for the ranking.
struct Look {
  Color tint;   // colour of all backgrounds in the lower part
  Color label;  // colour of the text on the daily box
  const char* dailyBox;
};
const Look kLooks[] = {{{0.62F, 1, 0.9F, 1}, IUtil::HexToColor(0x013834), "daily_box1"},
                       {{0.66F, 0.82F, 1, 1}, IUtil::HexToColor(0x000222), "daily_box2"},
                       {{1, 0.74F, 0.66F, 1}, IUtil::HexToColor(0x5e0200), "daily_box3"},
                       {{1, 0.9F, 0.6F, 1}, IUtil::HexToColor(0x5e0200), "daily_box3"}};

void Tint(const Node* surface, Color color) {
  if (auto* const image = surface ? surface->Get<Image>() : nullptr) image->SetColor(color);
}
void SetShown(const Node& parent, const char* part, bool shown) {
  parent.Find(part)->GetOrAdd<CanvasGroup>()->Set(shown);
}
// Fades a part of the screen in or out. While a part is hidden, it ignores presses.
void Fade(Node& node, bool shown) {
  auto* const group = node.GetOrAdd<CanvasGroup>();
  group->interactable = group->blocksRays = shown;
  Tweens::Kill(group);
  FadeTo(*group, shown ? 1 : 0, kFadeTime);
}

}  // namespace

DearmRank* DreamRankPage::RankStrip() const {
  return _townList.size() > kRankPage && _townList[kRankPage] ? _townList[kRankPage]->GetOrAdd<DearmRank>() : nullptr;
}

// --- The player's place ---

// Finds the player's own entry in the ranking. Leaves out the list's last entry, which is only a copy of it.
void DreamRankPage::FindOwnEntry() {
  const auto& players = BuildDreamModel::Instance().RankLst;
  const std::int64_t own = GetModel<IAccountModel>()->UserID();
  for (std::size_t i = 0; i + 1 < players.size(); ++i) {
    if (players[i]->userID != own) continue;
    _myRankInfo = players[i];
    _myRankInfo->rank = int(i) + 1;
  }
  BuildDreamModel::Instance().RankInfo = _myRankInfo;
}

void DreamRankPage::InitRank() {
  if (!BuildDreamModel::Instance().IsFinished()) return;
  FindOwnEntry();
  ShowOwnRank(Cap::Thousand);
  LogInfo("build dream  rank " + std::to_string(BuildDreamModel::Instance().RankLst.size()));
}

void DreamRankPage::ShowOwnRank(Cap cap) {
  constexpr int kMaxPlace = 999;
  const bool isRanked = _myRankInfo && _myRankInfo->score != 0;
  rank->Find("rank/not")->SetActive(!isRanked);
  rankPoint->SetText(std::to_string(isRanked ? *_myRankInfo->score : 0));
  const int place = isRanked ? *_myRankInfo->rank : 0;
  rank->Find("rank/Text")
      ->Get<Text>()
      ->SetText(!isRanked                                   ? ""
                : place > kMaxPlace && cap == Cap::Thousand ? "999+"
                                                            : std::to_string(place));
}

void DreamRankPage::TakeRankPoints(const RankCommonAddPoint& change) {
  auto& players = BuildDreamModel::Instance().RankLst;
  if (change.rankType != int(Define::C_Common::RankType::BuildDream) || players.empty()) return;
  const std::int64_t own = GetModel<IAccountModel>()->UserID();
  for (auto player = players.begin(); player + 1 != players.end(); ++player)
    if ((*player)->userID == own) (*player)->score = change.userPoint;
  std::ranges::stable_sort(players.begin(), players.end() - 1, std::greater(),
                           [](const auto& player) { return *player->score; });
  FindOwnEntry();
  ShowOwnRank(Cap::None);
  if (DearmRank* const strip = RankStrip()) strip->UpdateRankInfo();
}

// --- The ranking's page ---

void DreamRankPage::ShowDreamRank(int index) {
  const bool isOpen = BuildDreamModel::Instance().IsFinished();
  for (const Element<Node>* const ofTown : {&buildDetail, &topStar}) (*ofTown)->SetActive(false);
  for (const Element<Node>* const part : {&dailyGift, &buildBox, &dreamBuild, &coinMask}) Fade(**part, true);
  ShowHead(true);
  if (!isOpen || _showDetail) {
    dreamRank->SetActive(true);
    SetShown(*dreamRank, "lock", !isOpen && !_showDetail);
    SetShown(*dreamRank, "detail", _showDetail);
  }
  if (!isOpen) return;
  ChangeBottomImg(index);
  ChangeRankProgress();
}

// Shows how many points the player still needs for the ranking's next prize, a crown.
void DreamRankPage::ChangeRankProgress() {
  const std::int64_t points = _myRankInfo ? *_myRankInfo->score : 0;
  const ServerBuildDreamRankData crown = BuildDreamModel::Instance().GetDreamTownCrownProgress(points);
  ShowOwnRank(Cap::Thousand);
  dreamBuild->Find("progressBg/Text")->Get<Text>()->SetText(FormatText("{0}/{1}", points, crown.totalExp));
  dreamBuild->Find("progressBg/progress")
      ->Get<Image>()
      ->SetFill(crown.totalExp > 0 ? float(points) / float(crown.totalExp) : 0);
  TownBooks::ShowReward(crown.goodsCfg, *dreamBuild->Find("goods/img")->Get<Image>(),
                        *dreamBuild->Find("goods/Text")->Get<Text>());
}

// Shows the top of the screen for the ranking, or else for a town.
void DreamRankPage::ShowHead(bool isRank) {
  top->Find("normal")->SetActive(!isRank);
  top->Find("rank")->SetActive(isRank);
}

// --- The lower part ---

void DreamRankPage::ChangeBottomImg(int index) {
  const bool isRank = index == kRankPage;
  const int style = isRank ? kRankLook : index / 2;
  const Look& look = kLooks[std::clamp(style, 0, kRankLook)];
  for (const Node* const surface : {bottom->Find("bg"), dreamBuild->Find("bg"), buildBox->Find("bg"),
                                    dailyGift->Find("bg"), dreamBuild->Find("progressBg")})
    Tint(surface, look.tint);
  dailyGift->FindDeep("dailyLabel")->Get<Text>()->SetColor(look.label);
  for (int i = 1; i <= kRankLook; ++i) dailyGift->FindDeep("daily_box" + std::to_string(i))->SetActive(false);
  dailyGift->FindDeep(look.dailyBox)->SetActive(dailyLockLst[std::size_t(index)]);
  // Hides the button's own picture while the picture of a ready box is shown in its place.
  dailyBox->node->GetOrAdd<CanvasGroup>()->alpha = dailyLockLst[std::size_t(_curTownIndex)] ? 0 : 1;

  dreamRank->SetActive(isRank && (_showDetail || _showRankDetail));
  rank->SetActive(isRank);
  for (Node* const part : {btn_down.Get(), topStar.Get(), dreamBuild->Find("Caption")}) part->SetActive(!isRank);
  ShowHead(isRank);
  DressStars(isRank ? kRankLook - 1 : style);
}

// Gives the stars that aren't won yet the colour of this look.
void DreamRankPage::DressStars(int look) {
  const auto dress = [look](const Node* star) { Tint(star, kLooks[look].tint); };
  for (int i = 0; i < BuildDreamModel::kStars; ++i) {
    const std::string building = "start_" + std::to_string(i + 1), star = "start_" + std::to_string(i);
    dress(buildDetail->Find(building + "/start"));
    dress(topStar->Find("starts/" + star));
    for (int each = 0; each < BuildDreamModel::kStars; ++each)
      dress(coinMask->Find(building + "/normal/starts/start_" + std::to_string(each)));
  }
}

// --- Details above a page, which hide the lower part ---

void DreamRankPage::ShowTownDetail() {
  if (std::exchange(_playChangeDetail, true)) return;
  _showDetail = _showRankDetail = !_showDetail;
  for (const Element<Node>* const part : {&dailyGift, &buildBox, &dreamBuild, &coinMask}) Fade(**part, !_showDetail);
  if (_showDetail) {
    buildDetail->SetActive(true);
    buildDetail->GetOrAdd<CanvasGroup>()->alpha = 0;
  } else {
    Fade(*buildDetail, false);
  }
  Sequence(*this)
      ->AppendInterval(kFadeTime)
      ->AppendCallback([this] {
        if (_showDetail)
          Fade(*buildDetail, true);
        else
          buildDetail->SetActive(false);
      })
      ->AppendInterval(_showDetail ? kFadeTime : 0)
      ->OnComplete([this] { _playChangeDetail = false; });
}

void DreamRankPage::ShowRankDetail() {
  _showDetail = _showRankDetail = !_showRankDetail;
  const bool isOpen = BuildDreamModel::Instance().IsFinished();
  Fade(*dreamRank->Find("detail"), _showDetail);
  Fade(*dreamRank->Find("lock"), !isOpen && !_showDetail);
  dreamRank->SetActive(!isOpen || _showDetail);
}
