#include "engine/log.h"
#include "engine/skeleton.h"
#include "slot/machine/machine_dialog.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10001/dialogs.h"
#include "ui/coins/coins.h"

namespace Theme10001 {

namespace {

constexpr int kMultiples[] = {1, 2, 4, 8};
constexpr int kPrizes = int(std::size(kMultiples));

void PlaySound(const char* name) { SlotSound::Instance().PlaySound(name); }

// In the box that the piggy has reached: from 1 on; 0 without one.
int BoosterHere(const IController& at) {
  const MapNodeInfo* const box =
      at.GetModel<IThemeModel>()->LocalThemeCfg->NodeAt(at.GetSystem<IThemeSystem>()->Stage());
  return box ? box->Booster() : 0;
}

// --- The wheel: it lands on what the server has drawn ---

struct UIWheel_10001Data : UIPanelData {
  msg::Sub<Slot2::TPiggyBonusGame> extraMsg;
  std::function<void()> closeBack;
};

class UIWheel_10001 : public MachineDialog {
  Elements<Text> coinList{*this, "coin{}", kPrizes};
  Elements<Node> boosterList{*this, "booster{}", kBoosters, 1};
  Element<Node> wheel_bg{*this, "wheel_bg"};
  Element<Skeleton> sp{*this, "sp"};
  Element<Button> ButtonSpin{*this, "ButtonSpin"};
  int prizeIndex = 0;  // quarters of the face, counter-clockwise from the pointer
  bool isSpinning = false;

  // From the first moment at full speed, and slower and slower.
  static float wheelSpeed(float part) { return Eased(Ease::OutCubic, part); }

  void OnListenButton() override {
    ButtonSpin->Click([this] {
      ButtonSpin->SetInteractable(false);
      PlaySound("th10001_wheel_click_spinbtn");
      if (!std::exchange(isSpinning, true)) Spin();
    });
  }
  void OnOpen() override {
    PlaySound("th10001_wheel_in");
    const auto data = Data<UIWheel_10001Data>();
    Promise(data->closeBack);
    const int won = data->extraMsg ? *data->extraMsg->wheelRes : 0;
    constexpr int kOnFace[] = {1, 8, 4, 2};
    const auto* const found = std::ranges::find(kOnFace, won);
    prizeIndex = found == std::end(kOnFace) ? 0 : int(found - kOnFace);
    for (int i = 0; i < kPrizes; ++i)
      coinList[i]->SetText(Coins::TransGoldValue(GetModel<IThemeModel>()->MapInfo->avgBet * kMultiples[i], 3));
    for (int i = 0; i < kBoosters; ++i) boosterList[i]->SetActive(BoosterHere(*this) == i + 1);
    sp->node->SetActive(false);
    PlaySound("th10001_Wheel bonus");
  }

  void Spin() {
    constexpr float kTime = 6, kTurns = 14, kQuarter = 90;
    PlaySound("th10001_wheel_spin");
    wheel_bg->rotation.z = 0;
    const Ref<Node> face = wheel_bg;
    TweenTo([face] { return face->rotation.z; }, [face](float angle) { face->rotation.z = angle; },
            -(kTurns * 360 + kQuarter * float(prizeIndex)), kTime)
        ->SetTarget(*face)
        ->SetEase(wheelSpeed)
        ->OnComplete([this] { Land(); });
  }
  void Land() {
    constexpr float kCelebration = 2.5F;
    isSpinning = false;
    LogInfo("You got: " + std::to_string(prizeIndex));
    SlotSound::Instance().StopSound("th10001_wheel_spin");
    PlaySound("th10001_wheel_end");
    sp->node->SetActive(true);
    sp->Set(0, "play", true);
    PlaySound("th10001_wheel_celebration");
    After(kCelebration, [this] {
      sp->node->SetActive(false);
      PlaySound("th10001_wheel_out");
      PopOut(0, [this] {
        const UICloseBack call = TakePromise();
        CloseSelf();
        if (call) call();
      });
    });
  }
};

// --- The dialogs before and after it ---

class UIWheelDialog_10001 : public MachineDialog {
  Element<Node> Start{*this, "Start"}, Collect{*this, "Collect"};  // what is seen of each kind only
  Element<Text> TextTotalWin{*this, "TextTotalWin"};
  Element<Button> ButtonCollect{*this, "ButtonCollect"};
  Element<Image> ImageBooster{*this, "ImageBooster"};

  DialogType Kind() { return Data<UIWheelDialog_10001Data>()->type; }

  void OnListenButton() override {
    ButtonCollect->Click([this] {
      if (Kind() == DialogType::START) return PopOut(int(Kind()), [this] { OpenWheel(); });
      PlaySound("th10001_click_btn");
      FinishCount([this] {
        PopOut(int(Kind()), [this] {
          GoOn();
          CloseSelf();
          GetModel<IThemeModel>()->CurProcess(0);  // the meter begins anew
        });
      });
    });
  }
  void OnOpen() override {
    const auto data = Data<UIWheelDialog_10001Data>();
    const bool isStart = Kind() == DialogType::START;
    Promise(isStart ? data->WheelCloseBack : data->closeBack);
    root->SetInteger("IntState", int(Kind()));
    Start->SetActive(isStart);
    Collect->SetActive(!isStart);
    ButtonCollect->SetCaption(isStart ? "START" : "COLLECT");
    if (!isStart) ShowWin(data->extraMsg ? *data->extraMsg->wheelRes : 0);
  }
  void ShowWin(int times) {
    const int booster = BoosterHere(*this);
    const bool isOfBox = times < 2 && booster > 0;
    ImageBooster->node->SetActive(isOfBox);
    if (isOfBox) {
      ImageBooster->SetSprite(LoadSync<Sprite>("booster_" + std::to_string((booster - 1) % kBoosters + 1)));
      ImageBooster->SetNativeSize();
    }
    CountUp(TextTotalWin, GetModel<IThemeModel>()->MapInfo->avgBet * times);
  }

  void OpenWheel() {
    const auto data = Data<UIWheelDialog_10001Data>();
    UIWheel_10001Data wheel{.extraMsg = data->extraMsg, .closeBack = TakePromise()};
    if (data->closeBack) data->closeBack();
    CloseSelf();
    UIKit::OpenPanel<UIWheel_10001>(UILevel::PopUI, std::move(wheel));
  }
};

}  // namespace

void OpenWheelDialog(UIWheelDialog_10001Data data) {
  UIKit::OpenPanel<UIWheelDialog_10001>(UILevel::PopUI, std::move(data));
}

}  // namespace Theme10001
