#pragma once
// The places of a table-wide game, which players take one by one. One row is shown, and a press shows all. The layout
// needs the part "seat_board".

#include "api/base_classes.h"
#include "engine/element.h"

class UISocialSaveAvatar : public AbstractMonoController {
 public:
  void InitData();                // shows the places from the server's data
  void ResetData();               // removes the last game's players, and shows the places for the next game
  void PlaySelfAvatar();          // takes the next place for this player
  const Node& NextPlace() const;  // the next free place

 private:
  static constexpr int kInRow = 5;
  Element<Node> window{*this, "Window"}, places{*this, "Places"}, back{*this, "Back"};
  Prototype<Node> pbAtatar{*this, "pbAtatar"};
  Element<Text> lLeft{*this, "lLeft"};
  Element<Button> BtnExpand{*this, "BtnExpand"};

  void OnInit() override;
  void OnListenEvent() override;
  void Come(std::int64_t userID);  // another player's picture flies in from the seat at the table
  void Add();
  void Show(int place);
  bool Fill(int place);  // shows the player at this place; false: there is none
  void Greet();
  void Breathe();
  void Fold(bool isFolded);
  float ContentAt() const;
  float Size() const { return pbAtatar.Original()->Size().x; }
  Node& PlaceAt(int place) const;

  int total_ = 0, taken_ = 0;
  bool isFolded_ = true;
  float foldedHeight_ = 0;
  // normal picture of the badge that replaces the folded list in some layouts; a new player's picture covers it briefly
  AssetRef<Sprite> ticket_;
};
