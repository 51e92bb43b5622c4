// Two displays of large wins: a banner with other players' wins, and a total that counts up.

#include "features/hunts/win_shows.h"

#include "api/account.h"
#include "api/base_classes.h"
#include "api/effect3d.h"
#include "api/util.h"
#include "app/broadcast/broad_cast_system.h"
#include "base/numbers.h"
#include "engine/templates.h"
#include "engine/tween.h"
#include "protocol/PlatData/hunts.msg.h"
#include "ui/coins/coins.h"

std::vector<std::int64_t> ScoreParts(std::int64_t score, int count) {
  std::vector<std::int64_t> parts;
  const std::int64_t mean = count > 0 ? score / count : 0;
  std::int64_t given = 0;
  for (int i = 0; i < count; ++i) {
    const std::int64_t part = i == count - 1 ? score - given : mean + mean * i / count;
    parts.push_back(std::max<std::int64_t>(part, 0));
    given += part;
  }
  return parts;
}

namespace {

class UIBroadWorldHunt : public AbstractMonoController, public IBroadWorldHunt {
  Element<Node> root{*this, "root"}, nUser{*this, "nUser"}, nMul{*this, "nMul"};
  Elements<Node> titles_{*this, "zi{}", 2, 1};
  Element<Text> lName{*this, "lName"}, lMul{*this, "lMul"}, lPoint{*this, "lPoint"};

  void UpdateUI(const PlatEvent::WinBroadMsgInfo& message) override {
    constexpr int kExtraBet = 2, kDigits = 9;
    constexpr float kSlideTime = 0.4F;
    for (int i = 0; i < titles_.Count(); ++i) titles_[i]->SetActive(message.winType == i + 1);
    nMul->SetActive(message.winType != kExtraBet);
    lMul->SetText(std::to_string(*message.mult) + "X");
    lPoint->SetText(Coins::TransGoldValue(message.win, kDigits));
    if (const auto& who = message.baseHead) {
      const bool isOwn = who->userID == GetModel<IAccountModel>()->UserID();
      GetSystem<IUtilSystem>()->CreateUserHead(*nUser, who->picUrl, who->picUrl2, who->frame, isOwn);
      GetSystem<IUtilSystem>()->SetName(*lName, who->nickName);
    }
    root->scale = {1, 0, 1};
    ScaleTo(*root, 1, kSlideTime)->SetEase(Ease::OutBack);
  }
};

class UIThreeScoreMove : public AbstractMonoController, public IThreeScoreMove {
  Element<Text> lTotalScore{*this, "lTotalScore"}, lTimes{*this, "lTimes"};
  Element<Node> spawnArea{*this, "spawnArea"}, flyArea{*this, "flyArea"}, nDi{*this, "nDi"}, nTimes{*this, "nTimes"};
  Prototype<Node> pbScore{*this, "pbScore"};
  std::int64_t total_ = 0;

  void OnInit() override {
    pbScore.Original()->SetActive(false);
    nDi->SetActive(false);
    nTimes->SetActive(false);
    ShowTotal(0);
  }
  void ShowTotal(std::int64_t total) {
    constexpr int kDigits = 9;
    total_ = total;
    lTotalScore->SetText(Coins::TransGoldValue(total, kDigits));
  }

  void ControlFlyArea(bool bShow) override { flyArea->SetActive(bShow); }
  void ControlDi(bool bShow) override { nDi->SetActive(bShow); }
  void ControlTimes(bool bShow, int times) override {
    constexpr float kStep = 0.3F;
    nTimes->SetActive(bShow);
    lTimes->SetText("x" + std::to_string(times));
    Sequence(*this)->Append(ScaleTo(*nTimes, 2, kStep))->AppendInterval(kStep)->Append(ScaleTo(*nTimes, 1, kStep));
  }

  void AddScore(std::int64_t scoreToAdd, int /*nParts*/, int mRange, float totalDuration) override {
    constexpr float kMinTime = 0.1F;
    TweenTo([] { return 0.0; },
            [this, from = total_, scoreToAdd](double part) {
              ShowTotal(part < 1 ? from + BoundedAmount(double(scoreToAdd) * part) : from + scoreToAdd);
            },
            1, std::max(kMinTime, totalDuration - kMinTime))
        ->SetEase(Ease::Linear)
        ->SetTarget(*this);
    if (mRange > 0) StartRoutine(ThrowParts(ScoreParts(scoreToAdd, mRange), totalDuration / float(mRange)));
  }
  Task<> ThrowParts(std::vector<std::int64_t> parts, float apart) {
    constexpr int kDigits = 11;
    constexpr float kFlightTime = 0.5F, kFadeTime = 0.1F;
    constexpr Vec3 kFrom{0, 150, 0}, kTo{0, 500, 0};
    for (const std::int64_t part : parts) {
      if (part < 1) continue;
      Node* const label = pbScore.Make(spawnArea.Get());
      label->SetLocalPosition(kFrom);
      label->scale = {0.6F, 0.6F, 1};
      label->GetBelow<Text>()->SetText("+" + Coins::TransGoldValue(part, kDigits));
      Sequence(*label)
          ->Append(ScaleTo(*label, 1.1F, kFlightTime / 5)->SetEase(Ease::Linear))
          ->Append(ScaleTo(*label, 0.9F, kFlightTime / 3)->SetEase(Ease::Linear));
      Sequence(*label)
          ->Append(LocalMoveTo(*label, kTo, kFlightTime)->SetEase(Ease::Linear))
          ->Append(FadeTo(*label, 0, kFadeTime))
          ->OnComplete([label = Ref(label)] { label->Destroy(); });
      co_await Seconds(apart);
    }
  }
};

}  // namespace

void AddWinShows() {
  Templates::Add<UIBroadWorldHunt>("UIBroadWorldHunt");
  Templates::Add<UIThreeScoreMove>("UIThreeScoreMove");
}
