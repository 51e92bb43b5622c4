#pragma once
// Events of the VIP lounge.

struct NotifyGetUserLoungeInfo {};
