#pragma once
// Players at the table, their chat and likes.

struct IChatSystem {
 protected:
  ~IChatSystem() = default;
};

struct ISocialSystem {
  virtual void ExitSocial() = 0;  // leaves the table-wide game

 protected:
  ~ISocialSystem() = default;
};

struct IPlayerModel {
 protected:
  ~IPlayerModel() = default;
};

struct IChatModel {
 protected:
  ~IChatModel() = default;
};

struct ISocialModel {
  virtual void Reset() = 0;

 protected:
  ~ISocialModel() = default;
};

struct ISocialNet {
 protected:
  ~ISocialNet() = default;
};
