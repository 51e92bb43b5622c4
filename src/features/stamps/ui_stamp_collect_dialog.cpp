#include "features/stamps/stamp_item.h"
#include "features/stamps/stamp_parts.h"
#include "ui/panels/system_view.h"

// Lists the stamps that spins have won since the player left the lobby.
class UIStampCollectDialog : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"}, StmapBtn{*this, "StmapBtn"}, CheckBtn{*this, "CheckBtn"},
      Alive{*this, "Alive"};
  Element<Node> Gou{*this, "Gou"}, Rows{*this, "Rows"}, Empty{*this, "Empty"};

  static StampModel& Stamps() { return StampModel::Instance(); }

  void OnInit() override {
    Gou->SetActive(Stamps().NeedSpinCollectTips);
    Alive->Show(!Stamps().MachineStmapPool.empty());
    Empty->SetActive(Stamps().MachineStmapPool.empty());
    const auto& log = Stamps().MachineStmapPool;
    for (auto entry = log.rbegin(); entry != log.rend(); ++entry) AddRow(*entry);
  }
  void AddRow(const StampHistroyHelper& entry) {
    const Ref<Node> row = mResLoader->Instantiate("HistoryCItem", Rows.Get());
    const Ref<Node> made = mResLoader->Instantiate("StampItem", row->Find("nStamp"));
    auto* const item = made->GetOrAdd<StampItem>();
    item->SetData(entry.stampInfo, false, true);
    item->SetNew(true);
    row->Find("historyDate")->Get<Text>()->SetText(DateOf(entry.getTime));
    row->Find("historyTime")->Get<Text>()->SetText(TimeOfDay(entry.getTime));
  }

  void OnListenButton() override {
    CloseBtn->Click([this] { CloseSelf(); });
    CheckBtn->Click([this] {
      bool& isWanted = Stamps().NeedSpinCollectTips;
      isWanted = !isWanted;
      Gou->SetActive(isWanted);
    });
    Alive->Click([this] {
      Stamps().MachineStmapPool.clear();
      CloseSelf();
    });
    StmapBtn->Click([this] {
      Stamps().MachineStmapPool.clear();
      StampSystem::Instance().OpenStampPanel(1);
      CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UIStampCollectDialog>();
