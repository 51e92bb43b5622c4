#pragma once

#include "app/interfaces/util.h"
#include "framework/architecture.h"

class Util : public IUtility, public IUtil {};
