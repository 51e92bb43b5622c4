#pragma once
// Logging in and out.

struct ILoginSystem {
  virtual void LoginOut() = 0;  // back to the login screen

 protected:
  ~ILoginSystem() = default;
};
