#pragma once

#include "api/game_app.h"
#include "features/dream_town/build_dream_model.h"
#include "framework/res_loader.h"
#include "protocol/PlatData/dream_town.msg.h"

enum class PopScene;

enum class EnumDreamSeasonType { BG = 1, Award, Exhibition, Map, Card };  // kinds of pictures

class BuildDreamSystem : public AbstractSystem, public IBuildDreamSystem {
 public:
  static BuildDreamSystem& Instance();

  void ReqGetDreamTownData() override;
  bool HasPass();  // true: the player has a lounge pass, without which the town is closed
  int Waiting();
  void CheckSeanEnd(std::int64_t end);  // sends BuildDreamEndEvent if the season with this end is over

  // Creates the page "Town_1" to "Town_7" below `parent`. Null if the module isn't downloaded.
  Ref<Node> GetSeasonPrefab(const std::string& assetName, ResLoader& resLoader, Node* parent);
  // Shows a book's picture, by its number.
  void ChangeCardSprite(Image& image, int cardID, ResLoader& resLoader, EnumDreamSeasonType type);

  bool ShowPop(PopScene at);  // opens the invitation to a new season

 private:
  void OnInit() override;
  void ListenToAnswers();
  void TakeBox(const PlatEvent::Rsp_OutBookBox& won);
  bool Poped();
};
