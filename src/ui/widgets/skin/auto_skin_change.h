#pragma once
// Images and texts that look different in the lounge. When the player enters or leaves it, call UpdateSkin on all of
// them.

#include "api/base_classes.h"
#include "engine/ui/graphic.h"

enum class EnumSkinType { Lobby = 1, Theme, Set };  // in the lobby; in a machine; in its settings

class AutoSkin : public AbstractMonoController {
 public:
  EnumSkinType DftSkinType = EnumSkinType::Lobby;

  void UpdateSkin(bool bForce = false);  // `bForce`: also if the skin is the same

  void OnWake() override { UpdateSkin(); }

 protected:
  virtual void Change(int skin) = 0;

 private:
  int Skin() const;  // 0: default
  int _curSkin = 0;
};

// Shows the picture with the same name from the skin's atlas.
class AutoSkinChange : public AutoSkin {
 public:
  static void AddTo(Image& image, EnumSkinType type);
  void ChangeSkinSprite(int skin, Image& image, EnumSkinType type);
  void CopyFrom(const Component& other) override;

 protected:
  void Change(int skin) override;

 private:
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};

// Has a colour for each skin. A skin without one changes nothing.
class AutoSkinTextChange : public AutoSkin {
 public:
  std::vector<Color> ArrNormalColor, ArrOutlineColor;
  void ChangeColor(int skin);
  void CopyFrom(const Component& other) override;

 protected:
  void Change(int skin) override { ChangeColor(skin); }
};
