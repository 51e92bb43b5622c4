#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/slot.h"
#include "app/widgets/ui_collect_coin.h"
#include "base/texts.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "framework/architecture.h"

class NullBetSystem : public AbstractSystem, public IBetSystem {
  void OnInit() override {}
  void Reset() override {}
};

class NullJackPotSystem : public AbstractSystem, public IJackPotSystem {
  void OnInit() override {}
  void Reset() override {}
};

class NullSlotGameSystem : public AbstractSystem, public ISlotGameSystem {
  void OnInit() override {}
  void BackToLobby(int, std::function<void()>) override {}
  void Reset() override {}
  std::string TransGoldByType(const std::string& gold, EGoldShowType, int) override { return GroupedText(gold); }
  void TransGoldToM(Text& text, std::int64_t gold, EGoldShowType) override { text.SetText(GroupedText(gold)); }
  E_FEATURE_GAME LocalCurStatus() const override { return E_FEATURE_GAME::FeatureNone; }
  Tween* ShowCoinAnimation(Text& txt, std::int64_t start, std::int64_t end, std::function<void()> callback,
                           EGoldShowType, int, int, float time, bool) override {
    constexpr std::int64_t kRoll = 1001;
    Tweens::Kill(txt, kRoll, Ending::Complete);
    const auto show = [&txt](double amount) { txt.SetText(GroupedText(std::int64_t(amount))); };
    return TweenTo([start] { return double(start); }, show, double(end), time)
        ->SetEase(Ease::Linear)
        ->SetTarget(txt)
        ->SetId(kRoll)
        ->OnKill(std::move(callback));
  }
  void ShowCoinFlyAnimation(const CollectObjParams& objParams, Node& parent, std::function<void()> callback,
                            bool needSendChange, bool needShowCoin) override {
    ShowCollectCoin(parent, {objParams, needShowCoin, std::move(callback), needSendChange});
  }
};

class NullFreeGameSystem : public AbstractSystem, public IFreeGameSystem {
  void OnInit() override {}
  void Reset() override {}
};

class NullReSpinGameSystem : public AbstractSystem, public IReSpinGameSystem {
  void OnInit() override {}
};

class NullAutoSpinSystem : public AbstractSystem, public IAutoSpinSystem {
  void OnInit() override {}
};

class NullSpinFinishSystem : public AbstractSystem, public ISpinFinishSystem {
  void OnInit() override {}
  void Reset() override {}
};

class NullReSpinGmaeModel : public AbstractModel, public IReSpinGmaeModel {
  void OnInit() override {}
};

class NullJackPotModel : public AbstractModel, public IJackPotModel {
  void OnInit() override {}
};

class NullSlotGameModel : public AbstractModel, public ISlotGameModel {
  void OnInit() override {}
  int& SceneID() override { return scene_; }
  int& MinPosBet() override { return minPosBet_; }
  Define::C_UILobby::LobbyEntryAreaEnum& ThemeArea() override { return area_; }
  int& Lounge() override { return lounge_; }
  int scene_ = 0, minPosBet_ = 1, lounge_ = 0;
  Define::C_UILobby::LobbyEntryAreaEnum area_{};
  void Reset() override {}
  std::int64_t LastBet() const override { return 0; }
  void UpdateMachineInfo(const msg::Sub<PlatEvent::MachineInfo>&) override {}
};

class NullFreeGameModel : public AbstractModel, public IFreeGameModel {
  void OnInit() override {}
  void Reset() override {}
};

class NullTableModel : public AbstractModel, public ITableModel {
  void OnInit() override {}
  bool IsInTable() const override { return false; }
  void InitTableInfo(std::shared_ptr<TableInfo>, msg::Sub<vexosdk::TableTypeCfg>) override {}
  int GetCurThemeId() const override { return 0; }
};

class NullAutoSpinModel : public AbstractModel, public IAutoSpinModel {
  void OnInit() override {}
};
