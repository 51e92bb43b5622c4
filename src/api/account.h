#pragma once
// The player's account: ID, name and pictures.

#include <cstdint>
#include <string>

struct IAccountModel {
  virtual std::int64_t UserID() const = 0;   // -1 before the login
  virtual std::string NickName() const = 0;  // empty before the login
  virtual std::string PicUrl() const = 0;
  virtual void PicUrl(const std::string& url) = 0;
  virtual std::string PicUrl2() const = 0;
  virtual std::int64_t CreateTime() const = 0;  // 0 before the login

 protected:
  ~IAccountModel() = default;
};
