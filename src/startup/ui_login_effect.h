#pragma once
// Backgrounds of the login screen. Both components stay when another scene is loaded.

#include <string>

#include "engine/camera.h"
#include "engine/element.h"

// Shows the picture that the lobby saved last, or an animated background if there is none.
class UILoginEffect : public Component {
  Element<Button> BtnServices{*this, "BtnServices"};
  Element<Image> bg{*this, "bg"};
  Element<Node> effectNode{*this, "effectNode"};
  Element<Camera> camera{*this, "UICamera"};

 public:
  static UILoginEffect* Instance();  // null if no scene has this component
  Camera* GetCamera() const { return camera.Get(); }
  void Show(bool show);
  void MakeWay();  // covers the next screen until that screen is drawn, then fades out
  // Shows the saved picture in `image`. If none is saved, downloads the picture from `picUrl`.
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

// Shows a picture for the app's channel and version. It is downloaded at each start.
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
