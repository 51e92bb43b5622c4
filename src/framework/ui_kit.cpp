#include "framework/ui_kit.h"
#include "framework/res_kit.h"
#include "framework/res_loader.h"
