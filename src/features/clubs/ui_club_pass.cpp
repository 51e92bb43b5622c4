// The club's pass: the progress of club and player in this season, and the chest at its end.

#include "api/asset_names.h"
#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/server_clock.h"
#include "api/sound.h"
#include "base/texts.h"
#include "features/clubs/club_panels.h"
#include "features/clubs/club_pass_rules.h"
#include "features/clubs/clubs.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/system_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/time_left_update.h"

static constexpr int kFirstChest = 57;

class UIClubPassLevel : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnDetails{*this, "BtnDetails"};
  Element<Image> spClubPro{*this, "spClubPro"}, spSelfPro{*this, "spSelfPro"};
  Element<Text> lClubPro{*this, "lClubPro"}, lSelfPoint{*this, "lSelfPoint"}, lPassLeftTime{*this, "lPassLeftTime"};
  Element<Node> nPassItem{*this, "nPassItem"}, nDetails{*this, "nDetails"};

  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnDetails->Click([this] { nDetails->SetActive(!nDetails->ActiveSelf()); });
  }
  void CloseButton() override { CloseSelf(); }

  void OnInit() override {
    nDetails->SetActive(false);
    const auto& club = Clubs::Model().SelfClubInfo();
    const auto section = Clubs::System().GetPassSectionCfg();
    if (!club || !section) return;
    lClubPro->SetText(FormatText("{0}/{1}", *club->curPoint, *section->keyPoint));
    spClubPro->SetFill(
        std::min(1.F, float(double(club->curPoint) / double(std::max<std::int64_t>(1, section->keyPoint)))));
    const std::int64_t points = Clubs::System().GetSelfPassPoint();
    lSelfPoint->SetText(std::to_string(points));
    std::vector<std::int64_t> steps;
    for (const auto& step : section->passLvCfgs) steps.push_back(step->point);
    steps.resize(std::min(steps.size(), ClubPass::kPlaces.size()));
    const int current = ClubPass::StepAt(points, steps);
    for (int i = 0; i < int(steps.size()); ++i) ShowStep(i, *section->passLvCfgs[std::size_t(i)], i == current);
    spSelfPro->SetFill(ClubPass::FillAt(points, steps));
    if (club->endTime > GetSystem<IServerClock>()->GetServerTime())
      lPassLeftTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
          club->endTime, [this](const std::string& left, std::chrono::seconds) { lPassLeftTime->SetText(left); }, {},
          true);
  }

  void ShowStep(int place, const PlatEvent::ClubPassLevelCfg& step, bool isCurrent) {
    constexpr int kDigits = 3;
    const Ref<Node> item = mResLoader->Instantiate("UIClubItemPassLevel", nPassItem.Get());
    if (!item) return;
    const float width = nPassItem->Size().x;
    item->anchoredPosition = {(ClubPass::kPlaces[std::size_t(place)] - 0.5F) * width, 0};
    item->FindDeep("lProgress")->Get<Text>()->SetText(std::to_string(step.point));
    item->FindDeep("Current")->SetActive(isCurrent);
    item->FindDeep("IconBox")->Get<Image>()->SetSprite(
        LoadSync<Sprite>("club_tan_img_" + std::to_string(kFirstChest + place)));
    const Node* const award = item->FindDeep("nAward");
    for (int i = 0; i < award->ChildCount(); ++i) {
      Node& cell = *award->Child(i);
      cell.SetActive(std::size_t(i) < step.awards.size());
      if (!cell.ActiveSelf()) continue;
      const PlatEvent::GoodsCfg& goods = *step.awards[std::size_t(i)];
      cell.GetOrAdd<GoodsCell>()->Show(goods);
      if (goods.type == Define::C_Common::GoodsCfgType::GOLD)
        cell.Find("Info")->Get<Text>()->SetText(Coins::TransGoldValue(goods.num, kDigits));
    }
  }
};
template const PanelClass& PanelOf<UIClubPassLevel>();

// Shows the season's chest, which opens by itself. When the panel closes, the chest's rewards are shown.
class UIClubPassReward : public SystemView {
  Element<Image> Box{*this, "Box"};

  void OnInit() override {
    constexpr double kOpenTime = 2.4;
    const auto data = Data<UIClubPassRewardData>();
    const int chest = std::clamp(int(*data->clubAward->gradeLv), 1, int(ClubPass::kPlaces.size()));
    Box->SetSprite(LoadSync<Sprite>("club_tan_img_" + std::to_string(kFirstChest + chest - 1)));
    GetSystem<ISoundSystem>()->PlaySound(Define::C_UIClub::Audio::Club_Box);
    PunchScale(*Box->node, {0.2F, 0.2F, 0}, float(kOpenTime));
    After(kOpenTime, [this] { CloseSelf(); });
  }
  void OnClose() override {
    const auto award = std::exchange(Data<UIClubPassRewardData>()->clubAward, nullptr);
    if (award)
      GetSystem<INotifySystem>()->GetAwardByReward(award->rewardInfo,
                                                   [] { UnseenRewards::MarkSeen(ClubSystem::kPassAward); });
  }
};
template const PanelClass& PanelOf<UIClubPassReward>();
