#pragma once
// A game that a whole table plays together, as far as it is no machine's. While it is shown the machine below stands
// still: game time stops, its sounds pause, and its panels are hidden. What begins meanwhile goes by real time.

#include "api/social.h"

class Image;
class SlotGame;

void ShowTableUser(const Slot2::TCbUser& user, Image* head);  // in the size that his picture has there

class SocialModel : public AbstractModel, public ISocialModel {
 public:
  void Reset() override;
  void ClearSocialUsers();  // those that came while all places were taken begin the next round

 private:
  void OnInit() override {}
};

class SocialSystem : public AbstractSystem, public ISocialSystem {
 public:
  static SocialSystem& Current();

  void EnterSocial() override;
  void ExitSocial() override;
  void ChangePopUI(bool isHidden);  // also the bars, behind a game that fills the screen

  bool HasSocialPlaying() const override;
  msg::Sub<PlatEvent::SocialCfg> GetSocialCfg() override;
  msg::Sub<Slot2::TCbUser> GetLastTrigerAvatar() const;  // the player's newest place
  std::int64_t GetSocailTotalWin(const Slot2::TCbResult& result) const;

 private:
  void OnInit() override {}
  void Pause(bool isPaused);

  Ref<SlotGame> board_;
};
