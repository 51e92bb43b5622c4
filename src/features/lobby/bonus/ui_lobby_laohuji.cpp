#include "api/plat_config.h"
#include "api/sound.h"
#include "engine/log.h"
#include "engine/random.h"
#include "features/lobby/bonus/bonus.h"
#include "features/lobby/lobby_events.h"
#include "features/lobby/messages.h"
#include "features/lobby/panel_ids.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/lobby.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "slot/board/three_reels.h"
#include "slot/systems/jackpot_score.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"

namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr int kReels = 3, kSymbols = 10;
constexpr std::string_view kGlowStates[] = {"",        "NingMeng", "xigua", "yingtao", "lingdang", "xingxing",
                                            "siyecao", "7_1",      "7_3",   "7_2",     "wild"};

}  // namespace

// The lobby's mini slot: one row, and one spin that always wins.
class UILobby_LaoHuJi : public SystemView {
  Element<Animator> root{*this, "root"};
  Element<Node> Slot{*this, "Slot"};
  Element<Text> JPText{*this, "JPText"};
  Element<::Button> Button{*this, "Button"}, btn_close{*this, "btn_close"};
  Element<Node> awardLst{*this, "awardLst"}, zhongjiang{*this, "zhongjiang"}, tingpai{*this, "tingpai"},
      kuang{*this, "kuang"};
  Elements<Animator> effect_glow{*this, "effect_glow_{}", kReels};

  BonusAward award;
  Ref<SlotGame> board;
  ButtonRequest spin_{*this, PlatEvent::FIXED_TIME_AWARD};

  void OnInit() override {
    btn_close->Show(false);
    DelayManager::WaitNextFrame([self = Ref(this)] {
      if (self) self->ShowReelsAndPrizes();
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    Button->Click([this] {
      Play("Regular_slot_spin");
      if (award || !spin_.Begin()) return;
      LogInfo("the bonus slot is asked for its result");
      ReqReceiveFixedTimeAward(kMiniSlotBonus);
    });
    spin_.lost = [this] { btn_close->Show(true); };  // without a reply, the player can try again or close the page
  }
  void OnListenEvent() override {
    Listen<RspReceiveFixedTimeAward>([this](const RspReceiveFixedTimeAward& event) {
      if (event.award->type != kMiniSlotBonus || award) return;
      award = event.award;
      spin_.End();
      btn_close->Show(false);
      const auto& win = award->winInfo;
      if (board && win && win->itemList.size() >= kReels && win->winIndex > 0)
        StartRoutine(PlaySpin());
      else
        OpenReward();
    });
  }
  void Play(std::string_view sound) { GetSystem<ISoundSystem>()->PlaySound(sound); }

  // --- Before the spin ---

  void ShowReelsAndPrizes() {
    root->SetInteger("IntState", 1);
    board = ThreeReels::Make(*Slot, "Symbol_BonusSlot_", kSymbols, mResLoader);
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    if (!cfg) return;
    const auto group = std::ranges::find_if(cfg->ftGroupCfg,
                                            [](const auto& each) { return each->type == kMiniSlotBonus && each->cfg; });
    if (group == cfg->ftGroupCfg.end()) return;
    const auto& bonus = (*group)->cfg;
    LogInfo("bonus slot: " + msg::ToText(*bonus));
    if (bonus->jp)
      GetSystem<IJackPotSystem>()->StartSystemAnimation(
          JPSystemType::SlotCash, *JPText->node->GetOrAdd<SlotJPScoreChange>(), *bonus->jp->resetCoin, 80);
    for (std::size_t i = 0; i < bonus->coinList.size(); ++i)
      if (const Node* const amount = awardLst->Find("Image_" + std::to_string(i) + "/Text"))
        amount->Get<Text>()->SetText(Coins::TransGoldValue(bonus->coinList[i], 3));
  }

  // --- The spin ---

  int Item(int reel) const { return award->winInfo->itemList[std::size_t(reel)]; }

  Task<> PlaySpin() {
    if (Node* const gray = Button->node->Find("gray")) gray->Show(true);
    if (Node* const shine = Button->node->Find("saoguang")) shine->Show(false);
    root->SetInteger("IntState", 1);
    LogInfo("bonus slot: " + msg::ToText(*award->winInfo));
    constexpr float kSuspense = 2;
    const auto shown = [this](int reel) { return Item(reel) == 0 ? Random::Int(1, 6) : Item(reel); };
    co_await ThreeReels::Spin(
        board, {.items = {shown(0), shown(1), shown(2)}, .highest = kSymbols - 1, .suspense = kSuspense});
    co_await DelayManager::WaitTimeAsync(0.5f);
    Play("Regular_slot_stop");
    co_await DelayManager::WaitTimeAsync(1.3f);
    Play("Regular_slot_stop");
    co_await DelayManager::WaitTimeAsync(0.2f);
    Play("Regular_slot_speed");
    tingpai->Show(true);
    co_await DelayManager::WaitTimeAsync(3.3f);
    GetSystem<ISoundSystem>()->StopSound("Regular_slot_speed");
    Play("Regular_slot_stop");
    tingpai->Show(false);
    kuang->Show(true);
    ShowWinLine(*award->winInfo->winIndex - 1);
    co_await DelayManager::WaitTimeAsync(2.5f);
    OpenReward();
  }

  // Marks the winning row of the pay table. The table's last rows are larger, and have their own place for the marker.
  void ShowWinLine(int row) {
    Node* const won = awardLst->Find("Image_" + std::to_string(row));
    if (won) {
      zhongjiang->SetParent(won, Keep::Local);
      if (row <= 9) zhongjiang->scale = {0.65f, 0.65f, 1};
      zhongjiang->SetLocalPosition(row <= 12 ? Vec3{} : Vec3{-44, -7, 1});
    }
    Play("Regular_slot_reward");
    zhongjiang->Show(won != nullptr);
    for (int reel = 0; reel < kReels; ++reel) {
      effect_glow[reel]->Show(true);
      const int item = Item(reel);
      effect_glow[reel]->Play(item > 0 && item <= kSymbols ? kGlowStates[item] : "");
    }
  }

  void OpenReward() {
    LayerManager::OpenPanel(LayerID::UILobbyBonusReward,
                            UILobbyBonusRewardData{.Rsp = award, .back = [self = Ref(this)] {
                                                     if (!self) return;
                                                     self->CloseSelf();
                                                     GameApp::Interface().SendEvent(UpdateBonusCommandEvent());
                                                   }});
  }
};
template const PanelClass& PanelOf<UILobby_LaoHuJi>();
