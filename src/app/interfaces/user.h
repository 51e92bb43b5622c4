#pragma once
// The player.

struct IUserModel {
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
