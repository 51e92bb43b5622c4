#pragma once

#include "engine/assets.h"
#include "engine/element.h"

// A list of any length that needs only a few rows. They get new content as they come into view:
//
//   list->itemCell = row.Original();
//   list->Init([this](Node& row, int index) { ShowMember(row, members[index]); }, int(members.size()));
class ScrollVComp : public Component {
 public:
  enum class AlignMode { LEFT = 0, CENTER = 5, RIGHT = 10 };
  using ScrollItemBack = std::function<void(Node& item, int itemId)>;

  AlignMode itemAlignMode = AlignMode::CENTER;
  AssetRef<Template> pbCell;   // the template of the rows ...
  Ref<Node> itemCell;          // ... or a node that is copied for each row
  Ref<ScrollView> scrollView;  // null: the one on this node or below it
  Ref<Node> view;              // the visible area of the list; null: the one of the scroll view
  int spawnCount = 0;          // maximum number of rows; 0: as many as needed
  float updateInterval = 0.2f;
  int spacing = 6;           // space above each row
  Vec2 offset;               // x: offset of all rows; y below 0: margin at the top
  bool bRemoveChild = true;  // true: clearing the list also destroys other nodes in its content

  // `bAutoMoveBottom`: shows the end of the list first
  void Init(ScrollItemBack itemCB, int dataCount, bool bAutoMoveBottom = false);
  void Refresh();  // updates the rows after changes of the data
  // adds an entry at the end; `bAutoMoveBottom`: scrolls there if the end is nearly visible
  void AddOneItem(bool bAutoMoveBottom = false);
  void AddBottomItem(float heightSc);  // adds space below the last row; `heightSc`: its height, in rows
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
