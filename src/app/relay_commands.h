#pragma once
// Commands that only announce something: each publishes its event.

#include "app/events/balance.h"
#include "app/events/clubs.h"
#include "app/events/lobby.h"
#include "app/events/machines.h"
#include "app/events/mail_and_vip.h"
#include "app/events/missions.h"
#include "app/events/progress.h"
#include "app/events/quest.h"
#include "framework/command.h"

using SelectClubBadgeCommand = Publish<SelectClubBadgeEvent>;
using SelectClubBadgeReelCommand = Publish<SelectClubBadgeReelEvent>;
using SelectClubCountryCommand = Publish<SelectClubCountryEvent>;
using OpenTableRuleCommand = Publish<OpenTableRuleEvent>;
using TableAssetLoadingEndCommand = Publish<TableAssetLoadingEndEvent>;
using HideLoadingTableCommand = Publish<HideLoadingTableEvent>;
using PassCollectCommand = Publish<PassCollectEvent>;
using PassCollectPlusCommand = Publish<PassCollectPlusEvent>;
using QuestPassInfoCommand = Publish<QuestPassInfoEvent>;
using QuestIslandCommand = Publish<QuestIslandEvent>;
using PopUIFinishCommond = Publish<PopUIFinishEvent>;
using ControlLobbyCommand = Publish<ControlLobbyEvent>;
using OpenEmailCollectCommand = Publish<OpenEmailCollectEvent>;
using CloseEmailCollectCommand = Publish<CloseEmailCollectEvent>;
using RspDelMailCommand = Publish<RspDelMailEvent>;
using PassShowTipCommand = Publish<PassShowTipEvent>;
using PassShowTipUnlockCommand = Publish<PassShowTipUnlockEvent>;
using ChooseHeadCommand = Publish<ChooseHeadEvent>;
using ChooseHeadRealCommand = Publish<ChooseHeadRealEvent>;
using ChooseFrameCommand = Publish<ChooseFrameEvent>;
using ChooseFrameRealCommand = Publish<ChooseFrameRealEvent>;
using ChooseThemeCommand = Publish<ChooseThemeEvent>;
using ChooseThemeRealCommand = Publish<ChooseThemeRealEvent>;
using ChangeNameCommand = Publish<ChangeNameEvent>;
using FixedTimeAwardCollectCommand = Publish<FixedTimeAwardCollectEvent>;
using UpdateBonusCommand = Publish<UpdateBonusCommandEvent>;
using UpdateDoubleCommand = Publish<UpdateDoubleEvent>;
using UpdateDoubleShowCommand = Publish<UpdateDoubleShowEvent>;
using NotiffyShowSpeedGiftCommond = Publish<NotiffyShowSpeedGift>;
using UpdateDailyMissionInfoCommand = Publish<UpdateDailyMissionInfoEvent>;
using UpdateWeeklyMissionInfoCommand = Publish<UpdateWeeklyMissionInfoEvent>;
using PointChangeStateCommand = Publish<PointChangeStateEvent>;
using GoldChangeCommand = Publish<GoldChangeEvent>;
using DiamondChangeCommand = Publish<DiamondChangeEvent>;
