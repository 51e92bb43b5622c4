#include "themes/theme10019/games_plate.h"

#include "engine/resources.h"
#include "engine/tween.h"

void GamesPlate::Say(const std::string& sprite, const std::string& name, const std::string& more) {
  picture->sprite = Resources::Load<Sprite>(sprite);
  title->SetText(name);
  words->SetText(more);
  node->SetActive(true);
  node->scale = {0.4F, 0.4F, 1};
  ScaleTo(*node, 1, 0.5F)->SetEase(Ease::OutBack);
}
