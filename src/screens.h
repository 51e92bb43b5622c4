#pragma once
// The precompiled header of the library `ui` and of all libraries that use it. Don't include headers that change often.

#include "common.h"

#include "api/base_classes.h"
#include "engine/animator.h"
#include "engine/element.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "framework/bindable_property.h"
#include "framework/command.h"
#include "framework/ui_kit.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"
