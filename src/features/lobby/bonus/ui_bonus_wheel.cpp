#include "api/plat_config.h"
#include "api/sound.h"
#include "base/numbers.h"
#include "engine/random.h"
#include "features/lobby/bonus/bonus.h"
#include "features/lobby/lobby_events.h"
#include "features/lobby/messages.h"
#include "features/lobby/panel_ids.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/lobby.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"

namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr int kMaxSectors = 7;

// Places of the labels, for 1 to 7 sectors. The first label is at the top, below the pointer.
struct AwardPos {
  Vec2 pos;
  float rotation;
};
const std::vector<AwardPos> PosLst[kMaxSectors] = {
    {{{0, 267}, 0}},
    {{{0, 257}, 0}, {{0, -257}, 180}},
    {{{0, 257}, 0}, {{218, -136}, -122}, {{-218, -117}, 120}},
    {{{0, 257}, 0}, {{256, 4}, -90}, {{0, -257}, 180}, {{-256, 4}, 90}},
    {{{0, 257}, 0}, {{249, 86}, -70}, {{163, -203}, -140}, {{-157, -203}, 140}, {{-246, 83}, 70.7f}},
    {{{0, 257}, 0}, {{227, 130}, -55}, {{230, -127}, -121}, {{0, -264}, -180}, {{-222, -134}, -236}, {{-230, 132}, 59}},
    {{{0, 257}, 0},
     {{207, 160}, -49},
     {{248, -60}, -106},
     {{113, -226}, -152},
     {{-117, -228}, -209},
     {{-247, -48}, 101},
     {{-200, 161}, 51}},
};

// Index of the last sector with this multiplier; 0 if there is none.
int GetAwardIndex(int multiplier, const std::vector<std::int32_t>& wheel) {
  const auto found = std::find(wheel.rbegin(), wheel.rend(), multiplier);
  return found == wheel.rend() ? 0 : int(wheel.rend() - found) - 1;
}

// Turns the wheel, fast at first and then slower and slower.
void Turn(Node& wheel, double degrees, float seconds) {
  const double from = wheel.rotation.z;
  RotateTo(wheel, {0, 0, float(from + RoundEven(degrees))}, seconds)->SetEase(Ease::OutCubic);
}
double AngleOf(const Node& wheel) {  // in degrees, from 0 to 360
  const double angle = std::fmod(double(wheel.rotation.z), 360);
  return angle < 0 ? angle + 360 : angle;
}

}  // namespace

// The bonus wheel. A small wheel decides whether the large one spins again, with other sectors.
class UIBonusWheel : public SystemView {
  Element<Animator> root{*this, "root"};
  Element<Text> coinTxt{*this, "coinTxt"};
  Element<Node> big{*this, "big"}, small{*this, "small"};
  Elements<Text> awardLst{*this, "award_{}", kMaxSectors};
  Elements<Image> UpLst{*this, "up_{}", 6};
  Elements<Node> WheelBgLst{*this, "wheelBg_{}", kMaxSectors, 1};
  Element<Image> UpImg{*this, "UpImg"};
  Element<Node> Effect_wheel1{*this, "Effect_wheel1"}, Effect_wheel2{*this, "Effect_wheel2"},
      Effect_wheel5{*this, "Effect_wheel5"}, UIBonusWheelLight{*this, "UIBonusWheelLight"};
  Element<Button> btn_spin{*this, "btn_spin"}, btn_close{*this, "btn_close"};

  BonusAward award;
  ButtonRequest spin_{*this, PlatEvent::FIXED_TIME_AWARD, {&btn_spin}};

  void OnOpen() override {
    DelayManager::WaitNextFrame([self = Ref(this)] {
      if (self) self->InitUI();
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_spin->Click([this] {
      if (!spin_.Begin()) return;
      ReqReceiveFixedTimeAward(kWheelBonus);
      Play("wheel_spin");
    });
  }
  void OnListenEvent() override {
    Listen<RspReceiveFixedTimeAward>([this](const RspReceiveFixedTimeAward& event) {
      if (event.award->type != kWheelBonus || award) return;
      award = event.award;
      spin_.End();
      btn_spin->SetInteractable(false);  // can't be pressed while the wheel turns
      if (CanBeShown())
        StartRoutine(PlaySpins());
      else
        OpenReward();
    });
  }
  void Play(std::string_view sound) { GetSystem<ISoundSystem>()->PlaySound(sound); }

  void InitUI() {
    constexpr int kDigits = 14;
    if (const auto cfg = GetModel<IPlatConfig>()->PlatCfg())
      if (const auto group = std::ranges::find_if(
              cfg->ftGroupCfg, [](const auto& each) { return each->type == kWheelBonus && each->cfg; });
          group != cfg->ftGroupCfg.end()) {
        coinTxt->SetText(Coins::TransGoldValue(*(*group)->cfg->startPrize, kDigits));
        UpDateWheel((*group)->cfg->wheelMultiList);
      }
    root->SetInteger("IntState", 1);
    Play("wheel_appear");
  }

  void UpDateWheel(const std::vector<std::int32_t>& wheel) {
    const int count = std::min(int(wheel.size()), kMaxSectors);
    if (count == 0) return;
    for (int i = 0; i < kMaxSectors; ++i) {
      WheelBgLst[i]->Show(i == count - 1);
      Text& label = *awardLst[i];
      label.SetText(i < count ? "X" + std::to_string(wheel[std::size_t(i)]) : "");
      if (Node* const mark = label.node->Child(0)) mark->Show(i < count);
      if (i >= count) continue;
      const AwardPos& place = PosLst[count - 1][std::size_t(i)];
      label.node->SetLocalPosition(place.pos);
      label.node->rotation.z = place.rotation;
    }
  }

  // False if the reply lacks a wheel, or has more spins than the screen can show.
  bool CanBeShown() const {
    constexpr std::size_t kMaxSpins = 4;
    if (!award->winInfo) return false;
    const std::size_t spins = award->winInfo->wheelMulti.size();
    const auto& wheels = award->winInfo->wheelList;
    return spins > 0 && spins <= kMaxSpins && spins <= wheels.size() &&
           std::ranges::all_of(wheels, [](const auto& each) {
             return !each->wheel.empty() && each->wheel.size() <= std::size_t(kMaxSectors);
           });
  }

  Task<> PlaySpins() {
    const int last = int(award->winInfo->wheelMulti.size()) - 1;
    root->SetInteger("IntState", 3);
    UIBonusWheelLight->Show(true);
    // The server may have chosen other sectors than those shown so far.
    UpDateWheel(award->winInfo->wheelList[0]->wheel);
    for (int i = 0; i < last; ++i) {
      // Sectors 0, 2 and 4 of the small wheel mean another spin.
      const int again = 2 * i;
      co_await Spin(i, again);
      co_await DelayManager::WaitTimeAsync(2.6f);
      UpLst[again]->SetSprite(UpImg->sprite);
      Effect_wheel5->Show(true);
      Play("wheel_again2");
      co_await DelayManager::WaitTimeAsync(0.2f);
      UpDateWheel(award->winInfo->wheelList[std::size_t(i) + 1]->wheel);
      co_await DelayManager::WaitTimeAsync(3.2f);
      root->Play("wheel_play");
    }
    co_await Spin(last, 1 + 2 * Random::Int(0, 3));
    co_await DelayManager::WaitTimeAsync(2.5f);
    OpenReward();
  }

  // Spins both wheels, and returns when they have stopped.
  Task<> Spin(int index, int smallSector) {
    constexpr float kBigTime = 5, kSmallTime = 7;
    constexpr int kTurnAngle = 4 * 360, kSmallSectorAngle = 60;
    for (const auto& effect : {&Effect_wheel1, &Effect_wheel2, &Effect_wheel5}) (*effect)->Show(false);
    const std::vector<std::int32_t>& wheel = award->winInfo->wheelList[std::size_t(index)]->wheel;
    const int count = int(wheel.size());
    const int stop = GetAwardIndex(award->winInfo->wheelMulti[std::size_t(index)], wheel);
    ISoundSystem& sounds = *GetSystem<ISoundSystem>();
    sounds.StopSound("wheel_spin");
    Play("wheel_turn");
    Turn(*big, -(AngleOf(*big) + 360 / count * (count - stop) + kTurnAngle), kBigTime);
    Turn(*small, kSmallSectorAngle * smallSector + kTurnAngle - AngleOf(*small) + 720, kSmallTime);

    co_await DelayManager::WaitTimeAsync(kBigTime);
    ShowEffect(*Effect_wheel1, "wheel_win_" + std::to_string(count));
    Play("wheel_stop1");
    co_await DelayManager::WaitTimeAsync(kSmallTime - kBigTime);
    sounds.StopSound("wheel_turn");
    Play("wheel_stop2");
    ShowEffect(*Effect_wheel2, "wheel_win2");
    After(2.7, [this] { Effect_wheel1->Show(false); });
    After(3.2, [this] { Effect_wheel2->Show(false); });
  }
  static void ShowEffect(Node& effect, const std::string& state) {
    effect.Show(true);
    if (const Node* const below = effect.Find("root"))
      if (auto* const animator = below->Get<Animator>()) animator->Play(state);
  }

  void OpenReward() {
    LayerManager::OpenPanel(LayerID::UILobbyBonusReward,
                            UILobbyBonusRewardData{.Rsp = award, .back = [self = Ref(this)] {
                                                     if (self) self->Leave();
                                                   }});
  }
  void Leave() {
    for (const auto& effect : {&Effect_wheel1, &Effect_wheel2, &Effect_wheel5, &UIBonusWheelLight})
      (*effect)->Show(false);
    root->SetInteger("IntState", 4);
    After(0.8, [this] {
      CloseSelf();
      SendCommand<UpdateBonusCommand>();
    });
  }
};
template const PanelClass& PanelOf<UIBonusWheel>();
