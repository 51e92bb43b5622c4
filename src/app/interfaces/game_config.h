#pragma once
// Machines and countries, as configured.

struct IGameModel {
 protected:
  ~IGameModel() = default;
};

struct ICountryModel {
 protected:
  ~ICountryModel() = default;
};
