#pragma once
// Stores the player's data from the server, and changes the player's name, picture and gender.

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

  // The player's data. Until the server has sent the data, these functions return null, 0 or an empty text.
  const Info& UserInfo() { return DataModel().userInfo; }
  msg::Sub<vexosdk::Ans_GameInfo> UserGameInfo();
  msg::Sub<vexosdk::Ans_BaseInfo> UserBaseInfo();
  std::int64_t Bean();  // the player's coins
  std::string Ipinfo();

  // --- Changes ---
  // The callback gets the reply of the platform or the server. It isn't called if a value is invalid, or if another
  // change begins before the reply.
  using Json = nlohmann::ordered_json;
  using ChangeCallback = std::function<void(bool success, const Json& data)>;
  // These functions change the data only on the platform.
  void ReqModifyNickName(const std::string& nickName, ChangeCallback cb = {});
  void ReqModifyGender(std::int32_t gender, ChangeCallback cb = {});  // `gender`: 0: female, 1: male
  void ReqModifyHeadIndex(const std::string& headUrl, ChangeCallback cb = {});
  // These functions change the data on the platform, and then on the server.
  void ReqGameModifyNickName(const std::string& nickName, ChangeCallback cb = {});
  void ReqGameModifyGender(std::int32_t gender, ChangeCallback cb = {});
  void ReqGameModifyHeadIndex(const std::string& headUrl, ChangeCallback cb = {});
  // These functions make several changes at once. `userInfo` may have the texts "NickName", "Icon" and "Gender" ("M" or
  // "F").
  void ModifyUserInfo(const Json& userInfo, ChangeCallback cb = {});
  void ModifyGameUserInfo(const Json& userInfo, ChangeCallback cb = {});
  void UpdateGameUserInfo(const Json& userInfo, ChangeCallback cb = {});  // changes the data only on the server

 private:
  void RegisterNetProcess() override;
  void OnPlatEventActionBack(std::int32_t code, const std::string& data) override;
  void OnUserInfo(std::string_view bytes);
  void OnUserInfoCHG(std::string_view bytes);
  void OnUpdateUserInfo(std::string_view bytes);
  void Modify(const Json& userInfo, ChangeCallback cb, bool isGame);
  void OnTimeOut();

  // Changes to which the platform, or the server, hasn't replied yet; null: none.
  std::shared_ptr<Json> _changeUserInfo, changeOnServer_;
  ChangeCallback _modifyUserInfoCb, userInfoChangeCb;
  bool isChangeGame = false;  // true: the change is also made on the server, once the platform has accepted it
  TimerId timeouthandle;
};
