#pragma once
// The inbox.

struct IMailSystem {
 protected:
  ~IMailSystem() = default;
};

struct IMailModel {
 protected:
  ~IMailModel() = default;
};

struct IMailNet {
 protected:
  ~IMailNet() = default;
};
