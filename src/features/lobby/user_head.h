#pragma once
// A player's picture in its frame.

#include "api/base_classes.h"
#include "api/util.h"
#include "engine/element.h"

class UserHead : public AbstractMonoController, public IUserHead {
 public:
  void ChangeHead(const std::string& picUrl, const std::string& picUrl2);
  void ChangeHeadFrame(int frameIdx, bool bNeedEffect);
  void ChangeUserHead(const std::string& picUrl, const std::string& picUrl2, int frameIdx, bool bSelf) override;
  void InitSelf() override;
  // Shows or hides the small camera, which tells players that they can change their picture.
  void ShowCameraImg(bool bActive) { spCamera->SetActive(bActive); }

 private:
  Element<Image> spHead{*this, "spHead"}, spFrame{*this, "spFrame"};
  Element<Node> spCamera{*this, "spCamera"};
  bool isSelf_ = false;

  void OnInit() override { ShowCameraImg(false); }
};
