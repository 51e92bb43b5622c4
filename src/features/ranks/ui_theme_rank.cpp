#include "features/ranks/ui_theme_rank.h"

#include "api/account.h"
#include "api/profile_model.h"
#include "api/slot.h"
#include "api/util.h"
#include "base/texts.h"
#include "features/ranks/panel_ids.h"
#include "features/ranks/rank_model.h"
#include "features/ranks/rank_system.h"
#include "slot/events/wins.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/comings.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/time_left_update.h"

void UIThemeRank::OnInit() {
  AbstractMonoController::OnInit();
  RankModel::Instance().GuideBtn = node;
  GetSystem<IUtilSystem>()->CreateUserRank(*nRank);
  ShowList(false);
  Tip->SetActive(false);
  Tip->GetOrAdd<CanvasGroup>()->blocksRays = false;
  UpdatePlayerEnter();
  ChangeNumber();
}

void UIThemeRank::OnListenButton() {
  BtnOpen->Click([this] { ShowList(!List->ActiveSelf()); });
  Mask->Click([this] { ShowList(false); });
  BtnMain->Click([this] {
    ShowList(false);
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRank);
  });
}

void UIThemeRank::OnListenEvent() {
  Listen<BetListChangeEvent>([this](const BetListChangeEvent&) { ChangeNumber(); });
  Listen<RspGetRankListEvent>([this](const RspGetRankListEvent& event) {
    if (event.type == RankModel::kLeague) UpdatePlayerEnter();
  });
}

// What a spin brings, and from which bet on it is the double.
void UIThemeRank::ChangeNumber() {
  const Ref<ISlotGameSystem> slot = GetSystem<ISlotGameSystem>();
  lScore->SetText("+" + TextOf(slot->GetRankPoint(true)));
  const auto& bets = GetModel<ISlotGameModel>()->BetAllList;
  const int next = slot->GetNextDoublePointIndex();
  const bool canDouble = GetModel<IProfileModel>()->GetRankDoubleExist() && std::size_t(next + 1) <= bets.size();
  lDouble->SetText(!canDouble ? ""
                   : next < 0 ? "Your bet earns double points!"
                              : "Double points with " + Coins::TransGoldValue(bets[std::size_t(next)], 9));
}

void UIThemeRank::OnBetChange() {
  ChangeNumber();
  if (GetModel<IProfileModel>()->GetRankDoubleExist() && !List->ActiveSelf()) ShowTip();
}

// Beside the multiplier for a while. A further change of the bet only writes it anew.
void UIThemeRank::ShowTip() {
  constexpr float kDrops = 0.3F, kStays = 5;
  const int next = GetSystem<ISlotGameSystem>()->GetNextDoublePointIndex();
  const auto& bets = GetModel<ISlotGameModel>()->BetAllList;
  if (next >= int(bets.size())) return;
  lTip->SetText(next < 0 ? "2X now!" : Coins::TransGoldValue(bets[std::size_t(next)], 3) + " 2X");
  if (Tip->ActiveSelf()) return;
  Tip->SetActive(true);
  Tip->scale = {1, 0, 1};
  Sequence(*Tip)->Append(ScaleTo(*Tip, 1, kDrops))->AppendInterval(kStays)->AppendCallback([this] { FadeOut(*Tip); });
}

void UIThemeRank::UpdatePlayerEnter() {
  constexpr int kDigits = 6;
  const std::int64_t own = GetModel<IAccountModel>()->UserID();
  const auto around = RankModel::Instance().GetThemeRankList(RankModel::kLeague, own);
  const int ownPlace = RankModel::Instance().GetUserRank(RankModel::kLeague, own);
  lPlace->SetText(ownPlace < 0 ? "-" : "#" + TextOf(ownPlace + 1));
  for (int i = 0; i < kRows; ++i) {
    const Node& row = *rows_[i];
    rows_[i]->SetActive(std::size_t(i) < around.size());
    if (!row.ActiveSelf()) continue;
    const auto& [place, player] = around[std::size_t(i)];
    row.Find("own")->SetActive(player->userID == own);
    row.Find("rank")->Get<Text>()->SetText(TextOf(place + 1));
    GetSystem<IUtilSystem>()->SetName(*row.Find("name")->Get<Text>(), player->nickName);
    GetSystem<IUtilSystem>()->CreateUserHead(*row.Find("userHead"), player->picUrl, player->picUrl2, -1,
                                             player->userID == own);
    row.Find("points")->Get<Text>()->SetText(Coins::TransGoldByType(
        TextOf(GetModel<IProfileModel>()->TransRankPoint(player->score)), EGoldShowType::NotScale, kDigits));
  }
  lLeftTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
      RankModel::Instance().GetRankEndTime(RankModel::kLeague) / 1000,
      [this](const std::string& text, std::chrono::seconds) { lLeftTime->SetText("Ends in " + text); },
      [this] { lLeftTime->SetText("7 Days"); });
}

void UIThemeRank::PlayAnim() {
  constexpr float kTurns = 0.4F;
  UpdatePlayerEnter();
  PunchScale(*lPlace->node, {0.4F, 0.4F, 0}, kTurns);
}

void UIThemeRank::ShowList(bool shown) {
  List->SetActive(shown);
  if (shown) Tip->SetActive(false);
  Mask->Show(shown);
}
