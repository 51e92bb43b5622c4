#pragma once
// The precompiled header of `ui` and all above it: what screens are made of, in addition to the common one. What
// changes often stays out of it, too.

#include "common.h"
#include "engine/element.h"
#include "engine/log.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "framework/command.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"
