#pragma once
// The seats of a table-wide game, which players take one by one. A press unfolds the list.

#include "api/base_classes.h"
#include "engine/element.h"

class UISocialSaveAvatar : public AbstractMonoController {
 public:
  void InitData();                // shows the seats from the server's data
  void ResetData();               // removes all players, for the next game
  void PlaySelfAvatar();          // takes the next seat for this player
  const Node& NextPlace() const;  // the next free seat

 private:
  static constexpr int kInRow = 5;
  Element<Node> window{*this, "Window"}, places{*this, "Places"}, back{*this, "Back"};
  Prototype<Node> pbAtatar{*this, "pbAtatar"};
  Element<Text> lLeft{*this, "lLeft"};
  Element<Button> BtnExpand{*this, "BtnExpand"};

  void OnInit() override;
  void OnListenEvent() override;
  void Come(std::int64_t userID);  // another player takes a seat
  void Add();
  void Show(int place);
  bool Fill(int place);  // shows the player at this seat, or returns false if the seat is free
  void Greet();
  void Breathe();
  void Fold(bool isFolded);
  float ContentAt() const;
  float Size() const { return pbAtatar.Original()->Size().x; }
  Node& PlaceAt(int place) const;

  int total_ = 0, taken_ = 0;
  bool isFolded_ = true;
  float foldedHeight_ = 0;
  // the icon's normal picture; a new player's picture replaces it for 2 seconds
  AssetRef<Sprite> ticket_;
};
