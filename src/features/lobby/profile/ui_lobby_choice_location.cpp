#include "api/base_classes.h"
#include "api/connection.h"
#include "api/game_config.h"
#include "api/profile_model.h"
#include "engine/log.h"
#include "features/lobby/messages.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/system_view.h"

namespace {

class UILobbyItemCountry : public AbstractMonoController {
  Element<Button> BtnItem{*this, "BtnItem"};
  Element<Node> spSelect{*this, "spSelect"};
  Element<Text> lName{*this, "lName"}, lSelectName{*this, "lSelectName"};

 public:
  void Show(const std::string& name, std::function<void()> chosen) {
    lName->SetText(name);
    lSelectName->SetText(name);
    BtnItem->Click(std::move(chosen));
    Select(false);
  }
  void Select(bool selected) {
    spSelect->SetActive(selected);
    lSelectName->Show(selected);
    lName->Show(!selected);
  }
};

}  // namespace

// Choice of the country that the player's profile shows.
class UILobbyChoiceLocation : public SystemView {
  Element<Button> closeBtn{*this, "closeBtn"}, Change{*this, "Change"};
  Element<Node> nContent{*this, "nContent"};
  Prototype<Node> pbItemCountry{*this, "pbItemCountry"};

  std::vector<CountryInfo> _sourceList = GetModel<ICountryModel>()->GetAllCountry();
  std::vector<UILobbyItemCountry*> _listCountry;
  int _curSelectIndex = -1;
  // The request to change the country; its reply closes the panel.
  ButtonRequest change_{*this, PlatEvent::CHANGE_USER_IP_INFO, {&Change}};

  void OnInit() override {
    for (int i = 0; i < int(_sourceList.size()); ++i) {
      auto* const item = pbItemCountry.Make(nContent.Get())->GetOrAdd<UILobbyItemCountry>();
      item->node->name = _sourceList[i].key;
      item->Show(_sourceList[i].name, [this, i] { UpdateSelectIdx(i); });
      _listCountry.push_back(item);
    }
    if (!_sourceList.empty()) ShowCurrent();
  }
  void CloseButton() override { CloseSelf(); }

  void OnListenButton() override {
    closeBtn->Click([this] { ClickCloseButton(); });
    Change->Click([this] {
      if (_curSelectIndex >= 0 && change_.Begin()) ReqChangeUserIpInfo(_sourceList[_curSelectIndex].key);
    });
  }
  void OnListenEvent() override {
    Listen<Rsp_ChangeUserIpInfoEvent>([this](const Rsp_ChangeUserIpInfoEvent&) { CloseSelf(); });
  }

  void ShowCurrent() {
    constexpr int kInRow = 2;
    constexpr float kRow = 67;
    const auto current = std::ranges::find(_sourceList, GetModel<IProfileModel>()->Country(), &CountryInfo::key);
    const int index = current == _sourceList.end() ? 0 : int(current - _sourceList.begin());
    LogInfo("selectIndex = " + std::to_string(index));
    // Scrolls the current country's row to the top, as far as the list's end allows.
    const int rows = (int(_sourceList.size()) + kInRow - 1) / kInRow;
    const float hidden = std::max(0.F, float(rows) * kRow - nContent->Parent()->Size().y);
    // Sets the list's height now; without it, the view would scroll back to the top.
    nContent->SetHeight(float(rows) * kRow + 8);
    nContent->anchoredPosition = {0, std::min(float(index / kInRow) * kRow, hidden)};
    UpdateSelectIdx(index);
  }

  void UpdateSelectIdx(int index) {
    if (index == _curSelectIndex) return;
    LogInfo("_curSelectIndex= " + std::to_string(_curSelectIndex) + ",index =" + std::to_string(index));
    if (_curSelectIndex >= 0) _listCountry[_curSelectIndex]->Select(false);
    _listCountry[index]->Select(true);
    _curSelectIndex = index;
  }
};
template const PanelClass& PanelOf<UILobbyChoiceLocation>();
