#pragma once

#include "engine/assets.h"
#include "engine/element.h"

// A list of any length from a few rows, which are filled anew as they come into view:
//
//   list->itemCell = row.Original();
//   list->Init([this](Node& row, int index) { ShowMember(row, members[index]); }, int(members.size()));
class ScrollVComp : public Component {
 public:
  enum class AlignMode { LEFT = 0, CENTER = 5, RIGHT = 10 };
  using ScrollItemBack = std::function<void(Node& item, int itemId)>;

  AlignMode itemAlignMode = AlignMode::CENTER;
  AssetRef<Template> pbCell;   // what a row is made of ...
  Ref<Node> itemCell;          // ... or a part of the screen that it is a copy of
  Ref<ScrollView> scrollView;  // without one: that on its node or below it
  Ref<Node> view;              // what is seen of the list; without one: that of the scroll view
  int spawnCount = 0;          // most rows that it makes; 0: as many as it needs
  float updateInterval = 0.2f;
  int spacing = 6;           // above each row
  Vec2 offset;               // x: of all rows; y below 0: a margin at the top
  bool bRemoveChild = true;  // what else is in the list goes with the rows

  void Init(ScrollItemBack itemCB, int dataCount, bool bAutoMoveBottom = false);  // or from the last rows on
  void Refresh();                                                                 // the data changed in place
  void AddOneItem(bool bAutoMoveBottom = false);  // at the end; goes there when that was nearly in view
  void AddBottomItem(float heightSc);             // room below the last row, in rows
  void MoveToBottom();                            // in the next frame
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
