#pragma once
// Shared code of the games that all players at a table play together. During such a game, the machine's time stops.

#include "api/social.h"

class Image;

// Shows a player's picture in `head`.
void ShowTableUser(const Slot2::TCbUser& user, Image* head);

class SocialModel : public AbstractModel, public ISocialModel {
 public:
  void Reset() override;
  // Removes the players of the last game. Players who came too late for it stay for the next game.
  void ClearSocialUsers();

 private:
  void OnInit() override {}
};

class SocialSystem : public AbstractSystem, public ISocialSystem {
 public:
  static SocialSystem& Current();

  void EnterSocial() override;
  void ExitSocial() override;
  // hides or shows all panels, for games that fill the screen
  void ChangePopUI(bool isHidden);

  bool HasSocialPlaying() const override;
  msg::Sub<PlatEvent::SocialCfg> GetSocialCfg() override;
  // Returns the player's avatar on the seat that the player took last; null without a seat.
  msg::Sub<Slot2::TCbUser> GetLastTrigerAvatar() const;
  std::int64_t GetSocailTotalWin(const Slot2::TCbResult& result) const;

 private:
  void OnInit() override {}
  void Pause(bool isPaused);
};
