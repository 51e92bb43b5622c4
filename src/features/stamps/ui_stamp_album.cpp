#include "api/connection.h"
#include "api/panels/features.h"
#include "features/stamps/stamp_events.h"
#include "features/stamps/stamp_panels.h"
#include "features/stamps/stamp_parts.h"
#include "protocol/PlatData/stamps.msg.h"
#include "rules/stamps.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

// The covers of all books in an album. They are on three pages, which the player swipes.
class UIStampAlbum : public SystemView {
  static constexpr int kPages = 3, kColumns = 3, kOnPage = 9;
  static constexpr float kPage = 720;

  Element<Button> BtnClose{*this, "BtnClose"}, BtnBack{*this, "BtnBack"};
  Element<Image> Bg{*this, "Bg"};
  Element<ScrollView> Pages{*this, "Pages"};
  Element<Node> Covers{*this, "Covers"}, Tabs{*this, "Tabs"};
  Elements<Node> tabs_{*this, "Tab{}", kPages};
  Element<StampMenu> Menu{*this, "Menu"};
  std::vector<Ref<StampCover>> covers_;
  int curLabelIndex = 0;
  Ref<Tween> slide_;

  std::shared_ptr<UIStampAlbumData> Shown() { return Data<UIStampAlbumData>(); }
  StampCapsuleItem Book(int index) {
    return StampSystem::Instance().GetStampCapsuleItem(Shown()->section, Shown()->curSeasonChoose, index,
                                                       Shown()->history);
  }

  void OnInit() override {
    Pages->inertia = false;
    Pages->content = Covers.Get();
    for (int i = 0; i < StampRules::kBooks; ++i) AddCover(i);
    Menu->Open(false);
    UpdateSeason();
    SetLabel(0);
  }
  void AddCover(int index) {
    constexpr float kScale = 1.12F;
    const Ref<Node> made = mResLoader->Instantiate("OutItem", Covers.Get());
    made->name = "Book" + std::to_string(index + 1);
    made->anchorMin = made->anchorMax = {0, 1};
    made->pivot = {0.5F, 1};
    made->scale = {kScale, kScale, 1};
    auto* const cover = made->GetOrAdd<StampCover>();
    cover->BtnItem->Click([this, index] { Open(index); });
    covers_.emplace_back(cover);
  }
  // Spreads the covers over three pages. If the window is wide enough for all of them, places the pages side by side.
  void PlaceCovers() {
    constexpr float kDistanceX = 228, kDistanceY = 330, kTotalWidth = kPage * kPages;
    constexpr int kInRow = StampRules::kBooks / kColumns;
    const bool areSeen = Pages->node->Size().x >= kTotalWidth;
    Tabs->SetActive(!areSeen);
    for (int i = 0; i < StampRules::kBooks; ++i) {
      const int onPage = i % kOnPage;
      const Vec2 paged{kPage * (float(i / kOnPage) + 0.5F) + kDistanceX * float(onPage % kColumns - 1),
                       -kDistanceY * float(onPage / kColumns)};
      const Vec2 seen{kTotalWidth * (float(i % kInRow) + 0.5F) / kInRow, -kDistanceY * float(i / kInRow)};
      covers_[std::size_t(i)]->node->anchoredPosition = areSeen ? seen : paged;
    }
  }
  void UpdateSeason() {
    const int season = Shown()->curSeasonChoose;
    Menu->season = season;
    Menu->Show(!Shown()->history);
    StampSystem::Instance().ChangeSeasonSprite(season, *Bg, EnumSeasonSpriteType::BG);
  }

  void OnOpen() override { ShowCovers(); }
  void ShowCovers() {
    PlaceCovers();
    for (std::size_t i = 0; i < covers_.size(); ++i) {
      const StampCapsuleItem book = Book(int(i));
      covers_[i]->Show(book);
      covers_[i]->ShowNew(StampSystem::Instance().IsNew(book));
    }
  }
  void OnListenEvent() override {
    Listen<UpdateStampEvent>([this](const UpdateStampEvent&) { ShowCovers(); });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
      if (!Shown()->history && Shown()->curSeasonChoose != StampModel::Instance().CurSeason()) CloseSelf();
    });
    Listen<CheckHistoryStampEvent>([this](const CheckHistoryStampEvent& event) {
      if (!event.seasonInfo) return;
      Shown()->history = event.seasonInfo;
      Shown()->section = event.seasonInfo->section, Shown()->curSeasonChoose = event.seasonInfo->season;
      UpdateSeason();
      ShowCovers();
    });
  }

  void Open(int index) {
    UIStampBookData book{.labelIndex = index + 1, .section = Shown()->section, .season = Shown()->curSeasonChoose};
    book.history = Shown()->history;
    book.callback = [self = Ref(this)] {
      if (self) self->ShowCovers();
    };
    LayerManager::OpenPanel(LayerID::UIStampBook, std::move(book));
  }

  // --- Pages ---

  void OnListenButton() override {
    BtnBack->Click([this] { CloseSelf(); });
    BtnClose->Click([this] {
      if (const Ref<UIPanel> entry = LayerManager::FindPanel("UIStamp")) entry->CloseSelf();
      CloseSelf();
    });
    for (int i = 0; i < kPages; ++i) tabs_[i]->Get<Button>()->Click([this, i] { SlideTo(i); });
    Pages->onBeginDrag.Add(*this, [this](const PointerEvent&) {
      if (slide_) slide_->Kill();
    });
    Pages->onEndDrag.Add(*this, [this](const PointerEvent& event) {
      constexpr float kTurns = 100;
      const float way = (event.position.x - event.pressPosition.x) / PixelsOfUnit();
      SlideTo(curLabelIndex + (way < -kTurns ? 1 : way > kTurns ? -1 : 0));
    });
  }
  float PixelsOfUnit() const { return std::max(0.01F, node->WorldScale().x); }
  void SetLabel(int page) {
    curLabelIndex = page;
    for (int i = 0; i < kPages; ++i) tabs_[i]->Find("Light")->SetActive(i == page);
  }
  void SlideTo(int page) {
    constexpr float kSlideTime = 0.2F;
    SetLabel(std::clamp(page, 0, kPages - 1));
    Pages->Stop();
    if (slide_) slide_->Kill();
    slide_ =
        TweenTo([this] { return Pages->HorizontalPosition(); }, [this](float at) { Pages->SetHorizontalPosition(at); },
                float(curLabelIndex) / float(kPages - 1), kSlideTime)
            ->SetTarget(*this);
  }
};
template const PanelClass& PanelOf<UIStampAlbum>();
