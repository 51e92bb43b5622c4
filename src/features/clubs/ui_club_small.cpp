// Small panels of the club: emojis for the chat, gifts from other members, and the club's levels.

#include "api/asset_names.h"
#include "api/sound.h"
#include "api/user.h"
#include "base/texts.h"
#include "features/clubs/club_panels.h"
#include "features/clubs/clubs.h"
#include "features/clubs/stamp_tile.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/system_view.h"

class UIClubChatEmoji : public SystemView {
  Element<Button> mask{*this, "mask"};
  Element<Node> nEmojiBox{*this, "nEmojiBox"};

  void OnListenButton() override {
    mask->Click([this] { CloseSelf(); });
  }
  void OnInit() override {
    constexpr int kFaces = 14;
    for (int number = 1; number <= kFaces; ++number) {
      Image* const face = AddImage(nEmojiBox.Get(), "Emoji" + std::to_string(number), {84, 84},
                                   LoadSync<Sprite>("biaoqing_icon_" + std::to_string(number)));
      face->node->Add<Button>()->Click([this, number] {
        Clubs::System().SendMsg(ClubChatType::Emoji, std::to_string(number));
        CloseSelf();
      });
    }
  }
};
template const PanelClass& PanelOf<UIClubChatEmoji>();

// Shows the coins or stamps that other members have given. Closes by itself, or by a press anywhere.
class UIClubReward : public SystemView {
  Element<Button> BtnMask{*this, "BtnMask"};
  Element<Node> nReward{*this, "nReward"};

  void OnListenButton() override {
    BtnMask->Click([this] { CloseSelf(); });
  }
  void OnClose() override {
    for (const auto& reward : Data<UIClubRewardData>()->rewardList) GetModel<IUserModel>()->RevealCoins(reward->coin);
    if (const auto call = std::exchange(Data<UIClubRewardData>()->closeBack, nullptr)) call();
  }
  void OnInit() override {
    constexpr std::size_t kMaxRewards = 3;
    constexpr double kReadTime = 2.5;
    const auto data = Data<UIClubRewardData>();
    const bool isCoins = data->type == ClubChatItemHelpType::Coin;
    GetSystem<ISoundSystem>()->PlaySound(isCoins ? Define::C_UIClub::Audio::Club_Coin
                                                 : Define::C_UIClub::Audio::Club_Stamp);
    for (std::size_t i = 0; i < std::min(kMaxRewards, data->rewardList.size()); ++i) {
      const PlatEvent::RewardInfo& reward = *data->rewardList[i];
      if (isCoins)
        mResLoader->Instantiate("UIClubRewardCoin", nReward.Get())
            ->FindDeep("lCoinNum")
            ->Get<Text>()
            ->SetText(Coins::TransGoldValue(reward.coin, 3));
      else if (reward.stamp && !reward.stamp->stampList.empty())
        ShowStamp(*nReward, reward.stamp->stampList.front(), *mResLoader);
    }
    After(kReadTime, [this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIClubReward>();

// The club's progress, and what its next levels bring.
class UIClubLevel : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"};
  Element<Image> clubIcon{*this, "clubIcon"}, spClubPro{*this, "spClubPro"};
  Element<Text> clubName{*this, "clubName"}, clubPeople{*this, "clubPeople"}, clubLevel{*this, "clubLevel"},
      lClubPro{*this, "lClubPro"};
  Element<Node> Rows{*this, "Rows"};

  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }

  void OnInit() override {
    const ClubModel& model = Clubs::Model();
    const auto& club = model.SelfClubInfo();
    const auto cfg = Clubs::Cfg();
    if (!club || !cfg) return;
    clubName->SetText(*club->name);
    clubPeople->SetText(Clubs::System().RoomText(std::ssize(club->memList), club->level));
    clubLevel->SetText(std::to_string(club->level));
    ClubSystem::ShowClubIconImg(club->icon, *clubIcon);
    if (const auto level = Clubs::System().GetClubLevelCfg(club->level)) {
      lClubPro->SetText(FormatText("{0}/{1}", *club->point, *level->point));
      spClubPro->SetFill(float(double(club->point) / double(std::max<std::int64_t>(1, level->point))));
    }
    for (const auto& level : cfg->levelCfgs) {
      if (level->level <= club->level) continue;
      const Ref<Node> row = mResLoader->Instantiate("UIClubItemLevel", Rows.Get());
      if (!row) return;
      row->FindDeep("lLevel")->Get<Text>()->SetText(std::to_string(level->level));
      row->FindDeep("lMemberTip")->Get<Text>()->SetText("Max member +" + std::to_string(level->addNum));
      ClubSystem::ShowClubIconImg(model.ClubIconCount + level->level - 2, *row->FindDeep("clubIcon")->Get<Image>());
    }
  }
};
template const PanelClass& PanelOf<UIClubLevel>();
