// Guides that explain the pipe game step by step. Each guide is shown once.

#include "api/sound.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "features/challenge/blevel_skin.h"
#include "features/challenge/challenge_events.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/widgets/guide_mask.h"

class PipeGuide : public BLevelView {
 protected:
  struct Step {
    const char *part, *words;  // name of an element on the game's screen, and the text that explains it
  };

 public:
  PipeGuide(std::vector<Step> steps, bool endsWithSpin) : steps_(std::move(steps)), endsWithSpin_(endsWithSpin) {
    NeedStopSpin = false;
  }

 private:
  Element<Node> mask{*this, "GuideMask"}, tipsGroup{*this, "tipsGroup"};
  Element<Image> line{*this, "line"};
  Element<Text> words_{*this, "Words"};
  Element<::Button> Button{*this, "Button"};
  const std::vector<Step> steps_;
  // If true, the guide ends when the player spins. If false, the last step has a button that ends the guide.
  const bool endsWithSpin_;
  std::size_t step = 0;
  Ref<Tween> running_;

  bool IsLast() const { return step + 1 == steps_.size(); }
  static Node* Screen() {
    const Ref<UIPanel> screen = LayerManager::FindPanel("UIWaterPipeMain");
    return screen ? screen->node : nullptr;
  }

  void OnOpen() override {
    constexpr double kPause = 0.5;
    ShowStep();
    // Closes the guide if another panel covers the SPIN button, which the player would have to press now.
    Every(kPause, [this] {
      if (!Screen() || (IsLast() && endsWithSpin_ && IsCovered(Screen()))) CloseSelf();
    });
  }
  void OnListenButton() override {
    Button->Click([this] { Next(); });
  }
  void OnListenEvent() override {
    const auto end = [this](const auto&) {
      if (!endsWithSpin_ || Leaving()) return;
      CloseSelf();
      GetArchitecture().SendEvent(ShowPipeMultEvent{});
    };
    Listen<PipeStartClickEvent>(end);
    Listen<RspPipeStartTurnEvent>(end);
  }

  void Next() {
    if (IsLast()) return CloseSelf();
    ++step;
    ShowStep();
  }

  // Shows the current step. After 8 seconds, the next step follows. The last step stays until the player ends it.
  void ShowStep() {
    constexpr float kTime = 8, kEdge = 8;
    Node* const screen = Screen();
    Node* const part = screen ? FindElement(*screen, steps_[step].part) : nullptr;
    if (!part) return CloseSelf();
    GetSystem<ISoundSystem>()->PlaySound("common_guide_pop");
    words_->SetText(steps_[step].words);
    mask->GetOrAdd<GuideMask>()->CreateRectangleMask(part, kEdge);
    PlaceWords(*part);
    Button->node->SetActive(!IsLast() || !endsWithSpin_);
    if (running_) running_->Kill();
    line->node->Parent()->SetActive(!IsLast());
    line->SetFill(1);
    if (!IsLast()) running_ = FillTo(*line, 0, kTime)->SetEase(Ease::Linear)->OnComplete([this] { Next(); });
  }

  // Places the text below the part that it explains, or above it if there is no room.
  void PlaceWords(const Node& part) {
    constexpr float kGap = 30;
    const Rect all = node->LocalRect(), its = part.LocalRect();
    const float low = node->FromWorld(part.ToWorld({its.x, its.y})).y - all.y;
    const float high = node->FromWorld(part.ToWorld({its.x, its.y + its.height})).y - all.y;
    const float height = tipsGroup->Size().y;
    tipsGroup->anchoredPosition.y = low > height + 2 * kGap ? low - kGap - height : high + kGap;
  }
};

struct UIWaterSpinGuide : PipeGuide {
  UIWaterSpinGuide()
      : PipeGuide({{"Lane1", "Three taps, three pipes. The first finished pipe wins the level!"},
                   {"ReelBed", "Three matching pictures win a piece for a pipe, coins, a gift or a chest."},
                   {"btn_spin", "Tokens turn the reels. Try it!"}},
                  true) {}
};
struct UIWaterChangeGuide : PipeGuide {
  UIWaterChangeGuide()
      : PipeGuide({{"ChangeColor", "You have a boost: this piece may go to any of the pipes."},
                   {"ChangeColor", "It was won for the marked pipe."},
                   {"ChangeColor", "Choosing another pipe uses the boost. Help the pipe that is almost finished!"}},
                  false) {}
};
template const PanelClass& PanelOf<UIWaterSpinGuide>();
template const PanelClass& PanelOf<UIWaterChangeGuide>();
