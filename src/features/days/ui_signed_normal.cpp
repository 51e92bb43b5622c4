#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lifecycle.h"
#include "api/notify.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/sign_in.h"
#include "api/sound.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "engine/log.h"
#include "features/days/sign_in_panel.h"
#include "features/days/sign_rules.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "ui/coins/pending_diamonds.h"
#include "ui/delay_manager.h"
#include "ui/words.h"

using namespace PlatEvent;

namespace {

constexpr int kWeekDays = 1, kChests = 3;  // types of the days' and the chests' rewards in the server's configuration

std::vector<msg::Sub<SignCfg>> RowsOf(const msg::Sub<PlatCommonCfg>& cfg, int type) {
  std::vector<msg::Sub<SignCfg>> rows;
  if (cfg)
    for (const auto& group : cfg->sgGroupCfg)
      if (group->type == type) rows = group->cfg;
  return rows;
}

// How long a boost for XP or coins lasts: "2H". Empty for other goods.
std::string HoursOf(const GoodsCfg& goods) {
  using Define::C_Common::PropId;
  const auto prop =
      goods.type == Define::C_Common::GoodsCfgType::Prop ? msg::Parse<PropExpireCfg>(*goods.param) : nullptr;
  if (!prop || (prop->propID != int(PropId::DOUBLE_EXP) && prop->propID != int(PropId::DOUBLE_COIN))) return {};
  return TextOf(float(*prop->time) / kHourSeconds) + "H";
}

enum class SignedState { UnSigned, Signing, SigningToSigned, Signed };

class SignedDay : public Component {
 public:
  Element<Node> Parent{*this, "Parent"};

  void ChangeState(SignedState state) {
    const bool isSigned = state >= SignedState::SigningToSigned;
    Effect->SetActive(state == SignedState::Signing);
    FinshImg->SetActive(isSigned);
    BgFinish->SetActive(isSigned);
    gou->SetActive(state == SignedState::SigningToSigned);
  }
  Node* Mark() { return FinshImg.Get(); }

 private:
  Element<Node> Effect{*this, "Effect"}, FinshImg{*this, "FinshImg"}, gou{*this, "gou"}, BgFinish{*this, "BgFinish"};
};

// A chest that the player wins with a certain number of sign-ins. A tap shows its contents.
class SignedChest : public Component {
 public:
  Element<Node> AwardTip{*this, "AwardTip"};

  void OnWake() override {
    node->GetOrAdd<Button>()->Click([this] { AwardTip->SetActive(!AwardTip->ActiveSelf()); });
    AwardTip->SetActive(false);
    lihe->SetActive(false);
  }
  void Show(bool isReached) {
    constexpr Color kOpened{0.5F, 0.5F, 0.5F};
    State->SetColor(isReached ? kOpened : Color{});
    Finshed->SetActive(isReached);
  }
  void Open(bool opens) {
    State->Show(!opens);
    lihe->SetActive(opens);
  }

 private:
  Element<Image> State{*this, "State"};
  Element<Node> lihe{*this, "lihe"}, Finshed{*this, "Finshed"};
};

}  // namespace

// The weekly calendar, with the progress to the next chest. If it is opened with a sign-in, it animates the sign-in.
class UISigned_Normal : public SignInPanel {
  Element<Node> nodes{*this, "nodes"}, collectNodes{*this, "collectNodes"}, Tips{*this, "Tips"},
      gouEffect{*this, "gouEffect"}, FlyEnd{*this, "FlyEnd"};
  Element<Image> FillValue{*this, "FillValue"};
  Elements<Text> AwardTxt{*this, "AwardTxt{}", 3, 1};
  Element<Text> ProcTxt{*this, "ProcTxt"}, RemainTxt{*this, "RemainTxt"};
  Element<Button> Time{*this, "Time"};
  Prototype<Node> contentPrefab{*this, "contentPrefab"};

  std::vector<SignedDay*> days_;
  std::vector<SignedChest*> chests_;
  std::vector<int> steps_;  // number of sign-ins that each chest needs

  void OnInit() override {
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    const auto week = RowsOf(cfg, kWeekDays), steps = RowsOf(cfg, kChests);
    if (week.size() < SignRules::kDays) LogError("后台数据出错" + std::to_string(week.size()));
    for (Node* const tile : nodes->Children()) days_.push_back(tile->GetOrAdd<SignedDay>());
    for (Node* const chest : collectNodes->Children()) chests_.push_back(chest->GetOrAdd<SignedChest>());
    for (std::size_t day = 0; day < std::min(days_.size(), week.size()); ++day)
      ShowRewards(*days_[day]->Parent, week[day]->rewardCfg, day == SignRules::kDays - 1 ? 3 : 2);
    for (std::size_t i = 0; i < steps.size(); ++i) {
      steps_.push_back(steps[i]->day);
      if (i < 3) AwardTxt[int(i)]->SetText(std::to_string(*steps[i]->day));
      if (i < chests_.size()) ShowRewards(*chests_[i]->AwardTip, steps[i]->rewardCfg, 2);
    }
    for (Element<Node>* const part : {&Tips, &gouEffect}) (*part)->SetActive(false);
  }

  void ShowRewards(Node& place, const std::vector<msg::Sub<GoodsCfg>>& rewards, std::size_t most) {
    const std::size_t count = std::min(rewards.size(), most);
    for (std::size_t i = 0; i < count; ++i) {
      Node* const goods = contentPrefab.Make(&place);
      goods->anchoredPosition = {(float(i) - float(count - 1) / 2) * goods->Size().x, 0};
      // Includes inactive nodes, as a chest's rewards are hidden.
      Text* const count = goods->GetBelow<Text>(Inactive::Include);
      GetSystem<IGoodsSystem>()->ShowGoodsInfo(
          *rewards[i],
          {.image = goods->GetBelow<Image>(Inactive::Include), .lCount = count, .type = UIGoodsDataType::Sign});
      if (const std::string hours = HoursOf(*rewards[i]); !hours.empty()) count->SetText(hours);
    }
  }

  void OnListenButton() override {
    SignInPanel::OnListenButton();
    Time->Click([this] { Tips->SetActive(!Tips->ActiveSelf()); });
  }

  void OnListenEvent() override {
    // Requests the new day's reward. The next calendar shows it.
    Lifecycle::At(LifecycleEvent::Day, *this, [this] { GetSystem<ISignedSystem>()->CheckSigned(); });
  }

  void OnOpen() override {
    ShowCountdown();
    Every(1, [this] { ShowCountdown(); });
    const auto signIn = Data<UISigned_NormalData>()->signIn;
    const auto info = signIn ? signIn->before : GetModel<IPlatModel>()->SignInfo();
    // A sign-in after a complete week starts a new week. After the last chest, the count for the chests starts at 0
    // again.
    const bool isNewWeek = signIn && SignRules::IsSigned(*info->statusDay, SignRules::kDays - 1);
    const bool isNewWay = signIn && !steps_.empty() && info->accumulate >= steps_.back();
    ShowDays(info && !isNewWeek ? *info->statusDay : 0);
    ShowProgress(info && !isNewWay ? *info->accumulate : 0);
    if (signIn) StartRoutine(ShowSignIn(*signIn));
  }

  void ShowDays(std::int32_t bits) {
    for (int day = 0; day < int(days_.size()); ++day)
      days_[std::size_t(day)]->ChangeState(SignRules::IsSigned(bits, day) ? SignedState::Signed
                                                                          : SignedState::UnSigned);
  }
  void ShowCount(int signIns) {
    if (!steps_.empty()) ProcTxt->SetText(FormatText("{0}/{1}", signIns, steps_.back()));
  }
  void ShowProgress(int signIns) {
    ShowCount(signIns);
    FillValue->SetFill(SignRules::ReturnRate(steps_, signIns));
    for (std::size_t i = 0; i < std::min(chests_.size(), steps_.size()); ++i) chests_[i]->Show(signIns >= steps_[i]);
  }

  void ShowCountdown() {
    RemainTxt->SetText(Words::RemainingTime(ISignedSystem::TimeLeftToday() % std::chrono::days(1)));
  }

  // --- The sign-in ---

  Task<> PlaySignIn(SignIn signIn) override {
    constexpr double kShineTime = 2.5, kTickTime = 0.667;
    const Rsp_ReceiveSignAward& award = *signIn.award;
    const int today = SignRules::LastDay(award.statusDay);
    const auto reached = std::ranges::find(steps_, *award.accumulate);
    const std::size_t chest = std::size_t(reached - steps_.begin());
    const bool opensChest = award.rewardInfoAccrue && chest < chests_.size();
    SignedDay* const day = today < 0 || today >= int(days_.size()) ? nullptr : days_[std::size_t(today)];
    if (day) day->ChangeState(SignedState::Signing);
    co_await Seconds(kShineTime);
    co_await ShowAward(award.rewardInfo, opensChest ? award.rewardInfoAccrue : nullptr);
    if (day) {
      GetSystem<ISoundSystem>()->PlaySound("sign_finsh");
      day->ChangeState(SignedState::SigningToSigned);
      co_await Seconds(kTickTime);
      day->ChangeState(SignedState::Signed);
      co_await FlyToBar(*day);
    }
    ShowCount(award.accumulate);
    co_await FillTo(*FillValue, SignRules::ReturnRate(steps_, award.accumulate), 0.5F)->Finished();
    gouEffect->SetActive(false);
    Tips->SetActive(true);
    GetSystem<ISoundSystem>()->PlaySound("sign_alarm");
    if (!opensChest) co_return;
    co_await OpenChest(*chests_[chest], award);
    // After the last chest, the count begins again, so the next chest is the first one: shows its rewards.
    if (chest + 1 == chests_.size()) chests_.front()->AwardTip->SetActive(true);
  }

  Task<> FlyToBar(SignedDay& day) {
    const Ref<Node> mark = day.Mark()->Copy(day.Mark()->Parent());
    mark->SetParent(node);
    MoveTo(*mark, FlyEnd->Position(), 0.7F)->SetEase(Ease::Linear);
    co_await Sequence(*mark)->Append(ScaleTo(*mark, 1.2F, 0.2F))->Append(ScaleTo(*mark, 0.65F, 0.5F))->Finished();
    mark->Destroy();
    gouEffect->SetActive(true);
    GetSystem<ISoundSystem>()->PlaySound("sign_hit");
  }

  Task<> OpenChest(SignedChest& chest, const Rsp_ReceiveSignAward& award) {
    constexpr double kOpenTime = 2.667, kPause = 0.7;
    chest.Open(true);
    chest.AwardTip->SetActive(true);
    co_await Seconds(kOpenTime);
    co_await ShowAward(award.rewardInfoAccrue, nullptr);
    chest.Open(false);
    chest.Show(true);
    co_await Seconds(kPause);
    chest.AwardTip->SetActive(false);
    co_await Seconds(kPause);
  }

  // `next`: the reward of the chest, which is shown after this one
  Task<> ShowAward(msg::Sub<RewardInfo> reward, msg::Sub<RewardInfo> next) {
    PendingDiamonds::Reserve(next ? *next->gold : 0);
    if (reward) {
      const auto closed = std::make_shared<Promised<bool>>(*this);
      GetSystem<INotifySystem>()->GetAwardByReward(reward, [closed] { closed->Set(true); });
      co_await *closed;
    }
    UnseenRewards::MarkSeen(SignedSystem::kRewardTitle, GetSystem<INotifySystem>()->MergeReward(reward, next), next);
  }
};
template const PanelClass& PanelOf<UISigned_Normal>();
