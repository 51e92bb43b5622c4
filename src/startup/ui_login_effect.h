#pragma once
// What stands behind the login screen. Both survive scene changes.

#include <string>

#include "engine/camera.h"
#include "engine/element.h"

// An animated background, or in its place the picture that the lobby stored last.
class UILoginEffect : public Component {
  Element<Button> BtnServices{*this, "BtnServices"};
  Element<Image> bg{*this, "bg"};
  Element<Node> effectNode{*this, "effectNode"};
  Element<Camera> camera{*this, "UICamera"};

 public:
  static UILoginEffect* Instance();  // none when no scene has one
  Camera* GetCamera() const { return camera.Get(); }
  void Show(bool show);
  void MakeWay();  // it still covers what comes next, which is drawn meanwhile, and fades
  // The picture that is kept; when there is none, the one of that address.
  Task<> LoadOrDownloadNetworkAvatarAsync(std::string picUrl, Ref<Image> image,
                                          std::function<void(const AssetRef<Sprite>&)> callback = {});

  void OnWake() override;
  void OnStart() override;

 private:
  Task<> ShowRemoteImg();
  Task<> Fade();
  RoutineId fading_;
  static inline Ref<UILoginEffect> mInstance;
};

// The picture of the app's channel and version, loaded anew at each start.
class UILoginExImg : public Component {
  Element<Image> exImg{*this, "exImg"};

 public:
  AssetRef<TextAsset> proCfg;

  static UILoginExImg* Instance();

  void OnWake() override;
  void OnStart() override;

 private:
  Task<> ShowRemoteImg(std::string picUrl);
  static inline Ref<UILoginExImg> mInstance;
};
