#include "api/sdk_system.h"
#include "api/util.h"
#include "ui/popup/pop_back_view.h"
#include "ui/popup/seasons.h"
#include "ui/widgets/fit_picture.h"
#include "ui/words.h"

// Which seasons end soon or are over, and what he has reached in them.
class UISeasonNews : public PopBackView {
  Element<Node> Rows{*this, "Rows"};
  Prototype<Node> Row{*this, "Row"};
  Element<Button> BtnClose{*this, "BtnClose"};

  void OnInit() override {
    const std::vector<Seasons::News> due = Seasons::Due();
    for (std::size_t i = 0; i < due.size(); ++i)
      Show(*Row.Make(Rows.Get()), due[i], float(i) - float(due.size() - 1) / 2);
    Seasons::Told(due);
  }
  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
  }

  void Show(Node& row, const Seasons::News& news, float place) {
    constexpr float kApart = 14;
    const std::chrono::seconds left(news.end - GetSystem<ISDKSystem>()->GetServerTime());
    row.anchoredPosition = {0, -place * (row.Size().y + kApart)};
    Image& icon = *row.Find("Icon")->Get<Image>();
    GetSystem<IUtilSystem>()->LoadButtonSprite(news.season->icon, &icon, KeepSize(icon));
    row.Find("Name")->Get<Text>()->SetText(news.season->name);
    row.Find("Reached")->Get<Text>()->SetText(news.reached);
    row.Find("When")->Get<Text>()->SetText(news.isOver ? "It is over" : "Ends in\n" + Words::Left(left));
  }
};
template const PanelClass& PanelOf<UISeasonNews>();
