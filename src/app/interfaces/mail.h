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
  virtual void ReqGetMailIDMsg() = 0;
  virtual void ReqMailsListMsg(const std::vector<int>& ids) = 0;

 protected:
  ~IMailNet() = default;
};
