#include "features/ranks/ui_theme_rank.h"

#include "api/account.h"
#include "api/lobby_button.h"
#include "api/lobby_modules.h"
#include "api/profile_model.h"
#include "api/slot.h"
#include "api/util.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "features/ranks/panel_ids.h"
#include "features/ranks/rank_model.h"
#include "features/ranks/rank_system.h"
#include "slot/events/wins.h"
#include "slot/social/label_rows.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/widgets/time_left_update.h"

void UIThemeRank::OnInit() {
  AbstractMonoController::OnInit();
  RankModel::Instance().GuideBtn = node;
  GetSystem<IUtilSystem>()->CreateUserRank(*nRank);
  LabelRows::Put(*Rows, *node);
  Tip->SetActive(false);
  Tip->GetOrAdd<CanvasGroup>()->blocksRays = false;
  UpdatePlayerEnter();
  ChangeNumber();
}

void UIThemeRank::OnListenButton() {
  BtnOpen->Click([] {
    MarkNewsSeen(LobbyButton::Id::Rank);
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRank);
  });
}

void UIThemeRank::OnListenEvent() {
  Listen<BetListChangeEvent>([this](const BetListChangeEvent&) { ChangeNumber(); });
  Listen<RspGetRankListEvent>([this](const RspGetRankListEvent& event) {
    // Fills the rows when the first list arrives. Later changes are shown when the player gets points.
    if (event.type == RankModel::kLeague && !rows_[0]->ActiveSelf()) UpdatePlayerEnter();
  });
}

// Shows the points that a spin brings.
void UIThemeRank::ChangeNumber() { lScore->SetText("+" + TextOf(GetSystem<ISlotGameSystem>()->GetRankPoint(true))); }

void UIThemeRank::OnBetChange() {
  ChangeNumber();
  if (GetModel<IProfileModel>()->GetRankDoubleExist()) ShowTip();
}

// Shows for some seconds which bet doubles the points.
void UIThemeRank::ShowTip() {
  constexpr float kDropTime = 0.3F, kStayTime = 5;
  const int next = GetSystem<ISlotGameSystem>()->GetNextDoublePointIndex();
  const auto& bets = GetModel<ISlotGameModel>()->BetAllList;
  if (next >= int(bets.size())) return;
  lTip->SetText(next < 0 ? "2X now!" : Coins::TransGoldValue(bets[std::size_t(next)], 3) + " 2X");
  if (Tip->ActiveSelf()) return;
  Tip->SetActive(true);
  Tip->scale = {1, 0, 1};
  Sequence(*Tip)->Append(ScaleTo(*Tip, 1, kDropTime))->AppendInterval(kStayTime)->AppendCallback([this] {
    FadeOut(*Tip);
  });
}

void UIThemeRank::UpdatePlayerEnter() {
  constexpr int kDigits = 6;
  const std::int64_t own = GetModel<IAccountModel>()->UserID();
  const auto around = RankModel::Instance().GetThemeRankList(RankModel::kLeague, own);
  for (int i = 0; i < kRows; ++i) {
    const Node& row = *rows_[i];
    rows_[i]->SetActive(std::size_t(i) < around.size());
    if (!row.ActiveSelf()) continue;
    const auto& [place, player] = around[std::size_t(i)];
    row.Find("own")->SetActive(player->userID == own);
    row.Find("rank")->Get<Text>()->SetText(TextOf(place + 1));
    GetSystem<IUtilSystem>()->CreateUserHead(*row.Find("userHead"), player->picUrl, player->picUrl2, player->frame,
                                             player->userID == own);
    row.Find("points")->Get<Text>()->SetText(Coins::TransGoldByType(
        TextOf(GetModel<IProfileModel>()->TransRankPoint(player->score)), EGoldShowType::NotScale, kDigits));
  }
  lLeftTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
      RankModel::Instance().GetRankEndTime(RankModel::kLeague) / 1000,
      [this](const std::string& text, std::chrono::seconds) { lLeftTime->SetText(text); },
      [this] { lLeftTime->SetText("7 Days"); });
}

// Turns the rows over, and then updates them. Each row turns a little longer than the row above.
void UIThemeRank::PlayAnim() {
  constexpr float kFirstRowTime = 0.3F, kExtraTimePerRow = 0.1F;
  constexpr int kHalfTurns = 4;
  constexpr double kUpdateDelay = 0.8;
  for (int i = 0; i < kRows; ++i) {
    const float half = (kFirstRowTime + kExtraTimePerRow * float(i)) / (2 * kHalfTurns);
    Tweens::Kill(rows_[i].Get(), Ending::Complete);
    Sequence(*rows_[i])
        ->Append(ScaleTo(*rows_[i], Vec3{1, 0, 1}, half))
        ->Append(ScaleTo(*rows_[i], Vec3{1, 1, 1}, half))
        ->SetLoops(kHalfTurns);
  }
  After(*this, kUpdateDelay, [this] { UpdatePlayerEnter(); });
}
