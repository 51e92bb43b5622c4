#pragma once
// What the player owns. Who he is: account.h.

#include <cstdint>
#include <string>

struct IUserModel {
  virtual std::int64_t Gold() const = 0;
  virtual void Gold(std::int64_t gold) = 0;
  // What every counter says: all that he has but what he is still to see coming. The server's notices tell what that
  // is.
  virtual std::int64_t ShownGold() const = 0;
  virtual void Hold(std::int64_t coins) = 0;       // a screen will show so many
  virtual void LetGo(std::int64_t coins) = 0;      // it has
  virtual void ShowWin() = 0;                      // of the turn, which is over
  virtual void ShowAll() = 0;                      // nobody is left who would
  virtual const std::string& Gold_S0() const = 0;  // with its digits grouped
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
  virtual int ChooseHeadCount() const = 0;  // how many built-in pictures a player can choose from
  virtual void ChooseHeadCount(int count) = 0;

 protected:
  ~IPersonalInformationModel() = default;
};
