#pragma once
// Images and texts that look different in the lounge. When the player enters or leaves the lounge, call UpdateSkin on
// all of them.

#include "api/base_classes.h"
#include "engine/ui/graphic.h"

enum class EnumSkinType { Lobby = 1, Theme, Set };  // in the lobby; in a machine; in its settings

class AutoSkin : public AbstractMonoController {
 public:
  EnumSkinType DftSkinType = EnumSkinType::Lobby;

  void UpdateSkin(bool bForce = false);  // `bForce`: updates even if the skin hasn't changed

  void OnWake() override { UpdateSkin(); }

 protected:
  virtual void Change(int skin) = 0;

 private:
  int Skin() const;  // 0: default
  int _curSkin = 0;
};

// Shows the picture of the same name in the skin's atlas.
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

// Has a colour for each skin. If a skin has no colour, the text keeps its colour.
class AutoSkinTextChange : public AutoSkin {
 public:
  std::vector<Color> ArrNormalColor, ArrOutlineColor;
  void ChangeColor(int skin);
  void CopyFrom(const Component& other) override;

 protected:
  void Change(int skin) override { ChangeColor(skin); }
};
