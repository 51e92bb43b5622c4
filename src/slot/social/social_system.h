#pragma once
// The part of table-wide games that is the same for all machines. While a game is shown, the machine pauses: game time
// stops, sounds pause, and its panels are hidden. Whatever begins meanwhile uses real time.

#include "api/social.h"

class Image;
class SlotGame;

// Shows a player's picture in `head`, without changing its size.
void ShowTableUser(const Slot2::TCbUser& user, Image* head);

class SocialModel : public AbstractModel, public ISocialModel {
 public:
  void Reset() override;
  // Removes the players of the last game. Players who came when all its places were taken get places in the next game.
  void ClearSocialUsers();

 private:
  void OnInit() override {}
};

class SocialSystem : public AbstractSystem, public ISocialSystem {
 public:
  static SocialSystem& Current();

  void EnterSocial() override;
  void ExitSocial() override;
  // hides or shows all panels, including the bars, which EnterSocial leaves visible; for games that fill the screen
  void ChangePopUI(bool isHidden);

  bool HasSocialPlaying() const override;
  msg::Sub<PlatEvent::SocialCfg> GetSocialCfg() override;
  // Returns this player's place in the table-wide game, or the last one taken if there are several. None: the player
  // has no place.
  msg::Sub<Slot2::TCbUser> GetLastTrigerAvatar() const;
  std::int64_t GetSocailTotalWin(const Slot2::TCbResult& result) const;

 private:
  void OnInit() override {}
  void Pause(bool isPaused);

  Ref<SlotGame> board_;
};
