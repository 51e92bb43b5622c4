#pragma once

#include "api/game_app.h"
#include "api/seasonal.h"
#include "features/dream_town/build_dream_model.h"
#include "framework/res_loader.h"
#include "protocol/PlatData/dream_town.msg.h"

enum class PopScene;

enum class EnumDreamSeasonType { BG = 1, Award, Exhibition, Map, Card };  // kinds of pictures that each season has

class BuildDreamSystem : public AbstractSystem, public IBuildDreamSystem {
 public:
  static BuildDreamSystem& Instance();

  void ReqGetDreamTownData() override;
  bool HasPass();  // true: the player has a lounge pass, without which the dream town is closed
  int Waiting();
  // Sends BuildDreamEndEvent if the season has ended. `end`: the season's end.
  void CheckSeanEnd(std::int64_t end);

  // Creates a page of the season below `parent`: "Town_1" to "Town_6", or the ranking's page "Town_7". Returns null if
  // the feature isn't downloaded.
  Ref<Node> GetSeasonPrefab(const std::string& assetName, ResLoader& resLoader, Node* parent);
  // Shows the picture of a town. `cardID`: the town's number, from 1.
  void ChangeCardSprite(Image& image, int cardID, ResLoader& resLoader, EnumDreamSeasonType type);

  bool ShowPop(PopScene at);  // opens the invitation to the dream town

 private:
  void OnInit() override;
  void ListenToAnswers();
  void TakeBox(const PlatEvent::Rsp_OutBookBox& won);
  bool Poped();
};
