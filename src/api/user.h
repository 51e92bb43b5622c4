#pragma once
// The player's coins, diamonds and experience points. Name and pictures: account.h.

#include <cstdint>
#include <string>

struct IUserModel {
  virtual std::int64_t Gold() const = 0;
  virtual void Gold(std::int64_t gold) = 0;
  // The balance on the screen. Coins of a reward are added only when a panel has shown them.
  virtual std::int64_t VisibleGold() const = 0;
  // leaves coins out of the shown balance, until a panel has shown them
  virtual void HideCoins(std::int64_t coins) = 0;
  // Call this before coins fly to the balance. If their reward was paid long ago, the shown balance already has them.
  // Then leaves them out until they arrive.
  virtual void HideBeforeFlight(std::int64_t coins) = 0;
  virtual void RevealCoins(std::int64_t coins) = 0;  // adds coins to the shown balance, once a panel has shown them
  virtual void RevealTurnWin() = 0;  // adds the win of the finished spin, with its features, to the shown balance
  // adds all hidden coins to the shown balance
  virtual void RevealAllCoins() = 0;
  // Keeps this number of coins hidden, even after RevealAllCoins or a new spin. 0: none.
  virtual void ReserveCoins(std::int64_t coins) = 0;
  virtual const std::string& Gold_S0() const = 0;  // the whole balance as text, such as "1,234,567"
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
