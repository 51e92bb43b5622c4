#include "api/server_clock.h"
#include "api/util.h"
#include "ui/popup/pop_back_view.h"
#include "ui/popup/seasons.h"
#include "ui/widgets/fit_picture.h"
#include "ui/words.h"

// Which seasons end soon or are over, and what he has reached in them.
class UISeasonNews : public PopBackView {
  Element<Node> Frame{*this, "Frame"}, Rows{*this, "Rows"};
  Prototype<Node> Row{*this, "Row"};
  Element<Button> BtnClose{*this, "BtnClose"};

  void OnInit() override {
    const std::vector<Seasons::News> due = Seasons::Due();
    for (std::size_t i = 0; i < due.size(); ++i)
      Show(*Row.Make(Rows.Get()), due[i], float(i) - float(due.size() - 1) / 2);
    constexpr std::size_t kMost = 4;  // for which it has room
    Frame->sizeDelta.y -=
        float(kMost - std::clamp<std::size_t>(due.size(), 1, kMost)) * (Row.Original()->Size().y + kApart);
    Seasons::Told(due);
  }
  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
  }

  static constexpr float kApart = 14;
  void Show(Node& row, const Seasons::News& news, float place) {
    const std::chrono::seconds left(news.end - GetSystem<IServerClock>()->GetServerTime());
    row.anchoredPosition = {0, -place * (row.Size().y + kApart)};
    Image& icon = *row.Find("Icon")->Get<Image>();
    GetSystem<IUtilSystem>()->LoadButtonSprite(news.season->icon, &icon, KeepSize(icon));
    row.Find("Name")->Get<Text>()->SetText(news.season->name);
    row.Find("Reached")->Get<Text>()->SetText(news.reached);
    row.Find("When")->Get<Text>()->SetText(news.isOver ? "It is over" : "Ends in\n" + Words::Left(left));
  }
};
template const PanelClass& PanelOf<UISeasonNews>();
