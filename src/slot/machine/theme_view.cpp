#include "slot/machine/theme_view.h"

#include "protocol/ThemeCommon.msg.h"
#include "slot/commands.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

void AbstractThemeViewNew::OnInit() {
  RegisterTheme();
  for (const Ref<SlotGame>& board : slotGames) {
    SlotGame::instance = board;
    InitSymbolList(*board);
  }
  ChangeSpinBoard(BoardType::NORMAL, true);
  UpdateReelList(Board(), WheelId::Normal);
}

void AbstractThemeViewNew::OnListenButton() {
  for (const Ref<Button>& mask : spinButtonMasks)
    mask->Click([this] { SendCommand<OnNotifyBottomSpinClickCommand>(curState == FeatureNone, false); });
}

void AbstractThemeViewNew::OnListenEvent() {
  Listen<SpinStartEvent>([this](const SpinStartEvent& event) {
    if (!IsMine(event.Slot) || curState == FeatureMainGame) return;
    if (IThemeNew* const theme = ThemeOf(curState == FeatureNone ? FeatureMainGame : curState))
      theme->HandleSpinStart();
  });
  Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent& event) { Follow(event); });
  Listen<RspNotifyCommonSpinErrorEvent>([this](const RspNotifyCommonSpinErrorEvent&) { Board().CancelSpin(); });
  Listen<SpinEndEvent>([this](const SpinEndEvent& event) {
    // A refused spin won nothing; in a free game the win before it would count again.
    if (!event.IsReEnter && !GetModel<ISlotGameModel>()->SpinResult) return;
    IThemeNew* const theme = IsMine(event.Slot) ? ThemeOf(curState) : nullptr;
    if (theme) StartRoutine(SlotGame::Held(theme->HandleSpinEnd(*event.Slot, event.IsReEnter)));
  });
  const auto onReel = [this]<class Event>(void (IThemeNew::*step)(int)) {
    Listen<Event>([this, step](const Event& event) {
      if (!IsMine(event.Slot) || GetModel<ISlotGameModel>()->IsSocialGame) return;
      if (IThemeNew* const theme = ThemeOf(curState)) (theme->*step)(event.ActiveReel);
    });
  };
  onReel.operator()<ReelStopEvent>(&IThemeNew::OnReelStopAsync);
  onReel.operator()<ReelFallBottomEvent>(&IThemeNew::OnReelFallBottom);
  onReel.operator()<ReelFastFallBottomEvent>(&IThemeNew::OnReelFastFallBottom);
  Listen<BottomStopEvent>([this](const BottomStopEvent&) {
    if (CanQuickStop()) Board().QuickStop();
    QuickFunc();
  });
  Listen<HideLoadingTableEvent>([this](const HideLoadingTableEvent&) {
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    if (!slot->HasFreeGame && !slot->HasBonusGame && !slot->HasPickGame &&
        !GetSystem<ISocialSystem>()->HasSocialPlaying())
      PlayWelCome();
  });
  Listen<OpenTableRuleEvent>([this](const OpenTableRuleEvent&) { OpenPayTable(); });
  Listen<SpecialSoundEvent>([this](const SpecialSoundEvent& event) { PlaySpecialSound(event); });
}

IThemeNew* AbstractThemeViewNew::ThemeOf(E_FEATURE_GAME state) {
  switch (state) {
    case FeatureMainGame:
      return NgTheme();
    case FeatureFreeGame:
      return FgTheme();
    case FeatureBonusGame:
      return BgTheme();
    default:
      return nullptr;
  }
}

// A result that promises something keeps its pace.
bool AbstractThemeViewNew::CanQuickStop() {
  return !GetModel<ISlotGameModel>()->AwardPreview() || curState == FeatureBonusGame;
}

// --- The steps of a spin ---

void AbstractThemeViewNew::Follow(const RspNotifyCommonSpinEvent& event) {
  if (std::exchange(isFresh_, false)) {
    UpdateReelList(Board(), WheelId::Normal);
    if (event.State == FeatureNone) InitFixReelAnim();
  }
  StartRoutine(Handle(event));
}

Task<> AbstractThemeViewNew::Handle(RspNotifyCommonSpinEvent event) {
  lastState = std::exchange(curState, event.State);
  turnState = event.TurnState;
  if (event.State == FeatureNone) co_return co_await HandleNoneState(event.IsReEnter);
  IThemeNew* const theme = ThemeOf(event.State);
  if (!theme) co_return;
  if (event.isChangeNext) co_return co_await theme->HandleChangeState(lastState, turnState, event.IsReEnter);
  if (event.State != FeatureBonusGame && GetModel<ISlotGameModel>()->AwardPreview()) ShowAwardEffect();
  co_await theme->HandleServerSpinResult(event.IsReEnter);
}

Task<> AbstractThemeViewNew::HandleNoneState(bool isReEnter) {
  ChangeSpinBoard(BoardType::NORMAL, isReEnter);
  return EndTurn(isReEnter);
}

Task<> AbstractThemeViewNew::EndTurn(bool isReEnter) {
  const Ref<ISlotGameSystem> system = GetSystem<ISlotGameSystem>();
  GetArchitecture().SendEvent(BottomSpinResultEvent{.State = -1, .SlotBetCfg = system->FeatureSlotBetCfg(FeatureNone)});
  const Ref<SlotGame> board = SlotGame::instance;
  board->SplashChangeState(SplashType::LineAfter, true);
  const SpinWin win = SpinWin::OfTurn();
  if (win.IsBig()) co_await ShowBigWinEffectAnim();
  co_await ShowDisplay(win, Display::AtTurnsEnd);
  MuteBaseBGM();
  if (!win.HasDisplay()) system->HandleUserCoin(true);
  system->HandleClearCoinModel(isReEnter);
  if (board) board->SplashChangeState(SplashType::LineAfter, false);
}

void AbstractThemeViewNew::ChangeSpinBoard(BoardType type, bool isInit) {
  constexpr float kLineSeconds = 3;
  const bool isOther = type != boardType_;
  if (boardType_ != BoardType::NONE && isOther) GetSlotGame(boardType_).ControlHide(true);
  slotGame_ = &GetSlotGame(type);
  SlotGame::instance = slotGame_;
  slotGame_->ControlShow(isOther);
  slotGame_->WinShowPeriod = kLineSeconds;
  boardType_ = type;
  BoardShown(type, isInit);
}

void AbstractThemeViewNew::BoardShown(BoardType type, bool isInit) {
  SetMask(type);
  if (isInit && type == BoardType::BONUS) UpdateReelList(*slotGame_, WheelId::Bonus);
  if (isInit && type == BoardType::FREE_GAME) UpdateReelList(*slotGame_, WheelId::Free);
  if (IThemeNew* const theme = ThemeOf(E_FEATURE_GAME(int(type) + 1))) theme->ChangeThemeBoard(isInit);
}

void AbstractThemeViewNew::SetFreeGameFixWheel(std::vector<BaseFixReel>& fixReel, int playID, int reelID) const {
  constexpr int kFirstWheel = 1001001;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto& free = slot->FreeGame;
  const bool hasBegun = free && *free->freeSpins != *free->totalFreeSpins;
  const msg::Sub<Slot2::TWheelInfo> wheel = hasBegun         ? free->wheel
                                            : slot->MainGame ? slot->MainGame->wheel
                                                             : msg::Sub<Slot2::TWheelInfo>();
  if (!wheel) return;
  for (std::size_t i = 0; i < wheel->reels.size(); ++i) {
    BaseFixReel& row = fixReel.emplace_back();
    row.playID = playID;
    row.wheelID = kFirstWheel + int(i);
    row.reelID = reelID;
    row.symbolList = wheel->reels[i]->symbols;
  }
}

Task<> AbstractThemeViewNew::ShowLine(bool isReEnter, const SlotGame& slot) const {
  if (!isReEnter) co_await DelayManager::WaitTimeAsync(slot.GetWinLineCount() > 0 ? 3.0F : 0.5F);
}

// --- Sounds ---

void AbstractThemeViewNew::PlayCommonBell(bool isReEnter, bool inFree) {
  SlotSound& sound = SlotSound::Instance();
  sound.PlayCommonBell();
  sound.DealMusic_OutLoopMusicFade();
  if (isReEnter) return;
  if (inFree)
    sound.DealMusic_MuteLoopMusic();
  else
    sound.StopAllLoopMusic();
}

void AbstractThemeViewNew::PlaySpecialSound(const SpecialSoundEvent& event) {
  const auto found = event.soundIndex < 0 ? canShowSound.find(event.soundName)
                     : std::size_t(event.soundIndex) < canShowSound.size()
                         ? std::next(canShowSound.begin(), event.soundIndex)
                         : canShowSound.end();
  if (found == canShowSound.end() || !std::exchange(found->second, false)) return;
  SlotSound::Instance().PlaySound(found->first);
  After(event.time, [found] { found->second = true; });
}
