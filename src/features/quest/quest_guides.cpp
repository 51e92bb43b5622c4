// Guides that explain the journey's pass and album, each part once. All but the explained part is dark.

#include "api/client_state.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/quest.h"
#include "api/sound.h"
#include "features/quest/messages.h"
#include "features/quest/panel_ids.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_panels.h"
#include "protocol/PlatData/quest.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/guide_mask.h"

using enum EnumQuestGuideStep;
using Define::C_Common::ClientStatusType;
namespace LayerID = Define::C_Layer::LayerID;

EnumQuestGuideStep QuestGuideStep() {
  const auto islandStampInfo = GameApp::Interface().GetModel<IPlatModel>()->Section<PlatEvent::UserIslandStampInfo>();
  return islandStampInfo ? EnumQuestGuideStep(*islandStampInfo->islandStampGuide) : Collect4;
}

namespace {

struct Explained {
  EnumQuestGuideStep step;  // the step that the server marks as seen; None: the server doesn't store it
  const char *part, *text;
};

class QuestGuide : public SystemView {
  Element<Node> mask_{*this, "GuideMask"}, tipsGroup{*this, "tipsGroup"};
  Element<Text> words_{*this, "Words"};
  Element<Button> BtnGuide{*this, "BtnGuide"};
  const char* const panel_;
  const std::vector<Explained> all_;
  const bool isPressed_;
  std::size_t next_ = 0;

 protected:
  const char* sound_ = "common_guide_pop";
  double delay_ = 0.6;         // seconds until the explained panel has unfolded; 0: the panel is already open
  enum How { kRead, kPress };  // the guide continues after a press anywhere, or only on the explained button
  QuestGuide(const char* panel, std::vector<Explained> all, How how = kRead)
      : panel_(panel), all_(std::move(all)), isPressed_(how == kPress) {
    NeedStopSpin = false;
  }
  void BeginWith(EnumQuestGuideStep step) {
    next_ = std::size_t(std::ranges::find(all_, step, &Explained::step) - all_.begin());
  }
  void OnListenEvent() override {
    Listen<CloseQuestChapterEvent>([this](const CloseQuestChapterEvent&) { CloseSelf(); });
  }

 private:
  void OnOpen() override {
    tipsGroup->SetActive(false);
    BtnGuide->node->SetActive(false);
    delay_ > 0 ? void(After(delay_, [this] { Next(); })) : Next();
  }
  void Next() {
    if (next_ >= all_.size()) return CloseSelf();
    const Explained& now = all_[next_++];
    const Ref<UIPanel> panel = LayerManager::FindPanel(panel_);
    Node* const target = panel ? FindElement(*panel->node, now.part) : nullptr;
    if (!target || !target->Active()) return CloseSelf();
    if (now.step != None) ReqSetIslandStampGuide(int(now.step));
    if (isPressed_) target->Get<Button>()->Click(*this, [this] { CloseSelf(); });
    BtnGuide->node->SetActive(!isPressed_);
    GetSystem<ISoundSystem>()->PlaySound(sound_);
    mask_->GetOrAdd<GuideMask>()->CreateRectangleMask(target, 6);
    Tell(now.text, *target);
  }
  void Tell(const char* text, const Node& target) {
    constexpr float kFadeTime = 0.7F;
    words_->SetText(text);
    tipsGroup->SetActive(true);
    GuideMask::PlaceBeside(*tipsGroup, target);
    tipsGroup->GetOrAdd<CanvasGroup>()->alpha = 0;
    FadeTo(*tipsGroup, 1, kFadeTime);
  }
  void OnListenButton() override {
    BtnGuide->Click([this] { Next(); });
  }
};

}  // namespace

// --- The pass ---

struct UIGuideQuestPass1 : QuestGuide {
  UIGuideQuestPass1()
      : QuestGuide("UIQuestPassInfo",
                   {{PassInfo1, "level1/track0", "The stars you win unlock gifts. Take your first gift!"}}, kPress) {}
};
struct UIGuideQuestPass2 : QuestGuide {
  UIGuideQuestPass2()
      : QuestGuide("UIQuestPassInfo", {{PassInfo2, "BuyBtn", "You can win two more gifts with each level."}}, kPress) {}
};
struct UIGuideQuestPass3 : QuestGuide {
  UIGuideQuestPass3()
      : QuestGuide("UIQuestPassBuy",
                   {{PassInfo3, "Gold", "Pass tickets make the gold pass cheaper. Five tickets are enough!"}}) {}
};
template const PanelClass& PanelOf<UIGuideQuestPass1>();
template const PanelClass& PanelOf<UIGuideQuestPass2>();
template const PanelClass& PanelOf<UIGuideQuestPass3>();

// Explains what pass tickets do, after the player has won one.
struct UIQuestBuyGuide : QuestGuide {
  UIQuestBuyGuide() : QuestGuide("UIQuestPassBuy", {{None, "BuyBtn_gold", Words()}}) { sound_ = "common_guide_all"; }
  static const char* Words() {
    constexpr int kTicketsForPass = 5;
    const int tickets = GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(
        Define::C_Common::GoodsID::IslandGoldPassExchange);
    return tickets >= kTicketsForPass ? "Your tickets open the gold pass!"
                                      : "Your pass ticket makes the gold pass cheaper!";
  }
};
template const PanelClass& PanelOf<UIQuestBuyGuide>();

// --- The album ---

struct UIGuideQuestCollect1 : QuestGuide {
  UIGuideQuestCollect1()
      : QuestGuide("UIQuestIsland", {{Collect1, "Collect", "Your quest has an album. Have a look!"}}, kPress) {}
};
struct UIGuideQuestCollect2 : QuestGuide {
  UIGuideQuestCollect2()
      : QuestGuide(
            "UIQuestCollectMain",
            {{Collect2, "Slots", "Win travel cases in the cities and with the pass. Press a case to find its stamps."},
             {Collect3, "Group0", "A full row of stamps pays coins."},
             {Collect4, "Total", "And the whole page pays even more!"}}) {}
  void OnInit() override { BeginWith(Data<UIGuideQuestCollect2Data>()->type); }
};
struct UIGuideQuestCollectWild : QuestGuide {
  UIGuideQuestCollectWild()
      : QuestGuide("UIQuestCollectMain",
                   {{None, "Slot4", "Duplicates become splinters. Ten splinters make a wild stamp!"}}) {
    delay_ = 0;
  }
  void OnInit() override { GetNet<IPlatNet>()->ReqOperClientStatus(ClientStatusType::QUEST_WILDGUIDE); }
};
struct UIGuideQuestCollectNext : QuestGuide {
  UIGuideQuestCollectNext()
      : QuestGuide("UIQuestCollectMain", {{None, "Top", "The album is empty again, and now it pays more!"}}) {
    delay_ = 0;
  }
  void OnInit() override { GetNet<IPlatNet>()->ReqOperClientStatus(ClientStatusType::QUEST_NEXTROUND); }
};
template const PanelClass& PanelOf<UIGuideQuestCollect1>();
template const PanelClass& PanelOf<UIGuideQuestCollect2>();
template const PanelClass& PanelOf<UIGuideQuestCollectWild>();
template const PanelClass& PanelOf<UIGuideQuestCollectNext>();

// --- Guides to the first machine ---

struct UIQuestIslanGuide : QuestGuide {
  UIQuestIslanGuide() : QuestGuide("UIQuestIsland", {{None, "City0/btn", "Your quest begins here!"}}, kPress) {}
  void OnListenEvent() override {
    QuestGuide::OnListenEvent();
    Listen<NotiffyShowIslandGuideEvent>([this](const NotiffyShowIslandGuideEvent& event) {
      if (!event.bactive) CloseSelf();
    });
  }
};
struct UIQuestGuide : QuestGuide {
  UIQuestGuide()
      : QuestGuide("UIQuestChapter", {{None, "Island1/icon", "Your quest begins on this island!"}}, kPress) {}
  void OnListenEvent() override {
    QuestGuide::OnListenEvent();
    Listen<NotiffyShowIslandGuideEvent>([this](const NotiffyShowIslandGuideEvent&) { CloseSelf(); });
  }
};
struct UIQuestNewPlayerTaskGuide : QuestGuide {
  UIQuestNewPlayerTaskGuide()
      : QuestGuide("UINewQuestRookie", {{None, "City0/btn", "Finish its missions, and the first box is yours!"}},
                   kPress) {}
};
template const PanelClass& PanelOf<UIQuestGuide>();
template const PanelClass& PanelOf<UIQuestIslanGuide>();
template const PanelClass& PanelOf<UIQuestNewPlayerTaskGuide>();
