// Guides that explain the album of stamps. Each is shown once.

#include "features/stamps/stamp_guides.h"

#include "api/panels/features.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/sound.h"
#include "engine/frame.h"
#include "engine/time.h"
#include "features/stamps/panel_ids.h"
#include "features/stamps/stamp_panels.h"
#include "features/stamps/stamp_parts.h"
#include "features/stamps/stamp_round.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/guide_mask.h"

using Define::C_Common::ClientStatusType;
using Define::C_Common::PluginBootState;
namespace LayerID = Define::C_Layer::LayerID;

// One step of a guide. It darkens the screen except for the explained part.
class StampGuide : public SystemView {
  Element<Node> mask{*this, "GuideMask"};
  Element<Image> line{*this, "line"};
  Element<Text> words_{*this, "Words"};
  Element<::Button> Button{*this, "Button"};
  const char* const text_;
  const float time_;  // seconds until the next step; 0: only a press leads to the next step
  Ref<Tween> running_;

 public:
  StampGuide(const char* text, float time) : text_(text), time_(time) { NeedStopSpin = false; }

 protected:
  virtual Node* Target() { return nullptr; }  // the part to explain; null: the whole screen is dark
  virtual void Begin() {}
  virtual void Next() { CloseSelf(); }  // called after a press, or when `time_` is over

  void Explain(const char* text) {
    words_->SetText(text);
    line->node->Parent()->SetActive(time_ > 0);
    if (time_ <= 0 || running_) return;  // no countdown, or it runs already
    line->SetFill(1);
    running_ = FillTo(*line, 0, time_)->SetEase(Ease::Linear)->OnComplete([this] {
      running_ = nullptr;
      Next();
    });
  }

  void PointAt() {
    constexpr float kMargin = 10;
    Node* const target = Target();
    if (!target) return;
    mask->GetOrAdd<GuideMask>()->CreateRectangleMask(target, kMargin);
    if (!takesOnlyTarget_) return;
    Node& button = *Button->node;
    button.anchorMin = button.anchorMax = {0.5F, 0.5F};
    button.sizeDelta = {target->WorldRect().width, target->WorldRect().height};
    button.SetPosition(Vec2(target->WorldRect().Center()));
  }
  bool takesOnlyTarget_ = false;  // true: only a press on the explained part leads to the next step

 private:
  void OnListenButton() override {
    Button->Click([this] { Next(); });
  }
  void OnOpen() override {
    constexpr double kUnfoldTime = 0.35;
    Begin();
    GetSystem<ISoundSystem>()->PlaySound("common_guide_pop");
    Explain(text_);
    StartRoutine(Follow(kUnfoldTime));
  }
  // Points at the target while it unfolds.
  Task<> Follow(double seconds) {
    for (const double end = Time::RealNow() + seconds; Time::RealNow() < end; co_await NextFrame()) PointAt();
    PointAt();
  }
};

static Node* PartOf(const char* panel, const char* part) {
  const Ref<UIPanel> open = LayerManager::FindPanel(panel);
  return open ? FindElement(*open->node, part) : nullptr;
}

// --- For players who know the last season's album ---

// NeedStopSpin makes the guide count as an open page, so that the album waits until the guide is closed.
struct AlbumGuide : StampGuide {
  AlbumGuide(const char* text, float time) : StampGuide(text, time) { NeedStopSpin = true; }
};
struct UIStampGuide1 : AlbumGuide {
  UIStampGuide1() : AlbumGuide("A new album! When it is full, you can fill it again, and win even more.", 0) {
    takesOnlyTarget_ = true;
  }
  Node* Target() override { return PartOf("UIStamp", "nHideRound"); }
  void Next() override {
    CloseSelf();
    LayerManager::OpenPanel(LayerID::UIStampGuide2);
  }
};
struct UIStampGuide2 : AlbumGuide {
  UIStampGuide2() : AlbumGuide("This is what the album pays in each round.", 8) {}
  static UIStampRound* Round() {
    Node* const place = PartOf("UIStamp", "nRound");
    return place ? place->GetBelow<UIStampRound>() : nullptr;
  }
  void Begin() override {
    if (UIStampRound* const round = Round()) round->OnMenuShowRound(true);
  }
  Node* Target() override { return PartOf("UIStamp", "nShowRound"); }
  void Next() override {
    if (UIStampRound* const round = Round()) round->OnMenuShowRound(false);
    CloseSelf();
    LayerManager::OpenPanel(LayerID::UIStampGuide3);
  }
};
struct UIStampGuide3 : AlbumGuide {
  UIStampGuide3() : AlbumGuide("The albums of the last seasons are kept here.", 0) {}
  static StampMenu* Menu() {
    Node* const menu = PartOf("UIStamp", "Menu");
    return menu ? menu->Get<StampMenu>() : nullptr;
  }
  void Begin() override {
    GetNet<IPlatNet>()->ReqOperClientStatus(ClientStatusType::UIStampGuide);
    if (StampMenu* const menu = Menu()) menu->Open(true);
  }
  Node* Target() override { return PartOf("UIStamp", "Collection"); }
  void Next() override {
    CloseSelf();
    LayerManager::OpenPanel(LayerID::UIStampCollection);
  }
};
template const PanelClass& PanelOf<UIStampGuide1>();
template const PanelClass& PanelOf<UIStampGuide2>();
template const PanelClass& PanelOf<UIStampGuide3>();

// --- For new players ---

class UIStampGuide : public SystemView {
  Element<::Button> close{*this, "close"}, Button{*this, "Button"};
  void OnListenButton() override {
    close->Click([this] { CloseSelf(); });
    Button->Click([this] {
      CloseSelf();
      StampModel::Instance().StampGuide = 1;
      LayerManager::OpenPanel(LayerID::UIStampBook);
    });
  }
};
template const PanelClass& PanelOf<UIStampGuide>();

// Explains a book of stamps. After the guide, the player sees all stamps that the album already has.
class UIStampBookGuide : public StampGuide {
  int step_ = 0;

 public:
  UIStampBookGuide() : StampGuide("Nine stamps make a book. Win them with spins and packs.", 8) {}

 private:
  Node* Target() override { return PartOf("UIStampBook", "Stamps"); }
  void Next() override {
    if (step_++ == 0) return Explain("A full book pays coins, and the full album a fortune.");
    CloseSelf();
  }
  void OnClose() override {
    GetNet<IPlatNet>()->ReqPluginBoot(int(PluginBootState::StampBookGuide));
    if (const Ref<UIPanel> book = LayerManager::FindPanel("UIStampBook")) book->CloseSelf();
    StampSystem::Instance().ShowUnLockStampPack();
  }
};
template const PanelClass& PanelOf<UIStampBookGuide>();

class UIStampBookFullGuide : public StampGuide {
 public:
  UIStampBookFullGuide() : StampGuide("Your first full book! There are 20 more.", 5) {}

 private:
  void Begin() override { GetNet<IPlatNet>()->ReqPluginBoot(int(PluginBootState::StampBookFullGuide)); }
};
void OpenStampBookFullGuide() { UIKit::OpenPanel<UIStampBookFullGuide>(UILevel::System); }

// Explains the player's first stamps, just before their pack opens.
class UIStampBagGuide : public StampGuide {
 public:
  UIStampBagGuide() : StampGuide("Your first stamps! Each has its place in your album.", 5) {}

 private:
  void Begin() override { GetNet<IPlatNet>()->ReqPluginBoot(int(PluginBootState::StampBagGuide)); }
  Node* Target() override {
    Node* const pack = PartOf("UIStampCollectAward", "Pack");
    if (pack && pack->ActiveSelf()) return pack;
    Node* const stamp = PartOf("UIStampCollectAward", "Root/StampItem");
    return stamp ? stamp : PartOf("UIStampCollectAward", "Kinds");
  }
};
template const PanelClass& PanelOf<UIStampBagGuide>();

// Explains the player's first magic stamp, and the panel in which the player chooses the stamp that it becomes.
class UIStampMagicGuide : public StampGuide {
  int step_ = 0;

 public:
  UIStampMagicGuide() : StampGuide("A magic stamp! Choose one that you are missing.", 0) {}

 private:
  Node* Target() override { return PartOf("UIStampMagicSelectDialog", step_ == 0 ? "Stamps" : "countdownText"); }
  void Next() override {
    if (step_++ > 0) return CloseSelf();
    Explain("But choose in time.");
    PointAt();
  }
};
template const PanelClass& PanelOf<UIStampMagicGuide>();
