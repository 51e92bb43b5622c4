// The guide to the league, in steps. It is shown once.

#include "api/constants.h"
#include "api/lobby_button.h"
#include "api/lobby_modules.h"
#include "api/sdk_system.h"
#include "api/sound.h"
#include "base/numbers.h"
#include "features/ranks/panel_ids.h"
#include "features/ranks/rank_events.h"
#include "features/ranks/rank_model.h"
#include "features/ranks/rank_system.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/guide_mask.h"

namespace LayerID = Define::C_Layer::LayerID;

class LeagueGuide : public SystemView {
  Element<Node> mask{*this, "GuideMask"}, tipsGroup{*this, "tipsGroup"};
  Element<Image> line{*this, "line"};
  Element<Text> words_{*this, "Words"};
  Element<Button> Next{*this, "Button"};
  const char *const text_, *const part_;  // part_: the part of UIRank that the step points at
  const int next_;
  bool isOver_ = false;

 public:
  LeagueGuide(const char* text, const char* part, int next) : text_(text), part_(part), next_(next) {}

 protected:
  bool isUntimed = false;  // true: the step only ends with a press
  const char* sound = "common_guide_pop";

  virtual Node* Target() {
    const Ref<UIPanel> league = LayerManager::FindPanel("UIRank");
    return league ? league->node->FindDeep(part_) : nullptr;
  }
  virtual void OpenNext() {
    if (next_ > 0) LayerManager::OpenPanel(next_);
  }

 private:
  void OnListenButton() override {
    Next->Click([this] { Finish(); });
  }
  void OnOpen() override {
    constexpr float kTimeout = 8, kMargin = 8, kTextDelay = 0.6F, kFadeTime = 0.7F;
    Node* const target = Target();
    if (!target) return CloseSelf();
    if (*sound) GetSystem<ISoundSystem>()->PlaySound(sound);
    words_->SetText(text_);
    mask->GetOrAdd<GuideMask>()->CreateRectangleMask(target, kMargin);
    // Places the text where it doesn't cover the target.
    constexpr float kUpperY = 330, kLowerY = -240;
    const Rect place = target->WorldRect();
    const Vec2 middle = node->FromWorld({place.x + place.width / 2, place.y + place.height / 2});
    tipsGroup->anchoredPosition.y = middle.y < 0 ? kUpperY : kLowerY;
    auto* const words = tipsGroup->GetOrAdd<CanvasGroup>();
    words->alpha = 0;
    Sequence(*tipsGroup)->AppendInterval(kTextDelay)->Append(FadeTo(*words, 1, kFadeTime));
    line->SetFill(1);
    line->node->Parent()->SetActive(!isUntimed);
    if (!isUntimed) FillTo(*line, 0, kTimeout)->SetEase(Ease::Linear)->OnComplete([this] { Finish(); });
  }
  void Finish() {
    if (std::exchange(isOver_, true)) return;
    CloseSelf([this] { OpenNext(); });
  }
};

struct UIGuideRank : LeagueGuide {
  UIGuideRank() : LeagueGuide("This is the league! Every spin earns you points.", "Podium", LayerID::UIRankGuideFirst) {
    sound = "";
  }
};
// Returns the guide's next panel. Old versions of the app skip the second panel, as they can't play its animation.
static int PanelAfterList() {
  const int device = NumberOr<int>(GameApp::Interface().GetSystem<ISDKSystem>()->GetPlatVersion());
  return device >= Define::VideoPlayPlatVer::Version ? LayerID::UIRankGuideSecond : LayerID::UIRankGuideThird;
}
struct UIGuideRankFirst : LeagueGuide {
  UIGuideRankFirst()
      : LeagueGuide("The best of the group rise when the season ends, and win prizes.", "ScrollView",
                    PanelAfterList()) {}
};
// Shows in an animation how the player climbs past a rival with each spin.
class UIRankGuideSecond : public LeagueGuide {
  static constexpr int kRivals = 3;
  Element<Node> Own{*this, "Own"}, Reels{*this, "Reels"};
  Elements<Node> others_{*this, "Other{}", kRivals};

 public:
  UIRankGuideSecond() : LeagueGuide("Win, collect points and climb past the others!", "", LayerID::UIRankGuideThird) {}

 private:
  Node* Target() override {
    StartRoutine(PlayAnimation());
    return Reels.Get();
  }
  Task<> PlayAnimation() {
    constexpr float kSpinTime = 0.5F, kClimbTime = 0.6F;
    constexpr double kPause = 0.5, kPauseAtEnd = 1.5;
    const Vec2 start = Own->anchoredPosition;
    for (;;) {
      co_await Seconds(kPause);
      for (int i = kRivals - 1; i >= 0; --i) {
        co_await PunchScale(*Reels, {0.15F, 0.15F, 0}, kSpinTime)->Finished();
        const Vec2 above = others_[i]->anchoredPosition;
        AnchorMoveTo(*others_[i], Own->anchoredPosition, kClimbTime);
        co_await AnchorMoveTo(*Own, above, kClimbTime)->Finished();
      }
      co_await Seconds(kPauseAtEnd);
      Vec2 place = Own->anchoredPosition;
      for (int i = 0; i < kRivals; ++i) std::swap(place, others_[i]->anchoredPosition);
      Own->anchoredPosition = start;
    }
  }
};
struct UIRankGuideThird : LeagueGuide {
  UIRankGuideThird()
      : LeagueGuide("Your division adds coins to each bonus and each purchase.", "bottom", LayerID::UIRankGuideFourth) {
  }
};
struct UIRankGuideFourth : LeagueGuide {
  UIRankGuideFourth() : LeagueGuide("Here are all divisions.", "btn_divisions", LayerID::UIRankGuideFifth) {
    sound = "common_guide_all";
  }
  void OpenNext() override {
    GetArchitecture().SendEvent(RankShowGuide{.showRank = false});
    LeagueGuide::OpenNext();
  }
};
struct UIRankGuideFifth : LeagueGuide {
  UIRankGuideFifth() : LeagueGuide("The higher, the better. Good luck!", "divisionsSCView", 0) {}
};
template const PanelClass& PanelOf<UIGuideRank>();
template const PanelClass& PanelOf<UIGuideRankFirst>();
template const PanelClass& PanelOf<UIRankGuideSecond>();
template const PanelClass& PanelOf<UIRankGuideThird>();
template const PanelClass& PanelOf<UIRankGuideFourth>();
template const PanelClass& PanelOf<UIRankGuideFifth>();

// Points at the league's label in the machine, after a level has unlocked the league.
class UIRankThemeGuide : public LeagueGuide {
 public:
  UIRankThemeGuide() : LeagueGuide("The league is open! Your place is shown here.", "", 0) {
    isUntimed = true;
    sound = "common_guide_all";
  }

 private:
  Node* Target() override { return RankModel::Instance().GuideBtn.Get(); }
  void OpenNext() override {
    MarkNewsSeen(LobbyButton::Id::Rank);
    LayerManager::OpenPanel(LayerID::UIRank);
  }
};
template const PanelClass& PanelOf<UIRankThemeGuide>();
