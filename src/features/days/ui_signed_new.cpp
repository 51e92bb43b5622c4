#include "api/goods_ids.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/sound.h"
#include "features/days/panel_ids.h"
#include "features/days/sign_in_panel.h"
#include "features/days/sign_rules.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/row_moves.h"

using namespace PlatEvent;

namespace {

enum class SignedState { UnSigned, Signing, Signed, MissingSigned };

class NewAccountDay : public Component {
 public:
  Element<Image> Content{*this, "Content"};
  Element<Text> Coins{*this, "Coins"};
  Element<Node> FinshImg{*this, "FinshImg"};
  // What this day adds to the multiplier: "+1". The calendar's last day shows the whole multiplier instead: "X3".
  Element<Text> Info{*this, "Info"};

  void ChangeState(SignedState state) {
    constexpr Color kMissed{0.45F, 0.45F, 0.45F};
    Anim->SetActive(state == SignedState::Signing);
    Mask->SetActive(state == SignedState::Signed || state == SignedState::MissingSigned);
    FinshImg->SetActive(state == SignedState::Signed);
    MissImg->SetActive(state == SignedState::MissingSigned);
    Content->SetColor(state == SignedState::MissingSigned ? kMissed : Color{});
  }

 private:
  Element<Node> Anim{*this, "Anim"}, Mask{*this, "Mask"}, MissImg{*this, "MissImg"};
};

}  // namespace

// The calendar of an account's first seven days. Each signed day adds to the multiplier for the last day's coins.
class UISigned_New : public SignInPanel {
  Element<Node> nodes{*this, "nodes"}, multEff{*this, "multEff"};

  std::vector<NewAccountDay*> days_;

  static constexpr int kNewAccountRewards = 2;  // type of this calendar's rewards in the server's configuration

  void OnInit() override {
    for (Node* const tile : nodes->Children()) days_.push_back(tile->GetOrAdd<NewAccountDay>());
    multEff->SetActive(false);
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    if (!cfg) return;
    for (const auto& group : cfg->sgGroupCfg)
      if (group->type == kNewAccountRewards)
        for (std::size_t day = 0; day < std::min(days_.size(), group->cfg.size()); ++day) {
          const PlatEvent::SignCfg& row = *group->cfg[day];
          const auto coins = std::ranges::find(row.rewardCfg, int(Define::C_Common::GoodsCfgType::GOLD),
                                               [](const auto& goods) { return *goods->type; });
          days_[day]->Coins->SetText(coins == row.rewardCfg.end() ? "" : Coins::TransSymbolValue((*coins)->num, 3));
          if (days_[day] != days_.back()) days_[day]->Info->SetText("+" + std::to_string(*row.multi));
        }
  }
  void OnOpen() override {
    const auto signIn = Data<UISigned_NewData>()->signIn;
    const auto info = signIn ? signIn->before : GetModel<IPlatModel>()->SignInfo();
    ShowMulti(info ? *info->multi : 0);
    ShowDays(signIn ? *signIn->award->statusDay : info ? *info->statusDayNovice : 0);
    if (signIn) StartRoutine(ShowSignIn(*signIn));
  }

  void ShowMulti(int multi) { days_.back()->Info->SetText(multi > 0 ? "X" + std::to_string(multi) : ""); }
  // Unsigned days before the latest signed one are shown as missed.
  void ShowDays(std::int32_t bits) {
    for (int day = 0; day < int(days_.size()); ++day)
      days_[std::size_t(day)]->ChangeState(SignRules::IsSigned(bits, day)   ? SignedState::Signed
                                           : day < SignRules::LastDay(bits) ? SignedState::MissingSigned
                                                                            : SignedState::UnSigned);
  }

  Task<> PlaySignIn(SignIn signIn) override {
    constexpr double kShineTime = 1.667;
    const Rsp_ReceiveSignAward& award = *signIn.award;
    const int today = SignRules::LastDay(award.statusDay);
    if (today < 0 || today >= int(days_.size())) co_return;
    NewAccountDay& day = *days_[std::size_t(today)];
    const bool isLast = &day == days_.back();
    day.ChangeState(SignedState::Signing);
    co_await Seconds(kShineTime);
    co_await ShowAward(award, day, isLast);
    UnseenRewards::MarkSeen(SignedSystem::kRewardTitle);
    if (!isLast) {
      co_await FlyToLastDay(day);
      ShowMulti(award.multi);
      multEff->SetActive(true);
    }
    // Runs in the background, so that the key for the treasure hunt appears at the same time.
    StartRoutine(MarkAsSigned(day, isLast ? 0 : 0.4));
  }
  Task<> MarkAsSigned(NewAccountDay& day, double after) {
    co_await Seconds(after);
    GetSystem<ISoundSystem>()->PlaySound("sign_finsh");
    day.ChangeState(SignedState::Signed);
    SetMark(*day.FinshImg);
  }

  Task<> ShowAward(const Rsp_ReceiveSignAward& award, const NewAccountDay& day, bool isLast) {
    const auto closed = std::make_shared<Promised<bool>>(*this);
    const Ref<UIPanel> panel =
        LayerManager::OpenPanel(Define::C_Layer::LayerID::UISigned_Award,
                                UISigned_AwardData{.coins = award.rewardInfo ? *award.rewardInfo->coin : 0,
                                                   .mult = isLast ? std::max(1, int(*award.multi)) : -1,
                                                   .sprite = day.Content->sprite,
                                                   .callback = [closed] { closed->Set(true); }});
    if (panel) co_await *closed;
  }

  Task<> FlyToLastDay(NewAccountDay& day) {
    constexpr float kRiseTime = 0.2F, kRise = 30, kFlightTime = 0.5F;
    GetSystem<ISoundSystem>()->PlaySound("novice_sign_fly");
    const Ref<Node> label = day.Info->node->Copy(day.Info->node->Parent());
    label->SetParent(node);
    co_await LocalMoveBy(*label, {0, kRise, 0}, kRiseTime)->Finished();
    MoveTo(*label, days_.back()->Info->node->Position(), kFlightTime)->SetEase(Ease::Linear);
    co_await Sequence(*label)->Append(ScaleTo(*label, 1.5F, 0.3F))->Append(ScaleTo(*label, 1, 0.2F))->Finished();
    label->Destroy();
    GetSystem<ISoundSystem>()->PlaySound("novice_sign_hit");
  }
};
template const PanelClass& PanelOf<UISigned_New>();
