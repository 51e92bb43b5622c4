// A big win in stages, each with a word and more coins than the one before. Its effects come from the machine's bundle.

#include "api/machine.h"
#include "engine/animation.h"
#include "engine/tween.h"
#include "slot/commands.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "slot/views/slot_collect_score.h"
#include "slot/views/ui_big_win.h"
#include "ui/panels/abstract_view.h"

namespace {

constexpr int kStages = 4;
constexpr float kStage = 3, kBetween = 1;  // seconds of a stage, and until the next one
constexpr float kLockTime = 1;             // seconds before a tap counts
constexpr float kDucked = 0.3F;            // of the music's volume
constexpr int kShown = 1, kEnding = 11;    // what the effects' animators are told
constexpr const char* kSizes[kStages] = {"bigwin", "superwin", "megawin", "unlimitedwin"};

// A coin effect and a part of the character for each stage.
class BigWinEffect : public AbstractMonoController {
 public:
  Element<Animator> animator{*this};
  Element<Node> coins[kStages] = {Element<Node>{*this, "jinbi_1_Normal"}, Element<Node>{*this, "jinbi_2_More"},
                                  Element<Node>{*this, "jinbi_3_Much"}, Element<Node>{*this, "jinbi_4_MuchMore"}};
  Element<Node> character{*this, "root/Spine/root"};
  Elements<Node> persons{*this, "Spine_{}", kStages, 1};
};
class BigWinWords : public AbstractMonoController {
 public:
  Element<Animator> animator{*this};
  Element<Node> words[kStages] = {Element<Node>{*this, "AA"}, Element<Node>{*this, "BB"}, Element<Node>{*this, "CC"},
                                  Element<Node>{*this, "DD"}};
  Element<Node> effect{*this, "root/Effect"};
};
class BigWinFrame : public AbstractMonoController {
 public:
  Element<CanvasGroup> kuang{*this, "KuangKuang"};
  Element<Text> text{*this, "shuzi"};
};

}  // namespace

class UIBigWin_Template1 : public AbstractView {
  Ref<BigWinEffect> bigWin_;
  Ref<BigWinWords> words_;
  Ref<BigWinFrame> frame_;
  Ref<SlotCollectScore> score_;
  RoutineId stages_;
  double shownSince_ = 0;
  int last_ = 0;  // stage
  bool isLeaving_ = false, isHandedOver_ = false;

  std::string Named(const char* ending) const {
    return "th" + std::to_string(GetSystem<IMachineSystem>()->GetCurLocalThemeId()) + "_" + ending;
  }

  void OnInit() override {
    const auto data = Data<UIBigWinData>();
    last_ = std::clamp(int(data->type) - int(UIBigWinType::BIG), 0, kStages - 1);
    shownSince_ = Time::RealNow();
    LoadUI();
    SlotSound::Instance().DealMusic_FadeLoopMusic(0.5F, 1, kDucked);
    frame_->kuang->alpha = 0;
    score_ = node->GetOrAdd<SlotCollectScore>();
    score_->ShowCoinCollect({.parent = node,
                             .textTotalWin = frame_->text,
                             .totalWin = data->extraMsg.totalWin,
                             .totalTime = float(last_ + 1) * (kStage + kBetween) - 1});
    SlotSound::Instance().PlaySound(Music(), false, true);
    stages_ = StartRoutine(ShowStages());
  }

  void LoadUI() {
    const int theme = GetSystem<IMachineSystem>()->GetCurLocalThemeId();
    const std::string bundle = theme < 0 ? "" : "theme" + std::to_string(theme) + "_template_bigwin_res";
    bigWin_ = mResLoader->Instantiate<BigWinEffect>("Effect_Common_BigWin", node, bundle);
    words_ = mResLoader->Instantiate<BigWinWords>("Effect_Common_BigWin_Words", node, bundle);
    frame_ = mResLoader->Instantiate<BigWinFrame>("Effect_Common_BigWin_Kuang", node, bundle);
    Image* const cover = AddImage(node, "ButtonClose", {});
    cover->node->Fill();
    cover->SetAlpha(0);
    cover->node->Add<Button>()->Click([this] { QuickStop(); });
  }

  std::string Music() const { return Named((std::string(kSizes[last_]) + "_bgm").c_str()); }

  // --- Stages ---

  Task<> ShowStages() {
    for (int stage = 0; stage <= last_; ++stage) {
      Begin(stage);
      co_await Seconds(kStage);
      if (stage == last_) End();
      words_->animator->SetInteger("IntState", kEnding);
      co_await Seconds(kBetween);
    }
    Leave();
  }

  void Begin(int stage) {
    if (stage == 0) {
      bigWin_->animator->SetInteger("IntState", kShown);
      FadeTo(*frame_->kuang, 1, 0.5F);
    } else if (auto* const character = bigWin_->character->Get<ClipPlayer>()) {
      character->Play("Effect_Theme_BigWin_Spine_Begin" + std::to_string(stage + 1));
    }
    ShowWord(stage);
    bigWin_->coins[stage]->SetActive(true);
    words_->effect->SetActive(false);
    words_->effect->SetActive(true);
    words_->animator->SetInteger("IntState", kShown);
    SlotSound::Instance().PlaySound(Named((std::string(kSizes[stage]) + "_voice").c_str()));
  }
  void End() {
    bigWin_->animator->SetInteger("IntState", kEnding);
    FadeTo(*frame_->kuang, 0, 0.8F);
  }
  void ShowWord(int shown) {
    for (int i = 0; i < kStages; ++i) words_->words[i]->SetActive(i == shown);
  }

  // --- Its end ---

  // A tap leads to the look of the last stage.
  void QuickStop() {
    if (isLeaving_ || Time::RealNow() - shownSince_ < kLockTime) return;
    isLeaving_ = true;
    score_->QuickStop([this] {
      StopRoutine(stages_);
      End();
      words_->animator->SetInteger("IntState", kEnding);
      ShowWord(last_);
      if (auto* const character = bigWin_->character->Get<ClipPlayer>()) character->Stop();
      for (int i = 0; i <= last_; ++i) {
        bigWin_->coins[i]->SetActive(true);
        bigWin_->persons[i]->scale = {1, 1, 1};
      }
      After(kBetween, [this] { Leave(); });
    });
  }

  void Leave() {
    isLeaving_ = true;
    SlotSound::Instance().StopSound(Music());
    SlotSound::Instance().PlaySound(Named("bigwin_end"));
    CloseSelf();
  }

  // However it ends, the coins are the player's and the machine goes on.
  void OnClose() override {
    if (std::exchange(isHandedOver_, true)) return;
    SendCommand<ShowBigWinCommand>(false);
    SendCommand<BottomRollingCommand>(0.6F);
    const auto data = Data<UIBigWinData>();
    GetSystem<ISlotGameSystem>()->HandleUserCoin(data->BCheckIsFinish);
    SlotSound::Instance().DealMusic_FadeLoopMusic(0.5F, kDucked, 1);
    SendCommand<NottfiyBottomWinCommond>(true);
    if (const auto call = std::exchange(data->closeBack, nullptr)) call();
  }
};

void OpenStagedBigWin(UILevel level, UIBigWinData data) {
  UIKit::OpenPanel<UIBigWin_Template1>(PanelOpenType::Multiple, level, std::move(data));
}
