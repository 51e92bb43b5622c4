#pragma once

#include "api/util.h"
#include "framework/architecture.h"

class Util : public IUtility, public IUtil {};
