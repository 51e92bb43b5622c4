#pragma once

#include "engine/assets.h"
#include "engine/element.h"

// A list for any number of entries. Rows that leave the view are used again for other entries:
//
//   list->itemCell = row.Original();
//   list->Init([this](Node& row, int index) { ShowMember(row, members[index]); }, int(members.size()));
class ScrollVComp : public Component {
 public:
  enum class AlignMode { LEFT = 0, CENTER = 5, RIGHT = 10 };
  using ScrollItemBack = std::function<void(Node& item, int itemId)>;

  AlignMode itemAlignMode = AlignMode::CENTER;
  AssetRef<Template> pbCell;   // template from which the rows are made; set this or `itemCell`
  Ref<Node> itemCell;          // node that is copied for each row; set this or `pbCell`
  Ref<ScrollView> scrollView;  // if null, a scroll view on this node or below it is used
  Ref<Node> view;              // the visible area of the list; if null, that of the scroll view
  int spawnCount = 0;          // largest number of rows that are created; 0: as many as the view needs
  float updateInterval = 0.2f;
  int spacing = 6;           // space above each row, in units
  Vec2 offset;               // x: moves all rows sideways; y: if below 0, free space above the first row
  bool bRemoveChild = true;  // true: when the list is cleared, other nodes in its content are destroyed, too

  // Shows `dataCount` entries. `itemCB` fills a row for an entry. `bAutoMoveBottom`: the list begins at its end.
  void Init(ScrollItemBack itemCB, int dataCount, bool bAutoMoveBottom = false);
  void Refresh();  // fills the rows again, after the entries have changed
  // Adds an entry at the end. `bAutoMoveBottom`: scrolls to this entry, if the player was already near the end.
  void AddOneItem(bool bAutoMoveBottom = false);
  void AddBottomItem(float heightSc);  // adds free space below the last row; `heightSc`: how many rows high
  void MoveToBottom();                 // scrolls to the end in the next frame
  void MoveToTop();
  int GetDataCount(bool bUpdate = false);
  Node* GetViewNode() const { return view.Get(); }
  void Reset();
  virtual void Update(float deltaTime);

  void OnWake() override;
  void OnStart() override { _onLoad = true; }
  void OnFrame() override;
  void CopyFrom(const Component& other) override;

 private:
  struct Row {
    Ref<Node> node;
    int index;
  };
  void Prepare();
  void FindParts();
  void _initScrollView(bool fromBottom);
  void _createItem(int index);
  void _setPosition(Node& row, int index) const;
  void _updateContentSize();
  void Show(Row& row, int index);
  void Recycle(Row& row);
  void Bind(const Row& row);
  int MostRows() const;
  float Pitch() const { return _itemHeight + float(spacing); }
  float _getOffSet() const { return std::max(0.f, -offset.y); }
  float WantedHeight() const;
  Task<> ToBottom();

  Element<ScrollView> own_{*this};
  std::vector<Row> _items;
  ScrollItemBack _updateItemCB;
  Ref<Node> _content;
  float _itemHeight = 0, _otherHeight = 0, _updateTimer = 0, _lastContentPosY = 0;
  int _totalCount = 0, _dataLen = 0;
  bool _onLoad = false, unscaledTime = false;
};
