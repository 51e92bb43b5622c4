#pragma once
// The player's coins, diamonds and experience points. Name and pictures: account.h.

#include <cstdint>
#include <string>

struct IUserModel {
  virtual std::int64_t Gold() const = 0;
  virtual void Gold(std::int64_t gold) = 0;
  // The balance that counters show: without coins that a panel will show later. The server's notices say which coins
  // these are.
  virtual std::int64_t VisibleGold() const = 0;
  virtual void HideCoins(std::int64_t coins) = 0;    // hides coins that a screen will show later
  virtual void RevealCoins(std::int64_t coins) = 0;  // these coins have been shown
  virtual void RevealTurnWin() = 0;                  // adds the finished turn's win to the shown balance
  virtual void RevealAllCoins() = 0;                 // adds all hidden coins, when no screen is left to show them
  // Of the hidden coins, this many stay hidden while the player spins, until their screen opens. 0: none.
  virtual void ReserveCoins(std::int64_t coins) = 0;
  virtual const std::string& Gold_S0() const = 0;  // "1,234,567"
  virtual std::int64_t Diamond() const = 0;
  virtual void Diamond(std::int64_t diamond) = 0;
  virtual const std::string& Diamond_S0() const = 0;
  virtual std::int64_t Exp() const = 0;
  virtual void Exp(std::int64_t exp) = 0;

 protected:
  ~IUserModel() = default;
};

struct IUserLocalModel {
 protected:
  ~IUserLocalModel() = default;
};

struct IPersonalInformationModel {
  virtual int ChooseHeadCount() const = 0;  // number of built-in pictures to choose from
  virtual void ChooseHeadCount(int count) = 0;

 protected:
  ~IPersonalInformationModel() = default;
};
