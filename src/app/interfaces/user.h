#pragma once
// The player.

#include <cstdint>

struct IUserModel {
  virtual std::int64_t Gold() const = 0;

 protected:
  ~IUserModel() = default;
};

struct IUserLocalModel {
 protected:
  ~IUserLocalModel() = default;
};

struct IPersonalInformationModel {
 protected:
  ~IPersonalInformationModel() = default;
};
