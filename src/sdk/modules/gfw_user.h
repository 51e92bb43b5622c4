#pragma once
// What the server says of the player, and changes of his name, picture and gender.

#include <nlohmann/json_fwd.hpp>

#include "engine/frame.h"
#include "sdk/modules/base_module.h"

namespace vexosdk {
struct Ans_BaseInfo;
struct Ans_GameInfo;
struct Ans_Pro_GetUserInfo;
struct Ans_UserInfoChg;
}  // namespace vexosdk

struct GFW_UserData : BaseModuleData {
  msg::Sub<vexosdk::Ans_Pro_GetUserInfo> userInfo;
};

class GFW_User : public BaseTModule<GFW_UserData> {
 public:
  using Info = msg::Sub<vexosdk::Ans_Pro_GetUserInfo>;
  static constexpr ModuleEvent<Info> EVENT_USER_INFO{"EVENT_USER_INFO"};
  static constexpr ModuleEvent<msg::Sub<vexosdk::Ans_UserInfoChg>> EVENT_USER_CHG{"EVENT_USER_CHG"};
  static constexpr ModuleEvent<Info> EVENT_USER_UPDATEUSERINFO{"EVENT_USER_UPDATEUSERINFO"};

  // None, 0 and empty until the server has told them after the login.
  const Info& UserInfo() { return DataModel().userInfo; }
  msg::Sub<vexosdk::Ans_GameInfo> UserGameInfo();
  msg::Sub<vexosdk::Ans_BaseInfo> UserBaseInfo();
  std::int64_t Bean();  // the player's coins
  std::string Ipinfo();

  // --- Changes. Success, and what the platform or the server answered. Not called for what is refused at once, nor for
  // a change that another one follows. ---
  using Json = nlohmann::ordered_json;
  using ChangeCallback = std::function<void(bool success, const Json& data)>;
  // On the platform only.
  void ReqModifyNickName(const std::string& nickName, ChangeCallback cb = {});
  void ReqModifyGender(std::int32_t gender, ChangeCallback cb = {});  // 0 female, 1 male
  void ReqModifyHeadIndex(const std::string& headUrl, ChangeCallback cb = {});
  // Then on the server, too.
  void ReqGameModifyNickName(const std::string& nickName, ChangeCallback cb = {});
  void ReqGameModifyGender(std::int32_t gender, ChangeCallback cb = {});
  void ReqGameModifyHeadIndex(const std::string& headUrl, ChangeCallback cb = {});
  // The same with the texts "NickName", "Icon" and "Gender" ("M" or "F") that shall change.
  void ModifyUserInfo(const Json& userInfo, ChangeCallback cb = {});
  void ModifyGameUserInfo(const Json& userInfo, ChangeCallback cb = {});
  void UpdateGameUserInfo(const Json& userInfo, ChangeCallback cb = {});  // on the server only

 private:
  void RegisterNetProcess() override;
  void OnPlatEventActionBack(std::int32_t code, const std::string& data) override;
  void OnUserInfo(std::string_view bytes);
  void OnUserInfoCHG(std::string_view bytes);
  void OnUpdateUserInfo(std::string_view bytes);
  void Modify(const Json& userInfo, ChangeCallback cb, bool isGame);
  void OnTimeOut();

  // The change that is under way on the platform, and the one on the server: only the latest of each counts.
  std::shared_ptr<Json> _changeUserInfo, changeOnServer_;
  ChangeCallback _modifyUserInfoCb, userInfoChangeCb;
  bool isChangeGame = false;  // after the platform comes the server
  TimerId timeouthandle;
};
