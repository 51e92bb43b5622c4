// What the reels promise while they land, and how they sound.

#include "slot/sound/slot_sound.h"
#include "themes/theme10001/ui_theme.h"

using enum E_FEATURE_GAME;

namespace Theme10001 {

namespace {

constexpr int kLastReel = SPIN_COL - 1;
constexpr float kLowMusic = 0.1F;

}  // namespace

// --- Coins, and the jackpots behind a key ---

void UITheme_10001::ShowTingPai(int reel, bool on) {
  SlotSound& sound = SlotSound::Instance();
  if (on) {
    UITingPaiAnim.Show(*tingNodeList[reel]);
    _isShowTingPaiVoice = true;
    sound.PlaySound("th10001_anticipation");
  } else if (UITingPaiAnim.Hide()) {
    sound.StopSound("th10001_anticipation");
  }
}

void UITheme_10001::ShowTingPaiJp(bool on) {
  SlotSound& sound = SlotSound::Instance();
  if (on) {
    JPTingPaiAnim.Show(*tingJpNode);
    sound.PlaySound("th10001_symbol_jackpot");
  } else if (JPTingPaiAnim.Hide()) {
    sound.StopSound("th10001_symbol_jackpot");
    SlotGame::instance->Reels.back()->SymbolColorReset({1, 1, 1, 1});
  }
}

// With the key on the first reel only the last one matters.
void UITheme_10001::TingPaiShow(int reel) {
  SlotSound& sound = SlotSound::Instance();
  const Ref<IThemeModel> model = GetModel<IThemeModel>();
  const bool isLast = reel == kLastReel;
  if (model->HasJpKey) {
    if (reel == kLastReel - 1) sound.DealMusic_SetLoopMusic(kLowMusic);
    if (reel >= kLastReel - 1) ShowTingPaiJp(!isLast);
  } else {
    ShowTingPai(reel, false);
    if (!isLast && model->CoinAnticipationList[std::size_t(reel) + 1]) {
      ShowTingPai(reel + 1, true);
      sound.DealMusic_SetLoopMusic(kLowMusic);
    }
  }
  if (!isLast) return;
  sound.DealMusic_OutMuteLoopMusic();
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (!model->HasJpKey && !slot->HasBonusGame && !slot->HasFreeGame && _isShowTingPaiVoice)
    sound.PlaySound("th10001_Keep going");
}

// --- Reels that land ---

std::string UITheme_10001::LandingSound(int reel) const {
  const Ref<IThemeModel> model = GetModel<IThemeModel>();
  const bool isFree = CurState == FeatureFreeGame;
  if ((isFree ? model->PiggySoundList : model->CoinSoundList)[std::size_t(reel)])
    return isFree ? "th10001_piggysmart_stop" : "th10001_coinsmart_stop";
  return reel == kLastReel && model->JpSymbolLandSound && !InSuperFree() ? "th10001_jpsymbolsmart_stop" : "";
}

void UITheme_10001::OnReelFallBottom(int reel) {
  if (CurState != FeatureMainGame && CurState != FeatureFreeGame) return;
  if (!InSuperFree()) TingPaiShow(reel);
  SlotSound::Instance().PlayReelStop(LandingSound(reel));
}

// The reels land together; each sound is heard once. What was promised is no longer shown, but the music stays low.
void UITheme_10001::OnReelFastFallBottom(int reel) {
  if (CurState != FeatureMainGame && CurState != FeatureFreeGame) return;
  SlotSound& sound = SlotSound::Instance();
  const std::string name = LandingSound(reel);
  if (!InSuperFree()) {
    ShowTingPai(reel, false);
    ShowTingPaiJp(false);
  } else if (!name.empty()) {
    return sound.PlaySound(name);
  }
  sound.PlayReelStopWithInterval(name);
}

}  // namespace Theme10001
